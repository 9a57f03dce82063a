#pragma once

#include "Core/Records/Serializer.h"

//! Lottery records as JSON texts whose keys all begin with a small letter.
struct LotterySerializer {
    template <class T>
    static QString Serialize(const T& value) {
        return withSmallKeys(Serializer::SerializeUtf8(value));
    }
    template <class T>
    static T Deserialize(const QString& text) {
        return Serializer::Deserialize<T>(text);
    }

private:
    static QString withSmallKeys(const QByteArray& json);
};
