#pragma once

//! Source of randomness, injected wherever a test wants to decide it.
class RandomSource {
public:
    virtual ~RandomSource() = default;
    //! A uniform integer in [low, high): `high` itself never comes. `low` when the range is empty.
    virtual int range(int low, int high) = 0;
    //! A uniform number in [0, 1).
    virtual double unit() = 0;
};
