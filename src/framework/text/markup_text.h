// Marks in texts that the UI shows as colours, sizes and pictures.
#pragma once

#include <string>

#include "engine/math.h"

namespace Utils {

// What another player or a server has written, to stand in a rich text letter for letter. Plain texts need none of it.
std::string EscapeMarkup(const std::string& text);

std::string WrapColor(const std::string& text, const Color& color);  // without its alpha
std::string WrapSize(const std::string& text, int size);
std::string GetImageText(const std::string& imagePath, int width, int height);
std::string GetImageText(const std::string& imagePath,
                         int fontSize = 0);  // stands out a little from a text of this size

}  // namespace Utils
