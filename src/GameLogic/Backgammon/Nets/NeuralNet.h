#pragma once

#include "WeightedRows.h"

#include <QByteArray>

#include <array>
#include <span>
#include <string>
#include <vector>

namespace VelkPlyNet {

//! A sigmoid from a table: exact at every tenth, a straight line of e^x between.
struct Sigmoid {
    static const std::array<float, 101> E; //!< e^(i/10) / 10; the last equals the one before
    //! About 1 / (1 + e^xin).
    static float Eval(float xin);
};

//! A network of one hidden layer. An evaluation uses a scratch vector of the network's own, so one network
//! must not be evaluated by two threads at once.
class NeuralNet {
public:
    NeuralNet(int inputs, int hidden, int outputs, float betaHidden, float betaOutput);

    //! Writes `Outputs` probabilities.
    void Evaluate(std::span<const float> input, std::span<float> output);
    //! The same numbers from a plain loop.
    void EvaluatePlainly(std::span<const float> input, std::span<float> output);

    int Inputs;
    int Hidden;
    int Outputs;
    float BetaHidden;
    float BetaOutput;
    std::vector<float> HiddenWeight; //!< from input i to hidden unit h: [i * Hidden + h]
    std::vector<float> OutputWeight; //!< from hidden unit h to output o: [o * Hidden + h]
    std::vector<float> HiddenThreshold;
    std::vector<float> OutputThreshold;

private:
    void writeOutputs(std::span<float> output);

    std::vector<float> _hidden;
    std::vector<gamelogic::RowTerm> terms;
};

//! Reads the text file that holds the six ply-net networks.
class WeightFile {
public:
    //! Contact, race, crashed, then the pruning networks for contact, crashed and race positions.
    //! Throws FileNotFoundError, InvalidDataError or NumberFormatError.
    static std::vector<NeuralNet> Load(const std::string& path);
    static std::vector<NeuralNet> Parse(const QByteArray& text);
};

} // namespace VelkPlyNet
