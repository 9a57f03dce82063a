#include "MoveGen.h"

#include <algorithm>

namespace VelkPlyNet {

namespace {

std::uint32_t fingerprint(const Board& board) {
    static constexpr auto factors = [] {
        std::array<std::uint32_t, 25> values{};
        std::uint32_t factor = 0x9E3779B1u;
        for (auto& value : values)
            value = factor = factor * 0x85EBCA6Bu + 0xC2B2AE35u;
        return values;
    }();
    std::uint32_t print = 0;
    for (std::size_t i = 0; i < factors.size(); ++i)
        print += factors[i] * static_cast<std::uint32_t>(board[1][i] + 16 * board[0][i]);
    return print;
}

} // namespace

std::vector<LegalMove> MoveGen::Generate(const Board& board, int die0, int die1) {
    State state;
    Steps steps;
    steps.fill(-1);
    if (die0 == die1) {
        Walk(state, {die0, die0, die0, die0}, 0, 23, 0, board, steps);
    } else {
        Walk(state, {die0, die1, 0, 0}, 0, 23, 0, board, steps);
        Walk(state, {die1, die0, 0, 0}, 0, 23, 0, board, steps);
    }
    return std::move(state.Moves);
}

//! True when no step could be played at this depth: the caller then saves what was played so far.
bool MoveGen::Walk(State& state, const Roll& roll, int depth, int iPip, int pipSum, const Board& board,
                   Steps& steps) {
    if (depth > 3 || roll[depth] == 0) return true;
    const int die = roll[depth];
    const auto play = [&](int src, int nextPip) {
        steps[2 * depth] = src;
        steps[2 * depth + 1] = src - die;
        Board copy = board;
        Apply(copy, src, die);
        if (Walk(state, roll, depth + 1, nextPip, pipSum + die, copy, steps))
            Save(state, depth + 1, pipSum + die, steps, copy);
    };

    if (board[1][bar] > 0) {
        if (board[0][die - 1] > 1) return true;
        play(bar, 23);
        return false;
    }
    // On doubles the order of equal steps does not matter, so higher points are not visited again
    const bool doubles = roll[0] == roll[1];
    bool played = false;
    for (int src = iPip; src >= 0; --src) {
        if (board[1][src] == 0 || !IsLegal(board, src, die)) continue;
        played = true;
        play(src, doubles ? src : 23);
    }
    return !played;
}

bool MoveGen::IsLegal(const Board& board, int src, int die) {
    const int dest = src - die;
    if (dest >= 0) return board[0][23 - dest] < 2;
    int highest = bar;
    while (highest > 0 && board[1][highest] == 0)
        --highest;
    return highest <= 5 && (dest == -1 || src == highest);
}

void MoveGen::Apply(Board& board, int src, int die) {
    --board[1][src];
    const int dest = src - die;
    if (dest < 0) return;
    int& enemy = board[0][23 - dest];
    if (enemy > 0) {
        board[1][dest] = 1;
        enemy = 0;
        ++board[0][bar];
    } else {
        ++board[1][dest];
    }
}

void MoveGen::Save(State& state, int count, int pips, const Steps& steps, const Board& board) {
    if (count < state.MaxMoves || pips < state.MaxPips) return;
    if (count > state.MaxMoves || pips > state.MaxPips) {
        state.Moves.clear();
        state.prints.clear();
        state.MaxMoves = count;
        state.MaxPips = pips;
    }
    LegalMove move;
    move.Step.fill(-1);
    std::copy_n(steps.begin(), 2 * count, move.Step.begin());
    move.Count = count;
    move.Pips = pips;

    const std::uint32_t print = fingerprint(board);
    for (std::size_t i = 0; i < state.prints.size(); ++i) {
        if (state.prints[i] != print || !Same(state.Moves[i].After, board)) continue;
        LegalMove& listed = state.Moves[i];
        if (listed.Count >= count && listed.Pips >= pips) return;
        move.After = board;
        listed = move;
        return;
    }
    move.After = board;
    state.Moves.push_back(move);
    state.prints.push_back(print);
}

} // namespace VelkPlyNet
