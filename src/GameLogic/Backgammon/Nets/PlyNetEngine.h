#pragma once

#include "NeuralNet.h"
#include "PlyNetBoard.h"

#include <array>
#include <optional>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace VelkPlyNet {

enum class PosClass { Over = 0, Race = 1, Crashed = 2, Contact = 3 };

//! Evaluates positions with six networks and a lookahead of up to two plies. Buffers and the cache are
//! shared: one decision at a time.
class PlyNetEngine {
public:
    //! The chances of the side on roll: to win, to win a gammon or more, a backgammon; to lose a gammon or
    //! more, a backgammon.
    using Result = std::array<float, 5>;

    //! The networks in the order of the weights file.
    explicit PlyNetEngine(std::vector<NeuralNet> nets);

    void ClearCache() { _cache.clear(); }

    //! The best move of side 1; none when the roll cannot be played. `plies` counts as 0 to 2.
    std::optional<LegalMove> Choose(const Board& board, int die0, int die1, int plies);

    //! Cached by position and depth until ClearCache().
    Result Evaluate(const Board& board, int plies);
    Result EvaluateSide(const Board& board, int plies) { return Evaluate(board, plies); }

    static PosClass Classify(const Board& board);
    //! Corrects what cannot be, such as a gammon against a side that has borne off a checker.
    static void Sanity(const Board& board, Result& r);
    static void Invert(Result& r);
    static float Utility(const Result& r);

private:
    using CacheKey = std::array<char, 51>;
    struct KeyHash {
        std::size_t operator()(const CacheKey& key) const {
            return std::hash<std::string_view>()({key.data(), key.size()});
        }
    };

    static CacheKey Key(const Board& board, int plies);
    void Score(std::vector<LegalMove>& moves, int plies);
    static void KeepClose(std::vector<LegalMove>& moves, std::size_t extra, float threshold);
    Result LookAhead(const Board& board, int plies);
    void PlayBest(Board& board, int die0, int die1);
    static bool CanPrune(const std::vector<LegalMove>& moves);
    void Prune(std::vector<LegalMove>& moves);
    Result PruneEval(const Board& board);
    Result Static(const Board& board);
    static void EvalOver(const Board& board, Result& r);

    NeuralNet _contact, _race, _crashed, _pruneContact, _pruneCrashed, _pruneRace;
    std::array<float, 250> _in250{};
    std::array<float, 214> _in214{};
    std::unordered_map<CacheKey, Result, KeyHash> _cache;
};

} // namespace VelkPlyNet
