/*
 * Every read goes through TextOf, which turns numbers and booleans into text, so 7 and "7" parse
 * alike.
 */
#include "framework/web/json_fields.h"

#include <strings.h>

#include <cstdlib>
#include <nlohmann/json.hpp>

std::string TextOf(const nlohmann::json& object, const char* name) {
    const auto found = object.is_object() ? object.find(name) : object.end();
    if (!object.is_object() || found == object.end() || found->is_null()) return {};
    return found->is_string() ? found->get<std::string>() : found->dump();
}

int64_t NumberOf(const nlohmann::json& object, const char* name) {
    return std::strtoll(TextOf(object, name).c_str(), nullptr, 10);
}

bool FlagOf(const nlohmann::json& object, const char* name) {
    const std::string text = TextOf(object, name);
    // A JSON true arrives here as the text true, while 1 and "1" count through NumberOf.
    return strcasecmp(text.c_str(), "true") == 0 || NumberOf(object, name) != 0;
}
