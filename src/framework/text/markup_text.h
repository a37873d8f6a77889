// Markup for colours, sizes and images in the UI's texts.
#pragma once

#include <string>

#include "engine/math.h"

namespace Utils {

// Escapes text from other players or a server, for display in a rich text.
std::string EscapeMarkup(const std::string& text);

std::string WrapColor(const std::string& text, const Color& color);  // ignores the colour's alpha
std::string WrapSize(const std::string& text, int size);
std::string GetImageText(const std::string& imagePath, int width, int height);
// The image is slightly larger than text of this font size.
std::string GetImageText(const std::string& imagePath, int fontSize = 0);

}  // namespace Utils
