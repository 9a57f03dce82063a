/*
 * Measures one bot against another over many seeded one-point matches. Worker threads draw game
 * numbers from a shared counter and each result goes into its own slot, so the outcome does not
 * depend on which thread plays what. The mean and its standard error are taken once all threads
 * have joined.
 */
#include "Strength.h"

#include "GameLogic/Backgammon/BackgammonSeatPlayer.h"
#include "GameLogic/Backgammon/BackgamonLogic_Board.h"

#include <atomic>
#include <cmath>
#include <stdexcept>
#include <thread>

using namespace gamelogic;

namespace {

int playGame(const NamedBot& bot, const NamedBot& against, int botSeat, std::uint64_t seed) {
    SeededRandom random(seed);
    BackgamonLogic match(1, random);
    bot.seat(match, botSeat);
    against.seat(match, 1 - botSeat);
    BackgammonSeatPlayer player(match);
    // 0 stands for a game that got stuck, apart from the signed points of a finished one.
    while (match.FinishGame == -1)
        if (player.Next().kind == BackgammonSeatPlayer::Step::Stuck) return 0;
    const int points = match.players[match.FinishGame]->Score;
    return match.FinishGame == botSeat ? points : -points;
}

} // namespace

Strength measureStrength(const NamedBot& bot, const NamedBot& against, int games, std::uint64_t seed) {
    std::vector<int> results(games);
    std::atomic<int> next = 0;
    {
        std::vector<std::jthread> threads;
        for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); ++i)
            threads.emplace_back([&] {
                for (int game; (game = next++) < games;)
                    // Two games a seed, each bot once on either seat
                    results[game] = playGame(bot, against, game % 2, seed + game / 2);
            });
    }

    Strength strength{.games = games};
    double squares = 0;
    for (const int points : results) {
        if (points == 0) throw std::runtime_error("a game did not end");
        strength.won += points > 0;
        strength.points += points;
        squares += points * points;
    }
    strength.points /= games;
    // The variance over games - 1, under the root: results 1, -1, 2, -2 have mean 0 and mean
    // square 2.5, which gives sqrt(2.5 / 3), about 0.91. A single game gives 0.
    strength.error =
        std::sqrt((squares / games - strength.points * strength.points) / std::max(1, games - 1));
    return strength;
}
