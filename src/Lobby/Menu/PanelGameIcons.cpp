#include "Lobby/Menu/PanelGameIcons.h"

#include "Analytics/AnalyticsManager.h"
#include "Core/App/VelkManager.h"
#include "Host/Tasks/Detach.h"
#include "Lobby/Menu/PanelGameInfo.h"
#include "Network/Api/WebApiClient/GameApi.h"
#include "Storage/FileManagerController.h"
#include "UI/Pages/Neighbours.h"
#include "UI/Pages/Wanted.h"
#include "UI/Panels/UiManager.h"
#include "UI/Sound/SoundManager.h"

void PanelGameIcons::onShown() { host::detach(LoadGame(), "game icons"); }

QCoro::Task<> PanelGameIcons::LoadGame() {
    const VelkManager* root = VelkManager::Instance();
    if (!root || !root->userData) co_return;
    const std::shared_ptr<UserData> data = root->userData;
    if (data->ServerGames.isNull() && !root->fileManagerController->GetGameFromFile())
        data->ServerGames = co_await whileAlive(this, root->gameApi->GetAllGames());
    if (!data->ServerGames.isNull()) CreateOnlineGameIcon(data->ServerGames);
}

void PanelGameIcons::CreateOnlineGameIcon(const List<std::shared_ptr<Game>>& serverGames) {
    m_games.show(gamesForShow(serverGames), *VelkManager::Instance()->userData);
}

void PanelGameIcons::ButtonClick(int index) {
    const GameListForShow entry = gameListForShow().value(index);
    AnalyticsManager::LogEvent("ClickGamesButton:ChooseGame" + entry.Name);
    SoundManager::playEffect(SoundType::ButtonClick);
    const UiManager* panels = UiManager::Instance();
    auto* info = panels ? panels->panel<PanelGameInfo>(PanelType::PanelGameInfo21) : nullptr;
    if (!info) return;
    // In place, over the menu
    info->object()->setActive(true);
    info->SetData(entry);
}

void PanelGameIcons::RoomsButtonClick() {
    if (neighbours::show(PanelType::GameChoice)) SoundManager::playEffect(SoundType::ButtonClick);
}
