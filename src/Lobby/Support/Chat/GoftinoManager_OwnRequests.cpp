/*
 * Talks to the support service with the panel's own goftinodata and chatId instead of going
 * through GoftinoNetwork's device conversation. GetUserData creates the conversation and fills
 * chatId, which the other requests then send along, so it has to come first. Fetched messages end
 * in CreateMessages and a sent one in addSent, which both know shown messages by their id.
 */
#include "Lobby/Support/Chat/GoftinoManager.h"

#include "Host/Tasks/Detach.h"
#include "Host/Tasks/Wanted.h"
#include "Logging/VelkLog.h"
#include "UI/Popups/PopupManager.h"

using namespace Qt::StringLiterals;

//! Logs how a request ended.
template <class T>
static bool isAnswered(const GoftinoReply<T>& answer) {
    if (answer.isSuccess())
        VelkLog::Log(u"Support chat response received."_s);
    else
        VelkLog::Error(answer.report);
    return answer.isSuccess();
}

static QCoro::Task<> wait(double seconds) {
    return host::delay(std::chrono::milliseconds(qRound(seconds * 1000)));
}

QCoro::Task<> GoftinoManager::GetUserData() {
    SendUserDataToGoftino = true;
    auto asking = GoftinoNetwork::askToCreate(goftinodata);
    const auto created = co_await whileShown(this, std::move(asking));
    // A failed creation leaves userId and chatId as they were and fetches nothing.
    if (!isAnswered(created)) co_return;
    if (auto* network = GoftinoNetwork::Instance()) network->keep(created);
    userId = created.reply->data.user_id;
    chatId = created.reply->data.chat_id;
    co_await GetChats(50, 0.2);
}

QCoro::Task<> GoftinoManager::GetChats(int numbers, double waitSeconds) {
    co_await whileShown(this, wait(waitSeconds));
    const auto answer = co_await whileShown(this, GoftinoNetwork::askForLatest(goftinodata, chatId, numbers));
    if (isAnswered(answer)) CreateMessages(answer.reply->data.messages);
    // Runs after a failed answer too, so that the overlay does not stay.
    PopupManager::Instance()->HideLoading();
}

QCoro::Task<> GoftinoManager::UpdateChat(double waitSeconds) {
    co_await whileShown(this, wait(waitSeconds));
    const auto answer =
        co_await whileShown(this, GoftinoNetwork::askSince(goftinodata, chatId, sinceLastFetched()));
    if (!isAnswered(answer) || answer.reply->data.messages.isEmpty()) co_return;
    VelkLog::Log(u"You have some Messages: %1"_s.arg(answer.reply->data.messages.size()));
    CreateMessages(answer.reply->data.messages);
}

QCoro::Task<> GoftinoManager::SendMessageCoroutine(QString message) {
    user_messege.clear();
    emit changed();
    const auto sent = co_await whileShown(this, GoftinoNetwork::askToSend(goftinodata, chatId, message));
    if (!isAnswered(sent)) co_return;
    // Adds the row from the answer's id and date, without waiting for the next fetch.
    addSent(message, sent);
    emit changed();
}
