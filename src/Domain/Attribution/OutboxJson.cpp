/*
 * Turns the cached outbox of the file store into JSON text and back. encode() serializes records
 * one at a time, keeps each text beside its record for the next write, and joins the pieces by
 * hand, evicting ended records when the byte limit would be passed. parse() goes the other way,
 * through a complete JSON tree into a fresh Envelope. Both directions spell out the same keys
 * separately, so a key added or changed on one side needs the same change on the other.
 */
#include "Domain/Attribution/FileAttributionEventStore.h"

#include <nlohmann/json.hpp>

#include <algorithm>

// The keys, their order and the numbers of enumerations are those of files that are already out there.

using nlohmann::json;
using OrderedJson = nlohmann::ordered_json;

namespace {

// toStdString() gives UTF-8, the encoding that the JSON library expects in its strings; dump()
// throws on anything else.
std::string written(const QString& text) { return text.toStdString(); }

// The value fields are written whatever the kind is, so the reader needs no case for each kind.
// Enumerations go out as plain numbers: renumbering one changes what stored files mean.
OrderedJson toJson(const TrackingParameter& parameter) {
    return {{"key", written(parameter.key)},
            {"kind", int(parameter.kind)},
            {"stringValue", written(parameter.stringValue)},
            {"longValue", parameter.longValue},
            {"doubleValue", parameter.doubleValue},
            {"boolValue", parameter.boolValue}};
}

OrderedJson toJson(const TrackingEvent& event) {
    OrderedJson parameters = OrderedJson::array();
    for (const TrackingParameter& parameter : event.parameters)
        parameters.push_back(toJson(parameter));
    return {{"schemaVersion", event.schemaVersion},
            {"eventId", written(event.eventId)},
            {"eventName", written(event.eventName)},
            {"idempotencyKey", written(event.idempotencyKey)},
            {"userId", written(event.userId)},
            {"createdAtUtc", written(event.createdAtUtc)},
            {"expiresAtUnixMilliseconds", event.expiresAtUnixMilliseconds},
            {"priority", int(event.priority)},
            {"purpose", int(event.purpose)},
            {"kind", int(event.kind)},
            {"parameters", std::move(parameters)},
            {"transactionId", written(event.transactionId)},
            {"productId", written(event.productId)},
            {"currency", written(event.currency)},
            {"adNetwork", written(event.adNetwork)},
            {"adUnit", written(event.adUnit)},
            {"adFormat", written(event.adFormat)},
            {"placement", written(event.placement)},
            {"precision", written(event.precision)},
            {"amountInvariant", written(event.amountInvariant)},
            {"quantity", event.quantity}};
}

OrderedJson toJson(const ProviderDeliveryRecord& delivery) {
    return {{"providerName", written(delivery.providerName)},
            {"state", int(delivery.state)},
            {"attemptCount", delivery.attemptCount},
            {"nextAttemptUnixMilliseconds", delivery.nextAttemptUnixMilliseconds},
            {"lastErrorType", written(delivery.lastErrorType)},
            {"lastUpdatedAtUtc", written(delivery.lastUpdatedAtUtc)}};
}

// The text of one record without line breaks or indentation, ready to be put between commas by
// encode(). Deliveries are added after the event because ordered_json writes keys in the order of
// their insertion.
QByteArray encoded(const AttributionRecord& record) {
    OrderedJson deliveries = OrderedJson::array();
    for (const ProviderDeliveryRecord& delivery : record.deliveries)
        deliveries.push_back(toJson(delivery));
    OrderedJson all = {{"trackingEvent", toJson(record.trackingEvent)}};
    all["deliveries"] = std::move(deliveries);
    return QByteArray::fromStdString(all.dump());
}

//! A field keeps its value when the file has none for it.
template <class T>
void take(const json& from, const char* key, T& field) {
    const auto found = from.find(key);
    // An explicit null counts as absent. A value of the wrong type is not forgiven: the getters
    // below throw, which ends the whole parse.
    if (found == from.end() || found->is_null()) return;
    if constexpr (std::is_same_v<T, QString>)
        field = QString::fromStdString(found->get_ref<const std::string&>());
    else if constexpr (std::is_enum_v<T>)
        field = T(found->get<int>());
    else
        field = found->get<T>();
}

template <class Visitor>
void each(const json& from, const char* key, Visitor&& visit) {
    // A list that is absent or null counts as empty and null entries are skipped, but a value that
    // is no array throws.
    const auto found = from.find(key);
    if (found == from.end() || found->is_null()) return;
    for (const json& entry : found->get_ref<const json::array_t&>())
        if (!entry.is_null()) visit(entry);
}

// Starts from a default event and overlays what the file has, so a file written before a field
// existed still loads. Keys are looked up by name, so their order in the file plays no part here.
TrackingEvent eventFrom(const json& from) {
    TrackingEvent event;
    take(from, "schemaVersion", event.schemaVersion);
    take(from, "eventId", event.eventId);
    take(from, "eventName", event.eventName);
    take(from, "idempotencyKey", event.idempotencyKey);
    take(from, "userId", event.userId);
    take(from, "createdAtUtc", event.createdAtUtc);
    take(from, "expiresAtUnixMilliseconds", event.expiresAtUnixMilliseconds);
    take(from, "priority", event.priority);
    take(from, "purpose", event.purpose);
    take(from, "kind", event.kind);
    each(from, "parameters", [&](const json& entry) {
        TrackingParameter parameter;
        take(entry, "key", parameter.key);
        take(entry, "kind", parameter.kind);
        take(entry, "stringValue", parameter.stringValue);
        take(entry, "longValue", parameter.longValue);
        take(entry, "doubleValue", parameter.doubleValue);
        take(entry, "boolValue", parameter.boolValue);
        // Parameters keep the order of the file, and two with the same key are both kept.
        event.parameters.append(parameter);
    });
    take(from, "transactionId", event.transactionId);
    take(from, "productId", event.productId);
    take(from, "currency", event.currency);
    take(from, "adNetwork", event.adNetwork);
    take(from, "adUnit", event.adUnit);
    take(from, "adFormat", event.adFormat);
    take(from, "placement", event.placement);
    take(from, "precision", event.precision);
    take(from, "amountInvariant", event.amountInvariant);
    take(from, "quantity", event.quantity);
    return event;
}

ProviderDeliveryRecord deliveryFrom(const json& from) {
    ProviderDeliveryRecord delivery;
    take(from, "providerName", delivery.providerName);
    take(from, "state", delivery.state);
    take(from, "attemptCount", delivery.attemptCount);
    take(from, "nextAttemptUnixMilliseconds", delivery.nextAttemptUnixMilliseconds);
    take(from, "lastErrorType", delivery.lastErrorType);
    take(from, "lastUpdatedAtUtc", delivery.lastUpdatedAtUtc);
    return delivery;
}

} // namespace

// Measures everything before joining it, so the limit is enforced on the exact number of bytes.
// Besides returning the text it changes the cache: it fills in missing record texts and may drop
// ended records. Code that alters a cached record has to empty its json, or the old text is
// written again.
QByteArray FileAttributionEventStore::encode() {
    qsizetype size = 0;
    for (Stored& stored : cached.records) {
        // Most records are as they were at the last write
        if (stored.json.isEmpty()) stored.json = encoded(stored.record);
        // The extra byte is the comma after the record. That is one comma too many for the whole
        // list, which total() takes off again.
        size += stored.json.size() + 1;
    }
    QByteArray keys;
    for (const IdempotencyEntry& entry : cached.idempotencyKeys) {
        if (!keys.isEmpty()) keys += ',';
        // A key may hold quotes or backslashes, so the JSON library quotes and escapes it; the
        // rest of the entry is fixed text and a number.
        keys += "{\"key\":" + QByteArray::fromStdString(json(written(entry.key)).dump()) +
                ",\"expiresAtUnixMilliseconds\":" + QByteArray::number(entry.expiresAtUnixMilliseconds) + '}';
    }
    const QByteArray head =
        "{\"schemaVersion\":" + QByteArray::number(CurrentSchemaVersion) + ",\"records\":[";
    const QByteArray middle = "],\"idempotencyKeys\":[", end = "]}";
    const qsizetype around = head.size() + middle.size() + keys.size() + end.size();

    // Ended records, oldest first, make room; but none goes in vain
    const auto total = [&] { return size + around - (cached.records.isEmpty() ? 0 : 1); };
    if (total() > limits.maximumBytes) {
        qsizetype removable = 0;
        for (const Stored& stored : cached.records)
            if (stored.record.IsTerminal()) removable += stored.json.size() + 1;
        // Checked before anything is evicted. With a limit of 1000 bytes, a total of 1300 and 200
        // bytes in ended records, 1100 would still be left, so it throws and the list stays whole.
        // With 400 bytes in ended records the loop evicts from the front until the total is 1000
        // or less.
        if (total() - removable > limits.maximumBytes) throwCapacityExceeded();
        while (total() > limits.maximumBytes) {
            // The search has to settle on the same record that evictOldestTerminal() removes, or
            // size no longer agrees with the list.
            const auto oldest = std::find_if(cached.records.begin(), cached.records.end(),
                                             [](const Stored& stored) { return stored.record.IsTerminal(); });
            if (oldest == cached.records.end()) throwCapacityExceeded();
            // Taken off before the eviction, while the iterator still points at the record.
            size -= oldest->json.size() + 1;
            evictOldestTerminal();
        }
    }

    QByteArray text;
    // Covers the closing parts as well, so the appends in the loop need no regrowth.
    text.reserve(total());
    text += head;
    for (qsizetype i = 0; i < cached.records.size(); ++i) {
        if (i > 0) text += ',';
        text += cached.records[i].json;
    }
    return text + middle + keys + end;
}

// Malformed text throws from the JSON library and any root but an object throws here, so a caller
// gets either an Envelope or an exception.
FileAttributionEventStore::Envelope FileAttributionEventStore::parse(const QByteArray& text) {
    const json all = json::parse(text.begin(), text.end());
    if (!all.is_object()) throw std::runtime_error("Outbox JSON did not deserialize.");
    Envelope envelope;
    // Without this the member's default would stand in for a missing schemaVersion. As it is, such
    // a file comes back as version 0 with no records, and the caller can tell it by that number.
    envelope.schemaVersion = 0;
    take(all, "schemaVersion", envelope.schemaVersion);
    // Whatever else a later version holds is not for this one to read
    if (envelope.schemaVersion != 1 && envelope.schemaVersion != CurrentSchemaVersion) return envelope;
    each(all, "records", [&](const json& entry) {
        AttributionRecord record;
        // A record whose event is missing or no object is still appended, with a default event and
        // whatever deliveries it has.
        if (const auto event = entry.find("trackingEvent"); event != entry.end() && event->is_object())
            record.trackingEvent = eventFrom(*event);
        each(entry, "deliveries",
             [&](const json& delivery) { record.deliveries.append(deliveryFrom(delivery)); });
        // The empty json marks the record as not yet encoded, so the next encode() writes it anew
        // in the present layout instead of reusing text from the file.
        envelope.records.append({record, {}});
    });
    each(all, "idempotencyKeys", [&](const json& entry) {
        IdempotencyEntry known;
        take(entry, "key", known.key);
        take(entry, "expiresAtUnixMilliseconds", known.expiresAtUnixMilliseconds);
        envelope.idempotencyKeys.append(known);
    });
    return envelope;
}
