#pragma once

#include "GameLogic/Backgammon/Nets/WeightedRows.h"
#include "GameLogic/Random.h"

#include <span>
#include <vector>

namespace trainer {

//! A training example: the inputs that are not 0, and the outputs wanted.
struct Example {
    std::vector<gamelogic::RowTerm> inputs;
    std::vector<float> target;
};

//! A chain of fully connected layers that learns by Adam steps on the cross-entropy.
class TrainableNet {
public:
    enum class Kind {
        Outcomes,     //!< rectified hidden layers, a softmax at the end
        Probabilities //!< sigmoids throughout, each output a probability of its own
    };

    struct Layer {
        int in = 0;
        int out = 0;
        std::vector<float> weights; //!< input-major: the outputs of one input lie side by side
        std::vector<float> biases;
    };

    //! `sizes` runs from the inputs over the hidden layers to the outputs.
    TrainableNet(Kind kind, const std::vector<int>& sizes, gamelogic::Random& random);

    //! One step on a batch; returns the mean loss before it.
    float learn(std::span<const Example> batch, float rate);

    //! The running mean of the weights, steadier than the last ones.
    const std::vector<Layer>& averaged() const { return mean; }

    //! Starts from weights made earlier.
    void restore(const std::vector<Layer>& layers);

private:
    void forward(const Example& example);
    void backward(const Example& example);
    void step(std::vector<float>& values, std::vector<float>& gradient, std::vector<float>& first,
              std::vector<float>& second, std::vector<float>& average, float rate, float scale);

    struct Slopes {
        Layer gradient, first, second;
    };

    Kind kind;
    std::vector<Layer> layers;
    std::vector<Layer> mean;
    std::vector<Slopes> slopes;
    std::vector<std::vector<float>> outputs; //!< of each layer for the current example
    std::vector<std::vector<float>> errors;
    std::vector<gamelogic::RowTerm> active;
    double firstPower = 1;
    double secondPower = 1;
    long steps = 0;
};

} // namespace trainer
