#pragma once

#include "Core/Records/Decimal.h"
#include "Core/Records/Field.h"

#include <QHash>

namespace platform {

//! A number that tells two states of a record apart without writing either as text. Whatever is kept of a
//! record counts, also behind pointers. For one run of the program only.
class Fingerprint {
public:
    template <class T>
    static size_t of(const T& value) {
        Fingerprint print;
        print.add(value);
        return print.m_hash;
    }

private:
    void add(const void* bytes, qsizetype size) { m_hash = qHashBits(bytes, size_t(size), m_hash); }
    void add(QStringView text) {
        add(text.size());
        add(text.data(), text.size() * qsizetype(sizeof(QChar)));
    }

    template <class T>
    void add(const T& value) {
        if constexpr (std::is_arithmetic_v<T> || std::is_enum_v<T>) {
            add(&value, sizeof value);
        } else if constexpr (std::is_same_v<T, QString>) {
            add(value.isNull());
            add(QStringView(value));
        } else if constexpr (std::is_same_v<T, QByteArray>) {
            add(value.size());
            add(value.constData(), value.size());
        } else if constexpr (std::is_same_v<T, DateTime>) {
            add(value.ticks());
            add(value.kind());
        } else if constexpr (std::is_same_v<T, TimeSpan>) {
            add(value.ticks());
        } else if constexpr (std::is_same_v<T, Decimal> || std::is_same_v<T, DateTimeOffset>) {
            add(QByteArray::fromStdString(value.toText()));
        } else if constexpr (records::isList<T>) {
            add(value.size());
            if constexpr (requires { value.isNull(); }) add(value.isNull());
            for (const auto& element : value)
                add(element);
        } else if constexpr (requires { typename T::mapped_type; }) {
            add(value.size());
            for (auto entry = value.cbegin(); entry != value.cend(); ++entry) {
                add(entry.key());
                add(entry.value());
            }
        } else if constexpr (requires { *value; }) {
            add(bool(value));
            if (value) add(*value);
        } else {
            static_assert(records::IsRecord<T>);
            records::forEachField<T>([&]<class Field>(Field) {
                if constexpr (std::is_member_object_pointer_v<decltype(Field::member)>)
                    add(value.*Field::member);
            });
        }
    }

    size_t m_hash = 0;
};

} // namespace platform
