// Formats values as single lines for the log. Messages don't contain field names, so the numbers of the .proto files
// are used: <DelMailReqMsg>{1:5, 2:"abc", }. Never log messages that contain tokens.
#pragma once

#include <fmt/format.h>

#include <string>
#include <string_view>
#include <type_traits>

#include "base/class_name.h"
#include "base/names.h"

namespace google::protobuf {
class MessageLite;
}

namespace Dumper {

std::string DumpAsString(const google::protobuf::MessageLite& message, const std::string& hint = "");

template <class T>
std::string Dump(const T& value) {
    if constexpr (std::is_pointer_v<T>) {
        return value ? Dump(*value) : "null,";
    } else if constexpr (std::is_convertible_v<const T&, const google::protobuf::MessageLite&>) {
        return DumpAsString(value);
    } else if constexpr (std::is_convertible_v<const T&, std::string_view>) {
        return fmt::format("\"{}\", ", std::string_view(value));
    } else if constexpr (requires { NamesOf(value); }) {
        return EnumName(value) + ", ";
    } else if constexpr (std::is_arithmetic_v<T>) {
        return fmt::format("{}, ", value);
    } else if constexpr (HasFields<T>) {
        std::string text = "<" + ClassName<T>() + ">{";
        ForEachField(value, [&](const std::string& name, const auto& field) { text += name + ":" + Dump(field); });
        return text + "}";
    } else {
        std::string text = "[";
        for (const auto& element : value) text += Dump(element);
        return text + "]";
    }
}

}  // namespace Dumper
