// Marked-up text: [color=#ff8800]…[/color] (or a colour of the theme), [size=30]…[/size], [b]…[/b], [u]…[/u],
// [url=data]…[/url] (data: for the click's listeners) and <img src='ui://Common/mail' width='30' height='30'/>.
// [[], [<] and [=] escape the character in their middle: see Utils::EscapeMarkup.
#pragma once

#include "engine/text/text_layout.h"

namespace ui {

// Unknown tags stay as text. The texts returned by Texts::tags can contain tags too.
std::vector<TextRun> ReadMarkup(const std::string& text, const TextStyle& style);
std::string WithoutMarkup(const std::string& text);

}  // namespace ui
