/*
 * Draws from Qt's global generator, whole numbers by remainder and fractions from 53 random bits.
 */
#include "Host/Random/SystemRandom.h"

#include <QRandomGenerator>

namespace host {

int SystemRandom::range(int low, int high) {
    if (high <= low) return low;
    // Widened first, as high - low may not fit an int. The result never reaches `high`.
    const auto span = quint64(qint64(high) - low);
    // With a span of 10 the last six of the 2^64 values are drawn again.
    const quint64 usable = UINT64_MAX - UINT64_MAX % span; // refuse the tail: no value is favoured
    quint64 value = 0;
    do
        value = QRandomGenerator::global()->generate64();
    while (value >= usable);
    return int(low + qint64(value % span));
}

// Dropping 11 of 64 bits leaves 53, which a double holds exactly, so the result stays below 1.
double SystemRandom::unit() { return double(QRandomGenerator::global()->generate64() >> 11) * 0x1.0p-53; }

RandomSource& systemRandom() {
    static SystemRandom random;
    return random;
}

} // namespace host
