/*
 * Keeps one process-wide settings object in an atomic shared pointer, filled on the first read or
 * replaced through Use. Readers hold a shared_ptr of their own, so an instance that is swapped out
 * lives until its last reader lets go.
 */
#include "Logging/VelkLogSettings.h"

#include "Host/Files/SettingsAssets.h"

#include <atomic>

//! Never destroyed: worker threads may log while the process ends.
static std::atomic<std::shared_ptr<VelkLogSettings>>& inForce() {
    static auto& settings = *new std::atomic<std::shared_ptr<VelkLogSettings>>();
    return settings;
}

std::shared_ptr<VelkLogSettings> VelkLogSettings::Current() {
    if (auto settings = inForce().load()) return settings;
    auto settings = host::SettingsAssets::find<VelkLogSettings>("VelkLogSettings");
    if (!settings) {
        // Several threads can get here before a default is stored; the flag keeps the warning to
        // one per process.
        static std::atomic_flag warned;
        if (!warned.test_and_set())
            host::log(host::LogKind::Warning,
                      "[VelkLogSettings] Resources/VelkLogSettings.asset is missing. Using an "
                      "in-memory default (system on, daily file, 7 days, 8 MB).");
        settings = std::make_shared<VelkLogSettings>();
    }
    // Another thread may have been faster; either instance holds the same values
    std::shared_ptr<VelkLogSettings> none;
    // A failed exchange writes the stored pointer into `none`, so the loser of the race returns
    // the winner's instance and drops its own.
    return inForce().compare_exchange_strong(none, settings) ? settings : none;
}

void VelkLogSettings::Use(std::shared_ptr<VelkLogSettings> settings) {
    if (!settings) return;
    // The host has no stacks of plain lines and warnings unless somebody wants them
    for (const host::LogKind kind : {host::LogKind::Warning, host::LogKind::Log})
        host::setStackTraces(kind, settings->IncludeStack(kind));
    inForce() = std::move(settings);
}

VelkLogLevel VelkLogSettings::FromEngine(host::LogKind kind) {
    switch (kind) {
    case host::LogKind::Error:
    case host::LogKind::Assert:
    case host::LogKind::Exception:
        return VelkLogLevel::Error;
    case host::LogKind::Warning:
        return VelkLogLevel::Warning;
    case host::LogKind::Log:
        // Plain lines count as Verbose, so a minimumLevel of Info already drops them.
        break;
    }
    return VelkLogLevel::Verbose;
}

bool VelkLogSettings::IncludeStack(host::LogKind kind) const {
    switch (stackTraces) {
    case VelkLogStackTraces::All:
        return true;
    case VelkLogStackTraces::ErrorsOnly:
        // Assert and Exception keep their stacks too, since FromEngine folds them into Error.
        return FromEngine(kind) == VelkLogLevel::Error;
    case VelkLogStackTraces::None:
        break;
    }
    return false;
}
