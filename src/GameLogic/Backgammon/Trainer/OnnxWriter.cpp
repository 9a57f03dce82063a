/*
 * Turns the layers of a network into the bytes of an ONNX model by writing the protocol-buffers
 * wire format directly. Message gathers fields in its byte array, and a finished message goes into
 * its parent as a length-prefixed field, so the tree grows from the inside out. toOnnx adds the
 * nodes first, then the tensors, and the two are tied together by nothing but their names.
 */
#include "OnnxWriter.h"

#include <bit>
#include <string>

namespace trainer {

namespace {

//! One protocol-buffers message under construction.
class Message {
public:
    // The key is the field number above three bits of wire type: 0 for a varint here, 2 for
    // counted bytes in bytes(). Calling with the same field again appends another element, which
    // is how lists are written.
    Message& number(int field, std::uint64_t value) {
        varint(static_cast<std::uint64_t>(field) << 3);
        varint(value);
        return *this;
    }
    Message& bytes(int field, const QByteArray& value) {
        varint(static_cast<std::uint64_t>(field) << 3 | 2);
        varint(static_cast<std::uint64_t>(value.size()));
        data += value;
        return *this;
    }
    Message& message(int field, const Message& value) { return bytes(field, value.data); }

    QByteArray data;

private:
    // Seven bits a byte, lowest first, with the top bit set on all but the last byte: 300 becomes
    // AC 02. Zero still takes one byte.
    void varint(std::uint64_t value) {
        for (; value > 0x7F; value >>= 7)
            data += static_cast<char>(value | 0x80);
        data += static_cast<char>(value);
    }
};

Message tensor(const QByteArray& name, const std::vector<int>& dimensions, const std::vector<float>& values) {
    constexpr int floatType = 1;
    QByteArray raw;
    // Raw tensor data is little-endian in ONNX; shifting gives that order on any processor, so
    // 1.0f becomes 00 00 80 3F.
    for (const float value : values) {
        auto bits = std::bit_cast<std::uint32_t>(value);
        for (int byte = 0; byte < 4; ++byte, bits >>= 8)
            raw += static_cast<char>(bits);
    }
    Message message;
    for (const int dimension : dimensions)
        message.number(1, static_cast<std::uint64_t>(dimension));
    return message.number(2, floatType).bytes(8, name).bytes(9, raw);
}

//! A named tensor of floats that the graph takes or gives.
Message valueInfo(const QByteArray& name, int size) {
    Message shape;
    shape.message(1, Message().number(1, 1))
        .message(1, Message().number(1, static_cast<std::uint64_t>(size)));
    return Message().bytes(1, name).message(2,
                                            Message().message(1, Message().number(1, 1).message(2, shape)));
}

} // namespace

QByteArray toOnnx(const std::vector<TrainableNet::Layer>& layers, const std::vector<float>& inputScales) {
    Message graph;
    QByteArray value = "board";
    for (std::size_t l = 0; l < layers.size(); ++l) {
        const QByteArray id = QByteArray::number(static_cast<int>(l));
        const bool last = l + 1 == layers.size();
        const QByteArray sum = last ? "outcomes" : "sum" + id;
        constexpr int integerAttribute = 2;
        Message gemm;
        // The order within field 1 counts: Gemm takes its input, then the weights, then the
        // biases.
        gemm.bytes(1, value).bytes(1, "weight" + id).bytes(1, "bias" + id).bytes(2, sum).bytes(4, "Gemm");
        gemm.message(5, Message().bytes(1, "transB").number(3, 1).number(20, integerAttribute));
        graph.message(1, gemm);
        if (!last) {
            value = "hidden" + id;
            graph.message(1, Message().bytes(1, sum).bytes(2, value).bytes(4, "Relu"));
        }
    }
    graph.bytes(2, "backgammon");
    for (std::size_t l = 0; l < layers.size(); ++l) {
        const TrainableNet::Layer& layer = layers[l];
        const QByteArray id = QByteArray::number(static_cast<int>(l));
        std::vector<float> weights;
        // The layer keeps its weights input by input, while the tensor has the shape {out, in}
        // that transB stands for, so the loops transpose. A first-layer weight of 0.6 learnt with
        // the scale 0.5 is written as 0.3, and the model then takes unscaled inputs.
        for (int j = 0; j < layer.out; ++j)
            for (int k = 0; k < layer.in; ++k)
                weights.push_back(layer.weights[k * layer.out + j] * (l == 0 ? inputScales[k] : 1));
        graph.message(5, tensor("weight" + id, {layer.out, layer.in}, weights));
        graph.message(5, tensor("bias" + id, {layer.out}, layer.biases));
    }
    graph.message(11, valueInfo("board", layers.front().in));
    graph.message(12, valueInfo("outcomes", layers.back().out));
    constexpr int formatVersion = 7;
    constexpr int operatorVersion = 13;
    return Message()
        .number(1, formatVersion)
        .bytes(2, "backgammon-trainer")
        .message(7, graph)
        .message(8, Message().number(2, operatorVersion))
        .data;
}

} // namespace trainer
