#pragma once

#include "Core/Records/Model/Social.h"
#include "Core/Records/ObjectForSend.h"
#include "Host/Scene/SceneComponent.h"

//! Brings what others write, change and delete to the open conversation and to the list of conversations, and
//! tells the user of new messages who is elsewhere and not in a game.
class SocketChatManager : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT

public:
    using MessageDto = Velk::Model::Social::MessageDto;
    using SceneComponent::SceneComponent;

    void HandleChatMessage(const ObjectForSend& message);

protected:
    void onCreated() override;

private:
    void OnNewMessageReceived(const MessageDto& message);
    //! On a card with face and text, which leads to the conversation, but not out of a game.
    void tell(const MessageDto& message);
    static void openConversation(const MessageDto& message);
};
