#pragma once

#include "Core/Records/Decimal.h"
#include "Core/Records/Field.h"

#include <QHash>
#include <algorithm>
#include <limits>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

//! A JSON text that is malformed or does not fit the type it is read into.
class JsonError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

namespace records {

//! Builds one JSON text without blanks.
class JsonWriter {
public:
    explicit JsonWriter(bool writesNulls) : m_writesNulls(writesNulls) { m_out.reserve(512); }

    bool writesNulls() const { return m_writesNulls; }
    void null() { m_out += "null"; }
    void boolean(bool value) { m_out += value ? "true" : "false"; }
    void integer(qint64 value);
    void unsignedInteger(quint64 value);
    void real(double value);
    void real(float value);
    void text(std::string_view utf8);
    void text(const QString& value);
    //! JSON that is written already.
    void raw(std::string_view json) { m_out += json; }

    void open(char bracket) { m_out += bracket; }
    void close(char bracket) { m_out += bracket; }
    //! The comma between members or elements.
    void separate() {
        if (const char last = m_out.back(); last != '{' && last != '[') m_out += ',';
    }
    void key(std::string_view name) {
        separate();
        text(name);
        m_out += ':';
    }

    std::string& result() { return m_out; }

private:
    std::string m_out;
    bool m_writesNulls;
};

class Shape;

//! A value that is being read and what is known of its type. No shape: the value is skipped.
struct Slot {
    void* value = nullptr;
    const Shape* shape = nullptr;
    OnNull onNull = OnNull::Store;
};

//! How one type is written to and read from JSON. The reader walks the text and hands each piece to the shape
//! of the place it belongs to; whatever a shape does not take throws JsonError.
class Shape {
public:
    virtual void write(const void* value, JsonWriter& out) const = 0;
    virtual bool isNull(const void*) const { return false; }

    virtual void readNull(void*) const { refuse("null"); }
    virtual void readBoolean(void*, bool) const { refuse("boolean"); }
    virtual void readInteger(void*, qint64) const { refuse("number"); }
    //! Only for numbers above the range of qint64.
    virtual void readUnsigned(void*, quint64) const { refuse("number"); }
    virtual void readReal(void*, double, std::string_view) const { refuse("number"); }
    virtual void readText(void*, std::string_view) const { refuse("text"); }

    //! The slot whose member() takes the object's values.
    virtual Slot beginObject(void*) const { refuse("object"); }
    virtual Slot member(void*, std::string_view) const { return {}; }
    //! The slot whose element() takes the array's values.
    virtual Slot beginArray(void*) const { refuse("array"); }
    virtual Slot element(void*) const { return {}; }

protected:
    ~Shape() = default;
    [[noreturn]] void refuse(const char* what) const;
};

template <class T>
class ShapeFor;

//! The one shape of a type.
template <class T>
const Shape* shapeOf() {
    static constexpr ShapeFor<T> shape;
    return &shape;
}

template <class T>
class ValueShape : public Shape {
protected:
    static const T& in(const void* value) { return *static_cast<const T*>(value); }
    static T& in(void* value) { return *static_cast<T*>(value); }
};

template <>
class ShapeFor<bool> final : public ValueShape<bool> {
public:
    void write(const void* value, JsonWriter& out) const override { out.boolean(in(value)); }
    void readBoolean(void* value, bool data) const override { in(value) = data; }
};

//! Integers and enumerations, both numbers. A number with a fraction, or one out of range, is refused.
template <class T>
requires std::is_integral_v<T> || std::is_enum_v<T>
class ShapeFor<T> final : public ValueShape<T> {
    using Number =
        typename std::conditional_t<std::is_enum_v<T>, std::underlying_type<T>, std::type_identity<T>>::type;

public:
    void write(const void* value, JsonWriter& out) const override {
        if constexpr (std::is_unsigned_v<Number>)
            out.unsignedInteger(quint64(this->in(value)));
        else
            out.integer(qint64(this->in(value)));
    }
    void readInteger(void* value, qint64 data) const override {
        if (!std::in_range<Number>(data)) this->refuse("number out of range");
        this->in(value) = T(data);
    }
    void readUnsigned(void* value, quint64 data) const override {
        if (!std::in_range<Number>(data)) this->refuse("number out of range");
        this->in(value) = T(data);
    }
    void readReal(void* value, double data, std::string_view) const override {
        // Some senders write whole numbers as 5.0. Above 2^53 a double no longer says which number was meant.
        if (data != qint64(std::clamp(data, -9e15, 9e15))) this->refuse("number with a fraction");
        readInteger(value, qint64(data));
    }
};

template <class T>
requires std::is_floating_point_v<T>
class ShapeFor<T> final : public ValueShape<T> {
public:
    void write(const void* value, JsonWriter& out) const override { out.real(this->in(value)); }
    void readInteger(void* value, qint64 data) const override { this->in(value) = T(data); }
    void readUnsigned(void* value, quint64 data) const override { this->in(value) = T(data); }
    void readReal(void* value, double data, std::string_view) const override { this->in(value) = T(data); }
    //! Takes the texts that stand for the numbers JSON does not have.
    void readText(void* value, std::string_view data) const override {
        if (data == "NaN")
            this->in(value) = std::numeric_limits<T>::quiet_NaN();
        else if (data == "Infinity" || data == "-Infinity")
            this->in(value) = std::numeric_limits<T>::infinity() * (data[0] == '-' ? -1 : 1);
        else
            this->refuse("text");
    }
};

template <>
class ShapeFor<QString> final : public ValueShape<QString> {
public:
    bool isNull(const void* value) const override { return in(value).isNull(); }
    void write(const void* value, JsonWriter& out) const override { out.text(in(value)); }
    void readNull(void* value) const override { in(value) = QString(); }
    void readText(void* value, std::string_view data) const override {
        in(value) =
            data.empty() ? QStringLiteral("") : QString::fromUtf8(data.data(), qsizetype(data.size()));
    }
};

//! Bytes travel as base64 text.
template <>
class ShapeFor<QByteArray> final : public ValueShape<QByteArray> {
public:
    bool isNull(const void* value) const override { return in(value).isNull(); }
    void write(const void* value, JsonWriter& out) const override {
        out.text(std::string_view(in(value).toBase64()));
    }
    void readNull(void* value) const override { in(value) = QByteArray(); }
    void readText(void* value, std::string_view data) const override;
};

template <>
class ShapeFor<Decimal> final : public ValueShape<Decimal> {
public:
    void write(const void* value, JsonWriter& out) const override { out.raw(in(value).toText()); }
    void readInteger(void* value, qint64 data) const override { in(value) = Decimal(data); }
    void readUnsigned(void* value, quint64 data) const override { readText(value, std::to_string(data)); }
    void readReal(void* value, double, std::string_view text) const override { readText(value, text); }
    void readText(void* value, std::string_view text) const override;
};

//! Date-times and time spans: types with toText() and fromText().
template <class T>
requires std::is_same_v<T, DateTime> || std::is_same_v<T, DateTimeOffset> || std::is_same_v<T, TimeSpan>
class ShapeFor<T> final : public ValueShape<T> {
public:
    void write(const void* value, JsonWriter& out) const override {
        out.open('"');
        out.raw(this->in(value).toText());
        out.close('"');
    }
    void readText(void* value, std::string_view text) const override {
        const auto data = T::fromText(text);
        if (!data) this->refuse("text that is no time");
        this->in(value) = *data;
    }
};

//! std::optional and std::shared_ptr: null, or whatever the type inside takes.
template <class Holder, class T>
class HolderShape : public Shape {
    static const Holder& in(const void* value) { return *static_cast<const Holder*>(value); }
    static Holder& in(void* value) { return *static_cast<Holder*>(value); }
    static T* fresh(void* value) {
        if constexpr (requires { in(value).emplace(); })
            return &in(value).emplace();
        else
            return (in(value) = std::make_shared<T>()).get();
    }

public:
    bool isNull(const void* value) const override { return !in(value); }
    void write(const void* value, JsonWriter& out) const override {
        in(value) ? shapeOf<T>()->write(&*in(value), out) : out.null();
    }
    void readNull(void* value) const override { in(value).reset(); }
    void readBoolean(void* value, bool data) const override { shapeOf<T>()->readBoolean(fresh(value), data); }
    void readInteger(void* value, qint64 data) const override {
        shapeOf<T>()->readInteger(fresh(value), data);
    }
    void readUnsigned(void* value, quint64 data) const override {
        shapeOf<T>()->readUnsigned(fresh(value), data);
    }
    void readReal(void* value, double data, std::string_view text) const override {
        shapeOf<T>()->readReal(fresh(value), data, text);
    }
    void readText(void* value, std::string_view data) const override {
        // An empty text in place of a time, a number or the like says that there is none
        if (data.empty() && !std::is_same_v<T, QString>) return readNull(value);
        shapeOf<T>()->readText(fresh(value), data);
    }
    Slot beginObject(void* value) const override { return shapeOf<T>()->beginObject(fresh(value)); }
    Slot beginArray(void* value) const override { return shapeOf<T>()->beginArray(fresh(value)); }
};
template <class T>
class ShapeFor<std::optional<T>> final : public HolderShape<std::optional<T>, T> {};
template <class T>
class ShapeFor<std::shared_ptr<T>> final : public HolderShape<std::shared_ptr<T>, T> {};

template <class Container>
requires isList<Container>
class ShapeFor<Container> final : public ValueShape<Container> {
    using T = typename Container::value_type;

public:
    bool isNull(const void* value) const override {
        if constexpr (requires(const Container& list) { list.isNull(); })
            return this->in(value).isNull();
        else
            return false;
    }
    void write(const void* value, JsonWriter& out) const override {
        const Shape* shape = shapeOf<T>();
        out.open('[');
        for (const T& element : this->in(value)) {
            out.separate();
            // An element keeps its place even when it is null
            shape->isNull(&element) ? out.null() : shape->write(&element, out);
        }
        out.close(']');
    }
    void readNull(void* value) const override { this->in(value) = Container(); }
    Slot beginArray(void* value) const override {
        this->in(value) = QList<T>();
        return {value, this};
    }
    Slot element(void* value) const override { return {&this->in(value).emplaceBack(), shapeOf<T>()}; }
};

template <class Container>
requires std::is_same_v<typename Container::key_type, QString>
class ShapeFor<Container> final : public ValueShape<Container> {
    using T = typename Container::mapped_type;

public:
    void write(const void* value, JsonWriter& out) const override {
        out.open('{');
        for (auto entry = this->in(value).cbegin(); entry != this->in(value).cend(); ++entry) {
            out.separate();
            out.text(entry.key());
            out.raw(":");
            shapeOf<T>()->isNull(&*entry) ? out.null() : shapeOf<T>()->write(&*entry, out);
        }
        out.close('}');
    }
    void readNull(void* value) const override { this->in(value).clear(); }
    Slot beginObject(void* value) const override {
        this->in(value).clear();
        return {value, this};
    }
    Slot member(void* value, std::string_view key) const override {
        T& entry = this->in(value)[QString::fromUtf8(key.data(), qsizetype(key.size()))];
        entry = T();
        return {&entry, shapeOf<T>()};
    }
};

//! Derived values of a record: written, but nothing can be read into them.
template <class Member>
inline constexpr bool isData = std::is_member_object_pointer_v<Member>;

//! One member of a record, ready for writing and reading.
struct MemberEntry {
    std::string_view key;
    void (*write)(const void* record, std::string_view key, JsonWriter& out);
    Slot (*slot)(void* record);
};

//! The member that a JSON key names: the one spelled the same, else the first that differs in case only.
const MemberEntry* findMember(const std::vector<MemberEntry>& entries, std::string_view key);

template <class R>
requires IsRecord<R>
class ShapeFor<R> final : public ValueShape<R> {
public:
    void write(const void* record, JsonWriter& out) const override {
        out.open('{');
        for (const MemberEntry& entry : entries())
            entry.write(record, entry.key, out);
        out.close('}');
    }
    void readNull(void* record) const override { this->in(record) = R(); }
    Slot beginObject(void* record) const override { return {record, this}; }
    Slot member(void* record, std::string_view key) const override {
        const MemberEntry* entry = findMember(entries(), key);
        return entry ? entry->slot(record) : Slot();
    }

private:
    template <class T>
    static void writeMember(const T& member, std::string_view key, JsonWriter& out) {
        const Shape* shape = shapeOf<T>();
        const bool isNull = shape->isNull(&member);
        if (isNull && !out.writesNulls()) return;
        out.key(key);
        isNull ? out.null() : shape->write(&member, out);
    }

    template <class Field>
    static void writeField(const void* record, std::string_view key, JsonWriter& out) {
        const R& owner = *static_cast<const R*>(record);
        if constexpr (isData<decltype(Field::member)>)
            writeMember(owner.*Field::member, key, out);
        else
            writeMember((owner.*Field::member)(), key, out);
    }

    template <class Field>
    static Slot slotOf(void* record) {
        if constexpr (isData<decltype(Field::member)>) {
            auto& member = static_cast<R*>(record)->*Field::member;
            return {&member, shapeOf<std::remove_reference_t<decltype(member)>>(), Field::onNull};
        } else {
            return {};
        }
    }

    static const std::vector<MemberEntry>& entries() {
        static const std::vector<MemberEntry> list = [] {
            std::vector<MemberEntry> result;
            forEachField<R>([&]<class Field>(Field) {
                result.push_back({Field::key, &writeField<Field>, &slotOf<Field>});
            });
            return result;
        }();
        return list;
    }
};

} // namespace records
