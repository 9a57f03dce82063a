#pragma once

#include "Core/Records/Model/CoinMining.h"
#include "Host/Frame/FrameLoop.h"

#include <cmath>

//! The mine as the server last told, and its times as they have run on since. The device's date plays no
//! part: only the time that the app has been running.
struct MiningSnapshot {
    using CoinMiningState = Velk::Model::CoinMining::CoinMiningState;

    CoinMiningState state;
    double receivedAt = runningTime();

    static double runningTime() { return host::FrameLoop::instance()->clock().monotonicSeconds(); }
    double elapsed() const { return runningTime() - receivedAt; }

    int secondsToNextCoin() const { return left(state.secondsToNextCoin); }
    int secondsToFull() const { return left(state.secondsToFull); }
    //! 0 when either of the server's dates doesn't read.
    int boostSeconds() const {
        const auto end = utc(state.boostExpiresAt), then = utc(state.serverUtcNow);
        return end && then ? left((*end - *then).totalSeconds()) : 0;
    }

    //! A text without a zone counts as UTC.
    static std::optional<DateTime> utc(const QString& text) {
        const auto date = DateTime::fromText(text.toStdString());
        if (!date) return {};
        return date->kind() == DateTime::Kind::Unspecified ? date->withKind(DateTime::Kind::Utc)
                                                           : date->toUtc();
    }

private:
    int left(double seconds) const { return std::max(0, int(std::ceil(seconds - elapsed()))); }
};
