#pragma once

#include <cstdint>

namespace gamelogic {

//! Source of randomness of the rules and bots: injected, so that a seed repeats a match.
class Random {
public:
    virtual ~Random() = default;
    //! A uniform integer in [low, high): `high` itself never comes. `low` when the range is empty.
    virtual int range(int low, int high) = 0;
    //! A uniform number in [0, 1).
    virtual double unit() = 0;
};

//! A seeded generator with the same sequence on every platform.
class SeededRandom final : public Random {
public:
    explicit SeededRandom(std::uint64_t seed) : state(seed) {}
    int range(int low, int high) override;
    double unit() override;

private:
    std::uint64_t next();
    std::uint64_t state;
};

} // namespace gamelogic
