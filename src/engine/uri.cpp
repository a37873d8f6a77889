/*
 * Recognizes absolute URIs by their form and percent-encodes text for use inside one.
 */
#include "engine/uri.h"

#include <curl/curl.h>

#include <algorithm>
#include <cctype>

bool IsAbsoluteUri(std::string_view text) {
    const size_t colon = text.find(':');
    // An empty text has no colon, so it returns before text[0] is read. A bare scheme such as
    // "http:" is rejected.
    if (colon == text.npos || colon + 1 == text.size() || !std::isalpha(static_cast<unsigned char>(text[0])))
        return false;
    const auto fitsScheme = [](unsigned char c) { return std::isalnum(c) || c == '+' || c == '-' || c == '.'; };
    return std::ranges::all_of(text.substr(0, colon), fitsScheme) &&
           std::ranges::none_of(text, [](unsigned char c) { return c <= ' '; }) &&
           text.find_first_of("\"<>\\^`{|}") == text.npos;
}

std::string EscapeForUri(std::string_view text) {
    // For a length of 0, curl would measure the string itself, and a view need not end with a null
    // character.
    if (text.empty()) return "";
    char* escaped = curl_easy_escape(nullptr, text.data(), static_cast<int>(text.size()));
    const std::string result = escaped;
    curl_free(escaped);
    return result;
}
