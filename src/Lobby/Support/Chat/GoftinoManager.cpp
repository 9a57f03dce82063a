/*
 * Shows the support conversation and keeps it up to date. Messages that GoftinoNetwork fetches are
 * merged by CreateMessages into Messagedata, oldest first, and CreateMessage hands new ones to the
 * chat scene as rows. Showing the panel fetches the latest and starts the polling; a sent message
 * is added at once by addSent, and message_id keeps a later fetch from adding it again. The
 * requests at the end use the panel's own goftinodata and chatId, so GetUserData has to fill
 * chatId before the others are of use.
 */
#include "Lobby/Support/Chat/GoftinoManager.h"

#include "Core/App/VelkManager.h"
#include "Host/Tasks/Detach.h"
#include "Host/Tasks/Wanted.h"
#include "Lobby/Support/CancellableLoading.h"
#include "Logging/VelkLog.h"
#include "Network/Api/WebApiClient/AccountChange.h"
#include "UI/Popups/PopupManager.h"
#include "UI/Sound/SoundManager.h"

using namespace Qt::StringLiterals;

//! Begins what the app writes by itself.
static const QString AppMark = u"[Velk]"_s;
//! What is shown as the date of a message that has none.
static const DateTime NoDate(1621, 3, 21);

static std::optional<DateTime> timeOf(const QString& text) { return DateTime::fromText(text.toStdString()); }

void GoftinoManager::onCreated() {
    const auto clip = [](const char* name) {
        // "ChatSend" becomes ":/assets/sounds/games/ChatSend.wav".
        return host::AudioClip::load(u":/assets/sounds/games/%1.wav"_s.arg(QLatin1String(name)));
    };
    goftinodata = GoftinoUrlData::current();
    Sound_Send = clip("ChatSend");
    Sound_CreateMessage = clip("ChatMessage");
    // The conversation itself is the device's
    connect(&AccountChange::instance(), &AccountChange::happened, this, [this] {
        // Only the draft belongs to the account that was left; the rows stay.
        user_messege.clear();
        emit changed();
    });
}

void GoftinoManager::BackButtonClick() {
    object()->setActive(false); // what it was opened from lies below
    if (uiManager) uiManager->ActivePanel = uiManager->mainMenu();
    SoundManager::playEffect(SoundType::BackButton);
}

// With a conversation, its last 50 messages are fetched and polling starts. Without one, a
// signed-in user gets a new conversation and is greeted at once, before the service answers.
// Without a conversation and without a user, nothing happens.
void GoftinoManager::onShown() {
    auto* network = GoftinoNetwork::Instance();
    const auto user = VelkManager::Instance()->userData->user;
    if (!network) return;
    if (network->hasConversation()) {
        VelkLog::Log(u">>>   userID and chatID Have a value   <<<"_s);
        host::detach(GetAllMessages(50, IsUseForChatSystem), u"support chat"_s);
        startPolling();
    } else if (user && user->Id != 0) {
        // GetUserData sets this flag when it asks for a conversation itself, so a second one is
        // not asked for here.
        if (!SendUserDataToGoftino) host::detach(GetClientData(), u"support chat"_s);
        VelkLog::Log(u">>>   userID Or chatID value was null   <<<"_s);
        greet({});
    }
}

// Polling starts once there is a conversation to ask about. The first fetch runs without the
// overlay, as the greeting is already on the page.
QCoro::Task<> GoftinoManager::GetClientData() {
    const auto created = co_await whileShown(this, GoftinoNetwork::Instance()->GetUserData());
    GoftinoNetwork::logReport(created.report);
    if (!created.isSuccess()) co_return;
    startPolling();
    co_await whileShown(this, GetAllMessages());
}

// Reading

QCoro::Task<> GoftinoManager::GetAllMessages(int number, bool covers) {
    // Held in an optional so that the overlay exists only when asked for; it ends with the
    // coroutine, also on the early return after a failure.
    std::optional<LoadingScope> loading;
    if (covers) loading.emplace(cancellableLoading(u"در حال دریافت پیام ها ..."_s));
    const auto answer = co_await whileShown(this, GoftinoNetwork::Instance()->GetAllMessages(number));
    GoftinoNetwork::logReport(answer.report);
    if (!answer.isSuccess()) co_return;
    CreateMessages(answer.reply->data.messages);
}

void GoftinoManager::startPolling() {
    // May be called again at any time: a loop that is running is kept, so there are never two
    // asking side by side.
    if (!m_polling.isRunning()) m_polling = startRoutine(poll());
}

host::Routine GoftinoManager::poll() {
    while (true) {
        // The wait comes first, since whoever starts the polling fetches or adds messages itself.
        // The update is detached, so a slow answer does not hold up the next round.
        co_await host::seconds(WaittingTime);
        if (!enabled()) co_return;
        host::detach(update(), u"support chat"_s);
        VelkLog::Log(u"Update Request Sended !"_s);
    }
}

QString GoftinoManager::sinceLastFetched() const {
    // Not since the user's own last one: the support may have written just before that
    return Messagedata.isEmpty() ? u""_s : Setfrom_dateForSendToGoftino(m_lastFetched);
}

QCoro::Task<> GoftinoManager::update() {
    const QString since = sinceLastFetched();
    const auto answer = co_await whileShown(this, GoftinoNetwork::Instance()->UpdateMessages(since));
    GoftinoNetwork::logReport(answer.report);
    if (!answer.isSuccess() || answer.reply->data.messages.isEmpty()) co_return;
    VelkLog::Log(u"You have some Messages: %1"_s.arg(answer.reply->data.messages.size()));
    CreateMessages(answer.reply->data.messages);
}

// The parts 1403, 1, 1, 9, 5, 7 become "1403-1-1T9:5:7". A text that cannot be read as a time
// gives the zero date, which is also what is asked with while the greeting is the only row.
QString GoftinoManager::Setfrom_dateForSendToGoftino(const QString& messageTime) {
    const auto time = timeOf(messageTime);
    if (!time) return u"0-0-0T00:00:00"_s;
    const QList<int> parts = Chat::shamsi(*time);
    return u"%1-%2-%3T%4:%5:%6"_s.arg(parts[0]).arg(parts[1]).arg(parts[2]).arg(parts[3]).arg(parts[4]).arg(
        parts[5]);
}

void GoftinoManager::greet(const QString& id) {
    // exchange returns the old value, so the first call greets and later ones return, whichever of
    // onShown and CreateMessages comes first. The greeting has no date and is therefore shown with
    // NoDate.
    if (std::exchange(FirstOperatorMessage, true)) return;
    CreateMessage(
        {.message_id = id, .sender = {.from = u"operator"_s}, .content = u"سلام چه کمکی از دستم بر میاد؟"_s});
}

// Expects the messages newest first, as the service gives them, while Messagedata is oldest first.
// It works on a copy and then decides whether new rows can simply be appended or all of them must
// be built again.
void GoftinoManager::CreateMessages(const QList<GMessage>& messages) {
    if (messages.isEmpty()) return;
    m_lastFetched = messages.first().date;
    // Before the copy below is taken, so that the greeting stands above the fetched messages.
    greet(u"velk"_s);
    // Goes through the whole answer, since the support may have read messages that have long been
    // shown.
    for (const GMessage& message : messages)
        if (const qsizetype known = placeOf(message); known >= 0)
            Messagedata[known].is_seen = message.is_seen;
    // From the newest on: those that are there tell where the others belong
    QList<GMessage> all = Messagedata;
    // Where the next unknown message goes. Inserting at the same place pushes newer ones back,
    // which turns the order round: with A shown, the answer C, B, A puts C at 1, then B at 1,
    // giving A, B, C.
    qsizetype place = all.size();
    bool isBetween = false;
    for (const GMessage& message : messages.mid(0, poolSize + 1)) {
        // Such texts get no row, like the introduction that opens a conversation, but they still
        // counted for m_lastFetched above.
        if (message.content.contains(AppMark)) continue;
        // An index into Messagedata also holds in the copy, because what was inserted so far lies
        // behind this older message.
        if (const qsizetype known = placeOf(message); known >= 0) {
            place = known;
            continue;
        }
        all.insert(place, message);
        isBetween = isBetween || place < Messagedata.size();
    }
    // With A, C shown and D, C, B, A fetched, B belongs at 1, before the end, so nothing is kept
    // and four rows are built anew. With D alone new, both old rows stay and one is appended.
    const qsizetype kept = isBetween ? 0 : Messagedata.size();
    Messagedata = all.mid(0, kept);
    if (isBetween && chatscene) chatscene->rows()->setRows({});
    for (const GMessage& message : all.mid(kept))
        CreateMessage(message);
    // Once for the whole batch, not for each message.
    if (all.size() > kept) SoundManager::playClip(Sound_CreateMessage);
    emit changed();
}

// With five messages of which the three oldest are read, rows 0 and 1 are unread and the result is
// 2. When none is read it is the number of messages, one past the last row.
int GoftinoManager::seenFrom() const {
    // Rows are the newest first
    for (qsizetype row = 0; row < Messagedata.size(); ++row)
        if (Messagedata[Messagedata.size() - 1 - row].is_seen) return int(row);
    return int(Messagedata.size());
}

qsizetype GoftinoManager::placeOf(const GMessage& message) const {
    const auto known = std::find_if(Messagedata.begin(), Messagedata.end(), [&](const GMessage& shown) {
        return shown.message_id == message.message_id;
    });
    return known == Messagedata.end() ? -1 : known - Messagedata.begin();
}

// Appends without looking for duplicates, so callers check with placeOf first. Whatever is not
// from "operator" is shown as the user's own.
void GoftinoManager::CreateMessage(const GMessage& message) {
    Messagedata.append(message);
    const bool isOperator = message.sender.from == u"operator";
    const auto user = VelkManager::Instance()->userData->user;
    if (chatscene)
        chatscene->Goftino_OnClickSend(message.content, !isOperator, true, isOperator || !user ? 0 : user->Id,
                                       u""_s, Chat::shamsi(timeOf(message.date).value_or(NoDate)));
}

// Writing

void GoftinoManager::SendMessageToGoftino(const QString& userMessage) {
    if (m_isSending) return;
    QString text = userMessage;
    // No text given means that the draft on the page is to be sent, with the sending sound. A
    // given text leaves the draft alone.
    if (text.isEmpty()) {
        SoundManager::playClip(Sound_Send);
        text = user_messege;
    }
    if (text.isEmpty())
        PopupManager::Instance()->ShowToast(u"متن پیام را وارد کنید"_s, 2);
    else if (GoftinoNetwork::Instance())
        host::detach(SendUserMessage(text), u"support chat"_s);
}

// Takes the text by value, since the coroutine outlives the caller's string.
QCoro::Task<> GoftinoManager::SendUserMessage(QString userMessage) {
    m_isSending = true;
    emit changed();
    // Also when the panel is hidden meanwhile: else the text would stay and be sent twice
    GoftinoNetwork* network = GoftinoNetwork::Instance();
    const auto sent = co_await whileAlive(this, network->SendAsync(userMessage));
    m_isSending = false;
    GoftinoNetwork::logReport(sent.report);
    if (sent.isSuccess()) {
        if (isShown()) startPolling(); // the conversation may be as new as this message
        // What the user typed while waiting differs from the sent text and is kept. After a
        // failure the draft stays too, ready to be sent again.
        if (user_messege == userMessage) user_messege.clear();
        addSent(userMessage, sent);
    } else {
        PopupManager::Instance()->ShowErrorToast(u"پیامت به پشتیبانی نرسید. دوباره بفرست."_s);
    }
    emit changed();
}

void GoftinoManager::addSent(const QString& text, const GoftinoNetwork::Sent& sent) {
    // By the service's clock, as all the others
    const QString date = sent.reply->data.date;
    const GMessage message{
        .message_id = sent.reply->data.message_id,
        .sender = {.from = u"user"_s, .id = u"0"_s},
        .date = date.isEmpty() ? QDateTime::currentDateTime().toString(u"yyyy-MM-ddTHH:mm:ss"_s) : date,
        .content = text};
    // The polling may have fetched the message before the answer to the sending came; then it
    // already has its row.
    if (placeOf(message) < 0) {
        CreateMessage(message);
        SoundManager::playClip(Sound_CreateMessage);
    }
}

//! Logs how a request ended.
template <class T>
static bool isAnswered(const GoftinoReply<T>& answer) {
    if (answer.isSuccess())
        VelkLog::Log(u"Support chat response received."_s);
    else
        VelkLog::Error(answer.report);
    return answer.isSuccess();
}

// Rounded to whole milliseconds: 0.2 becomes 200.
static QCoro::Task<> wait(double seconds) {
    return host::delay(std::chrono::milliseconds(qRound(seconds * 1000)));
}

QCoro::Task<> GoftinoManager::GetUserData() {
    SendUserDataToGoftino = true;
    auto asking = GoftinoNetwork::askToCreate(goftinodata);
    const auto created = co_await whileShown(this, std::move(asking));
    if (!isAnswered(created)) co_return;
    // Keeps the new conversation for the device as well, so that the page's requests through
    // GoftinoNetwork use the same one.
    if (auto* network = GoftinoNetwork::Instance()) network->keep(created);
    userId = created.reply->data.user_id;
    chatId = created.reply->data.chat_id;
    co_await GetChats(50, 0.2);
}

QCoro::Task<> GoftinoManager::GetChats(int numbers, double waitSeconds) {
    co_await whileShown(this, wait(waitSeconds));
    // chatId is read after the wait, so a conversation that came meanwhile is the one asked for.
    const auto answer = co_await whileShown(this, GoftinoNetwork::askForLatest(goftinodata, chatId, numbers));
    if (isAnswered(answer)) CreateMessages(answer.reply->data.messages);
    PopupManager::Instance()->HideLoading();
}

QCoro::Task<> GoftinoManager::UpdateChat(double waitSeconds) {
    co_await whileShown(this, wait(waitSeconds));
    const auto answer =
        co_await whileShown(this, GoftinoNetwork::askSince(goftinodata, chatId, sinceLastFetched()));
    // An empty answer ends here, so nothing is merged and no sound is played.
    if (!isAnswered(answer) || answer.reply->data.messages.isEmpty()) co_return;
    VelkLog::Log(u"You have some Messages: %1"_s.arg(answer.reply->data.messages.size()));
    CreateMessages(answer.reply->data.messages);
}

QCoro::Task<> GoftinoManager::SendMessageCoroutine(QString message) {
    // Cleared before the request, unlike in SendUserMessage, which waits for success.
    user_messege.clear();
    emit changed();
    const auto sent = co_await whileShown(this, GoftinoNetwork::askToSend(goftinodata, chatId, message));
    if (!isAnswered(sent)) co_return;
    addSent(message, sent);
    emit changed();
}
