#pragma once

#include "Core/Records/Field.h"

namespace Velk::Model {

struct Task {
    Q_GADGET
    FIELD(int, Id) = 0;
    FIELD(std::optional<int>, Name);
    FIELD(std::optional<int>, IdMainUnit);
    FIELD(std::optional<DateTime>, Amount);
};

} // namespace Velk::Model
