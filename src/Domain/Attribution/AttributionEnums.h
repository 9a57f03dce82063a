/*
 * Holds the states, kinds and flags that the attribution records, the retry policy and the router
 * work with, and declares the functions that name them. Where an enum has a nameOf overload, its
 * number is an index into a list of names, so a new member goes at the end and its name at the
 * same place in that list. The capabilities differ: their values are bits, meant to be combined.
 */
#pragma once

#include <QString>

// The numbers are those of stored files.

enum class EventRouteMatchType : int { Exact = 0, Prefix = 1, Wildcard = 2 };
// Additive lets every matching route add its providers. FirstMatch stops after the matching route
// of highest priority, even if that one selected no provider.
enum class EventRouteMergePolicy : int { Additive = 0, FirstMatch = 1 };
enum class AttributionEnvironment : int { Development = 0, Staging = 1, Production = 2 };
enum class ConsentState : int { Unknown = 0, Granted = 1, Denied = 2 };
enum class ConsentPurpose : int { Analytics = 0, Attribution = 1, Advertising = 2, Personalization = 3 };
//! What happens to an event while nobody has decided about its purpose.
enum class ConsentUnknownPolicy : int { RejectEvent = 0, QueueUntilDecision = 1 };
enum class TrackingPriority : int { Low = 0, Normal = 1, High = 2, Critical = 3 };
// Tells which field of a TrackingParameter holds the value; String and Decimal share the text
// field.
enum class TrackingValueKind : int { String = 0, Boolean = 1, Int64 = 2, Double = 3, Decimal = 4 };
enum class TrackingEventKind : int { Event = 0, Purchase = 1, AdRevenue = 2 };
enum class TrackingReceiptState : int {
    Persisted = 0,
    Duplicate = 1,
    Rejected = 2,
    NotInitialized = 3,
    StorageFailure = 4
};
// ProviderDeliveryRecord::IsOpen lists Pending, Dispatching and RetryPending; a state not listed
// there counts as an end.
enum class ProviderDeliveryState : int {
    Pending = 0,
    Dispatching = 1,
    AcceptedBySdk = 2,
    RetryPending = 3,
    FailedPermanent = 4,
    Unsupported = 5,
    Suppressed = 6
};
enum class ProviderResultKind : int {
    AcceptedBySdk = 0,
    RetryableFailure = 1,
    PermanentFailure = 2,
    Unsupported = 3
};
enum class ProviderState : int {
    NotRegistered = 0,
    Registered = 1,
    WaitingForConsent = 2,
    WaitingForIdentity = 3,
    Initializing = 4,
    Ready = 5,
    RetryPending = 6,
    Failed = 7,
    Disabled = 8
};
enum class AttributionSystemState : int {
    Uninitialized = 0,
    WaitingForConsent = 1,
    Initializing = 2,
    Ready = 3,
    PartiallyReady = 4,
    Disabled = 5,
    Faulted = 6,
    ShuttingDown = 7
};
//! Bits, each for one of the contracts in AttributionContracts.h.
enum class ProviderCapabilities : int {
    None = 0,
    EventTracking = 1,
    PurchaseTracking = 2,
    AdRevenue = 4,
    Identity = 8,
    Consent = 16,
    AttributionData = 32
};
enum class AttributionLogLevel : int { Debug = 0, Info = 1, Warning = 2, Error = 3 };
// AttributionRouter::Resolve itself reports just Disabled and ProviderNotRegistered.
enum class RoutingExclusionReason : int {
    Disabled = 0,
    ConsentNotGranted = 1,
    MissingCapability = 2,
    NoMatchingRoute = 3,
    DuplicateRule = 4,
    ProviderNotRegistered = 5
};
enum class EventStoreSaveResult : int { Saved = 0, Duplicate = 1, CapacityExceeded = 2 };

// A scoped enum has no bit operators of its own, hence the way through int: EventTracking |
// Identity is 1 | 8 = 9.
constexpr ProviderCapabilities operator|(ProviderCapabilities a, ProviderCapabilities b) {
    return ProviderCapabilities(int(a) | int(b));
}
// Bits of `some` that are not set in `all` change nothing: 9 without 8 gives 1, and 1 without 8
// stays 1.
constexpr ProviderCapabilities without(ProviderCapabilities all, ProviderCapabilities some) {
    return ProviderCapabilities(int(all) & ~int(some));
}

// The member's name; a value without one gives its number.
QString nameOf(ConsentState value);
QString nameOf(ConsentPurpose value);
QString nameOf(TrackingEventKind value);
QString nameOf(TrackingReceiptState value);
QString nameOf(ProviderDeliveryState value);
QString nameOf(ProviderState value);
QString nameOf(AttributionSystemState value);
QString nameOf(RoutingExclusionReason value);
//! The names of all set bits, "EventTracking, Identity".
QString nameOf(ProviderCapabilities value);
