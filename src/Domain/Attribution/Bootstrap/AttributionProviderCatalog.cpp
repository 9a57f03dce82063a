/*
 * Turns the configured provider entries into adapter objects and logs those it can't serve. Create
 * walks the entries in their order, hands AdTrace its settings and the logger, makes GameAnalytics
 * without either, and asks missingAdapter for a warning about other names. The availability text
 * is fixed, so it has to change together with the names that Create knows.
 */
#include "Domain/Attribution/Bootstrap/AttributionProviderCatalog.h"

#include "Domain/Attribution/Adapters/AdTraceAttributionProvider.h"
#include "Domain/Attribution/Adapters/GameAnalyticsProvider.h"

static std::shared_ptr<IAttributionProvider> adTrace(const AttributionProviderSettings& settings,
                                                     const std::shared_ptr<IAttributionLogger>& logger) {
    // A missing token or environment only leaves a line in the log; the adapter is made all the
    // same, so Create still returns it.
    if (settings.Get("adtraceAppToken").isEmpty())
        logger->Error(
            "Provider=AdTrace is configured without 'adtraceAppToken'; it will fail to initialize.");
    if (settings.Get("adtraceEnvironment").isEmpty())
        logger->Warning("Provider=AdTrace has no 'adtraceEnvironment'; defaulting to Sandbox. Set it to "
                        "'production' in release builds or the panel will not show production traffic.");
    return std::make_shared<AdTraceAttributionProvider>(settings, logger);
}

//! What the log says of a provider without an adapter.
static QString missingAdapter(const QString& name) {
    struct Known {
        const char *key, *name, *advice, *symbol;
    };
    // `key` is compared without regard to case. The other three texts fill %2 to %4, while %1 is
    // the name as configured.
    static constexpr Known known[] = {
        {"appsflyer", "AppsFlyer", "Install the AppsFlyer plug-in (6.18.x)", "VELK_ATTRIBUTION_APPSFLYER"},
        {"adjust", "Adjust", "Install the Adjust plug-in (5.8.x)", "VELK_ATTRIBUTION_ADJUST"},
        {"bytebrew", "ByteBrew", "Import the ByteBrew SDK (0.2.x)", "VELK_ATTRIBUTION_BYTEBREW"}};
    for (const Known& service : known)
        if (name.compare(QLatin1String(service.key), Qt::CaseInsensitive) == 0)
            return QString(
                       "Provider=%1 is configured but this build has no %2 integration. %3 and define %4 to "
                       "enable it.")
                .arg(name, service.name, service.advice, service.symbol);
    return "Provider=" + name +
           " is configured but no adapter is registered for that name. Add it to AttributionProviderCatalog "
           "once "
           "its SDK is integrated.";
}

VelkAttributionManager::Providers
AttributionProviderCatalog::Create(const AttributionConfig& config,
                                   std::shared_ptr<IAttributionLogger> logger) {
    if (!logger) logger = std::make_shared<EngineConsoleAttributionLogger>(config.debugLogging);
    VelkAttributionManager::Providers made;
    QStringList seen;
    for (const AttributionProviderConfig& entry : config.providers) {
        const QString name = entry.providerName.trimmed();
        const QString key = name.toLower();
        // A disabled entry is skipped before its name is noted, so an enabled one of the same name
        // further down still counts. Of "AdTrace" and " adtrace ", both enabled, the first wins,
        // as both become "adtrace".
        if (name.isEmpty() || !entry.enabled || seen.contains(key)) continue;
        seen += key;
        if (key == "adtrace")
            made.push_back(adTrace(AttributionProviderSettings(entry), logger));
        else if (key == "gameanalytics")
            made.push_back(std::make_shared<GameAnalyticsProvider>());
        else
            logger->Warning(missingAdapter(name));
    }
    return made;
}

QString AttributionProviderCatalog::DescribeAvailability() {
    return "AdTrace=compiled,GameAnalytics=compiled"
           ",AppsFlyer=compiled-out (define VELK_ATTRIBUTION_APPSFLYER)"
           ",Adjust=compiled-out (define VELK_ATTRIBUTION_ADJUST)"
           ",ByteBrew=compiled-out (define VELK_ATTRIBUTION_BYTEBREW)";
}
