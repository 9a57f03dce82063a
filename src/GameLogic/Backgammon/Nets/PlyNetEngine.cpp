/*
 * Picks a move by scoring the generated ones without lookahead and then, if asked, rescoring the
 * close ones more deeply. Evaluate is the centre: it takes a board whose side 1 is on roll,
 * consults the cache, and either judges the position directly or calls LookAhead, which comes back
 * to Evaluate one ply shallower. A move's After still has the mover as side 1, so boards are
 * turned before evaluation and results inverted afterwards. Input buffers and cache are members
 * that change during a search, so searches must not overlap.
 */
#include "PlyNetEngine.h"

#include "FeatureInputs.h"
#include "MoveGen.h"

#include <algorithm>
#include <numeric>

namespace VelkPlyNet {

namespace {

int checkersOf(const Side& side) { return std::accumulate(side.begin(), side.end(), 0); }

//! Sum of the counts, each times the weight of its quarter of the board; the bar is the fifth.
int weighted(const Side& side, const std::array<int, 5>& weights) {
    int sum = 0;
    for (int i = 0; i <= 24; ++i)
        sum += side[i] * weights[i / 6];
    return sum;
}

// True when few checkers are left besides those deep on the first two points. With 14 in all, 5 on
// index 0 and 4 on index 1, 14 <= 11 fails but 14 - 5 - 4 + 1 = 6 passes.
bool isCrashed(const Side& side) {
    const int total = checkersOf(side);
    const int ace = side[0];
    const int deuce = side[1];
    if (total <= 6) return true;
    if (ace > 1) return total <= 6 + ace || (deuce > 1 && total - ace - deuce + 1 <= 6);
    return total <= 5 + deuce;
}

//! An end that leaves a checker in the winner's home board, or on the bar, counts as a backgammon.
bool isCaught(const Side& side) {
    return std::any_of(side.begin() + 18, side.end(), [](int n) { return n > 0; });
}

// The list must not be empty, and the reference points into it, so callers copy what they need
// before the list goes.
const LegalMove& best(const std::vector<LegalMove>& moves) {
    return *std::ranges::max_element(moves, {}, &LegalMove::Score); // the first of equals
}

Board turned(Board board) {
    MoveGen::Swap(board);
    return board;
}

} // namespace

// The position in the list alone decides a network's role; at() throws when there are fewer than
// six.
PlyNetEngine::PlyNetEngine(std::vector<NeuralNet> nets)
    : _contact(std::move(nets.at(0))), _race(std::move(nets.at(1))), _crashed(std::move(nets.at(2))),
      _pruneContact(std::move(nets.at(3))), _pruneCrashed(std::move(nets.at(4))),
      _pruneRace(std::move(nets.at(5))) {}

std::optional<LegalMove> PlyNetEngine::Choose(const Board& board, int die0, int die1, int plies) {
    std::vector<LegalMove> moves = MoveGen::Generate(board, die0, die1);
    if (moves.empty()) return std::nullopt;
    Score(moves, 0);
    if (plies >= 1 && moves.size() >= 2) {
        KeepClose(moves, 8, 0.16f);
        // A single survivor would win anyway, so it is not rescored and keeps its score from the
        // first pass.
        if (moves.size() >= 2) Score(moves, std::clamp(plies, 0, 2));
    }
    return best(moves);
}

void PlyNetEngine::Score(std::vector<LegalMove>& moves, int plies) {
    for (LegalMove& move : moves) {
        Result r = Evaluate(turned(move.After), plies);
        Invert(r);
        move.Score = Utility(r);
        move.Win = r[0];
    }
}

// Leaves the moves sorted best first and cuts the tail. With a threshold of 0.16, scores 0.30,
// 0.20 and 0.10 give a limit of 0.14, so two stay. The front move meets its own limit, so the list
// does not run empty.
void PlyNetEngine::KeepClose(std::vector<LegalMove>& moves, std::size_t extra, float threshold) {
    std::ranges::stable_sort(moves, std::ranges::greater(), &LegalMove::Score);
    const float least = moves.front().Score - threshold;
    std::size_t kept = 0;
    while (kept < std::min(extra, moves.size()) && moves[kept].Score >= least)
        ++kept;
    moves.resize(kept);
}

PlyNetEngine::Result PlyNetEngine::Evaluate(const Board& board, int plies) {
    const CacheKey key = Key(board, plies);
    if (const auto cached = _cache.find(key); cached != _cache.end()) return cached->second;
    const Result r = plies < 1 ? Static(board) : LookAhead(board, plies);
    // Stored only after the evaluation, because LookAhead adds entries of its own to the same map.
    _cache.emplace(key, r);
    return r;
}

// One byte for the depth and 2 * 25 for the counts fill all 51. Depth belongs in the key because
// the same board has different results at different depths.
PlyNetEngine::CacheKey PlyNetEngine::Key(const Board& board, int plies) {
    CacheKey key;
    auto at = key.begin();
    *at++ = static_cast<char>('0' + plies);
    for (const Side& side : board)
        for (const int count : side)
            *at++ = static_cast<char>(count + 32);
    return key;
}

PlyNetEngine::Result PlyNetEngine::LookAhead(const Board& board, int plies) {
    Result sum{};
    for (int die0 = 1; die0 <= 6; ++die0) {
        for (int die1 = 1; die1 <= die0; ++die1) {
            Board copy = board;
            PlayBest(copy, die0, die1);
            const Result r = Evaluate(turned(copy), plies - 1);
            // The loops visit 21 rolls: 6 doubles that come up one way and 15 others that come up
            // two ways, 6 + 30 = 36.
            const float weight = die0 == die1 ? 1 : 2;
            for (std::size_t i = 0; i < sum.size(); ++i)
                sum[i] += r[i] * weight;
        }
    }
    for (float& value : sum)
        value /= 36;
    // The sum is in the opponent's view. Inverting must follow the division, since 1 - r[0] holds
    // for a chance but not for a total of 36 of them.
    Invert(sum);
    return sum;
}

void PlyNetEngine::PlayBest(Board& board, int die0, int die1) {
    std::vector<LegalMove> moves = MoveGen::Generate(board, die0, die1);
    // Without a playable move the board stays as it is, and the caller still passes the turn.
    if (moves.empty()) return;
    if (moves.size() > 10 && CanPrune(moves)) Prune(moves);
    Score(moves, 0);
    board = best(moves).After;
}

// Requires one class for all moves, so the scores that Prune compares come from the same network.
// Finished games are excluded, as PruneEval has no case for them.
bool PlyNetEngine::CanPrune(const std::vector<LegalMove>& moves) {
    const PosClass first = Classify(turned(moves.front().After));
    return first != PosClass::Over && std::ranges::all_of(moves, [first](const LegalMove& move) {
               return Classify(turned(move.After)) == first;
           });
}

// Needs at least ten moves, or resize would append empty ones. The scores left here are the
// opponent's; PlayBest overwrites them through Score before choosing.
void PlyNetEngine::Prune(std::vector<LegalMove>& moves) {
    for (LegalMove& move : moves)
        move.Score = Utility(PruneEval(turned(move.After)));
    std::ranges::stable_sort(moves, {}, &LegalMove::Score); // the opponent's equity: the lowest is best
    moves.resize(10);
}

PlyNetEngine::Result PlyNetEngine::PruneEval(const Board& board) {
    // Borrows the front of the buffer that Static uses for contact and crashed positions, so old
    // inputs must be cleared first.
    const std::span<float> input(_in250.data(), FeatureInputs::PruneInputs);
    std::ranges::fill(input, 0.0f);
    FeatureInputs::BaseInputs(board, input);
    const PosClass kind = Classify(board);
    NeuralNet& net = kind == PosClass::Contact   ? _pruneContact
                     : kind == PosClass::Crashed ? _pruneCrashed
                                                 : _pruneRace;
    Result r{};
    net.Evaluate(input, r);
    Sanity(board, r);
    return r;
}

PlyNetEngine::Result PlyNetEngine::Static(const Board& board) {
    Result r{};
    switch (Classify(board)) {
    case PosClass::Over:
        EvalOver(board, r);
        return r;
    case PosClass::Race:
        _in214.fill(0);
        FeatureInputs::WriteRace(board, _in214);
        _race.Evaluate(_in214, r);
        break;
    case PosClass::Crashed:
        _in250.fill(0);
        FeatureInputs::WriteCrashed(board, _in250);
        _crashed.Evaluate(_in250, r);
        break;
    case PosClass::Contact:
        _in250.fill(0);
        FeatureInputs::WriteContact(board, _in250);
        _contact.Evaluate(_in250, r);
        break;
    }
    Sanity(board, r);
    return r;
}

// Over is tested first because an empty side's -1 would otherwise pass as a race. Index i is 23 -
// i for the other side, so a sum below 23 means the rearmost checkers have passed each other: with
// 10 and 12, the opponent's 12 is 11 in the first side's view, already behind its 10.
PosClass PlyNetEngine::Classify(const Board& board) {
    const int back0 = backOf(board[0]);
    const int back1 = backOf(board[1]);
    if (back0 < 0 || back1 < 0) return PosClass::Over;
    if (back0 + back1 < 23) return PosClass::Race;
    if (isCrashed(board[0]) || isCrashed(board[1])) return PosClass::Crashed;
    return PosClass::Contact;
}

// Expects a finished game and a zeroed result. Checkers left on side 0 mean that side 1 has won;
// entries not written stay 0.
void PlyNetEngine::EvalOver(const Board& board, Result& r) {
    const int left0 = checkersOf(board[0]);
    const int left1 = checkersOf(board[1]);
    if (left0 > 0) {
        r[0] = 1;
        r[1] = left0 == checkersPerSide ? 1 : 0;
        r[2] = left0 == checkersPerSide && isCaught(board[0]) ? 1 : 0;
    } else {
        r[3] = left1 == checkersPerSide ? 1 : 0;
        r[4] = left1 == checkersPerSide && isCaught(board[1]) ? 1 : 0;
    }
}

void PlyNetEngine::Sanity(const Board& board, Result& r) {
    r[0] = std::clamp(r[0], 0.0f, 1.0f);
    std::array<int, 2> total, crossovers, gammonCross, backgammonCross;
    std::array<int, 2> maxTurns{};
    int backs = 0;
    for (int s = 0; s < 2; ++s) {
        const Side& side = board[s];
        total[s] = checkersOf(side);
        backs += std::max(backOf(side), 0);
        // Quarters still to cross, bearing off included: 1 from home, 5 from the bar.
        crossovers[s] = weighted(side, {1, 2, 3, 4, 5});
        // The quarters to cross to bring all checkers home, plus one to bear a checker off, which
        // saves the gammon.
        gammonCross[s] = 1 + weighted(side, {0, 1, 2, 3, 4});
        backgammonCross[s] = weighted(side, {0, 0, 0, 1, 2});
    }
    const bool noContact = backs <= 23;
    // A side is taken to need at most two turns per crossover, and a turn makes at most four, with
    // a double. If side 1 has one checker at home, it needs at most 2 turns; side 0 gets 1 turn
    // before that, so 5 crossovers are too many for it and side 1's win is certain.
    if (noContact) maxTurns = {2 * crossovers[0], std::max(2 * crossovers[1], 1)};

    // Crossovers bound the turns that a side can need at most and must need at least
    if (noContact && crossovers[0] > 4 * (maxTurns[1] - 1)) r[0] = 1;
    if (total[0] < checkersPerSide) {
        r[1] = r[2] = 0;
    } else if (noContact) {
        // The 8 is four crossovers a turn times two turns per crossover: side 0 saves the gammon
        // before side 1 can finish.
        if (crossovers[1] > 8 * gammonCross[0])
            r[1] = 0;
        else if (gammonCross[0] > 4 * (maxTurns[1] - 1))
            r[1] = 1;
        if (crossovers[1] > 8 * backgammonCross[0])
            r[2] = 0;
        else if (backgammonCross[0] > 4 * (maxTurns[1] - 1))
            r[1] = r[2] = 1;
    }
    if (noContact && crossovers[1] > 4 * maxTurns[0]) r[0] = 0;
    if (total[1] < checkersPerSide) {
        r[3] = r[4] = 0;
    } else if (noContact) {
        // Side 1 moves first, so side 0 has one turn less to finish, hence the 4 taken off.
        if (crossovers[0] > 8 * gammonCross[1] - 4)
            r[3] = 0;
        else if (gammonCross[1] > 4 * maxTurns[0])
            r[3] = 1;
        if (crossovers[0] > 8 * backgammonCross[1] - 4)
            r[4] = 0;
        else if (backgammonCross[1] > 4 * maxTurns[0])
            r[3] = r[4] = 1;
    }
    // Wins must be capped before backgammons: with 0.4, 0.5 and 0.45 for win, gammon and
    // backgammon, both end at 0.4.
    r[1] = std::min(r[1], r[0]);
    r[3] = std::min(r[3], 1 - r[0]);
    r[2] = std::min(r[2], r[1]);
    r[4] = std::min(r[4], r[3]);
    for (std::size_t i = 1; i < r.size(); ++i)
        if (r[i] < 0.0001f) r[i] = 0;
}

void PlyNetEngine::Invert(Result& r) {
    r[0] = 1 - r[0];
    std::swap(r[1], r[3]);
    std::swap(r[2], r[4]);
}

// The chances are nested, so each level adds one point: a certain backgammon gives 1 + 1 + 1 = 3,
// a certain plain loss -1.
float PlyNetEngine::Utility(const Result& r) { return 2 * r[0] - 1 + (r[1] - r[3]) + (r[2] - r[4]); }

} // namespace VelkPlyNet
