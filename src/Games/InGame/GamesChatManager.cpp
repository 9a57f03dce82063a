/*
 * Carries chat messages between the table, the server and the three places that show them: list,
 * seats and notices. A text is handed to the socket and not shown here, while a sticker is posted,
 * completed from the answer and passed to SendMessage at once. SendMessage is the common way in:
 * it drops known ids, fills the list and the seats through AppendChatMessageToUi, and then decides
 * about a notice and the unread count. A sticker's picture may have to be loaded first, so
 * showOverSeat runs on its own beside this.
 */
#include "Games/InGame/GamesChatManager.h"

#include "Core/App/VelkManager.h"
#include "Core/Records/Model/Social.h"
#include "Core/Records/Utility.h"
#include "Domain/Stickers/StickerController.h"
#include "Domain/Stickers/StickerErrorParser.h"
#include "Domain/Stickers/StickerGridSlot.h"
#include "Domain/Stickers/StickerImageStore.h"
#include "Domain/Stickers/StickerMessageRules.h"
#include "Domain/Stickers/StickerSendGate.h"
#include "Games/InGame/GamesChatNotification.h"
#include "Games/InGame/StickerMessage.h"
#include "Games/Kit/Table.h"
#include "Games/Kit/TableSounds.h"
#include "Host/Frame/DeviceTime.h"
#include "Host/Tasks/Detach.h"
#include "Logging/VelkLog.h"
#include "Network/Api/WebApiClient/StickerApi.h"
#include "Network/Socket/Services/SocketController.h"
#include "UI/Sound/SoundManager.h"

static constexpr size_t KeptIds = 100;
static constexpr double LocalEchoSeconds = 3;

void GamesChatManager::onCreated() {
    m_soundSend = TableSounds::clip(QStringLiteral("games/ChatSend"));
    m_soundMessage = TableSounds::clip(QStringLiteral("games/ChatMessage"));
}

bool GamesChatManager::isAllowed() {
    const auto room = ResolveActiveRoom();
    // Without a room writing is allowed; with one, only a false flag forbids it.
    return !room || room->IsChat != false;
}

void GamesChatManager::setOpen(bool open) {
    m_isOpen = open;
    // Opening the list counts as reading everything; closing it leaves the count alone.
    if (open) m_unread = 0;
    emit changed();
}

bool GamesChatManager::TryHandleHardwareBack() {
    if (!m_isOpen || !isShown()) return false;
    setOpen(false);
    return true;
}

// Sending

void GamesChatManager::SendMessageRequest(const QString& text) {
    if (text.trimmed().isEmpty()) return;
    SoundManager::playClip(m_soundSend);
    emit sent();
    const auto game = Table::game();
    const auto user = Table::ownUser();
    const auto& requests = VelkManager::Instance()->socketController;
    if (!game || !game->room || !user || !requests) return;
    Message message{.SenderId = user->Id,
                    .RoomId = game->room->Id,
                    .MessageType = QStringLiteral("Text"),
                    .Body = text,
                    .SentAt = DateTime::utcNow()};
    requests->ChatInGameAction(message, game->room);
}

QCoro::Task<> GamesChatManager::SendStickerMessage(qint64 stickerId) {
    VelkLog::Log(QStringLiteral("[Sticker] GamesChat send start id=%1").arg(stickerId));
    const auto skip = [](const QString& why) { VelkLog::Warning(QStringLiteral("[GamesChat] ") + why); };
    const auto room = ResolveActiveRoom();
    const auto user = Table::ownUser();
    if (!room) co_return skip(QStringLiteral("SendSticker skipped — no active room."));
    if (!user) co_return skip(QStringLiteral("SendSticker skipped — no local user."));
    // The API takes the id as an int, so anything outside 1 to 2147483647 is turned away before
    // the casts below.
    if (stickerId < 1 || stickerId > std::numeric_limits<int>::max())
        co_return skip(QStringLiteral("SendSticker skipped — stickerId is missing."));
    // The last of the checks, so a send that is refused for another reason does not reach the
    // gate.
    if (!StickerSendGate::TryConsume())
        co_return skip(StickerErrorParser::ToFa(Velk::Model::Sticker::StickerErrorCodes::RateLimited));

    VelkLog::Log(QStringLiteral("[Sticker] POST room id=%1 stickerId=%2").arg(room->Id).arg(stickerId));
    // The widget can be destroyed while the request runs, and the coroutine would then resume
    // without it. The room and the user are held by shared pointers of its own, but members may be
    // used only after self has been checked.
    const QPointer<GamesChatManager> self(this);
    StickerApi api(VelkManager::Instance());
    const auto answer = co_await api.SendRoomStickerAsync(room->Id, int(stickerId));
    if (!self) co_return;
    if (!answer.IsSuccess() || !answer.Value()) {
        VelkLog::Warning(QStringLiteral("[Sticker] POST room failed http=%1 code=%2 %3")
                             .arg(answer.HttpStatus())
                             .arg(answer.ErrorCode())
                             .arg(StickerErrorParser::ToFa(answer)));
        co_return;
    }
    const auto& stored = *answer.Value();
    VelkLog::Log(QStringLiteral("[Sticker] POST room ok messageId=%1").arg(stored.Id));
    // Gaps in the answer are filled from the request: a sender of 0 becomes the user, an empty
    // type becomes a game sticker, and a time that can't be read becomes now.
    Message message{.Id = stored.Id,
                    .SenderId = stored.SenderId ? stored.SenderId : user->Id,
                    .RoomId = room->Id,
                    .MessageType =
                        stored.MessageType.isEmpty() ? QStringLiteral("STICKER_GAME") : stored.MessageType,
                    .TypeId = stored.TypeId ? stored.TypeId : Velk::Model::Social::MessageTypes::StickerGame,
                    .Body = stored.Body,
                    .Sticker = stored.Sticker,
                    .SentAt = DateTime::fromText(stored.SentAt.toStdString()).value_or(DateTime::utcNow())};
    // The sticker record must exist from here on, because AppendChatMessageToUi starts the picture
    // over the seat only for a message that has one. Its id and address are then completed from
    // what the user picked.
    if (!message.Sticker) message.Sticker.emplace();
    if (message.Sticker->stickerId < 1) message.Sticker->stickerId = int(stickerId);
    if (message.Sticker->imageUrl.trimmed().isEmpty())
        message.Sticker->imageUrl = StickerController::FindImageUrl(int(stickerId));
    // This also records the server's id, so a later copy of the message with the same id is
    // dropped.
    SendMessage(message);
    emit sent();
    StickerController::NotifySent(stickerMode(), int(stickerId));
}

// Who and where

std::shared_ptr<Room> GamesChatManager::ResolveActiveRoom() {
    const auto game = Table::game();
    // The running game's room comes first; the table's room serves until a game has one.
    return game && game->room ? game->room : Table::room();
}

std::shared_ptr<User> GamesChatManager::FindSenderUser(int senderId) {
    // An id of 0 stands for no sender. The user's own record is tried before the people in the
    // room, so it is found even without a room.
    if (senderId == 0) return nullptr;
    if (const auto own = Table::ownUser(); own && own->Id == senderId) return own;
    const auto present = Table::presentOf(ResolveActiveRoom().get(), senderId);
    return present ? present->user : nullptr;
}

int GamesChatManager::ResolveChairNumber(int senderId) {
    const auto present = Table::presentOf(ResolveActiveRoom().get(), senderId);
    // Both a sender who isn't present and one who is present without a chair end as -1, which
    // callers test with chair < 0.
    return present && present->ChairNumber ? *present->ChairNumber : -1;
}

QList<int> GamesChatManager::ConvertDateTimeTo_Shamsi(DateTime time) {
    return Chat::shamsi(Utility::InTehran(time));
}

QString GamesChatManager::ResolveSenderAvatar(const Message& message, const User* sender) {
    return message.SenderAvatar.isEmpty() && sender ? sender->Avatar : message.SenderAvatar;
}

// Showing

void GamesChatManager::SendMessage(const Message& message) {
    VelkLog::Log(QStringLiteral("Received in-game chat message."));
    // A repeated id ends here, before the sound, the list and the unread count. The 101st id
    // pushes out the oldest, and that message would be shown again if it came once more.
    if (std::ranges::find(messageIds, message.Id) != messageIds.end()) return;
    messageIds.push_back(message.Id);
    if (messageIds.size() > KeptIds) messageIds.pop_front();
    SoundManager::playClip(m_soundMessage);

    const auto own = Table::ownUser();
    const bool isMine = own && own->Id == message.SenderId;
    AppendChatMessageToUi(message, isMine);
    // Who sits at the table speaks there; the others need a notice to be heard
    const int chair = ResolveChairNumber(message.SenderId);
    // Asked after the list and the bubbles have been served, so a text has already been given to
    // its sender's bubbles. A chair of -1 counts as unseen without a look at any bubble.
    const bool isSeen =
        chair >= 0 && std::ranges::any_of(StickerMessage::ofChair(chair), &StickerMessage::isInSight);
    if (gameschatnotification && !isSeen) gameschatnotification->CreateNotif(message);
    // The user's own messages don't count as unread, even with the list closed.
    if (!isMine && !m_isOpen) set(m_unread, m_unread + 1);
}

void GamesChatManager::AppendChatMessageToUi(const Message& message, bool isMine) {
    // Without a list the seats are skipped as well, but SendMessage still goes on to the notice.
    if (!chatscene) return;
    const auto sender = FindSenderUser(message.SenderId);
    const QString name = sender ? sender->Name : message.SenderName;
    const QString avatar = ResolveSenderAvatar(message, sender.get());
    const QList<int> time = ConvertDateTimeTo_Shamsi(message.SentAt);
    if (StickerMessageRules::IsSticker(message.TypeId, message.Sticker, message.Body)) {
        int id = message.Sticker ? message.Sticker->stickerId : 0;
        QString stickerName;
        // A message without a usable id may carry it in its body; the parser writes into id and
        // stickerName.
        if (id < 1) StickerMessageRules::TryParseLegacyBody(message.Body, id, stickerName);
        const QString url = StickerController::ResolveChatImageUrl(message.Sticker, message.Body);
        chatscene->GamesChat_OnClickSendSticker(isMine, id, message.SenderId, name, time, message.Id, -1, url,
                                                avatar);
        // Needs the sticker record, which showOverSeat reads when the message brings no address.
        // It is detached because the picture may take a while, and the list shouldn't wait for it.
        if (message.Sticker) host::detach(showOverSeat(message), QStringLiteral("sticker"));
        return;
    }
    chatscene->GamesChat_OnClickSend(message.Body, isMine, message.SenderId, name, time, message.Id, -1,
                                     avatar);
    for (StickerMessage* bubble : StickerMessage::ofChair(ResolveChairNumber(message.SenderId)))
        bubble->StartShowText(message.Body);
}

// The message is taken by value: the coroutine outlives the call that started it, and a reference
// could dangle after the first wait.
QCoro::Task<> GamesChatManager::showOverSeat(Message message) {
    const int chair = ResolveChairNumber(message.SenderId);
    const auto own = Table::ownUser();
    const bool isMine = own && own->Id == message.SenderId;
    // Holds back the echo of a sticker that ShowChairSprite has already played. Played at 10 s on
    // chair 2, the user's own sticker for chair 2 is skipped at 12.5 s and shown again from 13 s
    // on. Other senders and other chairs are not affected.
    if (chair < 0 ||
        (isMine && chair == _localChair && host::unscaledNow() - _localChairAt < LocalEchoSeconds))
        co_return;

    const QPointer<GamesChatManager> self(this);
    QString url = StickerController::ResolveChatImageUrl(message.Sticker, message.Body);
    if (url.trimmed().isEmpty()) {
        const QString found =
            co_await StickerGridSlot::ResolveStickerUrlByIdAsync(message.Sticker->stickerId);
        url = found;
    }
    const QString file = co_await StickerImageStore::LoadSpriteAsync(url);
    // Between the waits only locals are used, so one check of self is enough, just before the
    // member call. The chair is the one found at the start, even if the sender has moved since.
    if (self && !file.isEmpty()) PlayChairSticker(chair, file);
}

void GamesChatManager::ShowChairSprite(int chair, const QString& sprite) {
    if (chair < 0 || sprite.isEmpty()) return;
    // Noted for showOverSeat, which compares chair and time with the server's copy.
    _localChair = chair;
    _localChairAt = host::unscaledNow();
    PlayChairSticker(chair, sprite);
}

void GamesChatManager::PlayChairSticker(int chair, const QString& sprite) {
    const auto bubbles = StickerMessage::ofChair(chair);
    for (StickerMessage* bubble : bubbles)
        bubble->StartShow(sprite);
    VelkLog::Log(QStringLiteral("[Sticker] Chair popup chair=%1 shown=%2").arg(chair).arg(bubbles.size()));
}
