/*
 * Produces JSON text in JsonWriter and holds the parts of the shapes that need no template.
 * Writing starts at a shape, which for a record goes through its member entries and appends to the
 * one string in the writer. Reading goes the other way: a record turns a key into the slot of a
 * member, and a holder creates its content before passing the value on to the shape inside.
 * Whatever does not fit ends in refuse(), which throws JsonError.
 */
#include "Core/Records/Shape.h"

#include <array>
#include <charconv>
#include <cmath>

namespace records {

namespace {

// Folds ASCII letters alone, whatever the locale; other bytes have to match exactly.
char lower(char c) { return c >= 'A' && c <= 'Z' ? char(c + ('a' - 'A')) : c; }

bool sameIgnoringCase(std::string_view a, std::string_view b) {
    // The sizes are compared first because std::equal reads as many bytes of b as a has.
    return a.size() == b.size() &&
           std::equal(a.begin(), a.end(), b.begin(), [](char x, char y) { return lower(x) == lower(y); });
}

//! Bytes that may need an escape: control characters, the quote, the backslash, and the first bytes of the
//! three line ends beyond ASCII.
constexpr std::array<bool, 256> SpecialBytes = [] {
    std::array<bool, 256> special{};
    for (int c = 0; c < 0x20; ++c)
        special[c] = true;
    special['"'] = special['\\'] = special[0xC2] = special[0xE2] = true;
    return special;
}();

template <class Number>
void appendReal(std::string& out, Number value) {
    // JSON has no such numbers; as texts they can be read back
    if (std::isnan(value)) {
        out += "\"NaN\"";
        return;
    }
    if (std::isinf(value)) {
        out += value < 0 ? "\"-Infinity\"" : "\"Infinity\"";
        return;
    }
    char buffer[40];
    // Gives the shortest text that reads back as the same number, at most 24 characters for a
    // double, so the buffer suffices.
    const auto [end, error] = std::to_chars(buffer, buffer + sizeof buffer, value);
    const std::string_view text(buffer, end - buffer);
    out += text;
    // Keeps a real recognizable as one: 5 becomes 5.0 and -0 becomes -0.0, while 0.5 and 1e+22
    // already hold another character and stay.
    if (text.find_first_not_of("-0123456789") == std::string_view::npos) out += ".0";
}

template <class Number>
void appendInteger(std::string& out, Number value) {
    // The longest 64-bit numbers take 20 characters, sign included. The end comes from ptr, as
    // to_chars writes no terminator.
    char buffer[24];
    out.append(buffer, std::to_chars(buffer, buffer + sizeof buffer, value).ptr);
}

} // namespace

void JsonWriter::integer(qint64 value) { appendInteger(m_out, value); }
void JsonWriter::unsignedInteger(quint64 value) { appendInteger(m_out, value); }
void JsonWriter::real(double value) { appendReal(m_out, value); }
// Separate from the double overload because the shortest text depends on the type: 0.1f gives 0.1,
// but widened to double it would give 0.10000000149011612.
void JsonWriter::real(float value) { appendReal(m_out, value); }

void JsonWriter::text(const QString& value) {
    // Has to be a named variable: the view below points into it.
    const QByteArray utf8 = value.toUtf8();
    text(std::string_view(utf8.constData(), size_t(utf8.size())));
}

// Copies unescaped stretches in one piece; done is the first byte not yet copied. For a"b the
// quote is met at i = 1: a is appended, then the escape, done becomes 2, and b follows after the
// loop.
void JsonWriter::text(std::string_view utf8) {
    m_out += '"';
    size_t done = 0;
    for (size_t i = 0; i < utf8.size(); ++i) {
        // A plain char may be negative and would then index outside the table.
        const auto byte = static_cast<unsigned char>(utf8[i]);
        if (!SpecialBytes[byte]) continue;
        const char* escape = nullptr;
        size_t length = 1;
        char code[8];
        switch (byte) {
        case '"':
            escape = "\\\"";
            break;
        case '\\':
            escape = "\\\\";
            break;
        case '\b':
            escape = "\\b";
            break;
        case '\t':
            escape = "\\t";
            break;
        case '\n':
            escape = "\\n";
            break;
        case '\f':
            escape = "\\f";
            break;
        case '\r':
            escape = "\\r";
            break;
        case 0xC2:
            // This continue goes on with the loop, so another character with the same first byte,
            // such as the bytes C2 A9, stays in the pending stretch.
            if (!utf8.substr(i).starts_with("\xC2\x85")) continue;
            escape = "\\u0085";
            length = 2;
            break;
        case 0xE2:
            if (utf8.substr(i).starts_with("\xE2\x80\xA8"))
                escape = "\\u2028";
            else if (utf8.substr(i).starts_with("\xE2\x80\xA9"))
                escape = "\\u2029";
            else
                continue;
            // The whole three-byte sequence is replaced, not just its first byte.
            length = 3;
            break;
        default:
            std::snprintf(code, sizeof code, "\\u%04x", byte);
            escape = code;
        }
        m_out += utf8.substr(done, i - done);
        m_out += escape;
        done = i + length;
        // The loop's ++i then lands on done, the first byte after the escaped sequence.
        i = done - 1;
    }
    m_out += utf8.substr(done);
    m_out += '"';
}

// Callers pass a fixed description, not the value, so the message does not reveal data.
void Shape::refuse(const char* what) const { throw JsonError(std::string("unexpected ") + what); }

void HolderShape::write(const void* holder, JsonWriter& out) const {
    const Slot inside = held(holder);
    inside.value ? inside.shape->write(inside.value, out) : out.null();
}
// Like the other readers here, replaces the content before reading. If the inner shape refuses the
// value, the holder is left with a fresh default; with a shared_ptr, other owners of the old
// object do not see the change.
void HolderShape::readBoolean(void* holder, bool data) const {
    const Slot inside = renew(holder);
    inside.shape->readBoolean(inside.value, data);
}
void HolderShape::readInteger(void* holder, qint64 data) const {
    const Slot inside = renew(holder);
    inside.shape->readInteger(inside.value, data);
}
void HolderShape::readUnsigned(void* holder, quint64 data) const {
    const Slot inside = renew(holder);
    inside.shape->readUnsigned(inside.value, data);
}
void HolderShape::readReal(void* holder, double data, std::string_view text) const {
    const Slot inside = renew(holder);
    inside.shape->readReal(inside.value, data, text);
}
// For example, "" empties an optional int, but an optional QString then holds an empty string.
void HolderShape::readText(void* holder, std::string_view data) const {
    // An empty text in place of a time, a number or the like says that there is none
    if (data.empty() && !m_holdsText) return readNull(holder);
    const Slot inside = renew(holder);
    inside.shape->readText(inside.value, data);
}
// Returns the slot of the inner value, so the keys that follow go straight to it and not through
// the holder.
Slot HolderShape::beginObject(void* holder) const {
    const Slot inside = renew(holder);
    return inside.shape->beginObject(inside.value);
}
Slot HolderShape::beginArray(void* holder) const {
    const Slot inside = renew(holder);
    return inside.shape->beginArray(inside.value);
}

void MemberEntry::write(const void* value, JsonWriter& out) const {
    const bool isNull = shape->isNull(value);
    // Decided before the key is written, since the writer cannot take a key back.
    if (isNull && !out.writesNulls()) return;
    out.key(key);
    isNull ? out.null() : shape->write(value, out);
}

void RecordShape::Members::add(const MemberEntry& entry) { m_all.push_back(entry); }

void RecordShape::write(const void* record, JsonWriter& out) const {
    out.open('{');
    for (const MemberEntry& entry : members().all()) {
        // A derived value has no place in the record; its function computes a copy and passes that
        // to entry.write().
        if (entry.writeDerived)
            entry.writeDerived(record, entry, out);
        else
            entry.write(static_cast<const char*>(record) + entry.place, out);
    }
    out.close('}');
}

// The exact search covers the whole list before case is ignored: with members id and Id, the key
// Id finds the second, while ID finds the first.
Slot RecordShape::member(void* record, std::string_view key) const {
    const std::vector<MemberEntry>& all = members().all();
    auto entry = std::ranges::find(all, key, &MemberEntry::key);
    if (entry == all.end())
        entry = std::ranges::find_if(all, [&](const auto& each) { return sameIgnoringCase(each.key, key); });
    // Unknown keys and derived values get an empty slot, so what the text holds for them is
    // skipped.
    if (entry == all.end() || entry->writeDerived) return {};
    return {static_cast<char*>(record) + entry->place, entry->shape, entry->onNull};
}

void ShapeFor<QByteArray>::readText(void* value, std::string_view data) const {
    // With this option a foreign character makes decoding fail; by default Qt would skip it and
    // return altered bytes.
    const auto bytes = QByteArray::fromBase64Encoding(QByteArray(data.data(), qsizetype(data.size())),
                                                      QByteArray::AbortOnBase64DecodingErrors);
    if (!bytes) refuse("text that is not base64");
    // An empty text must not become a null array, which isNull() would report and the writer would
    // omit or write as null.
    in(value) = bytes.decoded.isNull() ? QByteArray("") : bytes.decoded;
}

// Also serves numbers: reals arrive with their original digits, large unsigned ones as text. A
// refused text leaves the old value in place.
void ShapeFor<Decimal>::readText(void* value, std::string_view text) const {
    const auto number = Decimal::fromText(text);
    if (!number) refuse("text that is no number");
    in(value) = *number;
}

} // namespace records
