#pragma once

#include "Domain/Attribution/AttributionConfig.h"

//! Why a provider doesn't get an event.
struct RoutingExclusion {
    QString ProviderName;
    RoutingExclusionReason Reason = RoutingExclusionReason::Disabled;

    QString ToString() const { return ProviderName + u':' + nameOf(Reason); }
};

struct RoutingDecision {
    QString EventName;
    QStringList SelectedProviders; //!< in the order of delivery
    QList<RoutingExclusion> Excluded;
    int MatchedRouteCount = 0;
    bool UsedDefaultPolicy = false;
};

//! Finds the providers of an event by its name.
class AttributionRouter {
public:
    //! Throws std::invalid_argument without a configuration.
    explicit AttributionRouter(std::shared_ptr<const AttributionConfig> config);

    //! `candidates` are the providers that there is an adapter for.
    RoutingDecision Resolve(const QString& eventName,
                            const QList<AttributionProviderConfig>& candidates) const;
    QStringList ResolveProviders(const QString& eventName,
                                 const QList<AttributionProviderConfig>& enabledProviders) const {
        return Resolve(eventName, enabledProviders).SelectedProviders;
    }

    static bool Matches(const AttributionEventRoute& route, const QString& eventName);
    //! "*" stands for any run of characters, "?" for one.
    static bool WildcardMatch(QStringView pattern, QStringView value);

private:
    std::shared_ptr<const AttributionConfig> config;
};
