#include "DevTools/ChatStorage/ChatUI.h"

#include "Logging/VelkLog.h"

#include <QDateTime>

void ChatUI::LoadMessages(const QString& chatId) {
    const auto* storage = storageManager->Storage();
    if (!storage) return;
    for (qsizetype count = storage->GetMessages(chatId).size(); count > 0; --count)
        VelkLog::Log("Chat message loaded.");
}

void ChatUI::SendMessage(const QString& chatId, const QString& content) {
    auto* storage = storageManager->Storage();
    if (!storage) return;
    storage->SaveMessage(std::make_shared<chatsample::ChatMessage>(
        chatsample::ChatMessage{.ChatId = chatId,
                                .Content = content,
                                .Timestamp = QDateTime::currentMSecsSinceEpoch(),
                                .Status = "pending"}));
}
