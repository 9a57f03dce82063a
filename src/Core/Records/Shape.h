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

struct Present;
struct Room;
struct User;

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
class HolderShape : public Shape {
public:
    bool isNull(const void* holder) const final { return !held(holder).value; }
    void write(const void* holder, JsonWriter& out) const final;
    void readBoolean(void* holder, bool data) const final;
    void readInteger(void* holder, qint64 data) const final;
    void readUnsigned(void* holder, quint64 data) const final;
    void readReal(void* holder, double data, std::string_view text) const final;
    void readText(void* holder, std::string_view data) const final;
    Slot beginObject(void* holder) const final;
    Slot beginArray(void* holder) const final;

protected:
    explicit constexpr HolderShape(bool holdsText) : m_holdsText(holdsText) {}
    ~HolderShape() = default;
    //! What is inside; no value: null.
    virtual Slot held(const void* holder) const = 0;
    //! Puts a new value inside.
    virtual Slot renew(void* holder) const = 0;

private:
    bool m_holdsText;
};
template <class Holder>
requires requires(const Holder& holder) { holder.has_value(); } || requires(const Holder& holder) {
    holder.use_count();
}
class ShapeFor<Holder> final : public HolderShape {
    using T = std::remove_reference_t<decltype(*std::declval<Holder&>())>;

public:
    constexpr ShapeFor() : HolderShape(std::is_same_v<T, QString>) {}
    void readNull(void* holder) const override { static_cast<Holder*>(holder)->reset(); }

private:
    Slot held(const void* holder) const override {
        const Holder& value = *static_cast<const Holder*>(holder);
        return {value ? const_cast<T*>(&*value) : nullptr, shapeOf<T>()};
    }
    Slot renew(void* holder) const override {
        Holder& value = *static_cast<Holder*>(holder);
        if constexpr (requires { value.emplace(); })
            value.emplace();
        else
            value = std::make_shared<T>();
        return {&*value, shapeOf<T>()};
    }
};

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
    Slot element(void* value) const override {
        Container& list = this->in(value);
        list.resize(list.size() + 1); // emplaceBack() is much more code
        return {&list.last(), shapeOf<T>()};
    }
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
    const Shape* shape;
    qptrdiff place = 0; //!< of the data in the record
    OnNull onNull = OnNull::Store;
    //! In place of that, for a derived value: copies it out of the record and writes it.
    void (*writeDerived)(const void* record, const MemberEntry& entry, JsonWriter& out) = nullptr;

    void write(const void* value, JsonWriter& out) const;
};

class RecordShape : public Shape {
public:
    void write(const void* record, JsonWriter& out) const final;
    Slot beginObject(void* record) const final { return {record, this}; }
    //! Takes the key that is spelled the same, else the first that differs in case only.
    Slot member(void* record, std::string_view key) const final;

protected:
    ~RecordShape() = default;
    class Members {
    public:
        void add(const MemberEntry& entry);
        const std::vector<MemberEntry>& all() const { return m_all; }

    private:
        std::vector<MemberEntry> m_all;
    };
    virtual const Members& members() const = 0;
};

template <class R>
requires IsRecord<R>
class ShapeFor<R> final : public RecordShape {
public:
    void readNull(void* record) const override { *static_cast<R*>(record) = R(); }

private:
    template <class Field>
    static MemberEntry entryFor(const R& sample) {
        if constexpr (isData<decltype(Field::member)>) {
            const auto& member = sample.*Field::member;
            return {Field::key, shapeOf<std::remove_cvref_t<decltype(member)>>(),
                    reinterpret_cast<const char*>(&member) - reinterpret_cast<const char*>(&sample),
                    Field::onNull};
        } else {
            using T = std::remove_cvref_t<decltype((sample.*Field::member)())>;
            return {.key = Field::key,
                    .shape = shapeOf<T>(),
                    .writeDerived = [](const void* record, const MemberEntry& entry, JsonWriter& out) {
                        const T value = (static_cast<const R*>(record)->*Field::member)();
                        entry.write(&value, out);
                    }};
        }
    }

    const Members& members() const override {
        static const Members list = [] {
            Members result;
            const R sample{};
            forEachField<R>([&]<class Field>(Field) { result.add(entryFor<Field>(sample)); });
            return result;
        }();
        return list;
    }
};

// Much of what is sent and stored holds these large records: each is compiled once, in its own source
extern template const Shape* shapeOf<Present>();
extern template const Shape* shapeOf<Room>();
extern template const Shape* shapeOf<User>();
extern template const Shape* shapeOf<std::shared_ptr<Present>>();
extern template const Shape* shapeOf<std::shared_ptr<Room>>();
extern template const Shape* shapeOf<std::shared_ptr<User>>();

} // namespace records
