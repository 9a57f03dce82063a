#include "platform/Games/Catalogue.h"

#include "Core/Records/GameIds.h"
#include "platform/Pictures/Paths.h"

using namespace Qt::StringLiterals;

namespace platform::catalogue {

const QList<GameFacts>& games() {
    static const QList<int> few = {3, 5, 7};
    static const QList<GameFacts> list = {
        {GameIds::Backgammon, "Backgammon", "backgammon", {2}, {1, 3, 5, 7}, 2, 3, true},
        {GameIds::Hokm, "Hokm", "hokm", {4}, few, 4, 7, true},
        {GameIds::Shelem, "Shelem", "shelem", {4}, {}, 4, 0, false}, // always to 400 points
        {GameIds::BeDel, "BeDel", "bedel", {4}, few, 4, 7, false},
        {GameIds::Spades, "Spades", "spades", {4}, few, 4, 7, false},
        {GameIds::Mafia, "Mafia", "mafia", {10}, {}, 10, 0, true, false},
        {GameIds::Uno, "UNO", "uno", {2, 3, 4, 5, 6, 7, 8}, {}, 4, 0, true},
        {GameIds::TicTacToe, "Dooz", "tictactoe", {2}, few, 2, 3, true},
        {GameIds::Mensch, "Mensch", "mensch", {2, 3, 4}, {}, 4, 0, true},
        {GameIds::SnakesAndLadders, "SnakesAndLadders", "snakes", {2, 3, 4, 5, 6}, {}, 4, 0, true},
    };
    return list;
}

static int bits(const QList<int>& values) {
    int result = 0;
    for (const int value : values)
        result |= 1 << value;
    return result;
}

static constexpr int TurnLengths[] = {15000, 30000, 45000, 60000};
static constexpr int UsualTurnLength = 1;

static int turnLengthId(int game, int which) { return game * 10 + which + 1; }

static std::shared_ptr<Game> entry(const GameFacts& facts, int priority, bool isOnline) {
    const int id = facts.onlineId + (isOnline ? 0 : 1);
    auto game = std::make_shared<Game>();
    game->Id = id;
    game->Name = QString::fromLatin1(facts.name);
    game->MarketPlatform = 1;
    game->MinAppVersionToRun = 0;
    game->MaxAppVersionToRun = 99'999'999;
    game->GameMode =
        quint8(isOnline ? TypeRunGame::MultiplayerOnlineRealtime : TypeRunGame::MultiplayerOfflineBot);
    game->DifficultyGrade = bits({2, 3, 4});
    game->PlayerNumber = bits(facts.players);
    game->GameType = 1;
    game->GameRound = bits(facts.rounds);
    game->Icon = picturePath(u"games/"_s + QLatin1String(facts.art));
    game->Banner = picturePath(u"banners/"_s + QLatin1String(facts.art));
    game->Background = game->Banner;
    game->State = isOnline || facts.isOffline ? 1 : 2;
    game->Priority = priority;
    for (int i = 0; i < int(std::size(TurnLengths)); ++i) {
        const int length = TurnLengths[i];
        game->gameLengths.append({.Id = turnLengthId(id, i),
                                  .GameId = id,
                                  .LengthTime = length,
                                  .MinLengthTime = length / 2,
                                  .MaxLengthTime = length * 2,
                                  .BotMinLengthTime = 1000,
                                  .BotMaxLengthTime = 4000,
                                  .FirstLengthTime = length + 10000,
                                  .EveryActionLengthTime = length / 2,
                                  .EndTurnLengthTime = 1000,
                                  .EndRoundLengthTime = 5000});
    }
    return game;
}

static RoomConfigDefault roomDefaults(const GameFacts& facts, const Game& game) {
    const bool isOnline = game.Id == facts.onlineId;
    return {.Id = game.Id,
            .GameId = game.Id,
            .RoomLevel = 0,
            .IsPrivate = false,
            .IsChat = isOnline,
            .IsVoice = isOnline && facts.onlineId == GameIds::Mafia,
            .IsShow = isOnline,
            .MinPlayerNumber = 1 << facts.players.first(),
            .MaxPlayerNumber = 1 << facts.usualPlayers,
            .GameMode = game.GameMode,
            .DifficultyGrade = 3,
            .GameType = 1,
            .GameRound = facts.usualRounds,
            .ChestId = 1,
            .GameLengthId = turnLengthId(game.Id, UsualTurnLength),
            .IsBot = true,
            .IsQuickMatch = false,
            .StarterChairNum = 0};
}

const GameConfigResponse& gameConfig() {
    static const GameConfigResponse config = [] {
        GameConfigResponse all;
        int priority = 0;
        for (const GameFacts& facts : games()) {
            ++priority;
            for (const bool isOnline : {true, false}) {
                if (isOnline && !facts.isOnline) continue;
                all.Games.append(entry(facts, priority, isOnline));
                all.RoomConfigDefaults.append(roomDefaults(facts, *all.Games.last()));
            }
            if (!facts.isOnline) continue;
            all.QuickMatchConfigs.append({.Id = priority,
                                          .GameId = facts.onlineId,
                                          .BaseTimeToStartWithBot = 10,
                                          .TimeToStartWithBotPerUserCount = 0,
                                          .BaseTimeToAddAhumanBot = 3,
                                          .TimeToAddAhumanBotPerUserCount = 1,
                                          .CalculateTimesBaseOnUserInThisGame = false,
                                          .RegionConsider = false,
                                          .PlatformConsider = false,
                                          .MinUserLevel = 0,
                                          .MaxUserLevel = 1'000'000'000});
        }
        return all;
    }();
    return config;
}

const ChestConfig& chests() {
    static const ChestConfig config = [] {
        ChestConfig all;
        all.Chests = {
            {.Id = 1, .Name = u"صندوق برنزی"_s, .IdMainUnit = 1, .Price = 1000, .RewardPercent = 85},
            {.Id = 2,
             .Name = u"صندوق نقره‌ای"_s,
             .IdMainUnit = 1,
             .Price = 5000,
             .RewardPercent = 85},
            {.Id = 3, .Name = u"صندوق طلایی"_s, .IdMainUnit = 1, .Price = 20000, .RewardPercent = 88},
            {.Id = 4, .Name = u"صندوق الماس"_s, .IdMainUnit = 1, .Price = 100000, .RewardPercent = 90},
        };
        // The winner's shares in coin, gem, ticket and rank, and what rank the others lose
        using State = ChestDetail::State;
        struct Share {
            int unit;
            State state;
            double percent;
        };
        for (const Chest& chest : std::as_const(all.Chests))
            for (const Share& share :
                 {Share{1, State::Win, 200}, Share{2, State::Win, 5. / chest.Id},
                  Share{3, State::Win, 1. / chest.Id}, Share{4, State::Win, 20. + chest.Id * 5},
                  Share{4, State::Lose, 6. + chest.Id * 2}})
                all.ChestDetails.append({.Id = int(all.ChestDetails.size()) + 1,
                                         .IdChest = chest.Id,
                                         .IdMainUnit = share.unit,
                                         .MainUnitRewardPercent = share.percent,
                                         .state = share.state});
        all.ChestDetailsWeights = {{.Id = 1, .RewardTier = 0, .Chance = 0.7},
                                   {.Id = 2, .RewardTier = 5, .Chance = 0.25},
                                   {.Id = 3, .RewardTier = 10, .Chance = 0.05}};
        for (const GameFacts& game : games()) {
            if (!game.isOnline) continue;
            for (const Chest& chest : std::as_const(all.Chests))
                all.ChestGames.append(
                    {.Id = int(all.ChestGames.size()) + 1, .GameId = game.onlineId, .ChestId = chest.Id});
        }
        return all;
    }();
    return config;
}

} // namespace platform::catalogue
