#include "Lobby/Rooms/RunningGames/RunningGamePanel.h"

#include "Core/App/VelkManager.h"
#include "Lobby/Rooms/Shared/LobbyRooms.h"
#include "Lobby/Rooms/Shared/PanelChange.h"
#include "Network/Socket/Observers/MessageIntake.h"
#include "Network/Socket/Services/SocketController.h"
#include "Storage/GamesManager.h"
#include "UI/Sound/SoundManager.h"

static void play(SoundType type) {
    if (auto* sound = SoundManager::Instance()) sound->Play(type);
}

void RunningGamePanel::onCreated() { Network::MessageIntake::addTo(this, &RunningGamePanel::ProcessMessage); }

void RunningGamePanel::GetRooms() {
    const VelkManager* root = VelkManager::Instance();
    if (const auto game = root->gamesManager->ActiveGame)
        root->socketController->GetRunningGameRoom(game->Id);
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
    play(SoundType::BackButton);
}

void RunningGamePanel::RefreshListButton() {
    GetRooms();
    play(SoundType::ButtonClick);
}
