/*
 * Runs the page of a conversation: it loads the messages, applies pushes and the user's actions to
 * a list with the newest first, and builds the visible rows from that list in redraw(). Requests
 * may end after the user has moved on, so the coroutines that change the list remember the
 * conversation, load or visit from before the wait and compare it afterwards. Changes that come in
 * during a load are repeated on its answer. Texts and edits go through the outbox one at a time,
 * and a sent text leaves the input field only once it is known to have arrived.
 */
#include "ChatPageController.h"

#include "Core/App/VelkManager.h"
#include "Core/Device/AppDevice.h"
#include "Core/Records/Model/Social.h"
#include "Core/Records/Utility.h"
#include "Domain/Stickers/StickerController.h"
#include "Domain/Stickers/StickerErrorParser.h"
#include "Domain/Stickers/StickerMessageRules.h"
#include "Domain/Stickers/StickerSendGate.h"
#include "Host/Layout/TextTools.h"
#include "Host/Tasks/Detach.h"
#include "Host/Tasks/Wanted.h"
#include "Logging/VelkLog.h"
#include "Network/Api/WebApi/ApiV2ErrorParser.h"
#include "Network/Api/WebApiClient/AccountChange.h"
#include "Network/Api/WebApiClient/SocialFeaturesApi.h"
#include "Network/Api/WebApiClient/StickerApi.h"
#include "Network/Socket/Services/SocketService.h"
#include "SocialUIManager.h"
#include "UI/Panels/UiManager.h"
#include "UI/Popups/PopupManager.h"

using namespace Velk::Model::Social;

static constexpr int PageSize = 150, ReplyLength = 40, ShownReplyLength = 20;

// The page that ActiveInstance() gives to other code. Showing or opening a conversation sets it.
static host::Ref<ChatPageController> active;

ChatPageController* ChatPageController::ActiveInstance() { return active; }

// Coming and going

void ChatPageController::onCreated() {
    myId = ownUserId();
    connect(&AccountChange::instance(), &AccountChange::happened, this,
            &ChatPageController::CloseConversation);
    // Messages pushed while the connection was down never came here, so each new connection loads
    // the list again.
    Network::onEachConnection(this, [this] {
        if (isShown() && m_isOpen) host::detach(LoadMessages(), QStringLiteral("messages"));
    });
}

void ChatPageController::onShown() {
    if (!m_isOpen) return;
    if (conversationId) active = this;
    host::detach(LoadMessages(), QStringLiteral("messages"));
}

void ChatPageController::onHidden() {
    // Another page may have become the active one already, and must stay so.
    if (active == this) active = nullptr;
}

void ChatPageController::onFrame() {
    const UiManager* panels = UiManager::Instance();
    if (m_isOpen && panels && panels->isMenuLeft()) CloseConversation();
}

void ChatPageController::OpenConversation(qint64 convId, const QString& title, const QString& avatarId,
                                          std::optional<int> id, bool peerHasLeft) {
    // Opening the same conversation again keeps the draft, the outbox and the known messages;
    // LoadMessages() below only refreshes them.
    if (convId != conversationId) startOver();
    conversationId = convId;
    // Comes after the new id is set, because SetPeerLeft() passes conversationId on to the hub.
    SetPeerLeft(peerHasLeft);
    if (convId) LastOpenedConversationId = convId;
    active = this;
    VelkLog::Log(
        QStringLiteral("[ChatPage] OpenConversation id=%1 on '%2'").arg(convId).arg(object()->objectName()));
    m_peer = std::make_shared<User>();
    m_peer->Id = id.value_or(0);
    m_peer->Avatar = avatarId;
    m_title = title;
    m_isOpen = true;
    emit changed();
    host::detach(LoadMessages(), QStringLiteral("messages"));
}

//! Nothing of a conversation stays for the next.
void ChatPageController::startOver() {
    // Makes a running LoadMessages() outdated. It then returns without touching m_isLoading, so
    // the flag has to be reset here.
    ++m_loads;
    m_isLoading = false;
    m_whileLoading.clear();
    messagesList.clear();
    HideActionPanel();
    CancelReply();
    editingMessageId.reset();
    m_failedLoads = 0;
    // Tells coroutines that are still sending that their outbox is gone, even if the user comes
    // back to the same conversation.
    ++m_visit;
    m_outbox.clear();
    m_isSending = false;
    unreadMessagesCount = 0;
    isUserAtBottom = true;
    emit scrollStateChanged();
    redraw();
    // Comes after the outbox and the edit are reset, since setInput() matches the new text against
    // both.
    setInput({});
}

void ChatPageController::CloseConversation() {
    const bool wasOpen = m_isOpen;
    startOver();
    conversationId = LastOpenedConversationId = 0;
    SetPeerLeft(false);
    if (active == this) active = nullptr;
    m_isOpen = false;
    emit changed();
    // While a read mark is under way, the list would be refreshed too early; sendReadMark() does
    // it after the last one.
    if (wasOpen && m_readMarks == 0) refreshList();
}

void ChatPageController::refreshList() {
    if (auto* hub = host::Scenes::instance()->find<SocialUIManager>(true)) hub->refresh();
}

bool ChatPageController::TryHandleHardwareBack() {
    if (!isShown()) return false;
    // The first press closes only the action panel, the next one the conversation.
    if (selectedMessageIndex >= 0) {
        HideActionPanel();
        return true;
    }
    if (!HasOpenConversation()) return false;
    CloseConversation();
    return true;
}

qint64 ChatPageController::CurrentConversationId() const {
    if (conversationId) return conversationId;
    // Loaded messages can still name their conversation when the page has lost its own id.
    for (const MessageDto& message : messagesList)
        if (message.ConversationId) return message.ConversationId;
    return 0;
}

void ChatPageController::SetPeerLeft(bool value) {
    peerLeft = value;
    emit changed();
    auto* hub = value ? host::Scenes::instance()->find<SocialUIManager>(true) : nullptr;
    if (hub) hub->MarkPeerLeft(conversationId);
}

// True means that the caller has nothing left to do or tell. That includes an answer for a
// conversation that is no longer the current one.
bool ChatPageController::HandleConversationError(const ApiOutcome& result, qint64 id) {
    if (id != CurrentConversationId()) return true;
    const qint64 status = result.HttpStatus();
    const int code = result.ErrorCode();
    // The conversation stays open for reading here; with peerLeft set, OnClickSend() and
    // SendStickerMessage() do nothing.
    if (status == 409 && code == 2022) {
        SetPeerLeft(true);
        return true;
    }
    if (!(status == 403 && code == 2005) && !(status == 404 && code == 2020)) return false;
    CloseConversation();
    // Uses the parameter, because CloseConversation() has just set conversationId to 0.
    if (auto* hub = host::Scenes::instance()->find<SocialUIManager>(true)) hub->RemoveConversation(id);
    PopupManager::Instance()->ShowErrorToast(QStringLiteral("این گفتگو دیگر در دسترس نیست."));
    return true;
}

// Messages

QCoro::Task<> ChatPageController::LoadMessages() {
    // Each load gets its own number, so that of several overlapping ones only the latest may
    // change the page.
    const int load = ++m_loads;
    const qint64 requested = conversationId;
    myId = ownUserId();
    m_isLoading = true;
    m_whileLoading.clear();
    SocialFeaturesApi api(VelkManager::Instance());
    const auto answer = co_await whileAlive(this, api.GetMessagesAsync(requested, 0, PageSize));
    // m_isLoading stays as it is: it belongs to the newer load by now, or startOver() has reset
    // it.
    if (load != m_loads) co_return;
    m_isLoading = false;
    if (requested != CurrentConversationId()) co_return;
    if (!answer.IsSuccess() && HandleConversationError(answer, requested)) co_return;
    // Taken out before the check for failure. If the load failed they aren't needed, as apply()
    // has already made them on the list that stays.
    const QList<Change> meanwhile = std::exchange(m_whileLoading, {});
    if (!answer.IsSuccess() || !answer.Value()) co_return reloadLater(); // what is known stays
    m_failedLoads = 0;
    const MessageDto* selected = selectedMessage();
    // The id is kept and not the pointer, which points into the list that is about to be replaced.
    const qint64 selectedId = selected ? selected->Id : 0;
    // The answer may be older than changes made during the wait, and this assignment drops them
    // from the list. Repeating them brings them back, and since the additions check for known ids,
    // a message that the answer already contains isn't doubled.
    messagesList = answer.Value()->Messages;
    for (const Change& change : meanwhile)
        change(messagesList);
    lookForUnanswered();
    // What the user is about to answer stays chosen
    selected = selectedMessage();
    // The selection is an index. If another message stands at that place now, an action would hit
    // the wrong one.
    if (!selected || selected->Id != selectedId) HideActionPanel();
    redraw();
    // Someone who reads further up is neither moved, nor are the messages marked as read.
    if (messagesList.isEmpty() || !isUserAtBottom) co_return;
    showNewest(0);
    markRead();
}

//! Pushes bring only what is said from now on. After 1, 2, 4 ... seconds, at most 32.
void ChatPageController::reloadLater() {
    if (!isShown() || !m_isOpen) return;
    startRoutine([this, load = m_loads, wait = 1 << std::min(m_failedLoads++, 5)]() -> host::Routine {
        co_await host::realSeconds(wait);
        // Another load has started meanwhile, or the conversation was left: this try is no longer
        // needed.
        if (load == m_loads) host::detach(LoadMessages(), QStringLiteral("messages"));
    });
}

void ChatPageController::markRead() {
    // Counts the marks that are under way, so that closing the page can leave the refresh of the
    // list to the last of them.
    ++m_readMarks;
    host::detach(sendReadMark(), QStringLiteral("read mark"));
}

QCoro::Task<> ChatPageController::sendReadMark() {
    SocialFeaturesApi api(VelkManager::Instance());
    co_await whileAlive(this, api.ReadConversation(conversationId));
    if (--m_readMarks == 0 && !m_isOpen) refreshList();
}

// Makes a change on the list at once and, during a load, also keeps it for the answer. Changes
// therefore run up to twice, on different lists, and must own what they capture. The result tells
// whether the list shown now has changed.
bool ChatPageController::apply(const Change& change) {
    if (m_isLoading) m_whileLoading.append(change);
    return change(messagesList);
}

static ChatPageController::MessageDto* findIn(QList<ChatPageController::MessageDto>& messages, qint64 id) {
    const auto found = std::ranges::find(messages, id, &ChatPageController::MessageDto::Id);
    return found == messages.end() ? nullptr : &*found;
}

static bool isKnown(QList<ChatPageController::MessageDto>& messages, qint64 id) {
    // An id of 0 never counts as known, so messages without an id aren't taken for duplicates of
    // each other.
    return id != 0 && findIn(messages, id);
}

// The pointer is good only until messagesList changes, so don't keep it across a co_await.
const ChatPageController::MessageDto* ChatPageController::find(qint64 messageId) const {
    const auto found = std::ranges::find(messagesList, messageId, &MessageDto::Id);
    return found == messagesList.end() ? nullptr : &*found;
}

static QString previewOf(const ChatPageController::MessageDto& message) {
    return StickerMessageRules::Preview(message.TypeId, message.Sticker, message.Body);
}

static QString cut(const QString& text, qsizetype length) {
    return text.size() > length ? host::cutText(text, length) + QStringLiteral("...") : text;
}

static QString TrimReplyText(QString text) {
    text.replace(u'\n', u' ').replace(u'\r', u' ');
    return cut(cut(text, ReplyLength), ShownReplyLength);
}

static QList<int> shownTime(const QString& sentAt) {
    const auto sent = DateTime::fromText(sentAt.toStdString());
    // A time that can't be read gives six zeros, so the row always has its six numbers.
    return sent ? Chat::shamsi(Utility::InTehran(*sent)) : QList<int>{0, 0, 0, 0, 0, 0};
}

Chat ChatPageController::rowOf(const MessageDto& message) const {
    Chat row{.userId = message.SenderId,
             .avatarUrl = message.SenderAvatar,
             .ShamsiTime = shownTime(message.SentAt),
             .isMine = message.SenderId == myId,
             .message = message.Body,
             .messageID = message.Id,
             .ConversationId = message.ConversationId,
             .isSticker = StickerMessageRules::IsSticker(message.TypeId, message.Sticker, message.Body),
             .isEdited = !message.ModifiedAt.isEmpty()};
    // A reply to a message outside the loaded ones is shown without a quote.
    if (message.ReplyToMessageId)
        if (const MessageDto* replied = find(*message.ReplyToMessageId)) {
            row.quote = TrimReplyText(previewOf(*replied));
            row.replyToMessageId = replied->Id;
        }
    if (!row.isSticker) return row;
    int id = message.Sticker ? message.Sticker->stickerId : 0;
    QString name;
    // Without a usable id in the sticker itself, the id is looked for in the text of the message,
    // as older stickers carry it.
    if (id < 1) StickerMessageRules::TryParseLegacyBody(message.Body, id, name);
    row.stickerId = id;
    row.stickerImageUrl = StickerController::ResolveChatImageUrl(message.Sticker, message.Body);
    if (id < 1 && row.stickerImageUrl.trimmed().isEmpty())
        VelkLog::Warning(
            QStringLiteral("[Sticker] Chat message %1 has no sticker imageUrl or id").arg(message.Id));
    return row;
}

void ChatPageController::redraw() {
    // A message that is gone can't be edited any more: the field is for the next one
    const MessageDto* edited = editingMessageId ? find(*editingMessageId) : nullptr;
    if (editingMessageId && (!edited || edited->IsDeleted)) {
        editingMessageId.reset();
        // The edit is reset before this, so that setInput() treats the empty field as that of a
        // new message.
        setInput({});
        emit changed();
    }
    QList<Chat> rows;
    for (const MessageDto& message : std::as_const(messagesList))
        rows.append(rowOf(message));
    // The list stays where it is when single rows come and go
    const qsizetype more = rows.size() - m_rows.rowCount();
    // If the old first row now stands at index `more`, the new rows all came in front. With 7, 6
    // shown and 9, 8, 7, 6 wanted, `more` is 2 and rows[2] is 7; 8 is inserted first and then 9,
    // which keeps the order.
    if (more > 0 && m_rows.rowCount() > 0 && rows[more].messageID == m_rows.at(0).messageID)
        for (qsizetype i = more - 1; i >= 0; --i)
            m_rows.prepend(rows[i]);
    if (more == -1) {
        // Looks for the first place where the two differ: with 9, 8, 7 shown and 9, 7 wanted, that
        // is index 1. If no row differs, it is the last one that goes.
        int gone = 0;
        while (gone < rows.size() && rows[gone].messageID == m_rows.at(gone).messageID)
            ++gone;
        m_rows.removeAt(gone);
    }
    // Passes on the whole list in any case, since rows that kept their place may have another text
    // or quote.
    m_rows.setRows(std::move(rows));
}

void ChatPageController::AddReceivedMessage(const MessageDto& message) {
    if (!m_isOpen || message.ConversationId != conversationId) return;
    const bool isNew = apply([message](QList<MessageDto>& messages) {
        // An own message can come both as a push and as the answer to sending it; whichever is
        // second changes nothing.
        if (isKnown(messages, message.Id)) return false;
        messages.prepend(message);
        return true;
    });
    if (!isNew) return;
    if (message.SenderId != myId) UpdatePeerLeft(false); // whoever writes is back
    const bool isSeen = isUserAtBottom;                  // the new row may push the view up
    // A message added in front shifts the others by one place, and the panel knows its message
    // only by the place.
    HideActionPanel();
    redraw();
    if (isSeen) {
        showNewest(0.1);
        markRead();
    } else {
        ++unreadMessagesCount;
        emit scrollStateChanged();
    }
}

void ChatPageController::UpdateEditedMessage(const MessageDto& message) {
    const bool isThere = apply([message](QList<MessageDto>& messages) {
        MessageDto* known = findIn(messages, message.Id);
        if (!known) return false;
        // Only the text and the time of the edit are taken over; the rest of the known message
        // stays, whatever the new one contains.
        known->Body = message.Body;
        known->ModifiedAt = message.ModifiedAt;
        return true;
    });
    if (!isThere) return;
    // CommitEditAsync() shows no success of its own, so the user learns of it here.
    if (message.SenderId == myId)
        PopupManager::Instance()->ShowSuccessToast(QStringLiteral("پیام با موفقیت ویرایش شد!"), 2);
    redraw();
}

static bool takeOut(QList<ChatPageController::MessageDto>& messages, qint64 id) {
    return messages.removeIf([id](const auto& message) { return message.Id == id; }) > 0;
}

void ChatPageController::RemoveDeletedMessage(qint64 messageId, qint64 conversation) {
    if (!m_isOpen || conversation != conversationId) return;
    // Nothing is left to do if deleteMessage() has already taken it out, and the other way round.
    if (!apply([messageId](QList<MessageDto>& messages) { return takeOut(messages, messageId); })) return;
    HideActionPanel(); // it names its message by the place
    redraw();
}

// Scrolling

void ChatPageController::showNewest(double duration) {
    // The state is set before the view moves, so messages that arrive during the scrolling count
    // as seen.
    isUserAtBottom = true;
    unreadMessagesCount = 0;
    emit scrollStateChanged();
    emit scrollWanted(0, duration);
}

void ChatPageController::OnScrollValueChanged(bool isAtBottom) {
    if (isAtBottom == isUserAtBottom) return;
    isUserAtBottom = isAtBottom;
    // Whoever reaches the end has seen the new messages; scrolling away leaves the count as it is.
    if (isAtBottom) unreadMessagesCount = 0;
    emit scrollStateChanged();
}

void ChatPageController::OnClickScrollToBottom() {
    if (!messagesList.isEmpty()) showNewest(0.3);
}

bool ChatPageController::ScrollToMessage(qint64 messageId, double duration) {
    const MessageDto* message = find(messageId);
    if (!message) {
        VelkLog::Warning(
            QStringLiteral("Message with ID %1 not found in current conversation.").arg(messageId));
        return false;
    }
    // The distance from the start of the list is also the row, since redraw() makes one row for
    // each message in the same order.
    emit scrollWanted(int(message - messagesList.constData()), duration);
    return true;
}

// Sending

void ChatPageController::setInput(const QString& text) {
    if (text == m_input) return;
    m_input = text;
    // Each change of the field may break up an outgoing text, so the outbox compares again before
    // anyone asks it.
    m_outbox.follow(m_input, isEditing());
    emit inputChanged();
}

void ChatPageController::OnClickSend() {
    if (peerLeft || m_input.trimmed().isEmpty()) return;
    // The order matters: tryAgain() notes the whole field for a text that had no answer, and add()
    // then appends only what follows it. While something is being sent, the unanswered state
    // belongs to sendOutgoing() and is left alone.
    if (!m_isSending) m_outbox.tryAgain(m_input, isEditing());
    m_outbox.add(m_input, replyToMessageId, editingMessageId);
    // A running sendOutgoing() finds the new entry by itself; a second one would send the first
    // entry twice.
    if (!m_isSending) host::detach(sendOutgoing(), QStringLiteral("message"));
}

QCoro::Task<> ChatPageController::sendOutgoing() {
    const int visit = m_visit;
    m_isSending = true;
    // Goes on for as long as each entry succeeds. Entries added during a wait are picked up too,
    // as the outbox is asked anew each time.
    for (bool hasArrived = true; hasArrived && !m_outbox.isEmpty();) {
        auto sending = m_outbox.first().edited ? CommitEditAsync() : SendConversationBodyAsync();
        hasArrived = co_await whileAlive(this, std::move(sending));
        // startOver() has emptied the outbox and reset m_isSending, and the new visit may be
        // sending already. Nothing here may be touched any more.
        if (visit != m_visit) co_return;
    }
    m_isSending = false;
    // After a failure the entries behind it are dropped, but their text still stands in the field.
    // An entry without an answer is kept for the next press.
    m_outbox.stop();
}

void ChatPageController::takeOff() { setInput(m_outbox.takeOff(m_input, isEditing())); }

// Tries the page's own id, then that of the loaded messages, then the conversation opened last. 0
// means that there is none, and nothing can be sent.
qint64 ChatPageController::EnsureConversationIdResolved() {
    if (conversationId) return conversationId;
    const char* from = "messages";
    conversationId = CurrentConversationId();
    if (!conversationId) {
        conversationId = LastOpenedConversationId;
        from = "LastOpenedConversationId";
    }
    if (conversationId) {
        active = this;
        VelkLog::Log(QStringLiteral("[ChatPage] Recovered conversationId=%1 from %2.")
                         .arg(conversationId)
                         .arg(QLatin1String(from)));
    }
    return conversationId;
}

// Sends the first text of the outbox. True lets sendOutgoing() go on with the next entry, false
// stops it.
QCoro::Task<bool> ChatPageController::SendConversationBodyAsync() {
    const int visit = m_visit;
    const qint64 id = EnsureConversationIdResolved();
    if (!id) {
        VelkLog::Error(QStringLiteral("[ChatPage] Send failed — conversationId is 0."));
        co_return false;
    }
    // The last try brought no answer, so the messages are read first. If the text is among them,
    // lookForUnanswered() has taken it off during this load, and sending it again would double it.
    if (m_outbox.isUnanswered()) {
        co_await whileAlive(this, LoadMessages());
        if (visit != m_visit || !m_outbox.isUnanswered())
            co_return true; // the user has left, or it has arrived
        // No list has been compared since, so it is still open whether the text has arrived. It
        // isn't sent again until that is known.
        if (!m_outbox.isMissing()) {
            tellOffline();
            co_return false;
        }
        m_outbox.joinRest(replyToMessageId);
    }

    // Taken from the entry and not from the page, where the user may have chosen another message
    // to reply to since the press.
    const auto reply = m_outbox.first().reply;
    // Marks the state before sending: a message counts as the lost one only if its id is higher
    // than this.
    const qint64 newest = messagesList.isEmpty() ? 0 : messagesList.first().Id;
    SocialFeaturesApi api(VelkManager::Instance());
    const SendMessageRequest request{
        .body = m_outbox.first().text, .typeId = MessageTypes::Text, .replyToMessageId = reply};
    const auto answer = co_await whileAlive(this, api.SendMessageAsync(id, request));
    if (id != CurrentConversationId()) co_return false;
    if (answer.IsSuccess() && answer.Value()) {
        ApplySentMessage(*answer.Value(), reply);
        // If the same conversation was closed and opened again during the wait, the id still
        // matches, but the outbox is a new one and may be empty.
        if (visit == m_visit) takeOff();
        co_return true;
    }
    VelkLog::Error(QStringLiteral("Send Message Failed"));
    if (visit != m_visit) co_return false;
    // A status below 400 without a usable answer leaves open whether the server has stored the
    // message. From 400 on it has refused, and the text can simply be sent again.
    const bool isAnswered = answer.HttpStatus() >= 400;
    if (!isAnswered) {
        m_outbox.missAnswer(newest);
        // Looks at once whether the message is there after all; then the user gets no error.
        co_await whileAlive(this, LoadMessages());
        if (visit != m_visit || !m_outbox.isUnanswered()) co_return true; // it has arrived after all
    }
    if (!HandleConversationError(answer, id)) tellRefusal(answer);
    co_return false;
}

void ChatPageController::lookForUnanswered() {
    if (!m_outbox.hasArrived(messagesList, myId)) return;
    // Done before takeOff(), which removes the entry that is compared here. A reply chosen since
    // then stays.
    if (replyToMessageId == m_outbox.first().reply) CancelReply();
    takeOff();
}

void ChatPageController::tellOffline() {
    PopupManager::Instance()->ShowErrorToast(
        QStringLiteral("ارتباط با سرور برقرار نیست. نوشته‌ات "
                       "همین‌جا می‌ماند."));
}

void ChatPageController::tellRefusal(const ApiOutcome& answer) {
    if (answer.HttpStatus() < 400) return tellOffline();
    std::optional<Response> refusal;
    // The server's own words are shown if it gave any, otherwise a general sentence.
    const bool hasReason = ApiV2ErrorParser::TryToResponse(answer, refusal) && !refusal->title.isEmpty();
    PopupManager::Instance()->ShowErrorToast(hasReason ? refusal->title
                                                       : QStringLiteral("فرستاده نشد. دوباره امتحان کن."));
}

void ChatPageController::ApplySentMessage(const MessageDto& message, std::optional<qint64> sentReply) {
    // Comes before the check for a known message: even if a push was faster, the reply has been
    // used. Another reply that the user chose during the wait stays.
    if (replyToMessageId == sentReply) CancelReply();
    const bool isNew = apply([message](QList<MessageDto>& messages) {
        if (isKnown(messages, message.Id)) return false;
        messages.prepend(message);
        return true;
    });
    if (!isNew) return;
    HideActionPanel();
    redraw();
    showNewest(0.1);
    emit focusWanted();
}

// Stickers don't pass through the outbox or the input field, so one that fails isn't kept for
// another try.
QCoro::Task<> ChatPageController::SendStickerMessage(qint64 stickerId) {
    if (peerLeft) co_return;
    const QString page = object()->objectName();
    VelkLog::Log(QStringLiteral("[Sticker] ChatPage send start id=%1 on %2").arg(stickerId).arg(page));
    const qint64 id = EnsureConversationIdResolved();
    if (!id) {
        VelkLog::Warning(QStringLiteral("[ChatPage] SendSticker skipped on '%1'. localId=%2, current=%3, "
                                        "lastOpened=%4, active=%5. Open a chat thread first.")
                             .arg(page)
                             .arg(conversationId)
                             .arg(CurrentConversationId())
                             .arg(LastOpenedConversationId)
                             .arg(active ? active->object()->objectName() : QStringLiteral("null")));
        co_return;
    }
    // The id is cast to int further down, so larger values must stop here.
    if (stickerId < 1 || stickerId > std::numeric_limits<int>::max()) {
        VelkLog::Warning(QStringLiteral("[ChatPage] SendSticker skipped — stickerId is missing."));
        co_return;
    }
    // Asked after the other checks, so a sticker that can't be sent anyway doesn't count against
    // the limit.
    if (!StickerSendGate::TryConsume()) {
        VelkLog::Warning(QStringLiteral("[ChatPage] ") +
                         StickerErrorParser::ToFa(Velk::Model::Sticker::StickerErrorCodes::RateLimited));
        co_return;
    }
    VelkLog::Log(QStringLiteral("[Sticker] POST conversation id=%1 stickerId=%2").arg(id).arg(stickerId));
    const auto reply = replyToMessageId;
    StickerApi api(VelkManager::Instance());
    const auto answer =
        co_await whileAlive(this, api.SendConversationStickerAsync(id, int(stickerId), reply));
    if (!isShown() || id != CurrentConversationId()) co_return;
    if (answer.IsSuccess() && answer.Value()) {
        MessageDto message = *answer.Value();
        VelkLog::Log(QStringLiteral("[Sticker] POST conversation ok messageId=%1").arg(message.Id));
        // Fills in what the answer left out, from the sticker that was sent. Otherwise rowOf()
        // might find neither an id nor an image for it.
        if (!message.TypeId) message.TypeId = MessageTypes::Sticker;
        if (!message.Sticker) message.Sticker.emplace();
        if (message.Sticker->stickerId < 1) message.Sticker->stickerId = int(stickerId);
        if (message.Sticker->imageUrl.trimmed().isEmpty())
            message.Sticker->imageUrl = StickerController::FindImageUrl(int(stickerId));
        ApplySentMessage(message, reply);
        StickerController::NotifySent(stickerMode(), int(stickerId));
        co_return;
    }
    if (HandleConversationError(answer, id)) co_return;
    VelkLog::Warning(QStringLiteral("[Sticker] POST conversation failed http=%1 code=%2 %3")
                         .arg(answer.HttpStatus())
                         .arg(answer.ErrorCode())
                         .arg(StickerErrorParser::ToFa(answer)));
}

// The actions of a message

const ChatPageController::MessageDto* ChatPageController::selectedMessage() const {
    // The index may be -1 or point beyond a list that has become shorter. A deleted message counts
    // as not selected, so the actions that ask here ignore it.
    if (selectedMessageIndex < 0 || selectedMessageIndex >= messagesList.size()) return nullptr;
    const MessageDto& message = messagesList[selectedMessageIndex];
    return message.IsDeleted ? nullptr : &message;
}

void ChatPageController::ShowActionPanelForMessage(int index) {
    if (index < 0 || index >= messagesList.size()) return;
    // A second tap on the same message closes the panel.
    if (index == selectedMessageIndex) return HideActionPanel();
    selectedMessageIndex = index;
    const MessageDto& message = messagesList[index];
    const bool isMine = message.SenderId == myId;
    m_canDelete = isMine && !message.IsDeleted;
    // Builds on m_canDelete, so only own messages that still exist can be edited, and no stickers.
    m_canEdit = m_canDelete && !StickerMessageRules::IsSticker(message.TypeId, message.Sticker, message.Body);
    m_canReport = !isMine && !message.IsDeleted;
    emit selectedChanged();
}

void ChatPageController::HideActionPanel() {
    if (selectedMessageIndex < 0) return;
    selectedMessageIndex = -1;
    emit selectedChanged();
}

QString ChatPageController::replyPreview() const {
    return replyToMessageCache ? previewOf(*replyToMessageCache) : QString();
}

void ChatPageController::BeginReplySelectedMessage() {
    if (selectedMessageIndex < 0 || selectedMessageIndex >= messagesList.size()) return;
    // A copy, so that the preview above the field lasts even if the message leaves the list.
    replyToMessageCache = messagesList[selectedMessageIndex];
    replyToMessageId = replyToMessageCache->Id;
    HideActionPanel();
    emit changed();
    emit focusWanted();
}

void ChatPageController::CancelReply() {
    replyToMessageId.reset();
    replyToMessageCache.reset();
    emit changed();
}

void ChatPageController::BeginEditSelectedMessage() {
    const MessageDto* message = selectedMessage();
    if (!message || message->SenderId != myId) return;
    const auto sent = DateTime::fromText(message->SentAt.toStdString());
    const auto refuse = [this](const QString& why) {
        PopupManager::Instance()->ShowErrorToast(why, 3);
        HideActionPanel();
    };
    if (!sent) return refuse(QStringLiteral("خطا در تشخیص زمان پیام."));
    // Only a local time is converted; any other kind is compared as it stands.
    const DateTime utc = sent->kind() == DateTime::Kind::Local ? sent->toUtc() : *sent;
    // Asked only when the edit begins. CommitEditAsync() doesn't look at the age again.
    if ((Utility::GetUtcNow() - utc).totalHours() > 12)
        return refuse(QStringLiteral("امکان ویرایش پیام بعد از ۱۲ ساعت وجود ندارد."));
    // Set before the text, so that setInput() sees an edit and no outgoing text is taken to stand
    // in the field.
    editingMessageId = message->Id;
    setInput(message->Body);
    CancelReply();
    HideActionPanel();
    emit focusWanted();
}

QCoro::Task<bool> ChatPageController::CommitEditAsync() {
    const int visit = m_visit;
    // Copied, because the outbox can be emptied during the wait.
    const QString text = m_outbox.first().text;
    // sendOutgoing() calls this only for entries with `edited` set, so the value is there.
    const qint64 id = conversationId, edited = *m_outbox.first().edited;
    SocialFeaturesApi api(VelkManager::Instance());
    const EditMessageRequest request{.newBody = text};
    const auto answer = co_await whileAlive(this, api.EditMessageAsync(id, edited, request));
    if (id != CurrentConversationId()) co_return false;
    if (!answer.IsSuccess() && HandleConversationError(answer, id)) co_return false;
    if (!answer.IsSuccess() || !answer.Value()) {
        VelkLog::Error(QStringLiteral("Edit Message Failed"));
        tellRefusal(answer);
        co_return false;
    }
    // An edit isn't marked as standing in the field, so this removes the entry and leaves the text
    // alone.
    if (visit == m_visit) takeOff();
    // An answer with an empty body counts as a confirmation of the text that was sent.
    const QString body = answer.Value()->Body.isEmpty() ? text : QString(answer.Value()->Body);
    apply([edited, body](QList<MessageDto>& messages) {
        // Returns true even if the message isn't found: the result isn't used here, and a running
        // load repeats the change on its own list.
        if (MessageDto* message = findIn(messages, edited)) message->Body = body;
        return true;
    });
    // The user may be at the next one already, or still have something to add
    if (editingMessageId == edited && m_input.trimmed() == text) {
        editingMessageId.reset();
        setInput({});
    }
    HideActionPanel();
    redraw();
    emit changed();
    emit focusWanted();
    co_return true;
}

void ChatPageController::DeleteSelectedMessage() {
    const MessageDto* message = selectedMessage();
    if (!message || message->SenderId != myId) return;
    // Noted before the panel closes, because hiding it clears the selection.
    const qint64 id = message->Id;
    HideActionPanel();
    host::detach(deleteMessage(id), QStringLiteral("message"));
}

QCoro::Task<> ChatPageController::deleteMessage(qint64 messageId) {
    const qint64 id = conversationId;
    SocialFeaturesApi api(VelkManager::Instance());
    const auto answer = co_await whileAlive(this, api.DeleteMessageAsync(id, messageId));
    if (id != CurrentConversationId()) co_return;
    if (!answer.IsSuccess()) {
        if (HandleConversationError(answer, id)) co_return;
        VelkLog::Error(QStringLiteral("Delete Message Failed"));
        // It may be gone all the same, now or since an earlier try
        if (answer.HttpStatus() < 400 || answer.HttpStatus() == 404)
            co_await whileAlive(this, LoadMessages());
        co_return;
    }
    // If a push has already taken the message out, there is neither a toast nor a redraw.
    if (!apply([messageId](QList<MessageDto>& messages) { return takeOut(messages, messageId); })) co_return;
    PopupManager::Instance()->ShowSuccessToast(QStringLiteral("پیام با موفقیت حذف شد!"), 2);
    HideActionPanel();
    redraw();
}

void ChatPageController::CopySelectedMessage() {
    const MessageDto* message = selectedMessage();
    if (!message) return;
    // Copies what the preview shows, which for a sticker need not be the body of the message.
    appDevice().clipboard->setText(previewOf(*message));
    PopupManager::Instance()->ShowSuccessToast(QStringLiteral("پیام کپی شد!"), 2);
    HideActionPanel();
}

void ChatPageController::ReportSelectedMessage() {
    const MessageDto* message = selectedMessage();
    if (!message) return;
    const qint64 id = message->Id;
    HideActionPanel();
    host::detach(reportMessage(id), QStringLiteral("report"));
}

QCoro::Task<> ChatPageController::reportMessage(qint64 messageId) {
    SocialFeaturesApi api(VelkManager::Instance());
    // Does without whileAlive(), because nothing of the page is used after the wait: the user gets
    // the result even if the page is gone.
    const bool isTaken = co_await api.ReportMessage(conversationId, messageId);
    if (isTaken)
        PopupManager::Instance()->ShowSuccessToast(QStringLiteral("گزارش شما ثبت شد."), 2);
    else
        PopupManager::Instance()->ShowErrorToast(QStringLiteral("ثبت گزارش ناموفق بود."), 3);
}
