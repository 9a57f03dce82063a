/*
 * Works out which moves would waste dice and darkens the lines they start from. Snapshot copies
 * the table into a plain Board, and the search then runs on copies, so nothing on the table
 * changes during it. GenMoves lists the moves of one die, Apply plays one of them, and MaxPlayable
 * repeats both for the dice that are left. DisabledMovesOn compares the results of a die's moves,
 * and FilterActiveLines brings the answer back to the table.
 */
#include "Games/Backgammon/Rules/backgamon_blockrule.h"

#include "Games/Backgammon/Board/backgamon_line.h"
#include "Games/Backgammon/Board/backgamon_nut.h"
#include "Games/Backgammon/backgamon_manager.h"

#include <algorithm>

// Checks the 18 lines outside the home: 0 to 17 for player 0, 6 to 23 for player 1. A checker on
// the bar rules it out as well.
bool backgamon_blockrule::AllHome(const Board& b, int p) {
    if (b.bar[p] > 0) return false;
    const int first = p == 0 ? 0 : 6;
    return std::none_of(b.own.begin() + first, b.own.begin() + first + 18, [p](int own) { return own == p; });
}

std::vector<backgamon_blockrule::Move> backgamon_blockrule::GenMoves(const Board& b, int p, int dice) {
    if (b.bar[p] > 0) {
        const int entry = p == 0 ? dice - 1 : 24 - dice;
        return CanLand(b, p, entry) ? std::vector<Move>{{Bar, entry}} : std::vector<Move>{};
    }
    const auto isOwn = [&](int own) { return own == p; };
    const bool allHome = AllHome(b, p);
    std::vector<Move> moves;
    for (int i = 0; i < 24; ++i) {
        if (b.own[i] != p) continue;
        const int to = p == 0 ? i + dice : i - dice;
        if (to >= 0 && to < 24) {
            // A line with a killer on top may not move onto a line the player already holds; empty
            // lines and single opposing checkers remain possible.
            const bool joinsOwn = b.locked[i] && b.own[to] == p;
            if (!joinsOwn && CanLand(b, p, to)) moves.push_back({i, to});
            continue;
        }
        if (!allHome) continue;
        const bool isExact = to == 24 || to == -1;
        const bool hasFarther = p == 0 ? std::any_of(b.own.begin() + 18, b.own.begin() + i, isOwn)
                                       : std::any_of(b.own.begin() + i + 1, b.own.begin() + 6, isOwn);
        if (isExact || !hasFarther) moves.push_back({i, to});
    }
    return moves;
}

backgamon_blockrule::Board backgamon_blockrule::Apply(const Board& src, int p, Move m) {
    Board b = src;
    if (m.from == Bar)
        --b.bar[p];
    else if (--b.cnt[m.from] == 0)
        b.own[m.from] = -1;
    if (m.to < 0 || m.to >= 24) {
        ++b.off[p];
        return b;
    }
    // CanLand lets an opposing line through only with a single checker, so one goes to the bar and
    // the count restarts at zero.
    if (b.own[m.to] == 1 - p) {
        ++b.bar[1 - p];
        b.cnt[m.to] = 0;
    }
    b.own[m.to] = p;
    ++b.cnt[m.to];
    return b;
}

static backgamon_blockrule::Values without(backgamon_blockrule::Values dice, size_t position) {
    dice.erase(dice.begin() + qsizetype(position));
    return dice;
}

int backgamon_blockrule::MaxPlayable(const Board& b, int p, const Values& dice) {
    int best = 0;
    for (size_t i = 0; i < dice.size(); ++i) {
        // Equal dice lead to the same positions, so only the first of each value is tried; a
        // double searches one branch per level.
        if (std::find(dice.begin(), dice.begin() + qsizetype(i), dice[i]) != dice.begin() + qsizetype(i))
            continue;
        const Values rest = without(dice, i);
        for (const Move move : GenMoves(b, p, dice[i])) {
            best = std::max(best, 1 + MaxPlayable(Apply(b, p, move), p, rest));
            // No order can play more dice than there are, so the search stops here.
            if (best == int(dice.size())) return best;
        }
    }
    return best;
}

std::vector<backgamon_blockrule::DisabledMove>
backgamon_blockrule::DisabledMovesOn(const Board& b, int p, int dice, const Values& remaining) {
    const auto position = std::ranges::find(remaining, dice);
    const auto moves = GenMoves(b, p, dice);
    // With a single move there is nothing better to compare it with, so it is never disabled.
    if (position == remaining.end() || moves.size() < 2) return {};
    const Values rest = without(remaining, size_t(position - remaining.begin()));
    std::vector<int> scores;
    for (const Move move : moves)
        scores.push_back(MaxPlayable(Apply(b, p, move), p, rest));
    // If one move by this die lets one more die be played and another lets none, the scores are 1
    // and 0 and the second is disabled. Equal scores disable nothing, even when all are 0.
    const int best = *std::ranges::max_element(scores);
    std::vector<DisabledMove> disabled;
    for (size_t i = 0; i < moves.size(); ++i)
        if (scores[i] < best) disabled.push_back({moves[i].from, dice});
    return disabled;
}

backgamon_blockrule::Board backgamon_blockrule::Snapshot() {
    const backgamon_manager* head = backgamon_manager::head;
    Board b;
    for (int i = 0; i < 24; ++i) {
        const backgamon_line& line = *head->lines[i];
        b.cnt[i] = int(line.nuts.size());
        b.own[i] = line.nuts.empty() ? -1 : line.line_Mode;
        b.locked[i] = line.Top() && line.Top()->Killer;
    }
    for (int p = 0; p < 2; ++p) {
        b.bar[p] = int(head->Die_lines[p]->nuts.size());
        b.off[p] = int(head->Win_lines[p]->nuts.size());
    }
    return b;
}

std::vector<backgamon_blockrule::DisabledMove>
backgamon_blockrule::GetDisabledMoves(int dice, const Values& remaining) {
    return DisabledMovesOn(Snapshot(), backgamon_manager::head->turn, dice, remaining);
}

bool backgamon_blockrule::IsMoveDisabled(int from, int dice, const Values& remaining) {
    return std::ranges::any_of(GetDisabledMoves(dice, remaining),
                               [from](const DisabledMove& move) { return move.From == from; });
}

void backgamon_blockrule::FilterActiveLines(int dice, const Values& remaining) {
    const backgamon_manager* head = backgamon_manager::head;
    // This only switches lines off, so it has to run after the lines for this die have been lit.
    for (const DisabledMove& move : GetDisabledMoves(dice, remaining))
        (move.From == Bar ? head->Die_lines[head->turn] : head->lines[move.From])->ActiveLine(false);
}
