#include "platform/Server/Server.h"

#include <atomic>

QRandomGenerator platform::newRandom() {
    bool isGiven = false;
    const int seed = qEnvironmentVariableIntValue("VELK_PLATFORM_SEED", &isGiven);
    // Whoever saw enough of what a generator of our own gave could tell what comes next
    if (!isGiven) return *QRandomGenerator::system();
    // A platform that starts again doesn't repeat itself
    static std::atomic<quint32> starts = 0;
    return QRandomGenerator(quint32(seed) + starts++);
}
