#pragma once

#include "Core/Records/RandomSource.h"

namespace host {

//! The system's randomness: seeded by it, and safe to use from any thread. For keys and nonces take the
//! cryptographic generator instead.
class SystemRandom final : public RandomSource {
public:
    int range(int low, int high) override;
    double unit() override;
};

//! The one that everything uses which is given no other.
RandomSource& systemRandom();

} // namespace host
