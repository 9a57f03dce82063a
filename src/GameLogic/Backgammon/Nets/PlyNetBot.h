#pragma once

#include "MoveDecision.h"
#include "PlyNetBoard.h"
#include "PlyNetEngine.h"

#include <memory>
#include <mutex>
#include <string>
#include <vector>

namespace VelkPlyNet {

//! The ply-net evaluator for callers: finds its weights, checks the board, answers in white's numbering.
//! Any thread may ask; decisions of one bot run one after the other.
class PlyNetBot {
public:
    //! Reads the networks from that path, else from WeightsPathOverride, else from where "plynet.weights"
    //! is found. Throws FileNotFoundError and what WeightFile::Load throws.
    static std::unique_ptr<PlyNetBot> Load(const std::string& weightsPath = {});

    //! A path to use instead of searching; set it before the first Load().
    static std::string WeightsPathOverride;

    explicit PlyNetBot(PlyNetEngine engine) : _engine(std::move(engine)) {}

    int Plies() const { return _plies; }
    void setPlies(int plies); //!< kept within 0..2

    //! Throws std::invalid_argument for an impossible board and std::out_of_range for impossible dice.
    MoveDecision Choose(const BackgammonBoard& board, int die1, int die2, Player sideToMove);
    MoveDecision Choose(const BackgammonBoard& board, int die1, int die2, Player sideToMove, int plies);

private:
    static std::string Resolve(std::string weightsPath);
    static void Validate(const BackgammonBoard& board);
    static Board ToTan(const BackgammonBoard& board, Player side);
    static std::vector<CheckerClick> ToClicks(const LegalMove& move, Player side, int die1, int die2);
    static CheckerClick ToClick(Player side, int fromG, int toG, int die, int slot);

    PlyNetEngine _engine;
    std::mutex _gate;
    int _plies = 1;
};

} // namespace VelkPlyNet
