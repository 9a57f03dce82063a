#include "Storage/GamesManager.h"

#include "Storage/FileManager.h"

QCoro::Task<GamesManager::Games>
GamesManager::GetListServerGame(std::function<QCoro::Task<Games>()> getAllGames) const {
    if (!ServerGames.isEmpty()) co_return ServerGames;
    co_return co_await getAllGames();
}

bool GamesManager::SaveGameData(FileManager& files, const UserData& userData) {
    return files.SaveUserOnFile(userData.user);
}

void GamesManager::CreateManuallServerGame() {
    constexpr auto offline = quint8(TypeRunGame::MultiplayerOfflineBot);
    constexpr auto online = quint8(TypeRunGame::MultiplayerOnlineRealtime);
    // Players and rounds are sets: bit n stands for n
    static constexpr struct {
        int id;
        const char* name;
        quint8 mode;
        int players;
        int rounds;
    } rows[] = {
        {1, "Dooz", offline, 4, 168},  {2, "Hokm", offline, 16, 168},
        {3, "Mensch", offline, 28, 0}, {4, "SnakesAndLadders", offline, 124, 0},
        {5, "Dooz", online, 4, 168},
    };
    ServerGames = Games::emptyList();
    for (const auto& row : rows) {
        auto game = std::make_shared<Game>();
        game->Id = row.id;
        game->Name = QString::fromLatin1(row.name);
        game->MarketPlatform = 1;
        game->MinAppVersionToRun = 0;
        game->MaxAppVersionToRun = 1001001;
        game->GameMode = row.mode;
        game->DifficultyGrade = 28;
        game->PlayerNumber = row.players;
        game->GameType = 1;
        game->GameRound = row.rounds;
        ServerGames.append(game);
    }
}
