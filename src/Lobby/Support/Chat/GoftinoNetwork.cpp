/*
 * Speaks to the support service over HTTP and holds the one conversation that the device has with
 * it. The ask functions build the four requests on request(), which turns an HTTP answer into a
 * GoftinoReply. SendAsync, GetAllMessages and UpdateMessages go through inConversation, which
 * opens a conversation when there is none and replaces one that the service no longer knows.
 * userId and chatId are shared by them: GoftinoInitialize loads them from the local data, and keep
 * changes them and saves them to the file.
 */
#include "Lobby/Support/Chat/GoftinoNetwork.h"

#include "Core/App/VelkManager.h"
#include "Core/Records/Serializer.h"
#include "Host/Scene/AppWide.h"
#include "Host/Tasks/Detach.h"
#include "Host/Tasks/Wanted.h"
#include "Logging/VelkLog.h"
#include "Network/Api/WebApi/HttpClient.h"
#include "Network/NetworkConfig/NetworkConfigAsset.h"
#include "Storage/FileManagerController.h"

using namespace Qt::StringLiterals;

static host::Ref<GoftinoNetwork> theGoftinoNetwork;
static constexpr std::chrono::seconds RequestTime(30);

GoftinoUrlData GoftinoUrlData::current() {
    const VelkManager* root = VelkManager::Instance();
    const QString platform = root && root->networkConfig ? root->networkConfig->FullWebApiUrl() : QString();
    // The environment variable wins over the platform's address, which may be empty while there is
    // no configuration yet.
    QString base = qEnvironmentVariable("VELK_SUPPORT_URL", platform);
    // The paths below begin with a slash: "host/api//" is cut to "host/api" and gives
    // "host/api/v1/chat_data".
    while (base.endsWith(u'/'))
        base.chop(1);
    const QByteArray key = qgetenv("VELK_SUPPORT_KEY");
    return {.goftinoToken = key.isEmpty() ? QByteArray(Goftino::LocalKey) : key,
            .url_getchats = base + u"/v1/chat_data"_s,
            .url_CreateChat = base + u"/v1/create_chat"_s,
            .url_send_message_from_user = base + u"/v1/send_message_from_user"_s};
}

//! Null: a request for something. Else what is to be stored.
template <class T>
static QCoro::Task<GoftinoReply<T>> request(QByteArray key, QString url, QByteArray body) {
    // The parameters are values because callers such as askToSend return the task without awaiting
    // it, and their temporaries are gone by the time it goes on.
    HttpRequest request;
    request.url = url;
    request.headers = {{"goftino-key", key}};
    request.secretHeaders.append("goftino-key");
    request.contentType = "application/json";
    request.timeout = RequestTime;
    // Null and empty differ here: a body that is empty but not null would still be posted. The
    // fetches pass {}, which is null.
    if (!body.isNull()) {
        request.method = "POST";
        request.body = body;
    }
    auto sending = sendHttp(request);
    const HttpResponse response = co_await std::move(sending);
    GoftinoReply<T> result;
    // Kept apart from the report, since inConversation opens a new conversation on a 404 and on no
    // other failure.
    result.isNotFound = response.status == 404;
    // reply is set only when the request succeeded and its body could be read, so a value in it
    // stands for both. If the body was the trouble, there is no transport error to report, hence
    // "unreadable answer".
    if (response.outcome == HttpResponse::Outcome::Success)
        result.reply = Serializer::TryDeserialize<T>(response.body);
    if (result.reply)
        result.report = u"Message Sent"_s;
    else
        result.report =
            u"Send Message Error: "_s + (response.error.isNull() ? u"unreadable answer"_s : response.error);
    co_return result;
}

GoftinoNetwork* GoftinoNetwork::Instance() { return theGoftinoNetwork; }

void GoftinoNetwork::onCreated() {
    if (claimSingleton(theGoftinoNetwork, this)) keepAppWide(object());
}

// Needs the user data to be loaded already. Without a stored conversation both ids become empty.
void GoftinoNetwork::GoftinoInitialize() {
    const VelkManager* root = VelkManager::Instance();
    const auto& stored = root->userData->localData.goftinodata;
    userId = stored ? stored->userId : QString();
    chatId = stored ? stored->chatId : QString();
}

void GoftinoNetwork::logReport(const QString& report) { VelkLog::LogColor(report, QColor(138, 43, 226)); }

// The first line is the mark by which GoftinoManager leaves this text out of the page. Without a
// user the fields of a default User are sent.
static QString introduction() {
    const auto user = VelkManager::Instance()->userData->user;
    const User nobody;
    const User& known = user ? *user : nobody;
    return QStringList{u"[Velk]"_s, u"UserName:["_s + known.Name + u']',
                       u"UserId:["_s + QString::number(known.Id) + u']',
                       u"PhoneNumber:["_s + known.PhoneNumber + u']', u"Email:["_s + known.Email + u']'}
        .join(u'\n');
}

// The four requests

QCoro::Task<GoftinoNetwork::Created> GoftinoNetwork::askToCreate(GoftinoUrlData service) {
    const QByteArray body = Serializer::SerializeUtf8(Goftino::create_chat{.user_message = introduction()});
    const Created created = co_await request<Goftino::Server_create_chat_Response>(
        service.goftinoToken, service.url_CreateChat, body);
    // An answer that lacks either id is turned into one without a reply, so that keep does not
    // overwrite a working conversation with it.
    if (created.reply && (created.reply->data.chat_id.isEmpty() || created.reply->data.user_id.isEmpty()))
        co_return Created{.report = u"Send Message Error: no conversation in the answer"_s};
    co_return created;
}

QCoro::Task<GoftinoNetwork::Sent> GoftinoNetwork::askToSend(const GoftinoUrlData& service,
                                                            const QString& chat, const QString& message) {
    return request<Goftino::GetMessageResponse>(
        service.goftinoToken, service.url_send_message_from_user,
        Serializer::SerializeUtf8(Goftino::send_message_from_user{.chat_id = chat, .message = message}));
}

QCoro::Task<GoftinoNetwork::Messages> GoftinoNetwork::askForLatest(const GoftinoUrlData& service,
                                                                   const QString& chat, int numbers) {
    // Both values are filled in by one call of arg, so a "%2" inside the chat id would not be
    // taken for a placeholder. That is why the number is made a string first.
    return request<Goftino::GetChatsDataResponse>(
        service.goftinoToken,
        service.url_getchats + u"?chat_id=%1&limit=%2"_s.arg(chat, QString::number(numbers)), {});
}

QCoro::Task<GoftinoNetwork::Messages> GoftinoNetwork::askSince(const GoftinoUrlData& service,
                                                               const QString& chat, const QString& date) {
    return request<Goftino::GetChatsDataResponse>(
        service.goftinoToken, service.url_getchats + u"?chat_id=%1&from_date=%2"_s.arg(chat, date), {});
}

// The device's conversation

QCoro::Task<GoftinoNetwork::Created> GoftinoNetwork::GetUserData() {
    // Callers that come while a conversation is being created share that one request: the first
    // starts it, the others wait for the same completion. It is detached, so it goes on when the
    // first caller stops waiting.
    const bool isFirst = !m_creating;
    if (isFirst) m_creating.emplace();
    // A copy, because create resets m_creating before it completes.
    const host::Completion<Created> creating = *m_creating;
    if (isFirst) host::detach(create(creating), u"support chat"_s);
    co_return co_await creating;
}

QCoro::Task<> GoftinoNetwork::create(host::Completion<Created> done) {
    auto asking = askToCreate(GoftinoUrlData::current());
    const Created created = co_await whileAlive(this, std::move(asking));
    // The order matters: those who wait go on after complete, and by then the ids are stored and a
    // new attempt is possible, also after a failure.
    m_creating.reset();
    keep(created);
    done.complete(created);
}

void GoftinoNetwork::keep(const Created& created) {
    const VelkManager* root = VelkManager::Instance();
    // Without a reply the old conversation stays, in memory and in the file.
    if (!created.reply || !root || !root->userData) return;
    userId = created.reply->data.user_id;
    chatId = created.reply->data.chat_id;
    LocalData& local = root->userData->localData;
    local.goftinodata = LocalData::GoftinoData{.userId = userId, .chatId = chatId};
    root->fileManagerController->fileManager->SaveLocalDataOnFile(local);
}

// Runs ask with the current chat id, at most twice. The first part makes sure of a conversation,
// the second deals with one that the service answers with 404.
template <class T>
QCoro::Task<GoftinoReply<T>>
GoftinoNetwork::inConversation(std::function<QCoro::Task<GoftinoReply<T>>(const QString& chat)> ask) {
    const auto user = VelkManager::Instance()->userData->user;
    const bool mayOpen = user && user->Id != 0;
    // A creation under way is waited for even if there is an old conversation, as it is about to
    // be replaced. If it fails, that old one is still used.
    if (m_creating || (mayOpen && !hasConversation())) {
        const Created created = co_await whileAlive(this, GetUserData());
        if (!hasConversation()) co_return GoftinoReply<T>{.report = created.report};
    }
    // Copied, since chatId may change while the answer is awaited and is compared with it
    // afterwards.
    const QString asked = chatId;
    const GoftinoReply<T> answer = co_await whileAlive(this, ask(asked));
    if (!answer.isNotFound || !mayOpen) co_return answer;
    // The old one stays until there is a new one, which another request may have got by now
    if (chatId == asked) co_await whileAlive(this, GetUserData());
    // Still the same id means that no new conversation came, so the 404 is handed on. Say two
    // requests fail with "a": the first opens "b", the second finds "b" in place and asks again at
    // once. A second 404 is returned as it is.
    if (chatId == asked) co_return answer;
    co_return co_await ask(chatId);
}

QCoro::Task<GoftinoNetwork::Sent> GoftinoNetwork::SendAsync(QString message) {
    // The text is captured by value, because ask may be called again long after this method has
    // returned.
    return inConversation<Goftino::GetMessageResponse>(
        [message](const QString& chat) { return askToSend(GoftinoUrlData::current(), chat, message); });
}

void GoftinoNetwork::SendMessage(const QString& text) {
    const auto send = [this, text]() -> QCoro::Task<> {
        const Sent sent = co_await SendAsync(text);
        logReport(sent.report);
    };
    // detach gets the lambda and not its task: captures live in the lambda object, not in the
    // coroutine, so that object has to last until the sending ends.
    host::detach(send, u"support chat"_s);
}

QCoro::Task<GoftinoNetwork::Messages> GoftinoNetwork::GetAllMessages(int numbers) {
    return inConversation<Goftino::GetChatsDataResponse>(
        [numbers](const QString& chat) { return askForLatest(GoftinoUrlData::current(), chat, numbers); });
}

QCoro::Task<GoftinoNetwork::Messages> GoftinoNetwork::UpdateMessages(QString requestByDate) {
    return inConversation<Goftino::GetChatsDataResponse>([requestByDate](const QString& chat) {
        // The address and key are read anew for each attempt, while the date stays the one given
        // at the start.
        return askSince(GoftinoUrlData::current(), chat, requestByDate);
    });
}
