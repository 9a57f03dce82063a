/*
 * Backs a developer page that shows one game with the user's results and opens the game's real
 * pages. Showing it settles on a game and hands the level record to the games manager; show() then
 * picks a page, and OpenPage() goes there. The text getters read the chosen game and the level
 * record.
 */
#include "Lobby/Menu/Developer/GameRoom.h"

#include "Core/App/VelkManager.h"
#include "Core/Records/Helper.h"
#include "Storage/GamesManager.h"
#include "UI/Pages/Neighbours.h"

void PanelGameRoom::onShown() {
    const VelkManager& root = *VelkManager::Instance();
    m_game = root.gamesManager->ActiveGame;
    // Developers come here without having chosen a game
    for (const auto& game : root.userData->ServerGames)
        if (!m_game && game && game->GameMode == quint8(TypeRunGame::MultiplayerOnlineRealtime) &&
            game->State == quint8(1) && root.userData->RoomDefaultsOf(game->Id)) {
            // From here on m_game is set, so the loop takes no second game and creates just one
            // room.
            m_game = game;
            game->room = Room::CreateRoom(*game, *root.userData);
        }
    root.gamesManager->gameLevel = gameLevel;
    emit changed();
}

void PanelGameRoom::show(int page) {
    if (m_page == page) return;
    m_page = page;
    emit pageChanged();
}

bool PanelGameRoom::OpenPage() {
    // The page number is the index, so the order must follow the page values from Rooms to Shop.
    static constexpr PanelType pages[] = {PanelType::PanelRoom100, PanelType::PanelRunningGame110,
                                          PanelType::PanelTutorial80, PanelType::Store};
    if (!m_game || m_page < Rooms || m_page > Shop) return false;
    // The search in onShown sets m_game alone, so a game found there becomes the active one only
    // here.
    VelkManager::Instance()->gamesManager->ActiveGame = m_game;
    return m_page == Help ? neighbours::showOnTop(pages[m_page]) : neighbours::show(pages[m_page]);
}

QString PanelGameRoom::name() const {
    if (!m_game) return {};
    // The catalogue's own name stands in where there is no Persian one.
    const QString persian = Helper::GetFarsiGameName(m_game->Id);
    return persian.isEmpty() ? m_game->Name : persian;
}
QString PanelGameRoom::icon() const { return m_game ? m_game->Icon : QString(); }

// A count of 3 gives "Win: 3"; an absent one leaves the place after the colon empty, which keeps
// it apart from 0.
static QString counted(const char* name, const std::optional<int>& count) {
    return QString("%1: %2").arg(name, count ? QString::number(*count) : QString(""));
}

QString PanelGameRoom::win() const { return counted("Win", gameLevel.Winner); }
QString PanelGameRoom::played() const { return counted("Played", gameLevel.Played); }
QString PanelGameRoom::level() const { return QString("Level: %1").arg(UserGameLevel::GetScore(gameLevel)); }
