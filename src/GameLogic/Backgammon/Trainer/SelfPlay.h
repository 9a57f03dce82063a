#pragma once

#include "GameLogic/Backgammon/Nets/Mlp.h"
#include "GameLogic/Backgammon/Nets/OutcomeNetEngine.h"
#include "GameLogic/Backgammon/Nets/PlyNetBoard.h"
#include "GameLogic/Random.h"

#include <array>
#include <cstdint>
#include <memory>
#include <vector>

namespace trainer {

//! The chances of the six endings: the side on roll wins or loses a single game, a gammon, a backgammon.
using Outcome = std::array<float, 6>;

//! A position before its roll, seen from the side on roll, and the outcome it is worth.
struct Lesson {
    std::array<std::int8_t, 26> pips;
    Outcome outcome;

    gamelogic::OutcomeNetEngine::Pips position() const;
    bool isContact() const;
};

struct Networks {
    std::shared_ptr<const gamelogic::Mlp> contact;
    std::shared_ptr<const gamelogic::Mlp> race;
};

//! Plays whole games against itself under the rules of the table: a checker that has hit in its own home
//! board may, this turn, neither join its own checkers nor bear off.
class SelfPlay {
public:
    SelfPlay(Networks networks, std::uint64_t seed) : networks(std::move(networks)), random(seed) {}

    //! Lessons that look back: each position is worth a mixture of what the positions after it were.
    std::vector<Lesson> playForward(float mixture);
    //! Lessons that look ahead: each position is worth the mean over all rolls of the best reply.
    std::vector<Lesson> playLookingAhead();

    //! The positions of a game and some that other moves would have led to, all with their side on roll.
    std::vector<VelkPlyNet::Board> playAndStray();

    //! The points that the first networks gain on the second over a game, which either may open.
    static int duel(const Networks& first, const Networks& second, gamelogic::Random& random);

private:
    std::vector<VelkPlyNet::Board> playGame();
    int choose(const std::vector<VelkPlyNet::LegalMove>& moves);

    Networks networks;
    gamelogic::SeededRandom random;
};

//! What the networks say of a position whose side 1 is on roll; exact when the game is over.
Outcome judge(const Networks& networks, const VelkPlyNet::Board& board);
float equity(const Outcome& outcome);
Outcome flipped(const Outcome& outcome);

//! The legal moves that also keep the rule on checkers that have hit at home.
std::vector<VelkPlyNet::LegalMove> tableMoves(const VelkPlyNet::Board& board, int die0, int die1);

VelkPlyNet::Board openingBoard();
bool isOver(const VelkPlyNet::Board& board);

} // namespace trainer
