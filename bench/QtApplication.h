#pragma once

#include <QGuiApplication>
#include <QTemporaryDir>

//! Like a test's: no window, no files that stay, no server.
inline void makeQtApplication() {
    static const QTemporaryDir data;
    static int argc = 1;
    static char name[] = "bench", *argv[] = {name, nullptr};
    qputenv("VELK_DATA_DIR", data.path().toLocal8Bit());
    qputenv("VELK_SERVER", "http://127.0.0.1:1");
    qputenv("QT_QPA_UPDATE_IDLE_TIME", "0"); // what is to be drawn is drawn in the same frame
    [[maybe_unused]] static const auto* const application =
        new QGuiApplication(argc, argv); // outlives all others
}
