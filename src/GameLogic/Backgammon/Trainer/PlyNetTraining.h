#pragma once

#include "SelfPlay.h"
#include "TrainableNet.h"

#include "GameLogic/Backgammon/Nets/PlyNetEngine.h"

#include <string>

namespace trainer {

//! Fits the six ply-net networks to what the outcome networks say, and writes "plynet.weights".
class PlyNetTraining {
public:
    struct Settings {
        double minutes = 10;
        std::uint64_t seed = 1;
        std::string outcomeFolder; //!< holds "contact.onnx" and "race.onnx"
        std::string file;
    };

    explicit PlyNetTraining(Settings settings);
    void run();

private:
    //! The full and the pruning network for one class of positions.
    struct Pair {
        VelkPlyNet::PosClass kind;
        TrainableNet full;
        TrainableNet prune;
        double fullLoss = 0;
        double pruneLoss = 0;
        long batches = 0;
    };

    void teach(Pair& pair) const;
    void save() const;

    Settings settings;
    gamelogic::SeededRandom random;
    Networks teacher;
    std::vector<Pair> pairs; //!< contact, race, crashed
};

} // namespace trainer
