/*
 * Builds two fixed tables from the facts in games(): the game configuration and the chests with
 * their rewards. Each is put together on first use and then shared as a constant, so later calls
 * return the same object. The tables refer to one another by id: rooms name a game, a turn length
 * and a chest, and chest rows name the online games, so ids must be formed the same way
 * everywhere.
 */
#include "platform/Games/Catalogue.h"

#include "platform/Economy/Wallet.h"
#include "platform/Pictures/Paths.h"

using namespace Qt::StringLiterals;

namespace platform::catalogue {

// Packs numbers into a mask with one bit for each: 2, 3, 4 gives 4 + 8 + 16 = 28. Values must be
// from 0 to 30 to fit an int.
static int bits(const QList<int>& values) {
    int result = 0;
    for (const int value : values)
        result |= 1 << value;
    return result;
}

static constexpr int TurnLengths[] = {15000, 30000, 45000, 60000};
// An index into TurnLengths, so the usual turn is 30000.
static constexpr int UsualTurnLength = 1;

// Game 12 has the ids 121 to 124 for its four lengths. More than nine lengths would run into the
// ids of the next game.
static int turnLengthId(int game, int which) { return game * 10 + which + 1; }

// Makes the online or the offline variant of a game. The offline one takes the id after the online
// one, so online ids in the facts must leave that number free.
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
    game->State = 1;
    game->Priority = priority;
    for (int i = 0; i < int(std::size(TurnLengths)); ++i) {
        const int length = TurnLengths[i];
        // For a length of 30000 a turn may be set from 15000 to 60000, the first turn has 40000
        // and each action 15000.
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

// The settings a new room of this game starts with. `players` must not be empty, because its first
// entry is read. Player numbers are single bits as in the masks of the game: 2 players are written
// as 4.
static RoomConfigDefault roomDefaults(const GameFacts& facts, const Game& game) {
    // The variant is told by the id, which entry set to onlineId for the online one alone.
    const bool isOnline = game.Id == facts.onlineId;
    return {.Id = game.Id,
            .GameId = game.Id,
            .RoomLevel = 0,
            .IsPrivate = false,
            .IsChat = isOnline,
            .IsVoice = isOnline && facts.hasVoice,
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
            // Counted once for each game, so both variants share a priority. It is also the id of
            // the quick match row, and those ids skip games without an online variant.
            ++priority;
            for (const bool isOnline : {true, false}) {
                if (!(isOnline ? facts.isOnline : facts.isOffline)) continue;
                all.Games.append(entry(facts, priority, isOnline));
                // Reads the entry appended just above, so the two lists stay in the same order.
                all.RoomConfigDefaults.append(roomDefaults(facts, *all.Games.last()));
            }
            // Quick matches are for the online variant, so a game that is only offline ends here.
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

// Chest ids are used below in the reward formulas as well as for reference, so renumbering the
// chests would change what they pay.
const ChestConfig& chests() {
    static const ChestConfig config = [] {
        ChestConfig all;
        all.Chests = {
            {.Id = 1,
             .Name = u"صندوق برنزی"_s,
             .IdMainUnit = int(Unit::Coin),
             .Price = 1000,
             .RewardPercent = 85},
            {.Id = 2,
             .Name = u"صندوق نقره‌ای"_s,
             .IdMainUnit = int(Unit::Coin),
             .Price = 5000,
             .RewardPercent = 85},
            {.Id = 3,
             .Name = u"صندوق طلایی"_s,
             .IdMainUnit = int(Unit::Coin),
             .Price = 20000,
             .RewardPercent = 88},
            {.Id = 4,
             .Name = u"صندوق الماسی"_s,
             .IdMainUnit = int(Unit::Coin),
             .Price = 100000,
             .RewardPercent = 90},
        };
        // The winner's shares in coin, gem and rank, and what rank the others lose
        using State = ChestDetail::State;
        struct Share {
            Unit unit;
            State state;
            double percent;
        };
        // Each chest gets four rows, numbered on: chest 1 has details 1 to 4, chest 2 has 5 to 8.
        // Dearer chests give fewer gems but move rank more: chest 1 has gem 5, rank 25 for winning
        // and 8 for losing; chest 4 has 1.25, 40 and 14. The 5. keeps the division from dropping
        // the fraction.
        for (const Chest& chest : std::as_const(all.Chests))
            for (const Share& share :
                 {Share{Unit::Coin, State::Win, 200}, Share{Unit::Gem, State::Win, 5. / chest.Id},
                  Share{Unit::Rank, State::Win, 20. + chest.Id * 5},
                  Share{Unit::Rank, State::Lose, 6. + chest.Id * 2}})
                all.ChestDetails.append({.Id = int(all.ChestDetails.size()) + 1,
                                         .IdChest = chest.Id,
                                         .IdMainUnit = int(share.unit),
                                         .MainUnitRewardPercent = share.percent,
                                         .state = share.state});
        // The chances add up to 1, so a change to one has to be balanced in the others.
        all.ChestDetailsWeights = {{.Id = 1, .RewardTier = 0, .Chance = 0.7},
                                   {.Id = 2, .RewardTier = 5, .Chance = 0.25},
                                   {.Id = 3, .RewardTier = 10, .Chance = 0.05}};
        // Pairs each online game with all four chests, so two such games give eight rows. Offline
        // variants get none here.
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
