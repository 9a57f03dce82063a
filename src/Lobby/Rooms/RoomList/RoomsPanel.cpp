#include "Lobby/Rooms/RoomList/RoomsPanel.h"

#include "Core/App/VelkManager.h"
#include "Lobby/Menu/MenuTurn.h"
#include "Lobby/Rooms/Shared/LobbyRooms.h"
#include "Storage/GamesManager.h"
#include "UI/Connection/NetworkConnectionCheck.h"
#include "UI/Connection/ReturnOnline.h"
#include "UI/Panels/UiManager.h"

#include <algorithm>

bool RoomsPanel::isOnline() { return NetworkConnectionCheck::isAppOnline(); }

void RoomsPanel::onCreated() {
    connect(object()->add<ReturnOnline>(), &ReturnOnline::leaving, this, &RoomsPanel::comeBack);
}

void RoomsPanel::comeBack() {
    const auto game = lobby::activeGame();
    if (!game) return;
    PanelBase* menu = uiManager->mainMenu();
    const auto begin = [=, this, id = game->Id] { menu->startRoutine(showAgain(id)); };
    connect(menu->object(), &host::SceneObject::activeInSceneChanged, this, begin,
            Qt::ConnectionType(Qt::QueuedConnection | Qt::SingleShotConnection));
}

host::Routine RoomsPanel::showAgain(int gameId) {
    const MenuTurn turn(MenuTurn::FormerPage); // a match that still goes on comes first
    co_await turn.comes(0);
    const VelkManager* root = VelkManager::Instance();
    const auto& games = root->userData->ServerGames;
    const auto known = std::ranges::find(games, gameId, &Game::Id);
    if (known == games.end()) co_return;
    root->gamesManager->ActiveGame = *known;
    uiManager->ShowPanel(typePanel);
}

void RoomsPanel::onShown() {
    if (const auto* check = NetworkConnectionCheck::Instance()) {
        connect(check, &NetworkConnectionCheck::OnOnline, this, &RoomsPanel::GetRooms);
        connect(check, &NetworkConnectionCheck::OnOnline, this, &RoomsPanel::onlineChanged);
        connect(check, &NetworkConnectionCheck::OnOffline, this, &RoomsPanel::onlineChanged);
    }
    emit onlineChanged();
    GetRooms();
}

void RoomsPanel::onHidden() {
    if (auto* check = NetworkConnectionCheck::Instance()) check->disconnect(this);
}
