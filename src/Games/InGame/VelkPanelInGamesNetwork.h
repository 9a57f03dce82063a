#pragma once

#include "Core/Records/ObjectForSend.h"
#include "Games/InGame/GamesChatManager.h"

//! What every online table hears beside its own game: chat, and that the user has left the room.
class VelkPanelInGamesNetwork : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(GamesChatManager* chat MEMBER gameschatmanager)

public:
    using SceneComponent::SceneComponent;
    using TodoEnum = ObjectForSend::TodoEnum;

    static constexpr TodoEnum Todos[] = {TodoEnum::PeresentExitRoom, TodoEnum::ExitViewerPresent,
                                         TodoEnum::AddMessage};

    void ProcessMessage(const ObjectForSend& message) { HandleData(message); }
    void HandleData(const ObjectForSend& message);

    GamesChatManager* gameschatmanager = nullptr;

protected:
    void onCreated() override;

private:
    void HandleExit(const ObjectForSend& message);
    void HandleChatMessage(const ObjectForSend& message);
};
