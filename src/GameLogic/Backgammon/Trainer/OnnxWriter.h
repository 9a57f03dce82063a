#pragma once

#include "TrainableNet.h"

#include <QByteArray>

namespace trainer {

//! The network as an ONNX model: a Gemm a layer with rectifiers between them. `inputScales` are the factors
//! that the inputs were multiplied with while learning; they go into the first weights.
QByteArray toOnnx(const std::vector<TrainableNet::Layer>& layers, const std::vector<float>& inputScales);

} // namespace trainer
