/*
 * Turns the device's settings into JSON text and back by walking the fields that each record lists
 * with FIELDS. Groups held by pointer are handled recursively, other fields as plain values.
 * Reading starts from default values, so absent keys keep them.
 */
#include "services/settings/settings_records.h"

#include <nlohmann/json.hpp>
#include "base/json.h"

namespace {

template <class Record>
nlohmann::ordered_json Written(const Record& record) {
    auto object = nlohmann::ordered_json::object();
    ForEachField(record, [&](const std::string& name, const auto& field) {
        // Only pointers have get(), so this branch handles the groups; a missing group is written
        // as null.
        if constexpr (requires { field.get(); }) object[name] = field ? Written(*field) : nullptr;
        else object[name] = field;
    });
    return object;
}

template <class Field>
void ReadNumberOrFlag(const nlohmann::json& value, Field& field) {
    if constexpr (std::is_same_v<Field, bool>) {
        field = value.get<bool>();
    } else {
        const double number = value.get<double>();
        // Checked before the cast, since casting a double beyond the range of int32_t is
        // undefined. Fractions are cut off: 2.9 becomes 2.
        if (number < INT32_MIN || number > INT32_MAX) throw std::runtime_error("a number is too large");
        if constexpr (std::is_same_v<Field, float>) field = static_cast<float>(number);
        else field = static_cast<Field>(static_cast<int32_t>(number));
    }
}

template <class Record>
void ReadInto(const nlohmann::json& object, Record& record) {
    if (!object.is_object()) throw std::runtime_error("an object is expected");
    ForEachField(record, [&](const std::string& name, auto& field) {
        const auto value = object.find(name);
        // Null counts as absent, so a group written as null stays null when read back.
        if (value == object.end() || value->is_null()) return;
        if constexpr (requires { field.get(); }) ReadInto(*value, Present(field));
        else ReadNumberOrFlag(*value, field);
    });
}

}  // namespace

std::string SystemConfigSaveData::ToJson() const { return Written(*this).dump(); }

SystemConfigSaveData SystemConfigSaveData::FromJson(const std::string& text) {
    SystemConfigSaveData record;
    ReadInto(ParseJson(text), record);
    return record;
}
