#include "base/json.h"

#include <nlohmann/json.hpp>
#include <stdexcept>

namespace {

bool IsNestedTooDeeply(std::string_view text) {
    int depth = 0;
    bool isInString = false;
    for (size_t i = 0; i < text.size(); ++i) {
        const char letter = text[i];
        if (letter == '"') isInString = !isInString;
        else if (isInString) i += letter == '\\';
        else if (letter == ']' || letter == '}') --depth;
        else if ((letter == '[' || letter == '{') && ++depth > kDeepestJson) return true;
    }
    return false;
}

}  // namespace

nlohmann::json ParseJson(std::string_view text) {
    if (IsNestedTooDeeply(text)) throw std::runtime_error("the JSON text is nested too deeply");
    return nlohmann::json::parse(text);
}

nlohmann::json TryParseJson(std::string_view text) {
    try {
        return ParseJson(text);
    } catch (const std::exception&) {
        return nullptr;
    }
}
