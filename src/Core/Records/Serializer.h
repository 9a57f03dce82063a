#pragma once

#include "Core/Records/Shape.h"

#include <QByteArray>
#include <QString>

#include <nlohmann/json_fwd.hpp>

//! Turns records, lists, maps and plain values into JSON text and back.
//!
//! Texts have no blanks, members in their declared order, enumerations as numbers and times in ISO 8601.
//! Reading matches a key to the member of that exact name or else to one that differs in case only; keys that
//! name no member are skipped, missing ones leave the default, the last of repeated ones counts. Any thread
//! may call any function.
class Serializer {
public:
    enum class Nulls { Omitted, Written };

    template <class T>
    static QString Serialize(const T& value, Nulls nulls = Nulls::Omitted) {
        return QString::fromStdString(write(&value, records::shapeOf<T>(), nulls));
    }
    template <class T>
    static QByteArray SerializeUtf8(const T& value, Nulls nulls = Nulls::Omitted) {
        return QByteArray::fromStdString(write(&value, records::shapeOf<T>(), nulls));
    }

    //! Reads a QString, or UTF-8 in anything that a QByteArrayView can show.
    //! Throws JsonError when the text is malformed or a value does not fit its member; the error names
    //! the member and never quotes the value. The text "null" is an error for a record: read a std::optional
    //! or std::shared_ptr of it where null may come.
    template <class T, class Text>
    static T Deserialize(const Text& text) {
        if constexpr (!std::is_convertible_v<const Text&, QByteArrayView>) {
            return Deserialize<T>(QStringView(text).toUtf8());
        } else if constexpr (records::IsRecord<T>) {
            auto value = Deserialize<std::optional<T>>(text);
            if (!value) throw JsonError("unexpected null");
            return *std::move(value);
        } else {
            T value{};
            read(text, &value, records::shapeOf<T>());
            return value;
        }
    }

    //! The text as a tree without a type; who calls it includes Json.h. Throws like Deserialize.
    static nlohmann::ordered_json DeserializeObject(const QString& text);

    //! Deserialize without exceptions: nothing in place of an error.
    template <class T, class Text>
    static std::optional<T> TryDeserialize(const Text& text) {
        try {
            return Deserialize<T>(text);
        } catch (const JsonError&) {
            return std::nullopt;
        }
    }

    //! Reads one member, of exactly that name, of the object that the text holds. False and the default value
    //! when there is none; throws JsonError when the text is no object or the member does not fit T.
    template <class T>
    static bool TryPeekValue(const QString& text, const QString& key, T& value) {
        value = T{};
        return peek(text.toUtf8(), key.toUtf8(), &value, records::shapeOf<T>());
    }

private:
    static std::string write(const void* value, const records::Shape* shape, Nulls nulls);
    static void read(QByteArrayView utf8, void* value, const records::Shape* shape);
    static bool peek(const QByteArray& utf8, const QByteArray& key, void* value, const records::Shape* shape);
};
