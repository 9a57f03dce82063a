#include "Lobby/Startup/LoginBackOff.h"

#include <algorithm>
#include <cmath>

static constexpr int TooManyRequests = 429;

bool LoginBackOff::isFinal(const ApiOutcome& failure) {
    switch (failure.ErrorKind()) {
    case ApiErrorKind::Http:
        return failure.HttpStatus() >= 400 && failure.HttpStatus() < 500 &&
               failure.HttpStatus() != TooManyRequests;
    case ApiErrorKind::Cancelled:
    case ApiErrorKind::Auth:
    case ApiErrorKind::Deserialization:
    case ApiErrorKind::Configuration:
        return true;
    default:
        return false;
    }
}

std::optional<LoginBackOff::Milliseconds> LoginBackOff::next(const ApiOutcome& failure,
                                                             Milliseconds elapsed) {
    static constexpr int bases[] = {1000, 2000, 4000, 8000};
    if (m_attempt == Tries - 1 || isFinal(failure) || elapsed >= Budget) return {};

    Milliseconds delay(std::lrint(float(bases[std::min(m_attempt, 3)]) * m_jitter()));
    if (failure.ErrorKind() == ApiErrorKind::Timeout) {
        if (++m_timeouts > TimeoutRetries) return {};
        delay = std::max(delay, LeastAfterTimeout);
    }
    if (failure.HttpStatus() == TooManyRequests && failure.RetryAfterSeconds())
        delay = std::max(delay, Milliseconds(1000 * std::clamp(*failure.RetryAfterSeconds(), 0, 15)));
    delay = std::min(delay, Cap);
    if (delay + elapsed >= Budget) return {};
    ++m_attempt;
    return delay;
}
