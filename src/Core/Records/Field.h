#pragma once

// A record names each of its members once, and JSON, stored files, logs and QML all follow from that:
//
//     struct GameScore {
//         Q_GADGET                              // on a line of its own, or moc does not see the record
//         FIELD(int, IdGame) = 0;               // numbers, flags and enumerations need their default
//         FIELD(std::optional<int>, Played);    // absent: left out of JSON, null in QML
//         FIELD(QString, Name);                 // null and "" are two values
//         FIELD(List<::Prize>, Prizes);         // may be null; a plain QList never is
//         FIELD(std::shared_ptr<::User>, user); // may be null; shared, QML gets a copy
//         FIELD_KEY(quint8, TypeId, "typeId") = 0;         // JSON key other than the name
//         FIELD_ALIAS(idGame, IdGame);                     // second JSON key of the same member
//         FIELD_DERIVED(bool, HasName) { return !Name.isEmpty(); } // written, never read
//     };
//
// The order of the lines is the order of the JSON keys. Types of records start with "::", since a member may
// bear its type's name; a type with a comma in it needs a name of its own (using). A record derived from
// another that adds members says FIELDS_OF(Base); before them. A template, which cannot be a Q_GADGET, names
// its members with TEMPLATE_FIELD(T, N). One field a line.

#include "Core/Records/DateTime.h"
#include "Core/Records/List.h"

#include <QMap>
#include <QVariant>
#include <memory>
#include <optional>
#include <type_traits>

namespace records {

//! What becomes of a JSON null that reaches a member through this key.
enum class OnNull { Store, Keep };

//! One member of the record R: `member` points to the data, or to the const function of a derived value.
template <class Member>
struct Field {
    Member member;
    std::string_view key;
    OnNull onNull = OnNull::Store;
};
// Spelled out for clang 14, on which editors and linters are built
template <class Member, class... Rest>
Field(Member, Rest...) -> Field<Member>;

// The fields of a record are numbered while its class is being read: each FIELD asks by overload resolution
// for the highest number so far (a higher Rank fits better) and declares the next one.
template <int N>
struct Rank : Rank<N - 1> {};
template <>
struct Rank<0> {};
inline constexpr int MaxFields = 100;
template <int N>
struct Count {
    static constexpr int value = N;
};
template <int Line>
struct FirstOnLine;

template <class R>
concept HasFields = requires {
    R::fieldCount(nullptr, Rank<MaxFields>());
};
template <class R>
concept IsRecord = HasFields<R> || requires {
    typename R::QtGadgetHelper;
};

//! Field number I of the record R, as a type whose members are constants.
template <class R, int I>
struct FieldOf {
    static constexpr auto member = R::template fieldAt<R>(Count<I>()).member;
    static constexpr std::string_view key = R::template fieldAt<R>(Count<I>()).key;
    static constexpr OnNull onNull = R::template fieldAt<R>(Count<I>()).onNull;
};

//! Calls visit(FieldOf<...>()) for each field of the record R, in their order.
template <class R, class Visitor>
constexpr void forEachField(Visitor&& visit) {
    if constexpr (requires { typename R::BaseFields; }) forEachField<typename R::BaseFields>(visit);
    if constexpr (HasFields<R>) {
        constexpr int count = decltype(R::fieldCount(nullptr, Rank<MaxFields>()))::value;
        [&]<int... I>(std::integer_sequence<int, I...>) { (visit(FieldOf<R, I + 1>()), ...); }
        (std::make_integer_sequence<int, count>());
    }
}

template <class T>
QVariant toQml(const T& value);

template <class T>
QVariant nullOr(bool isNull, const T& value) {
    return isNull ? QVariant::fromValue(nullptr) : toQml(*value);
}

template <class Container>
QVariant listToQml(const Container& values) {
    QVariantList result;
    result.reserve(values.size());
    for (const auto& value : values)
        result.append(toQml(value));
    return result;
}

template <class T>
inline constexpr bool isList = false;
template <class T>
inline constexpr bool isList<QList<T>> = true;
template <class T>
inline constexpr bool isList<List<T>> = true;

//! The value as QML reads it: absent values, null texts and null lists as null, shared records as copies,
//! enumerations as numbers, times to the millisecond.
template <class T>
QVariant toQml(const T& value) {
    if constexpr (std::is_enum_v<T>)
        return QVariant::fromValue(qint64(value));
    else if constexpr (std::is_same_v<T, bool>)
        return value;
    else if constexpr (std::is_integral_v<T>)
        // Bytes would arrive as characters
        return QVariant::fromValue(std::conditional_t<(sizeof(T) < sizeof(int)), int, T>(value));
    else if constexpr (std::is_same_v<T, QString>)
        return value.isNull() ? QVariant::fromValue(nullptr) : QVariant(value);
    else if constexpr (std::is_same_v<T, DateTime>)
        return value.toQDateTime();
    else if constexpr (std::is_same_v<T, DateTimeOffset>)
        return value.utc().toQDateTime();
    else if constexpr (std::is_same_v<T, TimeSpan>)
        return value.totalMilliseconds();
    else if constexpr (requires { value.has_value(); })
        return nullOr(!value, value);
    else if constexpr (requires { value.use_count(); })
        return nullOr(!value, value);
    else if constexpr (isList<T>) {
        if constexpr (requires { value.isNull(); })
            if (value.isNull()) return QVariant::fromValue(nullptr);
        return listToQml(value);
    } else if constexpr (requires { value.toQml(); })
        return value.toQml();
    else
        return QVariant::fromValue(value);
}

} // namespace records

#ifdef Q_MOC_RUN
#define FIELD_KEY(T, N, KEY) Q_PROPERTY(QVariant N READ N##ForQml)
#define FIELD_ALIAS(N, MEMBER, ...) Q_PROPERTY(QVariant N READ N##ForQml)
#define FIELD_DERIVED(T, N) Q_PROPERTY(QVariant N READ N##ForQml) T N() const
#define FIELDS_OF(BASE) using BaseFields = BASE
#define TEMPLATE_FIELD(T, N) T N
#else
#define FIELD_NUMBER_(N)                                                                                     \
public:                                                                                                      \
    static records::Count<0> fieldCount(records::FirstOnLine<__LINE__>*, ...);                               \
    static constexpr int N##FieldNumber =                                                                    \
        decltype(fieldCount(nullptr, records::Rank<records::MaxFields>()))::value + 1;                       \
    static records::Count<N##FieldNumber> fieldCount(std::nullptr_t, records::Rank<N##FieldNumber>);

#define FIELD_ENTRY_(N, ...)                                                                                 \
    FIELD_NUMBER_(N)                                                                                         \
    template <class R>                                                                                       \
    static constexpr auto fieldAt(records::Count<N##FieldNumber>) {                                          \
        return records::Field{__VA_ARGS__};                                                                  \
    }

#define TEMPLATE_FIELD(T, N)                                                                                 \
    FIELD_ENTRY_(N, &R::N, #N)                                                                               \
    T N

#define FIELD_KEY(T, N, KEY)                                                                                 \
    FIELD_ENTRY_(N, &R::N, KEY)                                                                              \
    template <class = void>                                                                                  \
    QVariant N##ForQml() const {                                                                             \
        return records::toQml(N);                                                                            \
    }                                                                                                        \
    T N

//! FIELD_ALIAS(Key, Member) or, where a null must not reach the member, FIELD_ALIAS(Key, Member, Keep).
#define FIELD_ALIAS(N, MEMBER, ...)                                                                          \
    FIELD_ENTRY_(N, &R::MEMBER, #N __VA_OPT__(, records::OnNull::__VA_ARGS__))                               \
    template <class = void>                                                                                  \
    QVariant N##ForQml() const {                                                                             \
        return records::toQml(MEMBER);                                                                       \
    }                                                                                                        \
    static_assert(true)

#define FIELD_DERIVED(T, N)                                                                                  \
    FIELD_ENTRY_(N, &R::N, #N)                                                                               \
    template <class = void>                                                                                  \
    QVariant N##ForQml() const {                                                                             \
        return records::toQml(N());                                                                          \
    }                                                                                                        \
    T N() const

#define FIELDS_OF(BASE)                                                                                      \
public:                                                                                                      \
    using BaseFields = BASE
#endif

#define FIELD(T, N) FIELD_KEY(T, N, #N)
