/*
 * Works out how long a failed delivery waits before its next attempt. The constructor forces the
 * settings into range once, and GetDelay relies on that without checking again.
 */
#include "Domain/Attribution/AttributionRetryPolicy.h"

#include "Host/Random/SystemRandom.h"

#include <algorithm>
#include <cmath>

// The base is put into range before the maximum, which is compared with it; this rests on the
// order of the members in the class.
AttributionRetryPolicy::AttributionRetryPolicy(int attempts, int base, int maximum, double jitter,
                                               std::shared_ptr<RandomSource> source)
    : maximumAttempts(std::max(0, attempts)), baseSeconds(std::max(1, base)),
      maximumSeconds(std::max(baseSeconds, maximum)), jitterRatio(std::clamp(jitter, 0.0, 0.5)),
      random(source ? std::move(source) : std::make_shared<host::SystemRandom>()) {}

std::chrono::milliseconds AttributionRetryPolicy::GetDelay(int attemptCount) const {
    // With base 5 and maximum 60, attempts 1, 3 and 5 give 5, 20 and 80, the last cut to 60. At 20
    // with a jitter of 0.2, a random 0.75 adds 20 * 0.2 * 0.5 = 2, so the wait is 22000 ms.
    const double raw =
        std::min(double(maximumSeconds), std::ldexp(baseSeconds, std::clamp(attemptCount - 1, 0, 30)));
    const double spread = raw * jitterRatio * (2 * random->unit() - 1);
    const double seconds = std::clamp(raw + spread, 1.0, double(maximumSeconds));
    return std::chrono::milliseconds(std::llround(seconds * 1000));
}

AttributionRetryPolicy AttributionRetryPolicy::ForProvider(const AttributionProviderConfig& provider) const {
    AttributionRetryPolicy own = *this;
    // A negative number means no limit of its own; 0 is a real limit and allows no retry.
    if (provider.maximumRetryAttempts >= 0) own.maximumAttempts = provider.maximumRetryAttempts;
    return own;
}
