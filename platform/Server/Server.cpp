#include "platform/Server/Server.h"

#include <atomic>

QRandomGenerator platform::newRandom() {
    bool isGiven = false;
    const int seed = qEnvironmentVariableIntValue("VELK_PLATFORM_SEED", &isGiven);
    if (!isGiven) return QRandomGenerator::securelySeeded();
    // A platform that starts again doesn't repeat itself
    static std::atomic<quint32> starts = 0;
    return QRandomGenerator(quint32(seed) + starts++);
}
