/*
 * Turns callers' values into typed parameters and back, and tells when a stored record is
 * finished, failed or expired. Both ways into a parameter list, Add and TryFrom, go through
 * TrackingParameter::TryCreate, so the same checks hold for both; Add throws where TryFrom returns
 * false with a text. Decimals and amounts are kept as text and parsed again when a number is
 * needed. The clock behind the time functions is one for the whole process.
 */
#include "Domain/Attribution/AttributionRecords.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <stdexcept>

// Being local to the function, the clock is created at the first call, so it is ready even for
// code that runs while other statics are still being set up.
static std::function<DateTime()>& clockInUse() {
    static std::function<DateTime()> clock = &DateTime::utcNow;
    return clock;
}

DateTime AttributionTime::utcNow() { return clockInUse()(); }
void AttributionTime::use(std::function<DateTime()> clock) {
    // Calling an empty std::function throws, so an empty one is never stored.
    clockInUse() = clock ? std::move(clock) : DateTime::utcNow;
}
qint64 AttributionTime::millisecondsOf(DateTime utc) {
    static const DateTime epoch(1970, 1, 1, 0, 0, 0, DateTime::Kind::Utc);
    // Works on ticks alone and converts no time zone. The division drops what is left below a
    // millisecond.
    return (utc.ticks() - epoch.ticks()) / TimeSpan::TicksPerMillisecond;
}

static std::optional<Decimal> parsed(const QString& text) {
    if (text.contains(u'e', Qt::CaseInsensitive)) return std::nullopt; // no exponents in amounts
    return Decimal::fromText(text.toStdString());
}

std::optional<TrackingParameter> TrackingParameter::TryCreate(const QString& key,
                                                              const TrackingValue& value) {
    if (isBlank(key)) return std::nullopt;
    // The key is stored trimmed, so " level " and "level" become the same key. The kind stays
    // String unless a branch below changes it.
    TrackingParameter made{.key = key.trimmed()};
    if (const auto* text = std::get_if<QString>(&value)) {
        // A null text counts as missing, while an empty one is a value and is kept.
        if (text->isNull()) return std::nullopt;
        made.stringValue = *text;
    } else if (const auto* flag = std::get_if<bool>(&value)) {
        made.kind = TrackingValueKind::Boolean;
        made.boolValue = *flag;
    } else if (const auto* number = std::get_if<qint64>(&value)) {
        made.kind = TrackingValueKind::Int64;
        made.longValue = *number;
    } else if (const auto* large = std::get_if<quint64>(&value)) {
        // There is no unsigned kind. A value above the largest qint64 would turn negative in the
        // cast below.
        if (*large > quint64(std::numeric_limits<qint64>::max())) return std::nullopt;
        made.kind = TrackingValueKind::Int64;
        made.longValue = qint64(*large);
    } else if (const auto* real = std::get_if<double>(&value)) {
        if (!std::isfinite(*real)) return std::nullopt;
        made.kind = TrackingValueKind::Double;
        made.doubleValue = *real;
    } else if (const auto* exact = std::get_if<Decimal>(&value)) {
        made.kind = TrackingValueKind::Decimal;
        // As text the decimal keeps its exact digits, which a double could not promise.
        made.stringValue = QString::fromStdString(exact->toText());
    } else {
        return std::nullopt;
    }
    return made;
}

// Undoes TryCreate, except that a quint64 comes back as qint64. A decimal whose text cannot be
// parsed comes back as that text.
TrackingValue TrackingParameter::ToObject() const {
    switch (kind) {
    case TrackingValueKind::Boolean:
        return boolValue;
    case TrackingValueKind::Int64:
        return longValue;
    case TrackingValueKind::Double:
        return doubleValue;
    case TrackingValueKind::Decimal:
        if (const auto number = parsed(stringValue)) return *number;
        break;
    default:
        break;
    }
    return stringValue;
}

//! The shortest digits that read back as the same value; an exponent as in "1E+21".
static QString roundTripText(double value) {
    char buffer[40];
    const double size = std::abs(value);
    // Keeps the fixed form short enough for the buffer: 1e300 written out would need 301
    // characters. So 1500000 stays "1500000", while 1e15 becomes "1E+15".
    const bool plain = size == 0 || (size >= 1e-5 && size < 1e15);
    const auto end = std::to_chars(buffer, buffer + sizeof buffer, value,
                                   plain ? std::chars_format::fixed : std::chars_format::scientific)
                         .ptr;
    return QString::fromLatin1(buffer, end - buffer).toUpper();
}

QString TrackingParameter::ToInvariantString() const {
    switch (kind) {
    case TrackingValueKind::Boolean:
        return boolValue ? QStringLiteral("true") : QStringLiteral("false");
    case TrackingValueKind::Int64:
        return QString::number(longValue);
    case TrackingValueKind::Double:
        return roundTripText(doubleValue);
    default:
        return stringValue;
    }
}

std::optional<double> TrackingParameter::TryGetDouble() const {
    switch (kind) {
    case TrackingValueKind::Int64:
        return double(longValue);
    case TrackingValueKind::Double:
        // Checked again because the fields are public and can be filled without TryCreate.
        return std::isfinite(doubleValue) ? std::optional(doubleValue) : std::nullopt;
    case TrackingValueKind::Decimal:
        if (const auto number = parsed(stringValue)) return number->toDouble();
        return std::nullopt;
    default:
        return std::nullopt;
    }
}

TrackingParameters& TrackingParameters::Add(const QString& key, const TrackingValue& value) {
    const auto made = TrackingParameter::TryCreate(key, value);
    if (!made) throw std::invalid_argument("Parameter key/value is invalid or unsupported. (value)");
    // Compares with the trimmed key, and case matters. A replaced parameter keeps its place in the
    // list.
    const auto same =
        std::find_if(m_list.begin(), m_list.end(), [&](const auto& held) { return held.key == made->key; });
    if (same == m_list.end())
        m_list.append(*made);
    else
        *same = *made;
    return *this;
}

std::optional<TrackingParameter> TrackingParameters::TryGet(const QString& key) const {
    for (const TrackingParameter& held : m_list)
        if (held.key == key) return held;
    return std::nullopt;
}

TrackingMap TrackingParameters::ToMap() const {
    TrackingMap map;
    for (const TrackingParameter& held : m_list)
        map.emplaceBack(held.key, held.ToObject());
    return map;
}

// The output is emptied first and then filled entry by entry, so after a failure it may hold the
// entries before the bad one. Use it only when the result is true.
bool TrackingParameters::TryFrom(const TrackingMap& source, int maximumCount, TrackingParameters& parameters,
                                 QString& error, int maximumValueLength) {
    parameters = {};
    error.clear();
    // Exactly maximumCount entries are still accepted; a negative limit refuses even an empty map.
    if (maximumCount < 0 || source.size() > maximumCount) {
        error = QStringLiteral("Parameter count exceeds the configured limit.");
        return false;
    }
    for (const auto& [key, value] : source) {
        auto made = TrackingParameter::TryCreate(key, value);
        if (!made) {
            error = QStringLiteral(
                "Parameter contains an empty key, null, unsupported type, or non-finite number.");
            return false;
        }
        // A limit of 0 or less means no cutting. Decimals are text too but are left whole, since
        // fewer digits would be another number.
        if (made->kind == TrackingValueKind::String && maximumValueLength > 0)
            made->stringValue = records::cutText(made->stringValue, maximumValueLength);
        parameters.m_list.append(*made);
    }
    return true;
}

// Text that cannot be parsed also gives 0, so the result alone does not tell a real zero from an
// unreadable amount.
Decimal TrackingEvent::Amount() const { return parsed(amountInvariant).value_or(Decimal()); }

// The pointer leads into this record's own list and holds only until that list changes or the
// record is gone.
const ProviderDeliveryRecord* AttributionRecord::FindDelivery(const QString& providerName) const {
    for (const auto& delivery : deliveries)
        if (delivery.Is(providerName)) return &delivery;
    return nullptr;
}

// Also true for a record without deliveries, as nothing in it is open.
bool AttributionRecord::IsTerminal() const {
    return std::none_of(deliveries.begin(), deliveries.end(), std::mem_fn(&ProviderDeliveryRecord::IsOpen));
}

bool AttributionRecord::IsFullyAccepted() const {
    // An empty list would satisfy all_of, so it is ruled out first.
    return !deliveries.isEmpty() &&
           std::all_of(deliveries.begin(), deliveries.end(), [](const auto& delivery) {
               return delivery.state == ProviderDeliveryState::AcceptedBySdk;
           });
}

// One permanent failure is enough, but only once nothing is open: with FailedPermanent and
// RetryPending the record has not failed yet, with FailedPermanent and AcceptedBySdk it has.
bool AttributionRecord::IsFailed() const {
    return IsTerminal() && std::any_of(deliveries.begin(), deliveries.end(), [](const auto& delivery) {
               return delivery.state == ProviderDeliveryState::FailedPermanent;
           });
}

bool AttributionRecord::IsExpired(qint64 now) const {
    if (trackingEvent.eventId.isEmpty()) return true; // its file had no event for it
    // The moment itself counts as expired: with 5000, a time of 4999 is still valid and 5000 is
    // not.
    return trackingEvent.expiresAtUnixMilliseconds >= 1 && now >= trackingEvent.expiresAtUnixMilliseconds;
}

QString TrackingReceipt::ToString() const {
    QString text = nameOf(State);
    if (!EventId.isEmpty()) text += " [" + EventId + "]";
    if (!Message.isEmpty()) text += " " + Message;
    return text;
}
