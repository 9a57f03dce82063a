#include "Lobby/Rooms/RunningGames/RunningGamePanel.h"

#include "Core/App/VelkManager.h"
#include "Lobby/Rooms/Shared/LobbyRooms.h"
#include "Lobby/Rooms/Shared/PanelChange.h"
#include "Network/Socket/Observers/MessageIntake.h"
#include "Network/Socket/Services/SocketController.h"
#include "UI/Sound/SoundManager.h"

void RunningGamePanel::onCreated() {
    RoomsPanel::onCreated();
    Network::MessageIntake::addTo(this, &RunningGamePanel::ProcessMessage);
}

void RunningGamePanel::onShown() {
    // A table of the game before must not be opened as one of this game
    const auto game = lobby::activeGame();
    if (game && std::exchange(m_gameId, game->Id) != game->Id) {
        roomsFromServer = {};
        emit loadedChanged();
    }
    RoomsPanel::onShown();
}

void RunningGamePanel::onHidden() {
    RoomsPanel::onHidden();
    m_rooms.DestoryRoomObject();
}

void RunningGamePanel::GetRooms() {
    if (const auto game = lobby::activeGame())
        VelkManager::Instance()->socketController->GetRunningGameRoom(game->Id);
}

void RunningGamePanel::ProcessMessage(const ObjectForSend& message) {
    if (message.todo == int(lobby::TodoEnum::GetRoomPeresentUserViewer))
        if (const auto update = lobby::readRooms(message)) {
            roomsFromServer = update->rooms;
            emit loadedChanged();
        }
    // Any message brings back the list that hiding took away
    if (isLoaded()) m_rooms.CreateRoomObject(roomsFromServer);
}

void RunningGamePanel::RoomPanelBackButon() {
    lobby::changePanel(*this, PanelType::PanelRoom100);
    SoundManager::playEffect(SoundType::BackButton);
}

void RunningGamePanel::RefreshListButton() {
    GetRooms();
    SoundManager::playEffect(SoundType::ButtonClick);
}
