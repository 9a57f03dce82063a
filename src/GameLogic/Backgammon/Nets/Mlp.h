#pragma once

#include <QByteArray>

#include <span>
#include <string>
#include <vector>

namespace gamelogic {

enum class ActKind { None = 0, Tanh = 1, Relu = 2, HardSigmoid = 3 };

//! One fully connected layer: the weight from input k to output j is W[j * In + k].
struct Layer {
    std::vector<float> W;
    std::vector<float> B;
    int In = 0;
    int Out = 0;
    float Alpha = 1;
    float Beta = 1;
    ActKind Act = ActKind::None;
    float HardAlpha = 0.16666667f;
    float HardBeta = 0.5f;
};

//! A chain of fully connected layers that ends in a softmax. Never changed after it is built, so any number
//! of threads may run it.
class Mlp {
public:
    explicit Mlp(std::vector<Layer> layers);

    //! Reads an ONNX model that leads from `expectedInputs` values to 6. Throws what OnnxGraph::Read throws
    //! and InvalidDataError for weights that do not fit; `label` names the file there.
    static Mlp Load(const QByteArray& data, const std::string& label, int expectedInputs);
    static Mlp Load(const std::string& path, int expectedInputs);

    //! The network's outputs, which add up to 1.
    std::vector<float> Run(std::span<const float> input) const;
    //! The same numbers from a plain loop over the weights as they are stored.
    std::vector<float> RunPlainly(std::span<const float> input) const;

    const std::vector<Layer>& layers() const { return _layers; }

private:
    static void Activate(const Layer& layer, std::vector<float>& values);

    std::vector<Layer> _layers;
    std::vector<std::vector<float>> byInput; //!< each layer's weights, the outputs of one input side by side
    std::size_t widest = 0;                  //!< the most inputs of any layer
};

} // namespace gamelogic
