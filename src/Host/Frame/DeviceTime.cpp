#include "Host/Frame/DeviceTime.h"

#include "Host/Frame/FrameLoop.h"

#include <atomic>
#include <chrono>
#include <ctime>

DateTime host::deviceNow() {
    const FrameLoop* loop = FrameLoop::instance();
    return loop ? DateTime(loop->clock().utcTicks(), DateTime::Kind::Utc) : DateTime::utcNow();
}

static qint64 ticksSinceBoot() {
#ifdef CLOCK_BOOTTIME
    timespec now = {};
    clock_gettime(CLOCK_BOOTTIME, &now);
    const auto passed = std::chrono::seconds(now.tv_sec) + std::chrono::nanoseconds(now.tv_nsec);
#else
    const std::chrono::nanoseconds passed = std::chrono::steady_clock::now().time_since_epoch();
#endif
    return passed.count() / 100;
}

// The device's time when it was started
static std::atomic<qint64> s_bootTicks = 0;

DateTime host::steadyNow() {
    const FrameLoop* loop = FrameLoop::instance();
    if (loop && loop->clock().isSteppedByHand()) return deviceNow();
    return DateTime(s_bootTicks + ticksSinceBoot(), DateTime::Kind::Utc);
}

void host::catchUpSteadyTime() { s_bootTicks = systemTicks() - ticksSinceBoot(); }

double host::unscaledNow() { return FrameLoop::instance()->clock().unscaledTime(); }
