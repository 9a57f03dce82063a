#pragma once

#include "Core/Records/DateTime.h"

namespace platform {

//! Time cut into equal lengths that are numbered from 0: days, weeks, the hours between two gifts.
struct Cycle {
    DateTime start;
    TimeSpan length;

    qint64 indexAt(DateTime time) const { return (time - start).ticks() / length.ticks(); }
    DateTime startOf(qint64 index) const { return start + TimeSpan(length.ticks() * index); }
};

} // namespace platform
