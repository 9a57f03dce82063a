/*
 * Holds the settings of attribution as plain data: the providers, the routes that send events to
 * them, and the limits for consent, storage, retries and logging. Providers and routes are tied
 * together by name, not by pointer, so renaming a provider means changing each route, default list
 * and primary name that mentions it. Every field but the names, lists and patterns has a default
 * here, and Validate checks the filled-in result.
 */
#pragma once

#include "Domain/Attribution/AttributionEnums.h"

#include <QList>
#include <QString>
#include <QStringList>

#include <memory>

// Gives one event its name at one provider. Within a provider, Validate reports an internal name
// that occurs twice, or one whose provider name is blank.
struct AttributionEventMapping {
    QString internalEventName, providerEventName;
};
struct AttributionParameterMapping {
    QString internalKey, providerKey;
};
// Both sides are text, so whoever reads a setting has to parse numbers and flags. Validate doesn't
// look into these.
struct AttributionSetting {
    QString key, value;
};

struct AttributionProviderConfig {
    QString providerName; //!< as the adapter is called; case doesn't matter
    bool enabled = true;
    int priority = 0;
    //! Without it the provider neither starts nor gets an event.
    ConsentPurpose requiredConsent = ConsentPurpose::Analytics;
    ProviderCapabilities requiredCapabilities = ProviderCapabilities::None;
    AttributionEnvironment environment = AttributionEnvironment::Production;
    int maximumRetryAttempts = -1; //!< negative: as for all
    QList<AttributionEventMapping> eventMappings;
    QList<AttributionParameterMapping> parameterMappings;
    QList<AttributionSetting> settings;
};

// Sends events whose name fits the pattern to the named providers. While enabled, it needs a
// pattern that isn't blank and at least one provider to pass Validate.
struct AttributionEventRoute {
    QString eventPattern;
    EventRouteMatchType matchType = EventRouteMatchType::Exact;
    int priority = 0;
    bool enabled = true;
    QStringList providerNames;
};

//! The settings of attribution, a settings asset.
struct AttributionConfig {
    static constexpr const char* AssetName = "VelkAttributionConfig";

    QList<AttributionProviderConfig> providers;
    QList<AttributionEventRoute> eventRoutes;
    QString primaryProviderName;
    EventRouteMergePolicy routeMergePolicy = EventRouteMergePolicy::Additive;
    bool defaultToAllEnabledProviders = true;
    QStringList defaultProviderNames;

    ConsentUnknownPolicy unknownConsentPolicy = ConsentUnknownPolicy::RejectEvent;
    bool suppressPendingOnConsentRevoked = true;
    bool deletePendingOnConsentRevoked = false;

    int maximumStoredEvents = 2000;
    int maximumPendingEventsPerFlush = 100;
    int maximumEventNameLength = 80;
    int maximumParametersPerEvent = 50;
    int maximumParameterValueLength = 512;
    // 2 MiB, 2 * 1024 * 1024.
    int maximumOutboxBytes = 2'097'152;
    // 168 hours are seven days.
    int eventLifetimeHours = 168;
    int terminalRecordRetentionHours = 24;
    int idempotencyRetentionDays = 30;
    int maximumIdempotencyKeys = 5000;

    // Applies to providers whose own maximumRetryAttempts is left at -1.
    int maximumRetryAttempts = 8;
    int retryBaseSeconds = 5;
    int retryMaximumSeconds = 3600;
    float retryJitterRatio = 0.2f;
    int providerInitializationTimeoutSeconds = 20;
    int dispatchTimeoutSeconds = 20;
    int flushBudgetMilliseconds = 8;
    int maintenanceIntervalSeconds = 300;

    bool debugLogging = false;
    bool logEventNames = true;
    bool logProviderPayloads = false;
    int diagnosticsHistorySize = 50;
    bool autoInitializeOnStartup = false;

    // Each call makes a new object, so one caller's changes don't reach another. It has no
    // providers or routes, yet passes Validate, which doesn't ask for any.
    static std::shared_ptr<AttributionConfig> CreateRuntimeDefault() {
        return std::make_shared<AttributionConfig>();
    }
    //! What is wrong with it; the hub doesn't start then.
    QStringList Validate() const;
};
