#pragma once

#include "Core/Records/DateTime.h"

#include <functional>

namespace host {

//! The device's time in UTC, by the frame loop's clock, which tests step; the system's where there is no
//! loop.
DateTime deviceNow();

//! The device's time as it was at the last catchUpSteadyTime(), counted on by a clock that nobody sets and
//! that runs through sleep. Turns must not end or stand still because somebody sets the device's clock.
DateTime steadyNow();
void catchUpSteadyTime();

//! Where FrameClock takes the device's time from, in 100 ns ticks; a test sets the clock by it.
extern std::function<qint64()> systemTicks;

//! The frame's time in seconds, whatever the time scale.
double unscaledNow();

} // namespace host
