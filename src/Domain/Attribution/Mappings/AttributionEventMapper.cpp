/*
 * Looks up provider names in two hash tables filled once by the constructor, and builds an event's
 * parameters from them. A parameter's key is mapped first, then checked against the reserved keys,
 * and only then is its value turned into text and cut. The settings class reads texts from a
 * provider's configuration; its typed getters go through `Get`, so they share its trimming and its
 * empty result for a missing key.
 */
#include "Domain/Attribution/Mappings/AttributionEventMapper.h"

#include "Domain/Attribution/AttributionContracts.h"

static void addMapping(QHash<QString, QString>& map, const QString& from, const QString& to) {
    // Half-filled entries are ignored, and for a name mapped twice the later entry wins. Keys are
    // stored trimmed, so the lookups must trim too, but case still counts.
    if (!isBlank(from) && !isBlank(to)) map[from.trimmed()] = to.trimmed();
}

AttributionEventMapper::AttributionEventMapper(const QString& name,
                                               const QList<AttributionEventMapping>& eventMappings,
                                               const QList<AttributionParameterMapping>& parameterMappings,
                                               const QStringList& reservedParameterKeys)
    : reservedKeys(reservedParameterKeys.begin(), reservedParameterKeys.end()), providerName(name) {
    for (const auto& [internal, external] : eventMappings)
        addMapping(eventNames, internal, external);
    for (const auto& [internal, external] : parameterMappings)
        addMapping(parameterNames, internal, external);
}

std::optional<QString> AttributionEventMapper::TryGetProviderEventName(const QString& name) const {
    if (isBlank(name)) return std::nullopt;
    return eventNames.value(name.trimmed(), name.trimmed());
}

std::optional<QString> AttributionEventMapper::TryGetExplicitProviderEventName(const QString& name) const {
    // A blank name needs no test of its own, since `addMapping` lets no blank key in.
    const auto found = eventNames.constFind(name.trimmed());
    return found == eventNames.constEnd() ? std::nullopt : std::optional(*found);
}

QString AttributionEventMapper::MapParameterKey(const QString& key) const {
    return parameterNames.value(key.trimmed(), key.trimmed());
}

AttributionEventMapper::Parameters AttributionEventMapper::BuildParameters(const TrackingEvent& event,
                                                                           int maximumValueLength) const {
    Parameters all;
    for (const TrackingParameter& parameter : event.parameters) {
        const QString key = MapParameterKey(parameter.key);
        // The reserved check sees the mapped key: with "price" mapped to a reserved "revenue" the
        // parameter is dropped, though "price" itself is not reserved. When two parameters end at
        // one key, the later value replaces the earlier.
        if (key.isEmpty() || IsReserved(key)) continue;
        const QString value = parameter.ToInvariantString();
        all[key] = maximumValueLength > 0 ? records::cutText(value, maximumValueLength) : value;
    }
    return all;
}

std::optional<QString> AttributionProviderSettings::TryGet(const QString& key) const {
    if (isBlank(key)) return std::nullopt;
    // The first setting with the key wins, whatever its case. Only the stored key is trimmed, so
    // `key` must come without outer spaces.
    for (const AttributionSetting& setting : config.settings)
        if (setting.key.trimmed().compare(key, Qt::CaseInsensitive) == 0) return setting.value;
    return std::nullopt;
}

QString AttributionProviderSettings::GetRequired(const QString& key, const QString& errorType) const {
    const QString value = Get(key);
    // A setting that is there but blank counts as missing, because `Get` has trimmed it to
    // nothing.
    if (value.isEmpty())
        throw ProviderInitializationException(errorType, "Missing required provider setting '" + key + "'.");
    return value;
}

bool AttributionProviderSettings::GetBool(const QString& key, bool fallback) const {
    const QString value = Get(key).toLower();
    // The fallback serves only a missing or blank setting: "on" gives false even with a fallback
    // of true.
    return value.isEmpty() ? fallback : value == "true" || value == "1" || value == "yes";
}

int AttributionProviderSettings::GetInt(const QString& key, int fallback) const {
    bool isNumber = false;
    // The whole text must be a number that fits an int; "12px", an empty text or a too large
    // number gives the fallback.
    const int value = Get(key).toInt(&isNumber);
    return isNumber ? value : fallback;
}
