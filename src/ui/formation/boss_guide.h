// The button to the pages on the web that tell how a boss is beaten.
#pragma once

#include <string>

#include "base/tracked.h"

namespace ui {
class Object;
}

// The callback gives the page with its query; the player's language is added. Where the operators have no such pages,
// there is no button.
void BindBossGuide(ui::Object& button, Callback<std::string()> page);
