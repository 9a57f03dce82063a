#include "OnnxGraph.h"

#include "NetErrors.h"
#include "NetFiles.h"

#include <algorithm>
#include <bit>
#include <cstring>
#include <limits>

namespace gamelogic {

namespace {

enum WireType { varint = 0, fixed64 = 1, delimited = 2, fixed32 = 5 };

constexpr float hardSigmoidAlpha = 0.16666667f;
constexpr float hardSigmoidBeta = 0.5f;

struct Field {
    std::uint64_t number = 0;
    int wireType = 0;
    std::uint64_t value = 0; //!< of a varint
    std::size_t start = 0;   //!< of the bytes of a delimited or fixed field
    std::size_t stop = 0;    //!< may lie past the end of the data
};

std::size_t sizeOf(const QByteArray& b) { return static_cast<std::size_t>(b.size()); }

std::uint64_t Var(const QByteArray& b, std::size_t& i) {
    std::uint64_t value = 0;
    int shift = 0;
    while (i < sizeOf(b)) {
        const auto byte = static_cast<unsigned char>(b[static_cast<qsizetype>(i++)]);
        value |= static_cast<std::uint64_t>(byte & 0x7F) << shift;
        if (!(byte & 0x80)) break;
        shift = (shift + 7) % 64;
    }
    return value;
}

//! Reads one field and moves past it; false for an unknown wire type.
bool Slice(const QByteArray& b, std::size_t& i, Field& field) {
    const std::uint64_t key = Var(b, i);
    field = {.number = key >> 3, .wireType = static_cast<int>(key & 7)};
    std::uint64_t length = 0;
    switch (field.wireType) {
    case varint:
        field.value = Var(b, i);
        return true;
    case fixed64:
        length = 8;
        break;
    case delimited:
        length = Var(b, i);
        break;
    case fixed32:
        length = 4;
        break;
    default:
        return false;
    }
    field.start = i;
    // A length that would wrap ends as far out as can be said, never before its start
    field.stop = i + std::min<std::uint64_t>(length, std::numeric_limits<std::size_t>::max() - i);
    i = field.stop;
    return true;
}

//! The fields of one message; a message that claims more than there is ends with the data.
template <typename Visit>
void eachField(const QByteArray& b, std::size_t i, std::size_t end, Visit visit) {
    end = std::min(end, sizeOf(b));
    Field field;
    while (i < end && Slice(b, i, field))
        visit(field);
}

void requireInside(const QByteArray& b, const Field& field) {
    if (field.stop > sizeOf(b)) throw std::out_of_range("A value runs past the end of the data.");
}

std::string text(const QByteArray& b, const Field& field) {
    requireInside(b, field);
    return {b.constData() + field.start, field.stop - field.start};
}

std::vector<float> Floats(const QByteArray& b, std::size_t at, std::size_t count) {
    std::vector<float> values(count);
    for (std::size_t i = 0; i < count; ++i) {
        std::uint32_t bits = 0;
        for (int byte = 3; byte >= 0; --byte)
            bits = bits << 8 | static_cast<unsigned char>(b[static_cast<qsizetype>(at + 4 * i + byte)]);
        values[i] = std::bit_cast<float>(bits);
    }
    return values;
}

void ReadAttribute(const QByteArray& b, std::size_t i, std::size_t end, OnnxNode& node, bool& sawAlpha,
                   bool& sawBeta) {
    std::string name;
    std::vector<float> number;
    bool hasInteger = false;
    std::uint64_t integer = 0;
    eachField(b, i, end, [&](const Field& field) {
        if (field.number == 1 && field.wireType == delimited) {
            name = text(b, field);
        } else if (field.number == 2 && field.wireType == fixed32) {
            requireInside(b, field);
            number = Floats(b, field.start, 1);
        } else if (field.number == 3 && field.wireType == varint) {
            hasInteger = true;
            integer = field.value;
        }
    });
    if (name == "alpha" && !number.empty()) {
        node.Alpha = number[0];
        sawAlpha = true;
    } else if (name == "beta" && !number.empty()) {
        node.Beta = number[0];
        sawBeta = true;
    } else if (name == "transB" && hasInteger) {
        node.TransB = static_cast<int>(integer);
    }
}

} // namespace

OnnxGraph OnnxGraph::Read(const QByteArray& data, const std::string& label) {
    OnnxGraph graph;
    eachField(data, 0, sizeOf(data), [&](const Field& field) {
        if (field.number == 7) graph.ReadGraph(data, field.start, field.stop);
    });
    if (graph.Nodes.empty() || graph._tensors.empty())
        throw InvalidDataError("فایل شبکه outcome-net خوانده نشد: " + label);
    return graph;
}

OnnxGraph OnnxGraph::Read(const std::string& path) { return Read(readWholeFile(path), path); }

const OnnxTensor& OnnxGraph::Tensor(const std::string& name) const {
    const auto found = _tensors.find(name);
    if (found == _tensors.end() || !found->second.hasValues)
        throw InvalidDataError("وزن outcome-net پیدا نشد: " + name);
    return found->second;
}

void OnnxGraph::ReadGraph(const QByteArray& b, std::size_t i, std::size_t end) {
    eachField(b, i, end, [&](const Field& field) {
        if (field.wireType != delimited) return;
        if (field.number == 5) ReadTensor(b, field.start, field.stop);
        if (field.number == 1) Nodes.push_back(ReadNode(b, field.start, field.stop));
    });
}

OnnxNode OnnxGraph::ReadNode(const QByteArray& b, std::size_t i, std::size_t end) {
    OnnxNode node;
    bool sawAlpha = false;
    bool sawBeta = false;
    eachField(b, i, end, [&](const Field& field) {
        if (field.wireType != delimited) return;
        if (field.number == 1) node.Inputs.push_back(text(b, field));
        if (field.number == 4) node.Op = text(b, field);
        if (field.number == 5) ReadAttribute(b, field.start, field.stop, node, sawAlpha, sawBeta);
    });
    // The networks are made for a slope of 1/6, not for the format's own default of 0.2
    if (node.Op == "HardSigmoid") {
        if (!sawAlpha) node.Alpha = hardSigmoidAlpha;
        if (!sawBeta) node.Beta = hardSigmoidBeta;
    }
    return node;
}

void OnnxGraph::ReadTensor(const QByteArray& b, std::size_t i, std::size_t end) {
    OnnxTensor tensor;
    std::string name;
    eachField(b, i, end, [&](const Field& field) {
        if (field.number == 1 && field.wireType == varint) {
            tensor.Dims.push_back(static_cast<std::int64_t>(field.value));
        } else if (field.number == 1 && field.wireType == delimited) {
            const std::size_t stop = std::min(field.stop, sizeOf(b));
            for (std::size_t at = field.start; at < stop;)
                tensor.Dims.push_back(static_cast<std::int64_t>(Var(b, at)));
        } else if (field.number == 8 && field.wireType == delimited) {
            name = text(b, field);
        } else if (field.number == 9 && field.wireType == delimited && (field.stop - field.start) % 4 == 0) {
            requireInside(b, field);
            tensor.Values = Floats(b, field.start, (field.stop - field.start) / 4);
            tensor.hasValues = true;
        }
    });
    if (!name.empty()) _tensors[name] = std::move(tensor);
}

} // namespace gamelogic
