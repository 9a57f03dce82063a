#pragma once

#include "Core/Records/DateTime.h"
#include "Host/Frame/FrameLoop.h"

//! The clocks of the socket client: those of the frame loop, so that tests can step them. Main thread only.
namespace Network::SocketTime {

//! For measuring how long something takes: it never jumps.
inline double seconds() {
    const auto* loop = host::FrameLoop::instance();
    return loop ? loop->clock().monotonicSeconds() : 0;
}

//! The device's time, for stamps on messages.
inline DateTime utcNow() {
    const auto* loop = host::FrameLoop::instance();
    return loop ? DateTime(loop->clock().utcTicks(), DateTime::Kind::Utc) : DateTime::utcNow();
}

} // namespace Network::SocketTime
