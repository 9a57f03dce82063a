#pragma once

#include "Core/Records/Serializer.h"

#include <stdexcept>

//! What went wrong with a stored file. `kind` may be logged anywhere, also where the message must not be.
class StorageError : public std::runtime_error {
public:
    StorageError(const char* errorKind, const QString& message)
        : std::runtime_error(message.toStdString()), kind(errorKind) {}
    const char* const kind;
};

//! A value in the form in which the app's own files hold it: a line with its type and a SHA-256, then its
//! JSON text on one line, with nulls written since some members start as something else. Files of records
//! that have gained or lost members since still load.
struct StoredValue {
    QByteArray type;
    QByteArray json;

    template <class T>
    static StoredValue of(const T& value) {
        return {typeName<T>(), Serializer::SerializeUtf8(value, Serializer::Nulls::Written)};
    }

    //! The value, or T() when one of another type is stored. Throws StorageError if its members do not fit.
    template <class T>
    T as() const {
        if (type != typeName<T>()) return T();
        try {
            return Serializer::Deserialize<T>(json);
        } catch (const JsonError& error) {
            throw StorageError("SerializationException", QString::fromUtf8(error.what()));
        }
    }

    QByteArray toBytes() const;
    //! Throws StorageError unless `bytes` are one undamaged value and nothing else.
    static StoredValue fromBytes(const QByteArray& bytes);

    //! "User" for a record, however it is held; "List<Bot>" for a list.
    template <class T>
    static QByteArray typeName() {
        if constexpr (records::isList<T>)
            return "List<" + typeName<typename T::value_type>() + '>';
        else if constexpr (requires { typename T::element_type; })
            return typeName<typename T::element_type>();
        else if constexpr (requires(T value) { value.emplace(); })
            return typeName<typename T::value_type>();
        else
            return T::staticMetaObject.className();
    }
};
