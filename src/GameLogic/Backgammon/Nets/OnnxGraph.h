#pragma once

#include <QByteArray>

#include <cstdint>
#include <map>
#include <string>
#include <vector>

namespace gamelogic {

struct OnnxNode {
    std::string Op;
    std::vector<std::string> Inputs;
    float Alpha = 1;
    float Beta = 1;
    int TransB = 0;
};

struct OnnxTensor {
    std::vector<std::int64_t> Dims;
    std::vector<float> Values;
    bool hasValues = false; //!< only raw data gives values
};

//! The part of an ONNX model that a chain of fully connected layers needs: its nodes in file order and its
//! named tensors. Everything else in the file is skipped. Nothing is read past the end of the data.
class OnnxGraph {
public:
    std::vector<OnnxNode> Nodes;

    //! Throws InvalidDataError without a node or a tensor, std::out_of_range for a text or a run of
    //! numbers that is cut off. `label` names the file in errors.
    static OnnxGraph Read(const QByteArray& data, const std::string& label);
    static OnnxGraph Read(const std::string& path);

    //! The named tensor; InvalidDataError when it is missing or has no values.
    const OnnxTensor& Tensor(const std::string& name) const;

private:
    void ReadGraph(const QByteArray& b, std::size_t i, std::size_t end);
    static OnnxNode ReadNode(const QByteArray& b, std::size_t i, std::size_t end);
    void ReadTensor(const QByteArray& b, std::size_t i, std::size_t end);

    std::map<std::string, OnnxTensor> _tensors;
};

} // namespace gamelogic
