#pragma once

#include <QString>

#include <array>
#include <vector>

//! As many dice as possible must be played: finds the moves after which fewer could be. It looks ahead on a
//! small copy of the board. Player 0 moves up and bears off past 23, player 1 down and below 0.
class backgamon_blockrule {
public:
    static constexpr int Bar = -1; //!< the start of a move that enters

    struct Board {
        std::array<int, 24> cnt{};     //!< checkers
        std::array<int, 24> own{};     //!< colour, -1 for an empty line
        std::array<bool, 24> locked{}; //!< the top checker is a killer
        std::array<int, 2> bar{}, off{};
    };
    struct Move {
        int from;
        int to; //!< outside 0..23 when bearing off
        bool operator==(const Move&) const = default;
    };
    struct DisabledMove {
        int From;
        int Dice;
        QString toString() const { return QStringLiteral("%1 / dice %2").arg(From).arg(Dice); }
        bool operator==(const DisabledMove&) const = default;
    };
    using Values = std::vector<int>;

    static bool CanLand(const Board& b, int p, int idx) {
        return b.own[idx] == -1 || b.own[idx] == p || b.cnt[idx] == 1;
    }
    static bool AllHome(const Board& b, int p);
    static std::vector<Move> GenMoves(const Board& b, int p, int dice);
    static Board Apply(const Board& src, int p, Move m);
    //! The most dice of the list that can be played one after the other.
    static int MaxPlayable(const Board& b, int p, const Values& dice);
    //! Moves by this die that play fewer dice than its best one. `remaining` has all unplayed dice, this one
    //! too.
    static std::vector<DisabledMove> DisabledMovesOn(const Board& b, int p, int dice,
                                                     const Values& remaining);

    // The same for the side in turn on the table
    static Board Snapshot();
    static std::vector<DisabledMove> GetDisabledMoves(int dice, const Values& remaining);
    static bool IsMoveDisabled(int from, int dice, const Values& remaining);
    //! Darkens the lines that such moves start from.
    static void FilterActiveLines(int dice, const Values& remaining);
};
