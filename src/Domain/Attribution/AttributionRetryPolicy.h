#pragma once

#include "Core/Records/RandomSource.h"
#include "Domain/Attribution/AttributionConfig.h"

#include <chrono>

//! When a delivery that failed is tried again: after waits that double each time, and vary a little so that
//! devices don't come all at once.
class AttributionRetryPolicy {
public:
    //! Values out of range are moved into it. Without a source of randomness it takes the system's.
    AttributionRetryPolicy(int maximumAttempts, int baseSeconds, int maximumSeconds, double jitterRatio,
                           std::shared_ptr<RandomSource> random = {});

    int MaximumAttempts() const { return maximumAttempts; }
    //! `attemptCount` attempts were made, the first one included.
    bool CanRetry(int attemptCount) const { return attemptCount <= maximumAttempts; }
    std::chrono::milliseconds GetDelay(int attemptCount) const;
    //! The same with the provider's own limit, if it has one.
    AttributionRetryPolicy ForProvider(const AttributionProviderConfig& provider) const;

private:
    int maximumAttempts, baseSeconds, maximumSeconds;
    double jitterRatio;
    std::shared_ptr<RandomSource> random;
};
