#include "Lobby/Menu/Developer/GameRoom.h"

#include "Core/App/VelkManager.h"
#include "Core/Records/Helper.h"
#include "Storage/GamesManager.h"
#include "UI/Pages/Neighbours.h"

static std::shared_ptr<Game> activeGame() { return VelkManager::Instance()->gamesManager->ActiveGame; }

void PanelGameRoom::onShown() {
    const VelkManager& root = *VelkManager::Instance();
    // Developers come here without having chosen a game
    std::shared_ptr<Game>& active = root.gamesManager->ActiveGame;
    for (const auto& game : root.userData->ServerGames)
        if (!active && game && game->GameMode == quint8(TypeRunGame::MultiplayerOnlineRealtime) &&
            game->State == quint8(1) && root.userData->RoomDefaultsOf(game->Id)) {
            active = game;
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
    static constexpr PanelType pages[] = {PanelType::PanelRoom100, PanelType::PanelRunningGame110,
                                          PanelType::PanelTutorial80, PanelType::Store};
    if (!activeGame() || m_page < Rooms || m_page > Shop) return false;
    return m_page == Help ? neighbours::showOnTop(pages[m_page]) : neighbours::show(pages[m_page]);
}

QString PanelGameRoom::name() const {
    const auto game = activeGame();
    if (!game) return {};
    const QString persian = Helper::GetFarsiGameName(game->Id);
    return persian.isEmpty() ? game->Name : persian;
}
QString PanelGameRoom::icon() const { return activeGame() ? activeGame()->Icon : QString(); }

static QString counted(const char* name, const std::optional<int>& count) {
    return QString("%1: %2").arg(name, count ? QString::number(*count) : QString(""));
}

QString PanelGameRoom::win() const { return counted("Win", gameLevel.Winner); }
QString PanelGameRoom::played() const { return counted("Played", gameLevel.Played); }
QString PanelGameRoom::level() const { return QString("Level: %1").arg(UserGameLevel::GetScore(gameLevel)); }
