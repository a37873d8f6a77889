/*
 * Builds markup strings for rich texts. The wrapping functions insert their text unescaped, so
 * that tags can be nested; text from outside must go through EscapeMarkup first.
 */
#include "framework/text/markup_text.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

// Escapes "=" too: in a text such as "[{0}]", a name like "color=red" would otherwise create a tag.
std::string Utils::EscapeMarkup(const std::string& text) {
    std::string escaped;
    // Puts each special character in brackets: "a=b" becomes "a[=]b". Bytes of multi-byte UTF-8
    // characters never equal these three.
    for (const char letter : text)
        if (letter == '[' || letter == '<' || letter == '=') escaped += {'[', letter, ']'};
        else escaped += letter;
    return escaped;
}

std::string Utils::WrapColor(const std::string& text, const Color& color) {
    // Clamping keeps each channel at two hex digits: 0.5 gives 128, or "80".
    const auto byte = [](float share) { return static_cast<int>(std::lrint(std::clamp(share, 0.0f, 1.0f) * 255)); };
    return fmt::format("[color=#{:02X}{:02X}{:02X}]{}[/color]", byte(color.r), byte(color.g), byte(color.b), text);
}

std::string Utils::WrapSize(const std::string& text, int size) { return fmt::format("[size={}]{}[/size]", size, text); }

std::string Utils::GetImageText(const std::string& imagePath, int fontSize) {
    // Integer arithmetic rounds down: size 15 gives 19.
    const int size = fontSize == 0 ? 20 : fontSize * 13 / 10;
    return GetImageText(imagePath, size, size);
}

std::string Utils::GetImageText(const std::string& imagePath, int width, int height) {
    return fmt::format("<img src='{}' width='{}' height='{}'/>", imagePath, width, height);
}
