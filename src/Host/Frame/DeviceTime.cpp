#include "Host/Frame/DeviceTime.h"

#include "Host/Frame/FrameLoop.h"

DateTime host::deviceNow() {
    const FrameLoop* loop = FrameLoop::instance();
    return loop ? DateTime(loop->clock().utcTicks(), DateTime::Kind::Utc) : DateTime::utcNow();
}

double host::unscaledNow() { return FrameLoop::instance()->clock().unscaledTime(); }
