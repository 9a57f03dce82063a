/*
 * Checks an attribution config and returns its problems as readable lines; an empty list means
 * none were found. Providers are checked first, because that pass also collects the names against
 * which the primary provider is compared. Checking goes on after a problem, so one run can report
 * several.
 */
#include "Domain/Attribution/AttributionConfig.h"

#include "Domain/Attribution/AttributionRecords.h"

#include <QSet>

static void checkProviders(const QList<AttributionProviderConfig>& providers, QSet<QString>& names,
                           QStringList& problems) {
    for (int i = 0; i < providers.size(); ++i) {
        const AttributionProviderConfig& provider = providers[i];
        const QString& name = provider.providerName;
        if (isBlank(name)) {
            problems += QString("providers[%1] has no providerName.").arg(i);
            // An entry without a name has nothing to be reported under, so its mappings and retry
            // limit aren't looked at.
            continue;
        }
        // Trimmed and case-folded, " AdTrace " and "adtrace" count as the same provider.
        const QString key = name.trimmed().toCaseFolded();
        if (names.contains(key)) problems += "Duplicate provider name: " + name;
        names.insert(key);
        QSet<QString> events;
        for (const auto& [internal, external] : provider.eventMappings) {
            // Rows with a blank internal name are passed over without a report.
            if (isBlank(internal)) continue;
            // Event names are trimmed but keep their case, unlike provider names: "Purchase" and
            // "purchase" are two events.
            if (events.contains(internal.trimmed()))
                problems += "Provider " + name + " maps event " + internal + " more than once.";
            events.insert(internal.trimmed());
            if (isBlank(external))
                problems += "Provider " + name + " has an empty mapping for " + internal + ".";
        }
        // -1 is the default and means the common limit, so it passes; -2 is reported.
        if (provider.maximumRetryAttempts < -1)
            problems += "Provider " + name + " has a negative retry limit.";
    }
}

QStringList AttributionConfig::Validate() const {
    QStringList problems;
    QSet<QString> names;
    checkProviders(providers, names, problems);
    for (int i = 0; i < eventRoutes.size(); ++i) {
        const AttributionEventRoute& route = eventRoutes[i];
        // A disabled route may be left half filled in.
        if (!route.enabled) continue;
        if (isBlank(route.eventPattern)) {
            problems += QString("eventRoutes[%1] has an empty pattern.").arg(i);
            continue;
        }
        if (route.matchType == EventRouteMatchType::Prefix && route.eventPattern.contains('*'))
            problems += QString("eventRoutes[%1] is a prefix route but contains '*'. Use Wildcard.").arg(i);
        if (route.providerNames.isEmpty())
            problems += QString("eventRoutes[%1] targets no providers.").arg(i);
    }
    // Leaving the primary provider blank is allowed. Disabled providers are in the set too, so
    // naming one of them passes.
    if (!isBlank(primaryProviderName) && !names.contains(primaryProviderName.trimmed().toCaseFolded()))
        problems += "primaryProviderName '" + primaryProviderName + "' is not a configured provider.";
    if (maximumStoredEvents < 1) problems += "maximumStoredEvents must be >= 1.";
    if (maximumPendingEventsPerFlush < 1) problems += "maximumPendingEventsPerFlush must be >= 1.";
    if (eventLifetimeHours < 1) problems += "eventLifetimeHours must be >= 1.";
    if (dispatchTimeoutSeconds < 1) problems += "dispatchTimeoutSeconds must be >= 1.";
    // Zero is valid here, unlike for the limits above.
    if (maximumParametersPerEvent < 0) problems += "maximumParametersPerEvent must be >= 0.";
    return problems;
}
