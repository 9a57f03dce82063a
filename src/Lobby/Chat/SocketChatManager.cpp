/*
 * Sorts the chat messages that come over the socket into deleted, edited and new ones. The first
 * two go to the chat page if it is on screen. A new one goes to that page or onto a notification
 * card, and besides that to SocialUIManager, which counts it as unread. A click on the card leads
 * through the main menu to the conversation.
 */
#include "SocketChatManager.h"

#include "ChatPageController.h"
#include "Core/App/VelkManager.h"
#include "Core/Records/Serializer.h"
#include "Domain/Stickers/StickerMessageRules.h"
#include "Logging/VelkLog.h"
#include "Network/Socket/Observers/MessageIntake.h"
#include "SocialUIManager.h"
#include "Storage/GamesManager.h"
#include "UI/Panels/UiManager.h"
#include "UI/Popups/PopupManager.h"

void SocketChatManager::onCreated() {
    // The same test stands in HandleChatMessage(), which is public and can be called without this
    // filter.
    const auto isChat = [](const ObjectForSend& message) {
        return message.code() == ObjectForSend::TodoEnum::AddMessage;
    };
    Network::MessageIntake::addTo(this, &SocketChatManager::HandleChatMessage, isChat);
}

// Gives null both for a component that doesn't exist and for one that isn't on screen, so callers
// need one test.
template <class Component>
static Component* shown() {
    auto* component = host::Scenes::instance()->find<Component>(true);
    return component && component->isShown() ? component : nullptr;
}

void SocketChatManager::HandleChatMessage(const ObjectForSend& envelope) {
    // The test for emptiness has to come before objectData[0] is read.
    if (envelope.code() != ObjectForSend::TodoEnum::AddMessage || envelope.objectData.isEmpty()) return;
    MessageDto message;
    // A message that can't be read is logged and dropped, so the exception doesn't reach the
    // caller.
    try {
        message = Serializer::Deserialize<MessageDto>(envelope.objectData[0]);
    } catch (const std::exception& error) {
        VelkLog::Warning(QStringLiteral("[SocketChatManager] Deserialize failed: ") +
                         QString::fromUtf8(error.what()));
        return;
    }
    auto* page = shown<ChatPageController>();
    // Deletion is tested first, so a message that was edited and later deleted is removed, not
    // updated. Without a shown page both kinds are dropped here.
    if (message.IsDeleted) {
        if (page) page->RemoveDeletedMessage(message.Id, message.ConversationId);
    } else if (!message.ModifiedAt.isEmpty()) {
        if (page) page->UpdateEditedMessage(message);
    } else {
        OnNewMessageReceived(message);
    }
}

static bool isInGame() {
    const auto& games = VelkManager::Instance()->gamesManager;
    return games && games->ActiveGame;
}

void SocketChatManager::OnNewMessageReceived(const MessageDto& message) {
    // The user's own messages must not raise the unread count or a card.
    if (message.SenderId == ownUserId()) return;
    auto* page = shown<ChatPageController>();
    // Any open conversation will do, not just the one the message belongs to; the page gets it and
    // no card appears. During a game the card is left out too, as it is for system messages.
    if (page && (page->HasOpenConversation() || shown<SocialUIManager>()))
        page->AddReceivedMessage(message);
    else if (!isInGame() && message.TypeId != Velk::Model::Social::MessageTypes::System)
        tell(message);
    // The list is told in every one of these cases, also when no card was shown, so the badges
    // stay right during a game. A time that can't be parsed is replaced by the present one.
    if (auto* list = host::Scenes::instance()->find<SocialUIManager>(true))
        list->OnNewMessageReceived(
            message.ConversationId,
            StickerMessageRules::Preview(message.TypeId, message.Sticker, message.Body),
            DateTime::fromText(message.SentAt.toStdString()).value_or(DateTime::utcNow()), message.Id);
}

void SocketChatManager::tell(const MessageDto& message) {
    auto sender = std::make_shared<User>();
    sender->Id = message.SenderId;
    sender->Name = message.SenderName;
    sender->Avatar = message.SenderAvatar;
    // The click comes after this call has returned, so the lambda holds its own copy of the
    // message. The topic is the same for all messages of one conversation.
    PopupManager::Instance()->ShowNotification(
        NotificationRequest(QStringLiteral("یک پیام جدید از ") + message.SenderName,
                            StickerMessageRules::Preview(message.TypeId, message.Sticker, message.Body), 2)
            .SetFrom(sender)
            .SetTopic(QStringLiteral("conversation %1").arg(message.ConversationId))
            .SetOnClick({this, [message] { openConversation(message); }}));
}

void SocketChatManager::openConversation(const MessageDto& message) {
    UiManager* panels = UiManager::Instance();
    if (!panels || !panels->mainMenu()) return;
    if (!panels->mainMenu()->isShown()) {
        // The card is older than the game, and the server would start that without the user
        if (isInGame()) return;
        panels->ShowPanel(PanelType::PanelMainMenu20);
    }
    // The tab is chosen first, so that the conversation opens over the right page.
    QMetaObject::invokeMethod(panels->mainMenu(), "selectTab", Q_ARG(int, 1));
    // The list is asked first because it knows the conversation's name and whether the peer has
    // left. If it doesn't know the conversation, the message's sender supplies name, picture and
    // id.
    auto* list = host::Scenes::instance()->find<SocialUIManager>(true);
    if (list && list->OnClickItem(message.ConversationId)) return;
    if (auto* page = host::Scenes::instance()->find<ChatPageController>(true))
        page->OpenConversation(message.ConversationId, message.SenderName, message.SenderAvatar,
                               message.SenderId);
}
