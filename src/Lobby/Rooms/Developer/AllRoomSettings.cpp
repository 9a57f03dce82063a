#include "Lobby/Rooms/Developer/AllRoomSettings.h"

#include "Core/App/VelkManager.h"
#include "Core/Records/Helper.h"
#include "Lobby/Rooms/Configuration/RoomConfigPanel.h"
#include "Storage/GamesManager.h"
#include "UI/Panels/UiManager.h"

QVariantList AllRoomSettings::games() {
    const UserData& data = *VelkManager::Instance()->userData;
    QVariantList list;
    for (const auto& game : data.ServerGames)
        if (game && data.RoomDefaultsOf(game->Id))
            list.append(
                QVariantMap{{"id", game->Id},
                            {"name", Helper::GetFarsiGameName(game->Id)},
                            {"isOnline", game->GameMode == quint8(TypeRunGame::MultiplayerOnlineRealtime)}});
    return list;
}

bool AllRoomSettings::open(int gameId) {
    const VelkManager& root = *VelkManager::Instance();
    UiManager* panels = UiManager::Instance();
    auto* form = panels->panel<RoomConfigPanel>(PanelType::PanelRoomConfig102);
    for (const auto& game : std::as_const(root.userData->ServerGames)) {
        if (!form || !game || game->Id != gameId) continue;
        panels->HideAllPanels(); // a form that closes forgets the wish
        root.gamesManager->ActiveGame = game;
        form->showsAllItems = true;
        panels->ShowPanel(PanelType::PanelRoomConfig102);
        return true;
    }
    return false;
}
