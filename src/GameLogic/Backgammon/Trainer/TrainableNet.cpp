/*
 * Trains a fully connected net batch by batch. For each example `forward` fills `outputs` from the
 * first layer to the last, and `backward` reads them to add that example's slopes to the sums in
 * `slopes`. After the whole batch `step` turns the sums into one Adam update, clears them and
 * draws the running mean `mean` along. The vectors of all these stages are sized once, by the
 * constructor, and share the layout in which the weights of input k start at k * out.
 */
#include "TrainableNet.h"

#include <algorithm>
#include <cmath>

#if defined(__x86_64__) && defined(__GNUC__) && !defined(__clang__)
// GCC compiles a function marked so twice, with and without AVX2, and the processor decides at run
// time which one is called.
#define FOR_EACH_PROCESSOR [[gnu::target_clones("avx2", "default")]]
#else
#define FOR_EACH_PROCESSOR
#endif

namespace trainer {

namespace {

constexpr float firstDecay = 0.9f;
constexpr float secondDecay = 0.999f;

FOR_EACH_PROCESSOR void addScaled(float* sum, const float* values, float factor, int count) {
    for (int i = 0; i < count; ++i)
        sum[i] += values[i] * factor;
}

// `first` and `second` are decaying means of the slope and of its square. Dividing one by the root
// of the other makes the size of a move nearly independent of the scale of the slopes.
FOR_EACH_PROCESSOR void adam(float* values, float* gradient, float* first, float* second, float* average,
                             std::size_t count, float scale, float rate, float secondScale, float blend) {
    for (std::size_t i = 0; i < count; ++i) {
        const float slope = gradient[i] * scale;
        // Cleared here once it has been read, so the next batch starts its sums from 0.
        gradient[i] = 0;
        first[i] = firstDecay * first[i] + (1 - firstDecay) * slope;
        second[i] = secondDecay * second[i] + (1 - secondDecay) * slope * slope;
        // The small term keeps the division finite for a weight whose slopes have all been 0, such
        // as one of an input that hasn't been set yet.
        values[i] -= rate * first[i] / (std::sqrt(second[i] * secondScale) + 1e-8f);
        average[i] += blend * (values[i] - average[i]);
    }
}

} // namespace

TrainableNet::TrainableNet(Kind kind, const std::vector<int>& sizes, gamelogic::Random& random) : kind(kind) {
    for (std::size_t l = 0; l + 1 < sizes.size(); ++l) {
        Layer layer{sizes[l], sizes[l + 1], {}, std::vector<float>(sizes[l + 1])};
        // Made while the biases are still all 0, so one copy serves the slopes and both of their
        // means.
        const Layer zero{layer.in, layer.out, std::vector<float>(layer.in * layer.out), layer.biases};
        // About 30 inputs of a board are set at a time; a hidden layer is full
        const double reach = std::sqrt(6.0 / (l == 0 ? 30 + layer.out : layer.in + layer.out));
        // Spreads the weights evenly around 0: a draw of 0.75 gives half of `reach`. With 128
        // outputs in the first layer `reach` is the root of 6 / 158, about 0.19.
        for (int i = 0; i < layer.in * layer.out; ++i)
            layer.weights.push_back(static_cast<float>((2 * random.unit() - 1) * reach));
        layers.push_back(layer);
        slopes.push_back({zero, zero, zero});
        outputs.emplace_back(layer.out);
        errors.emplace_back(layer.out);
    }
    mean = layers;
}

// The layers must have the sizes given to the constructor, as `slopes`, `outputs` and `errors`
// keep theirs. The Adam means and the step count go on as they were.
void TrainableNet::restore(const std::vector<Layer>& from) {
    layers = from;
    mean = from;
}

// The batch must not be empty, because the sums are divided by its size.
float TrainableNet::learn(std::span<const Example> batch, float rate) {
    double loss = 0;
    for (const Example& example : batch) {
        forward(example);
        const std::vector<float>& result = outputs.back();
        for (std::size_t o = 0; o < result.size(); ++o) {
            const float wanted = example.target[o];
            // The floor limits what one output can cost to about 20.7 where the logarithm of 0
            // would be infinite.
            loss -= wanted * std::log(std::max(result[o], 1e-9f));
            // Each sigmoid is a yes or no of its own, so the chance of "no" counts too. In a
            // softmax the other outputs already carry it.
            if (kind == Kind::Probabilities) loss -= (1 - wanted) * std::log(std::max(1 - result[o], 1e-9f));
        }
        // Has to follow its own `forward` directly, since the next example overwrites `outputs`.
        backward(example);
    }
    // Both powers start at 1 and must shrink before `step`, which divides by 1 minus each of them.
    firstPower *= firstDecay;
    secondPower *= secondDecay;
    ++steps;
    const float scale = 1.0f / static_cast<float>(batch.size());
    for (std::size_t l = 0; l < layers.size(); ++l) {
        auto& [gradient, first, second] = slopes[l];
        step(layers[l].weights, gradient.weights, first.weights, second.weights, mean[l].weights, rate,
             scale);
        step(layers[l].biases, gradient.biases, first.biases, second.biases, mean[l].biases, rate, scale);
    }
    return static_cast<float>(loss * scale);
}

void TrainableNet::forward(const Example& example) {
    const std::vector<gamelogic::RowTerm>* inputs = &example.inputs;
    for (std::size_t l = 0; l < layers.size(); ++l) {
        const Layer& layer = layers[l];
        std::vector<float>& values = outputs[l];
        values = layer.biases;
        gamelogic::addWeightedRows(values.data(), layer.weights.data(), layer.out, inputs->data(),
                                   inputs->size());
        const bool last = l + 1 == layers.size();
        if (kind == Kind::Probabilities) {
            for (float& value : values)
                value = 1 / (1 + std::exp(-value));
        } else if (last) {
            // Subtracting the largest value keeps every exponent at 0 or below, so nothing
            // overflows, and the common factor cancels in the division. Values of 100 and 99
            // become 1 and 0.37, then 0.73 and 0.27.
            const float largest = *std::max_element(values.begin(), values.end());
            float sum = 0;
            for (float& value : values)
                sum += value = std::exp(value - largest);
            for (float& value : values)
                value /= sum;
        } else {
            for (float& value : values)
                value = std::max(value, 0.0f);
        }
        if (last) return;
        // The layer has finished reading its inputs by now, so the list can be refilled for the
        // next one. Units at 0 are left out because they would add nothing.
        active.clear();
        for (int j = 0; j < layer.out; ++j)
            if (values[j] != 0) active.push_back({j, values[j]});
        inputs = &active;
    }
}

void TrainableNet::backward(const Example& example) {
    // With either head the slope of the loss before the last activation is simply the difference
    for (std::size_t o = 0; o < errors.back().size(); ++o)
        errors.back()[o] = outputs.back()[o] - example.target[o];
    for (std::size_t l = layers.size(); l-- > 0;) {
        const Layer& layer = layers[l];
        Layer& gradient = slopes[l].gradient;
        const std::vector<float>& error = errors[l];
        // A bias acts like a weight whose input is 1, so its slope is the error itself.
        addScaled(gradient.biases.data(), error.data(), 1, layer.out);
        if (l == 0) {
            for (const auto& [row, factor] : example.inputs)
                addScaled(&gradient.weights[row * layer.out], error.data(), factor, layer.out);
            return;
        }
        const std::vector<float>& inputs = outputs[l - 1];
        for (int k = 0; k < layer.in; ++k) {
            // Reset before the skip below, or the error of an earlier example would remain for
            // this unit.
            errors[l - 1][k] = 0;
            // Skipping is exact for both kinds: a rectified unit at 0 passes no slope back, and
            // for a sigmoid at 0 the factor x * (1 - x) is 0 as well.
            if (inputs[k] == 0) continue;
            addScaled(&gradient.weights[k * layer.out], error.data(), inputs[k], layer.out);
            float sum = 0;
            for (int j = 0; j < layer.out; ++j)
                sum += layer.weights[k * layer.out + j] * error[j];
            // Takes the error back through the activation of the layer before. A sigmoid output of
            // 0.8 scales it by 0.16; a rectified unit above 0 leaves it as it is.
            errors[l - 1][k] = kind == Kind::Probabilities ? sum * inputs[k] * (1 - inputs[k]) : sum;
        }
    }
}

void TrainableNet::step(std::vector<float>& values, std::vector<float>& gradient, std::vector<float>& first,
                        std::vector<float>& second, std::vector<float>& average, float rate, float scale) {
    // The decaying means start at 0 and are too small at first. After one step they hold 0.1 of
    // the slope and 0.001 of its square; the factors 10 and 1000 undo that, so the first move is
    // about `rate` long.
    const auto correction = static_cast<float>(1 / (1 - secondPower));
    const auto reach = static_cast<float>(rate / (1 - firstPower));
    // Follows closely at the start, then over the last few thousand steps
    const float blend = std::max(1.0f / static_cast<float>(steps), 0.0005f);
    // At step 1 `blend` is 1 and the average equals the new weights; at step 4 it is 0.25, which
    // gives the plain mean of the four. From step 2000 on it stays at 0.0005.
    adam(values.data(), gradient.data(), first.data(), second.data(), average.data(), values.size(), scale,
         reach, correction, blend);
}

} // namespace trainer
