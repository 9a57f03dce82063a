/*
 * Turns tracking events, an attribution snapshot and consent settings into the forms exchanged
 * with AdTrace. For an event, the token is looked up through the mapper and checked, and its
 * parameters are built by the same mapper, then stripped of the purchase keys. A snapshot becomes
 * attribution data, with trimmed fields for reading and a JSON text of the values as they came.
 * The functions keep no state between calls, so they can be called in any order.
 */
#include "Domain/Attribution/Mappings/AdTraceEventMapping.h"

#include "Domain/Attribution/Mappings/ServiceMappings.h"

#include <QUrl>

#include <cmath>
#include <utility>

// Cost fields are left out on purpose of this test, so a snapshot with only a cost amount counts
// as empty. Text is not trimmed here: a single space is already a value.
bool AdTraceAttributionSnapshot::HasAnyValue() const {
    for (const QString* text :
         {&adid, &network, &campaign, &adgroup, &creative, &clickLabel, &trackerName, &trackerToken})
        if (!text->isEmpty()) return true;
    return false;
}

bool AdTraceEventMapping::IsValidEventToken(const QString& token) {
    return token.size() >= MinimumEventTokenLength && token.size() <= MaximumEventTokenLength &&
           isAsciiName(token);
}

// `error` is written only on failure, so a caller should go by the returned optional and not by an
// `error` left from an earlier call.
std::optional<QString> AdTraceEventMapping::TryGetEventToken(const AttributionEventMapper& mapper,
                                                             const QString& name, QString& error) {
    // The explicit lookup matters: the other one falls back to the event's own name, and a name
    // such as "level_up" would then be judged as a token rather than reported as unmapped.
    const std::optional<QString> token = mapper.TryGetExplicitProviderEventName(name);
    if (!token)
        error = "No AdTrace event token configured for '" + name +
                "'. Add an eventMappings entry (internalEventName -> panel token).";
    else if (!IsValidEventToken(*token))
        error = InvalidTokenStart + " '" + *token + "' for '" + name +
                "' is invalid: expected 4-64 alphanumeric characters from the AdTrace panel.";
    else
        return token;
    return std::nullopt;
}

AdTraceEventMapping::EventParameters
AdTraceEventMapping::BuildEventParameters(const TrackingEvent& event, const AttributionEventMapper& mapper,
                                          int maximumValueLength, bool includeValueParameters) {
    Parameters all = mapper.BuildParameters(event, maximumValueLength);
    // Removal comes after the mapping, so it works on provider names: an app parameter mapped to
    // "revenue" goes as well, while one called "revenue" but mapped to "income" stays.
    for (const char* key : {"revenue", "currency", "transaction_id"})
        all.remove(key);
    return {all, includeValueParameters ? all : Parameters()};
}

std::optional<AttributionData> AdTraceEventMapping::ToAttributionData(const AdTraceAttributionSnapshot& from,
                                                                      const QString& providerName,
                                                                      DateTime receivedUtc) {
    // Tracker names and costs have no field of their own below and survive only in the raw JSON.
    if (!from.HasAnyValue()) return std::nullopt;
    return AttributionData{.providerName = providerName,
                           .network = from.network.trimmed(),
                           .campaign = from.campaign.trimmed(),
                           .adGroup = from.adgroup.trimmed(),
                           .creative = from.creative.trimmed(),
                           .clickLabel = from.clickLabel.trimmed(),
                           .adid = from.adid.trimmed(),
                           .isOrganic = IsOrganic(from.network),
                           .rawDataJson = BuildRawJson(from),
                           .receivedAtUtc = QString::fromStdString(receivedUtc.toUtc().toFullText())};
}

std::optional<bool> AdTraceEventMapping::IsOrganic(const QString& network) {
    // A blank network gives no answer instead of false, so unknown stays apart from paid. "Organic
    // Search" gives true, "Paid Social" false.
    if (isBlank(network)) return std::nullopt;
    return network.contains("organic", Qt::CaseInsensitive);
}

AdTraceConsentPlan AdTraceEventMapping::PlanConsent(const ConsentSettings& consent) {
    // One matching consent of the two is enough, and the two flags are worked out separately. With
    // analytics granted and attribution denied both are true; with both unknown, neither is.
    const auto either = [&](ConsentState state) {
        return consent.analytics == state || consent.attribution == state;
    };
    AdTraceConsentPlan plan{.measurementConsent = either(ConsentState::Granted),
                            .disableSdk = either(ConsentState::Denied)};
    if (consent.advertising != ConsentState::Unknown)
        plan.thirdPartySharing = consent.advertising == ConsentState::Granted;
    return plan;
}

//! As few digits as tell it; with an exponent only below 0.0001 and from 1E+15 on.
static QString generalText(double number) {
    // Zero needs its own test because it lies below 1e-4. So 0.5 gives "0.5", while 0.00005 gives
    // "5E-05".
    const double size = std::abs(number);
    const bool isPlain = size == 0 || (size >= 1e-4 && size < 1e15);
    return QString::number(number, isPlain ? 'f' : 'E', QLocale::FloatingPointShortest);
}

QString AdTraceEventMapping::BuildRawJson(const AdTraceAttributionSnapshot& from) {
    const std::pair<const char*, QString> fields[] = {
        {"adid", from.adid},
        {"network", from.network},
        {"campaign", from.campaign},
        {"adgroup", from.adgroup},
        {"creative", from.creative},
        {"clickLabel", from.clickLabel},
        {"trackerName", from.trackerName},
        {"trackerToken", from.trackerToken},
        {"costType", from.costType},
        {"costCurrency", from.costCurrency},
        {"costAmount", from.costAmount ? generalText(*from.costAmount) : QString()}};
    // Empty fields are skipped, so a snapshot without values gives "{}". The cost amount is
    // written as a quoted text like the others, for example "costAmount":"0.5".
    QStringList written;
    for (const auto& [key, value] : fields) {
        if (value.isEmpty()) continue;
        QString text;
        for (const QChar c : value) {
            // Control characters are dropped rather than escaped, which leaves only the backslash
            // and the quote to escape for valid JSON: a"b becomes a\"b.
            if (c.category() == QChar::Other_Control) continue;
            if (c == u'\\' || c == u'"') text += u'\\';
            text += c;
        }
        written += '"' + QString::fromLatin1(key) + "\":\"" + text + '"';
    }
    return '{' + written.join(',') + '}';
}

QString AdTraceEventMapping::DeferredDeeplinkHost(const QString& deeplink) {
    if (isBlank(deeplink)) return {};
    const QUrl link(deeplink.trimmed());
    return link.isValid() && !link.scheme().isEmpty() ? link.host() : QStringLiteral("unparsed");
}
