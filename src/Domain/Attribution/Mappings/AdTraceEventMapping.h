#pragma once

#include "Domain/Attribution/Mappings/AttributionEventMapper.h"

//! What AdTrace reports of the way to the installation.
struct AdTraceAttributionSnapshot {
    QString adid, network, campaign, adgroup, creative, clickLabel, trackerName, trackerToken, costType,
        costCurrency;
    std::optional<double> costAmount;

    //! Whether it says anything but a cost.
    bool HasAnyValue() const;
};

struct AdTraceConsentPlan {
    bool measurementConsent = false;
    std::optional<bool> thirdPartySharing; //!< none: as it is
    bool disableSdk = false;
};

//! AdTrace knows events by tokens from its panel.
struct AdTraceEventMapping {
    static constexpr int MinimumEventTokenLength = 4, MaximumEventTokenLength = 64;
    using Parameters = AttributionEventMapper::Parameters;

    static bool IsValidEventToken(const QString& token);
    //! None, with the reason in `error`, when the event has no token or an invalid one. The second reason
    //! alone begins with InvalidTokenStart.
    static std::optional<QString> TryGetEventToken(const AttributionEventMapper& mapper,
                                                   const QString& internalEventName, QString& error);
    static constexpr QLatin1StringView InvalidTokenStart{"AdTrace event token"};

    struct EventParameters {
        Parameters callback, value;
    };
    static EventParameters BuildEventParameters(const TrackingEvent& trackingEvent,
                                                const AttributionEventMapper& mapper, int maximumValueLength,
                                                bool includeValueParameters);
    static std::optional<AttributionData> ToAttributionData(const AdTraceAttributionSnapshot& snapshot,
                                                            const QString& providerName,
                                                            DateTime receivedUtc);
    static std::optional<bool> IsOrganic(const QString& network);
    static AdTraceConsentPlan PlanConsent(const ConsentSettings& consent);
    static QString BuildRawJson(const AdTraceAttributionSnapshot& snapshot);
    //! The link's host alone: the rest may tell of the user.
    static QString DeferredDeeplinkHost(const QString& deeplink);
};
