/*
 * Connects the JSON parser to the shapes that know how to store and write each type. For reading,
 * the parser reports events to a Reader, which keeps a stack of open containers, asks the
 * innermost one for the slot of the next value and hands the value to that slot's shape. A slot
 * without a shape makes the value, with whatever is nested in it, pass unread. Writing needs no
 * stack, since shapes call each other recursively on one JsonWriter. Failures travel as JsonError
 * through the parser up to read(), which adds the last member's name.
 */
#include "Core/Records/Serializer.h"

#include "Core/Records/Json.h"

using namespace records;

namespace {

//! Takes the parser's events and hands each value to the shape of the place where it belongs.
class Reader : public nlohmann::json_sax<Json> {
public:
    explicit Reader(Slot root) : m_next(root) { m_frames.reserve(8); }

    // Where the slot's onNull is not Store, null leaves the member as it was.
    bool null() override {
        const Slot slot = next();
        if (slot.shape && slot.onNull == OnNull::Store) slot.shape->readNull(slot.value);
        return true;
    }
    bool boolean(bool data) override {
        if (const Slot slot = next(); slot.shape) slot.shape->readBoolean(slot.value, data);
        return true;
    }
    bool number_integer(number_integer_t data) override {
        if (const Slot slot = next(); slot.shape) slot.shape->readInteger(slot.value, data);
        return true;
    }
    // The parser reports numbers without a minus sign here. Those that fit go on as signed, so
    // shapes see readUnsigned() just for the rest: 5 goes to readInteger(), 9223372036854775808 to
    // readUnsigned().
    bool number_unsigned(number_unsigned_t data) override {
        const Slot slot = next();
        if (!slot.shape) return true;
        if (std::in_range<qint64>(data))
            slot.shape->readInteger(slot.value, qint64(data));
        else
            slot.shape->readUnsigned(slot.value, data);
        return true;
    }
    // The original digits go along with the double, so that Decimal can read them without binary
    // rounding.
    bool number_float(number_float_t data, const string_t& text) override {
        if (const Slot slot = next(); slot.shape) slot.shape->readReal(slot.value, data, text);
        return true;
    }
    bool string(string_t& data) override {
        if (const Slot slot = next(); slot.shape) slot.shape->readText(slot.value, data);
        return true;
    }
    bool binary(binary_t&) override { return false; }

    // A skipped object is pushed as well, with an empty slot: end_object() then has a frame to
    // pop, and the keys inside find no shape.
    bool start_object(std::size_t) override {
        const Slot slot = next();
        push(slot.shape ? slot.shape->beginObject(slot.value) : Slot(), false);
        return true;
    }
    bool key(string_t& name) override {
        const Slot& object = m_frames.back().container;
        m_next = object.shape ? object.shape->member(object.value, name) : Slot();
        // Skipped keys are not recorded, so an error names the last key that had a place.
        if (m_next.shape) m_member = name;
        return true;
    }
    bool end_object() override { return pop(); }
    bool start_array(std::size_t) override {
        const Slot slot = next();
        push(slot.shape ? slot.shape->beginArray(slot.value) : Slot(), true);
        return true;
    }
    bool end_array() override { return pop(); }

    // Throws instead of returning false, which is why read() can ignore the result of sax_parse().
    bool parse_error(std::size_t position, const std::string&, const nlohmann::detail::exception&) override {
        throw JsonError("malformed JSON at byte " + std::to_string(position));
    }

    //! The name of the last member that was read.
    const std::string& member() const { return m_member; }

private:
    // Records nest a few levels; a text that nests thousands would exhaust the stack when they are destroyed
    static constexpr size_t MaxDepth = 64;

    struct Frame {
        Slot container;
        bool isArray;
    };

    // Call it exactly once per value: in an array it appends a new element. Elsewhere it returns
    // the slot set by the last key, or the root before anything is open.
    Slot next() const {
        if (m_frames.empty() || !m_frames.back().isArray) return m_next;
        const Slot& array = m_frames.back().container;
        return array.shape ? array.shape->element(array.value) : Slot();
    }
    void push(Slot container, bool isArray) {
        // 64 open containers are accepted, the 65th is refused. Skipped ones count too.
        if (m_frames.size() == MaxDepth) throw JsonError("JSON nested too deep");
        m_frames.push_back({container, isArray});
    }
    bool pop() {
        m_frames.pop_back();
        return true;
    }

    std::vector<Frame> m_frames;
    Slot m_next;
    std::string m_member;
};

} // namespace

std::string Serializer::write(const void* value, const Shape* shape, Nulls nulls) {
    JsonWriter out(nulls == Nulls::Written);
    // The check belongs here because shapes expect a value that is not null. A null root gives
    // "null" whatever nulls says.
    shape->isNull(value) ? out.null() : shape->write(value, out);
    return std::move(out.result());
}

// Fills the value in place, so after an exception it may be partly read.
void Serializer::read(QByteArrayView utf8, void* value, const Shape* shape) {
    Reader reader({value, shape});
    try {
        Json::sax_parse(utf8.begin(), utf8.end(), &reader);
    } catch (const JsonError& error) {
        // Without a recorded member the error passes unchanged; otherwise it becomes, for example,
        // "unexpected boolean, last member Score".
        if (reader.member().empty()) throw;
        throw JsonError(std::string(error.what()) + ", last member " + reader.member());
    }
}

Json Serializer::DeserializeObject(const QString& text) { return Deserialize<Json>(text); }

// Parses the whole text even once the member is found, so malformed JSON further on still throws
// and a repeated key overwrites the earlier value.
bool Serializer::peek(const QByteArray& utf8, const QByteArray& key, void* value, const Shape* shape) {
    //! An object of which one member matters.
    class OneMember final : public Shape {
    public:
        OneMember(std::string_view key, Slot target) : m_key(key), m_target(target) {}
        void write(const void*, JsonWriter&) const override {}
        // Returning itself makes the Reader ask member() for the keys of the outer object. Other
        // kinds of root value are refused by the base class.
        Slot beginObject(void* found) const override { return {found, this}; }
        Slot member(void* found, std::string_view key) const override {
            if (key != m_key) return {};
            *static_cast<bool*>(found) = true;
            return m_target;
        }

    private:
        std::string_view m_key;
        Slot m_target;
    };
    bool found = false;
    // Views the bytes of key without copying them; they outlive this call.
    const OneMember shapeOfObject(std::string_view(key.constData(), size_t(key.size())), {value, shape});
    read(utf8, &found, &shapeOfObject);
    return found;
}

// Walks the tree recursively. Nulls inside it are written even when the writer omits null members,
// since dropping them would change the tree.
void ShapeFor<Json>::write(const void* value, JsonWriter& out) const {
    const Json& json = in(value);
    switch (json.type()) {
    case Json::value_t::object:
        out.open('{');
        for (const auto& [key, member] : json.items()) {
            // Puts the comma itself, unlike the array branch, which has to call separate().
            out.key(key);
            write(&member, out);
        }
        out.close('}');
        break;
    case Json::value_t::array:
        out.open('[');
        for (const Json& element : json) {
            out.separate();
            write(&element, out);
        }
        out.close(']');
        break;
    case Json::value_t::string:
        out.text(std::string_view(json.get_ref<const std::string&>()));
        break;
    case Json::value_t::boolean:
        out.boolean(json.get<bool>());
        break;
    case Json::value_t::number_integer:
        out.integer(json.get<qint64>());
        break;
    // Kept apart from signed numbers so that values above the qint64 range are written in full.
    case Json::value_t::number_unsigned:
        out.unsignedInteger(json.get<quint64>());
        break;
    case Json::value_t::number_float:
        out.real(json.get<double>());
        break;
    default:
        out.null();
    }
}
