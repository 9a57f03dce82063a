#include "NeuralNet.h"

#include <cmath>

// Multiplying and adding must round separately everywhere, or builds would play differently
#if defined(__clang__)
#pragma STDC FP_CONTRACT OFF
#elif defined(__GNUC__)
#pragma GCC optimize("fp-contract=off")
#endif

namespace VelkPlyNet {

const std::array<float, 101> Sigmoid::E = [] {
    std::array<float, 101> table;
    for (int i = 0; i < 100; ++i)
        table[i] = static_cast<float>(std::exp(i / 10.0) / 10);
    table[100] = table[99];
    return table;
}();

float Sigmoid::Eval(float xin) {
    const auto power = [](float x) { // e^x for 0 <= x < 10
        const float t = 10 * x;
        const int i = static_cast<int>(t);
        return (t + static_cast<float>(10 - i)) * E[i];
    };
    if (xin >= 0) return xin >= 10 ? 5.0172162e-5f : 1 / (power(xin) + 1);
    return xin <= -10 ? 0.9999498f : 1 - 1 / (power(-xin) + 1);
}

NeuralNet::NeuralNet(int inputs, int hidden, int outputs, float betaHidden, float betaOutput)
    : Inputs(inputs), Hidden(hidden), Outputs(outputs), BetaHidden(betaHidden), BetaOutput(betaOutput),
      HiddenWeight(static_cast<std::size_t>(inputs) * hidden),
      OutputWeight(static_cast<std::size_t>(hidden) * outputs), HiddenThreshold(hidden),
      OutputThreshold(outputs) {}

void NeuralNet::Evaluate(std::span<const float> input, std::span<float> output) {
    _hidden = HiddenThreshold;
    // Most inputs of a board are 0 and add nothing
    terms.resize(Inputs);
    const std::size_t count = gamelogic::listTerms(input.data(), Inputs, terms.data());
    gamelogic::addWeightedRows(_hidden.data(), HiddenWeight.data(), Hidden, terms.data(), count);
    writeOutputs(output);
}

void NeuralNet::EvaluatePlainly(std::span<const float> input, std::span<float> output) {
    _hidden.resize(Hidden);
    for (int h = 0; h < Hidden; ++h) {
        _hidden[h] = HiddenThreshold[h];
        for (int i = 0; i < Inputs; ++i)
            _hidden[h] += input[i] * HiddenWeight[static_cast<std::size_t>(i) * Hidden + h];
    }
    writeOutputs(output);
}

void NeuralNet::writeOutputs(std::span<float> output) {
    for (float& value : _hidden)
        value = Sigmoid::Eval(-BetaHidden * value);
    for (int o = 0; o < Outputs; ++o)
        output[o] = OutputThreshold[o];
    // The outputs advance side by side: each keeps its order of sums, and none waits for another
    for (int h = 0; h < Hidden; ++h)
        for (int o = 0; o < Outputs; ++o)
            output[o] += _hidden[h] * OutputWeight[static_cast<std::size_t>(o) * Hidden + h];
    for (int o = 0; o < Outputs; ++o)
        output[o] = Sigmoid::Eval(-BetaOutput * output[o]);
}

} // namespace VelkPlyNet
