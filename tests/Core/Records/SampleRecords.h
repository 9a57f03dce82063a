/*
 * Declares the records that the serializer's tests write and read, with optionals, null-aware
 * lists, a pointer to the same type, inheritance and a template. The order of the members is the
 * order in which their keys are expected.
 */
#pragma once

#include "Core/Records/Json.h"

namespace samples {

enum class Side : quint8 { None, Left, Right };

struct Prize {
    Q_GADGET
    FIELD(int, Id) = 0;
    FIELD(std::optional<double>, Chance);
};

struct Player {
    Q_GADGET
    FIELD(qint64, Id) = 0;
    FIELD(QString, Name);
    FIELD(std::optional<quint8>, Chair);
    FIELD(samples::Side, side) = Side::None;
    FIELD(List<samples::Prize>, Prizes);
    FIELD(QList<int>, Rounds);
    FIELD(std::shared_ptr<samples::Player>, Partner);
    FIELD(std::optional<DateTime>, SeenAt);
    FIELD_KEY(int, TypeId, "typeId") = 0;
    // Writes the value of Id again under a second key.
    FIELD_ALIAS(PlayerId, Id);
    FIELD_DERIVED(bool, HasName) { return !Name.isEmpty(); }
};

struct Guest : Player {
    Q_GADGET
    FIELDS_OF(Player);
    FIELD(Json, Extra);
};

template <class T>
struct Page {
    TEMPLATE_FIELD(QList<T>, items);
    TEMPLATE_FIELD(bool, hasMore) = false;
};

} // namespace samples
