#include "Games/InGame/VelkPanelInGamesNetwork.h"

#include "Core/Records/Message.h"
#include "Games/Kit/Table.h"
#include "Host/Scene/Scenes.h"
#include "Logging/VelkLog.h"
#include "Network/Socket/Observers/MessageIntake.h"
#include "UI/Panels/UiManager.h"
#include "UI/Popups/PopupManager.h"

#include <algorithm>

void VelkPanelInGamesNetwork::onCreated() {
    Network::MessageIntake::addTo(this, &VelkPanelInGamesNetwork::ProcessMessage);
}

void VelkPanelInGamesNetwork::HandleData(const ObjectForSend& message) {
    if (std::ranges::find(Todos, message.code()) == std::end(Todos)) return;
    if (message.code() == TodoEnum::AddMessage)
        HandleChatMessage(message);
    else
        HandleExit(message);
}

//! Whether the message tells, beyond doubt, that the user left some other room.
static bool isAboutAnotherRoom(const ObjectForSend& message) {
    const auto room = Table::room();
    const auto own = Table::ownUser();
    if (!room || !own) return false;
    bool leftAnother = false;
    for (const QString& payload : message.objectData) {
        auto presents = Serializer::TryDeserialize<QList<Present>>(payload);
        if (!presents)
            if (const auto one = Serializer::TryDeserialize<Present>(payload)) presents = {*one};
        if (!presents) continue;
        for (const Present& present : *presents) {
            if (present.UserId != own->Id || present.RoomId == 0) continue;
            if (present.RoomId == room->Id) return false;
            leftAnother = true;
        }
    }
    return leftAnother;
}

void VelkPanelInGamesNetwork::HandleExit(const ObjectForSend& message) {
    if (!message.response || message.response->id != 200 || isAboutAnotherRoom(message)) return;
    if (Table::game()) Table::logEvent(":Game:Online:Quit");
    Table::leave(this);
    if (UiManager* panels = UiManager::Instance()) {
        panels->DefaultHomePage();
        panels->ShowPanel(PanelType::PanelMainMenu20);
    }
}

//! The user's own message, which the server has not taken.
static void tellRefusal(const ObjectForSend& message) {
    if (!message.response || message.response->id < 400) return;
    PopupManager::Instance()->ShowErrorToast(
        message.response->id == 429
            ? QStringLiteral("پیام‌های زیادی فرستاده‌ای. کمی صبر کن.")
            : QStringLiteral("پیامت فرستاده نشد."));
}

void VelkPanelInGamesNetwork::HandleChatMessage(const ObjectForSend& message) {
    if (message.objectData.isEmpty()) return tellRefusal(message);
    if (!gameschatmanager) return;
    try {
        const auto said = Serializer::Deserialize<Message>(message.objectData[0]);
        // Those of private conversations come under the same code
        const auto room = GamesChatManager::ResolveActiveRoom();
        if (room && said.RoomId == room->Id) gameschatmanager->SendMessage(said);
    } catch (const std::exception& error) {
        VelkLog::LogColor(QStringLiteral("[Network] Deserialize<Message> failed. Todo=AddMessage Error=%1")
                              .arg(QString::fromUtf8(error.what())),
                          QColor(255, 215, 0));
    }
}
