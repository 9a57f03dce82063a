#pragma once

#include "Core/Records/DateTime.h"

namespace host {

//! The device's time in UTC, by the frame loop's clock, which tests step; the system's where there is no
//! loop.
DateTime deviceNow();

//! The frame's time in seconds, whatever the time scale.
double unscaledNow();

} // namespace host
