#pragma once

#include "DevTools/ChatStorage/ChatStorageManager.h"

//! The sample's screen: reads the latest messages of a chat, and adds one.
class ChatUI : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(ChatStorageManager* storageManager MEMBER storageManager)

public:
    using SceneComponent::SceneComponent;
    Q_INVOKABLE void LoadMessages(const QString& chatId);
    Q_INVOKABLE void SendMessage(const QString& chatId, const QString& content);

    ChatStorageManager* storageManager = nullptr;
};
