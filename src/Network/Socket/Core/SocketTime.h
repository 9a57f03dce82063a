#pragma once

#include "Host/Frame/FrameLoop.h"

//! The clock of the socket client: that of the frame loop, so that tests can step it. Main thread only.
namespace Network::SocketTime {

//! For measuring how long something takes: it never jumps.
inline double seconds() {
    const auto* loop = host::FrameLoop::instance();
    return loop ? loop->clock().monotonicSeconds() : 0;
}

} // namespace Network::SocketTime
