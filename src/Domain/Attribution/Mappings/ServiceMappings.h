/*
 * Holds the event names, parameter keys, length limits and formats of three attribution services,
 * with static functions to check names and tokens and to build parameters from a TrackingEvent.
 * The structs have no state of their own: whatever a builder needs comes in as the event, the
 * mapper and the length limit. The constants are static constexpr and so implicitly inline, which
 * lets many source files include them without a separate definition.
 */
#pragma once

#include "Domain/Attribution/Mappings/AttributionEventMapper.h"

// The names and limits of services that this build has no adapter for, so that one can be added.

//! ASCII letters and digits only, and `others`.
bool isAsciiName(const QString& text, const char* others = "");

struct AppsFlyerEventMapping {
    static constexpr const char* PurchaseEventName = "af_purchase";
    static constexpr const char* Revenue = "af_revenue";
    static constexpr const char* Currency = "af_currency";
    static constexpr const char* Quantity = "af_quantity";
    static constexpr const char* ContentId = "af_content_id";
    static constexpr const char* ContentType = "af_content_type";
    static constexpr const char* OrderId = "af_order_id";
    static constexpr const char* Price = "af_price";
    static constexpr const char* ContentList = "af_content_list";
    static constexpr const char* ReceiptId = "af_receipt_id";
    static constexpr const char* Validated = "af_validated";
    static constexpr const char* CustomerUserId = "af_customer_user_id";
    static constexpr int MaximumEventNameLength = 45;

    // Returned by reference, so callers share one list and must not keep changes of their own in
    // it.
    static const QStringList& ReservedKeys();
    static bool IsValidEventName(const QString& name);
    static AttributionEventMapper::Parameters BuildEventParameters(const TrackingEvent& trackingEvent,
                                                                   const AttributionEventMapper& mapper,
                                                                   int maximumValueLength);
};

struct AdjustEventMapping {
    static constexpr int EventTokenLength = 12;

    static const QStringList& ReservedKeys();
    static bool IsValidEventToken(const QString& token);
    static AttributionEventMapper::Parameters BuildCallbackParameters(const TrackingEvent& trackingEvent,
                                                                      const AttributionEventMapper& mapper,
                                                                      int maximumValueLength);
    //! Of a purchase with a transaction; else empty.
    static QString BuildDeduplicationId(const TrackingEvent& trackingEvent);
};

struct ByteBrewEventMapping {
    static constexpr int MaximumNameLength = 64;
    static constexpr const char* RevenueCurrency = "USD";

    static QString SanitizeName(const QString& name);
    // An absent value is distinct from an ad type numbered 0, so test the optional itself and not
    // the number in it.
    static std::optional<int> TryMapAdType(const QString& adFormat);
};
