/*
 * Fills the games page and turns a press on an icon into the sheet about that game. Each showing
 * starts LoadGame, which uses the catalogue in memory, else the file, else the server, and hands
 * it to the icon list. Presses and the hooks for the rest of the menu search that same list, so
 * until it is filled they find nothing.
 */
#include "Lobby/Menu/PanelGameIcons.h"

#include "Analytics/AnalyticsManager.h"
#include "Core/App/VelkManager.h"
#include "Host/Tasks/Detach.h"
#include "Host/Tasks/Wanted.h"
#include "Lobby/Menu/PanelGameInfo.h"
#include "Network/Api/WebApiClient/GameApi.h"
#include "Storage/FileManagerController.h"
#include "UI/Pages/Neighbours.h"
#include "UI/Panels/UiManager.h"
#include "UI/Sound/SoundManager.h"

void PanelGameIcons::onShown() { host::detach(LoadGame(), "game icons"); }

QCoro::Task<> PanelGameIcons::LoadGame() {
    const VelkManager* root = VelkManager::Instance();
    if (!root || !root->userData) co_return;
    const std::shared_ptr<UserData> data = root->userData;
    // The server is asked only when memory holds no list and the file gives none. `data` keeps the
    // record alive over the wait.
    if (data->ServerGames.isNull() && !root->fileManagerController->GetGameFromFile())
        data->ServerGames = co_await whileAlive(this, root->gameApi->GetAllGames());
    if (!data->ServerGames.isNull()) CreateOnlineGameIcon(data->ServerGames);
}

void PanelGameIcons::CreateOnlineGameIcon(const List<std::shared_ptr<Game>>& serverGames) {
    m_games.show(gamesForShow(serverGames), *VelkManager::Instance()->userData);
}

static void showInfo(const GameListForShow& entry) {
    const UiManager* panels = UiManager::Instance();
    auto* info = panels ? panels->panel<PanelGameInfo>(PanelType::PanelGameInfo21) : nullptr;
    if (!info) return;
    // In place, over the menu
    info->object()->setActive(true);
    info->SetData(entry);
}

void PanelGameIcons::ButtonClick(int index) {
    if (index < 0 || index >= gameListForShow().size()) return;
    const GameListForShow entry = gameListForShow().at(index);
    AnalyticsManager::LogEvent("ClickGamesButton:ChooseGame" + entry.Name);
    SoundManager::playEffect(SoundType::ButtonClick);
    showInfo(entry);
}

std::shared_ptr<Game> PanelGameIcons::onlineGame(int id) const {
    for (const GameListForShow& entry : gameListForShow())
        if (entry.gameOnline && entry.gameOnline->Id == id) return entry.gameOnline;
    return nullptr;
}

// Takes the entry's own id or that of its online game: 7 also finds an entry with id 3 whose
// online game is 7. The first match wins.
bool PanelGameIcons::ShowGameInfo(int id) {
    for (const GameListForShow& entry : gameListForShow()) {
        if (entry.Id != id && (!entry.gameOnline || entry.gameOnline->Id != id)) continue;
        showInfo(entry);
        return true;
    }
    return false;
}

// An id without an online game gives null, which startQuickMatch refuses.
void PanelGameIcons::QuickMatchForLottery(int id) { PanelGameInfo::startQuickMatch(onlineGame(id), true); }

void PanelGameIcons::RoomsButtonClick() {
    if (neighbours::show(PanelType::GameChoice)) SoundManager::playEffect(SoundType::ButtonClick);
}
