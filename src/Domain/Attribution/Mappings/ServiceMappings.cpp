/*
 * Checks and shapes names, parameters and ids to what each of three services takes. The two
 * parameter builders start from the mapper's result and then adjust it for purchases, so other
 * events pass with the mapped parameters alone. The name checks share one ASCII test, while the
 * sanitizer repairs a name instead of refusing it.
 */
#include "Domain/Attribution/Mappings/ServiceMappings.h"

#include <algorithm>
#include <cstring>

// An empty text passes, so callers must check the length themselves. `others` lists further
// characters to allow.
bool isAsciiName(const QString& text, const char* others) {
    return std::all_of(text.begin(), text.end(), [others](QChar c) {
        const char letter = c.unicode() < 128 ? char(c.unicode()) : '\0';
        // The test for '\0' must come first: strchr also finds the end of its string, so without
        // it each non-ASCII character, turned into '\0' above, would be accepted.
        return letter != '\0' && (c.isLetterOrNumber() || std::strchr(others, letter));
    });
}

const QStringList& AppsFlyerEventMapping::ReservedKeys() {
    static const QStringList keys = {Revenue, Currency,    Quantity,  ContentId, ContentType,   OrderId,
                                     Price,   ContentList, ReceiptId, Validated, CustomerUserId};
    return keys;
}

bool AppsFlyerEventMapping::IsValidEventName(const QString& name) {
    return !name.isEmpty() && name.size() <= MaximumEventNameLength && isAsciiName(name, "_");
}

AttributionEventMapper::Parameters
AppsFlyerEventMapping::BuildEventParameters(const TrackingEvent& event, const AttributionEventMapper& mapper,
                                            int maximumValueLength) {
    auto all = mapper.BuildParameters(event, maximumValueLength);
    if (event.kind != TrackingEventKind::Purchase) return all;
    // The purchase's own fields overwrite mapped parameters of the same key, and they are not cut
    // to `maximumValueLength`. Currency and product id do so only when the event has them, and the
    // content type yields to a mapped one.
    all[Revenue] = QString::fromStdString(event.Amount().toText());
    if (!event.currency.isEmpty()) all[Currency] = event.currency.toUpper();
    all[Quantity] = QString::number(event.quantity);
    if (!event.productId.isEmpty()) all[ContentId] = event.productId;
    if (!all.contains(ContentType)) all[ContentType] = "inapp_purchase";
    return all;
}

const QStringList& AdjustEventMapping::ReservedKeys() {
    static const QStringList keys = {"revenue", "currency", "deduplication_id"};
    return keys;
}

bool AdjustEventMapping::IsValidEventToken(const QString& token) {
    return token.size() == EventTokenLength && isAsciiName(token);
}

AttributionEventMapper::Parameters
AdjustEventMapping::BuildCallbackParameters(const TrackingEvent& event, const AttributionEventMapper& mapper,
                                            int maximumValueLength) {
    auto all = mapper.BuildParameters(event, maximumValueLength);
    // Only purchases lose these two keys; in other events they stay as ordinary parameters.
    if (event.kind == TrackingEventKind::Purchase) {
        all.remove("revenue");
        all.remove("currency");
    }
    return all;
}

QString AdjustEventMapping::BuildDeduplicationId(const TrackingEvent& event) {
    // The id depends on the transaction alone, so repeating a purchase gives the same id: " 42 "
    // becomes "velk_42". Without a transaction id the result is empty, as no two such purchases
    // could be told apart.
    if (event.kind != TrackingEventKind::Purchase || isBlank(event.transactionId)) return {};
    return "velk_" + event.transactionId.trimmed();
}

QString ByteBrewEventMapping::SanitizeName(const QString& name) {
    QString clean = name;
    // Each listed character is replaced one for one, so "level-1.5" becomes "level_1_5". Different
    // names can meet: "a-b" and "a.b" both give "a_b". Characters not listed are kept.
    for (QChar& c : clean)
        if (QStringView(u" -./:\\").contains(c)) c = u'_';
    return records::cutText(clean, MaximumNameLength);
}

// Test the result for presence, not for its number, since 0 is a real answer. Case and outer
// spaces don't matter: " Banner " gives 2.
std::optional<int> ByteBrewEventMapping::TryMapAdType(const QString& adFormat) {
    const QString format = adFormat.trimmed().toLower();
    if (format == "interstitial") return 0;
    if (QStringList{"rewarded", "reward", "rewardedvideo", "rewarded_video"}.contains(format)) return 1;
    if (format == "banner") return 2;
    return std::nullopt;
}
