/*
 * Passes what a page asks for on to the store that the manager has open, and turns an exception
 * from that store into a line in the log. Both calls ask the manager for the store each time, so
 * they follow a switch of stores, and they do nothing while none is open.
 */
#include "DevTools/ChatStorage/ChatUI.h"

#include "Logging/VelkLog.h"

#include <QDateTime>

//! What a store throws would end the app on its way through the view.
static void tellingFailure(const char* what, const std::function<void()>& work) {
    try {
        work();
    } catch (const std::exception& error) {
        VelkLog::Error(QString("[ChatUI] %1 failed: %2").arg(what, error.what()));
    }
}

void ChatUI::LoadMessages(const QString& chatId) {
    const auto* storage = storageManager->Storage();
    if (!storage) return;
    tellingFailure("Load", [&] {
        // The size is taken once, so the store is read a single time however many lines are
        // logged.
        for (qsizetype count = storage->GetMessages(chatId).size(); count > 0; --count)
            VelkLog::Log("Chat message loaded.");
    });
}

void ChatUI::SendMessage(const QString& chatId, const QString& content) {
    auto* storage = storageManager->Storage();
    if (!storage) return;
    const auto message = std::make_shared<chatsample::ChatMessage>(
        chatsample::ChatMessage{.ChatId = chatId,
                                .Content = content,
                                .Timestamp = QDateTime::currentMSecsSinceEpoch(),
                                .Status = "pending"});
    tellingFailure("Send", [&] { storage->SaveMessage(message); });
}
