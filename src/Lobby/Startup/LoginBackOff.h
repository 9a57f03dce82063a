#pragma once

#include "Network/Api/WebApi/ApiResult.h"

#include <chrono>
#include <functional>
#include <optional>

//! When the device login is tried again after a failure: waits that grow, stray a little so that devices do
//! not come back all at once, and end with a budget of time.
class LoginBackOff {
public:
    using Milliseconds = std::chrono::milliseconds;

    static constexpr int Tries = 5;
    static constexpr Milliseconds Budget{45'000};
    static constexpr Milliseconds Cap{15'000};
    static constexpr Milliseconds LeastAfterTimeout{5'000};
    static constexpr int TimeoutRetries = 2;

    //! `jitter` gives a factor from 0.8 to 1.2 for each wait.
    explicit LoginBackOff(std::function<float()> jitter) : m_jitter(std::move(jitter)) {}

    //! The wait before the next try; nothing when it is time to give up. `elapsed` counts from the first try.
    std::optional<Milliseconds> next(const ApiOutcome& failure, Milliseconds elapsed);

private:
    static bool isFinal(const ApiOutcome& failure);

    std::function<float()> m_jitter;
    int m_attempt = 0;
    int m_timeouts = 0;
};
