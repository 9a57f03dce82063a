#pragma once

#include "Core/Records/Shape.h"

#include <nlohmann/json.hpp>

//! JSON of no fixed type, with its keys in their order. Records may have members of this type; a null one is
//! treated as absent.
using Json = nlohmann::ordered_json;

namespace records {

template <>
class ShapeFor<Json> final : public ValueShape<Json> {
public:
    bool isNull(const void* value) const override { return in(value).is_null(); }
    void write(const void* value, JsonWriter& out) const override;
    void readNull(void* value) const override { in(value) = nullptr; }
    void readBoolean(void* value, bool data) const override { in(value) = data; }
    void readInteger(void* value, qint64 data) const override { in(value) = data; }
    void readUnsigned(void* value, quint64 data) const override { in(value) = data; }
    void readReal(void* value, double data, std::string_view) const override { in(value) = data; }
    void readText(void* value, std::string_view data) const override { in(value) = std::string(data); }
    Slot beginObject(void* value) const override {
        in(value) = Json::object();
        return {value, this};
    }
    Slot member(void* value, std::string_view key) const override {
        return {&in(value)[std::string(key)], this};
    }
    Slot beginArray(void* value) const override {
        in(value) = Json::array();
        return {value, this};
    }
    Slot element(void* value) const override { return {&in(value).emplace_back(nullptr), this}; }
};

} // namespace records
