#include "Games/InGame/StickerSystem.h"

#include "Core/App/VelkManager.h"
#include "Games/InGame/GamesChatManager.h"
#include "Games/InGame/StickerMessage.h"
#include "Games/Kit/Table.h"
#include "Logging/VelkLog.h"
#include "Network/Socket/Observers/MessageIntake.h"
#include "Network/Socket/Services/SocketController.h"

#include <algorithm>

StickerSystem::StickerSystem(QObject* parent) : TableWidget(parent) {
    QList<Sticker> shipped;
    for (const char* name : {"laugh", "cry", "angry", "love", "cool", "wow", "sleep", "think", "clap",
                             "party", "tea", "hurry"}) {
        const int id = int(shipped.size()) + 1;
        shipped.append({.Id = id,
                        .Priority = id,
                        .Name = QString::fromLatin1(name),
                        .sprite = QStringLiteral("stickers/") + QLatin1String(name)});
    }
    setStickers(std::move(shipped));
}

void StickerSystem::setStickers(QList<Sticker> stickers) {
    sticker = std::move(stickers);
    std::ranges::stable_sort(sticker, {}, &Sticker::Priority);
}

QStringList StickerSystem::pictures() const {
    QStringList all;
    for (const Sticker& each : sticker)
        all.append(each.sprite);
    return all;
}

void StickerSystem::StickerButtonClick(int position) {
    if (position < 0 || position >= sticker.size()) return;
    const Sticker& chosen = sticker[position];
    VelkLog::Log(chosen.Name);
    if (chosen.State != 1) return;
    CloseButtonClick();
    const auto game = Table::game();
    const auto user = Table::ownUser();
    const auto present = game && user ? Table::presentOf(game->room.get(), user->Id) : nullptr;
    if (!present) return;
    const StickerAction action{.Id = chosen.Id,
                               .Name = chosen.Name,
                               .IdGameContent = chosen.IdGameContent,
                               .IdUser = user->Id,
                               .ChairNumber = present->ChairNumber,
                               .IdRoom = game->room->Id,
                               .ActionDateTime = DateTime::utcNow()};
    if (const auto& requests = VelkManager::Instance()->socketController)
        requests->StickerAction(action, game->room);
    auto* chat = host::Scenes::instance()->find<GamesChatManager>(true);
    if (chat && present->ChairNumber) chat->ShowChairSprite(*present->ChairNumber, chosen.sprite);
}

bool StickerSystem::TryHandleHardwareBack() {
    if (!stickerInGamePanel || !isShown()) return false;
    CloseButtonClick();
    return true;
}

void Sticker_Manager::onCreated() {
    const auto isSticker = [](const ObjectForSend& message) {
        return message.code() == ObjectForSend::TodoEnum::GamesSticker && !message.objectData.isEmpty();
    };
    const auto show = [this](const ObjectForSend& message) {
        const auto action = Serializer::TryDeserialize<StickerAction>(message.objectData[0]);
        const auto own = Table::ownUser();
        // The user's own is on screen already
        if (action && !(own && own->Id == action->IdUser)) ShowSticker(*action);
    };
    Network::MessageIntake::addTo(this, show, isSticker);
}

void Sticker_Manager::ShowSticker(const StickerAction& action) {
    if (!action.ChairNumber || !stickerSystem) return;
    const auto& stickers = stickerSystem->stickers();
    const auto found = std::ranges::find(stickers, action.Name, &StickerSystem::Sticker::Name);
    if (found == stickers.end() || found->sprite.isEmpty()) return;
    for (StickerMessage* bubble : StickerMessage::ofChair(*action.ChairNumber))
        bubble->StartShow(found->sprite);
}
