#pragma once

#include "Domain/Attribution/AttributionConfig.h"
#include "Domain/Attribution/AttributionRecords.h"

#include <QHash>
#include <QMap>
#include <QSet>

//! Turns the app's names of events and parameters into a provider's.
class AttributionEventMapper {
public:
    using Parameters = QMap<QString, QString>;

    AttributionEventMapper(const QString& providerName, const QList<AttributionEventMapping>& eventMappings,
                           const QList<AttributionParameterMapping>& parameterMappings = {},
                           const QStringList& reservedParameterKeys = {});

    const QString& ProviderName() const { return providerName; }
    //! An event without a mapping keeps its name. None for a blank name.
    std::optional<QString> TryGetProviderEventName(const QString& internalEventName) const;
    //! Mapped events only.
    std::optional<QString> TryGetExplicitProviderEventName(const QString& internalEventName) const;
    QString MapParameterKey(const QString& internalKey) const;
    bool IsReserved(const QString& key) const { return reservedKeys.contains(key); }
    //! Longer values are cut; with a limit of 0 none is.
    Parameters BuildParameters(const TrackingEvent& trackingEvent, int maximumValueLength) const;

private:
    QHash<QString, QString> eventNames, parameterNames;
    QSet<QString> reservedKeys;
    QString providerName;
};

//! A provider's settings as its adapter reads them.
class AttributionProviderSettings {
public:
    AttributionProviderSettings() = default;
    explicit AttributionProviderSettings(const AttributionProviderConfig& provider) : config(provider) {}

    QString ProviderName() const { return config.providerName.trimmed(); }
    AttributionEnvironment Environment() const { return config.environment; }
    const QList<AttributionEventMapping>& EventMappings() const { return config.eventMappings; }
    //! As it is written.
    std::optional<QString> TryGet(const QString& key) const;
    //! Trimmed; empty when there is none.
    QString Get(const QString& key) const { return TryGet(key).value_or(QString()).trimmed(); }
    //! Throws ProviderInitializationException when there is none.
    QString GetRequired(const QString& key, const QString& errorType) const;
    //! "true", "1" and "yes" are true, other texts are not.
    bool GetBool(const QString& key, bool fallback) const;
    int GetInt(const QString& key, int fallback) const;

private:
    AttributionProviderConfig config;
};
