/*
 * Turns enum values into text. The plain enums hand their number and a list of names to one shared
 * lookup, which uses the number as an index, so the order of a list has to follow the numbers in
 * the header. Capabilities are combined flags and go another way: their bits are tested one by one
 * and the names found are joined.
 */
#include "Domain/Attribution/AttributionEnums.h"

#include <QStringList>

#include <initializer_list>

using Names = std::initializer_list<const char*>;

// A number below 0 or past the end of the list comes back as digits: 7 with three names gives "7".
static QString pick(int value, Names names) {
    return value >= 0 && value < int(names.size()) ? QString::fromLatin1(names.begin()[value])
                                                   : QString::number(value);
}

QString nameOf(ConsentState value) { return pick(int(value), {"Unknown", "Granted", "Denied"}); }
QString nameOf(ConsentPurpose value) {
    return pick(int(value), {"Analytics", "Attribution", "Advertising", "Personalization"});
}
QString nameOf(TrackingEventKind value) { return pick(int(value), {"Event", "Purchase", "AdRevenue"}); }
QString nameOf(TrackingReceiptState value) {
    return pick(int(value), {"Persisted", "Duplicate", "Rejected", "NotInitialized", "StorageFailure"});
}
QString nameOf(ProviderDeliveryState value) {
    return pick(int(value), {"Pending", "Dispatching", "AcceptedBySdk", "RetryPending", "FailedPermanent",
                             "Unsupported", "Suppressed"});
}
QString nameOf(ProviderState value) {
    return pick(int(value), {"NotRegistered", "Registered", "WaitingForConsent", "WaitingForIdentity",
                             "Initializing", "Ready", "RetryPending", "Failed", "Disabled"});
}
QString nameOf(AttributionSystemState value) {
    return pick(int(value), {"Uninitialized", "WaitingForConsent", "Initializing", "Ready", "PartiallyReady",
                             "Disabled", "Faulted", "ShuttingDown"});
}
QString nameOf(RoutingExclusionReason value) {
    return pick(int(value), {"Disabled", "ConsentNotGranted", "MissingCapability", "NoMatchingRoute",
                             "DuplicateRule", "ProviderNotRegistered"});
}

QString nameOf(ProviderCapabilities value) {
    // The index is the bit's position: "Identity" at index 3 belongs to 1 << 3 = 8.
    static const Names names = {"EventTracking", "PurchaseTracking", "AdRevenue",
                                "Identity",      "Consent",          "AttributionData"};
    const int bits = int(value);
    if (bits == 0) return QStringLiteral("None");
    // Six names cover 1 to 63. From 64 on, or below 0, a bit without a name is set, and the whole
    // value is given as a number rather than as an incomplete list.
    if (bits < 0 || bits >= 1 << names.size()) return QString::number(bits);
    QStringList set;
    for (size_t i = 0; i < names.size(); ++i)
        if (bits & (1 << i)) set.append(QString::fromLatin1(names.begin()[i]));
    return set.join(QStringLiteral(", "));
}
