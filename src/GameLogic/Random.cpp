#include "GameLogic/Random.h"

namespace gamelogic {

// splitmix64: small, passes the usual statistical tests, any seed is a good one
std::uint64_t SeededRandom::next() {
    std::uint64_t z = (state += 0x9E3779B97F4A7C15ull);
    z = (z ^ (z >> 30)) * 0xBF58476D1CE4E5B9ull;
    z = (z ^ (z >> 27)) * 0x94D049BB133111EBull;
    return z ^ (z >> 31);
}

int SeededRandom::range(int low, int high) {
    if (high <= low) return low;
    const auto span = static_cast<std::uint64_t>(static_cast<std::int64_t>(high) - low);
    const std::uint64_t usable = UINT64_MAX - UINT64_MAX % span; // refuse the tail: no value is favoured
    std::uint64_t value = next();
    while (value >= usable)
        value = next();
    return static_cast<int>(low + static_cast<std::int64_t>(value % span));
}

double SeededRandom::unit() { return static_cast<double>(next() >> 11) * 0x1.0p-53; }

} // namespace gamelogic
