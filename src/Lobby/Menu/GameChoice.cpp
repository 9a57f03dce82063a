#include "Lobby/Menu/GameChoice.h"

#include "Core/App/VelkLocalization.h"
#include "Core/App/VelkManager.h"
#include "Core/Records/Helper.h"
#include "Host/Tasks/Detach.h"
#include "Host/Tasks/Wanted.h"
#include "Lobby/Menu/PanelGameInfo.h"
#include "Network/Api/WebApiClient/GameApi.h"
#include "Network/Socket/Services/SocketController.h"
#include "Storage/FileManagerController.h"
#include "UI/Connection/ConnectionNotices.h"
#include "UI/Pages/Neighbours.h"
#include "UI/Popups/PopupManager.h"
#include "UI/Profile/OwnStanding.h"

void PanelGameChoice::onCreated() {
    connect(&LanguageChange::instance(), &LanguageChange::happened, this, &PanelGameChoice::changed);
}

void PanelGameChoice::onShown() { host::detach(LoadGame(), "game choice"); }

QCoro::Task<> PanelGameChoice::LoadGame() {
    const VelkManager* root = VelkManager::Instance();
    const std::shared_ptr<GamesManager> manager = root->gamesManager;
    if (!root->fileManagerController->GetGameFromFile()) {
        manager->ServerGames = co_await whileAlive(this, root->gameApi->GetAllGames());
        if (manager->ServerGames.isNull()) co_return;
    }
    const auto ofMode = [&](TypeRunGame mode) {
        Games games;
        for (const auto& game : manager->ServerGames)
            if (game && game->GameMode == quint8(mode)) games.append(game);
        return games;
    };
    m_online = ofMode(TypeRunGame::MultiplayerOnlineRealtime);
    m_offline = ofMode(TypeRunGame::MultiplayerOfflineBot);
    emit changed();
}

QVariantList PanelGameChoice::cards(const Games& games) {
    const auto user = VelkManager::Instance()->userData->user;
    const List<UserGameLevel> levels = user ? user->UserGameLevel : List<UserGameLevel>();
    const auto counted = [](const char* entry, int count) {
        return VelkLocalization::Translate("StingTabel", entry) + u' ' + QString::number(count);
    };
    QVariantList cards;
    for (const auto& game : games) {
        // Without any levels the counts are 0; without a row for this game they are not shown
        std::optional<UserGameLevel> row;
        if (levels.isNull()) row = UserGameLevel{.GameLevel = 0, .Played = 0, .Winner = 0};
        const auto found = std::find_if(levels.begin(), levels.end(),
                                        [&](const UserGameLevel& level) { return level.GameId == game->Id; });
        if (found != levels.end()) row = *found;
        const QString persian = Helper::GetFarsiGameName(game->Id);
        QVariantMap card{{"name", persian.isEmpty() ? game->Name : persian},
                         {"icon", game->Icon},
                         {"locked", game->State != quint8(1)}};
        if (row && row->Played) card["played"] = counted("ScoreInfo_CountPlayed", *row->Played);
        if (row && row->Winner) card["won"] = counted("ScoreInfo_Winner", *row->Winner);
        if (row && row->GameLevel) card["level"] = standing::levelIn(*row);
        cards.append(card);
    }
    return cards;
}

void PanelGameChoice::Collapse(bool online) {
    bool& isFolded = online ? m_isOnlineFolded : m_isOfflineFolded;
    isFolded = !isFolded;
    emit folded();
}

std::shared_ptr<Game> PanelGameChoice::gameAt(bool online, int index) const {
    return (online ? m_online : m_offline).value(index);
}

static void tellWhyLocked(const Game& game) {
    const char* why = game.State == quint8(2)   ? "این بازی به‌زودی باز می‌شود"
                      : game.State == quint8(3) ? "این بازی در حال ساخت است"
                                                : "این بازی فعلاً بسته است";
    PopupManager::Instance()->ShowInfoToast(why);
}

void PanelGameChoice::Click(bool online, int index) {
    VelkManager* root = VelkManager::Instance();
    const std::shared_ptr<Game> game = gameAt(online, index);
    if (game && game->State != quint8(1)) return tellWhyLocked(*game);
    if (!online) return playWithBots(game); // there are no rooms to choose from
    if (!game || !PanelGameInfo::checkDefaults(*game) || !neighbours::isThere(PanelType::PanelRoom100))
        return;
    root->gamesManager->ActiveGame = game;
    game->room = Room::CreateRoom(*game, *root->userData);
    root->uiManager->ShowPanel(PanelType::PanelRoom100);
    emit movedOn();
}

void PanelGameChoice::playWithBots(const std::shared_ptr<Game>& game) {
    if (!game || !neighbours::isThere(PanelType::PanelRoomConfig102)) return;
    VelkManager* root = VelkManager::Instance();
    root->gamesManager->ActiveGame = game;
    root->uiManager->ShowPanel(PanelType::PanelRoomConfig102);
    emit movedOn();
}

void PanelGameChoice::QuickMatchButtonClick(bool online, int index) {
    VelkManager* root = VelkManager::Instance();
    const std::shared_ptr<Game> game = gameAt(online, index);
    if (!online) return playWithBots(game);
    if (!game || !PanelGameInfo::checkDefaults(*game) ||
        !neighbours::isThere(PanelType::PanelQuickMatch130) || !ConnectionNotices::checkOnline())
        return;
    root->gamesManager->ActiveGame = game;
    root->socketController->QuickMatch(game, 0);
    root->uiManager->ShowPanel(PanelType::PanelQuickMatch130);
    emit movedOn();
}
