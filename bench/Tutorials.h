#pragma once

#include "Host/Preferences/Preferences.h"

#include <QDir>

//! The user of a benchmark has seen them all: the storyteller's dark layer would be drawn with every frame.
inline void skipTutorials() {
    for (const QFileInfo& tutorial : QDir(":/assets/tutorials").entryInfoList({"*.csv"}))
        host::Preferences::instance().setInt("Tutorial_" + tutorial.baseName() + "_Completed", 1);
}
