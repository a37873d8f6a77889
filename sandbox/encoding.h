// Encodes values for the saved file: numbers, texts, messages, containers, and structs with the macro FIELDS. Structs
// can gain or lose fields, because these are found by name.
#pragma once

#include <charconv>
#include <map>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>

#include "base/names.h"

namespace sandbox {

// Encoded data consists of pieces, each preceded by its length.
void AppendPiece(std::string& bytes, std::string_view piece);
// Removes the first piece and its length from `bytes`. Returns the piece, or throws if it is incomplete.
std::string_view TakePiece(std::string_view& bytes);

template <class Value>
std::string Encode(const Value& value) {
    std::string bytes;
    if constexpr (std::is_enum_v<Value> || std::is_same_v<Value, bool>) {
        bytes = Encode(static_cast<int>(value));
    } else if constexpr (std::is_arithmetic_v<Value>) {
        char digits[32];
        bytes.assign(digits, std::to_chars(digits, std::end(digits), value).ptr);
    } else if constexpr (std::is_same_v<Value, std::string>) {
        bytes = value;
    } else if constexpr (requires { value.SerializeAsString(); }) {
        bytes = value.SerializeAsString();
    } else if constexpr (HasFields<Value>) {
        ForEachField(value, [&](const std::string& name, const auto& field) {
            AppendPiece(bytes, name);
            AppendPiece(bytes, Encode(field));
        });
    } else if constexpr (requires { typename Value::mapped_type; }) {
        for (const auto& [key, element] : value) {
            AppendPiece(bytes, Encode(key));
            AppendPiece(bytes, Encode(element));
        }
    } else {
        for (const auto& element : value) AppendPiece(bytes, Encode(element));
    }
    return bytes;
}

// Throws if the bytes are invalid.
template <class Value>
Value Decode(std::string_view bytes) {
    Value value{};
    if constexpr (std::is_enum_v<Value> || std::is_same_v<Value, bool>) {
        value = static_cast<Value>(Decode<int>(bytes));
    } else if constexpr (std::is_arithmetic_v<Value>) {
        const auto [end, error] = std::from_chars(bytes.begin(), bytes.end(), value);
        if (error != std::errc() || end != bytes.end()) throw std::runtime_error("not a number");
    } else if constexpr (std::is_same_v<Value, std::string>) {
        value = bytes;
    } else if constexpr (requires { value.SerializeAsString(); }) {
        if (!value.ParseFromArray(bytes.data(), static_cast<int>(bytes.size())))
            throw std::runtime_error("not a " + value.GetTypeName());
    } else if constexpr (HasFields<Value>) {
        const auto fields = Decode<std::map<std::string, std::string>>(bytes);
        ForEachField(value, [&]<class Field>(const std::string& name, Field& field) {
            if (const auto found = fields.find(name); found != fields.end()) field = Decode<Field>(found->second);
        });
    } else if constexpr (requires { typename Value::mapped_type; }) {
        while (!bytes.empty()) {
            auto& element = value[Decode<typename Value::key_type>(TakePiece(bytes))];
            element = Decode<typename Value::mapped_type>(TakePiece(bytes));
        }
    } else {
        while (!bytes.empty()) value.insert(value.end(), Decode<typename Value::value_type>(TakePiece(bytes)));
    }
    return value;
}

}  // namespace sandbox
