// Connects a button to the web pages that explain how to defeat a boss.
#pragma once

#include <string>

#include "base/tracked.h"

namespace ui {
class Object;
}

// The callback returns the page with its query; the language is appended. Hides the button if the operators have no
// such pages.
void BindBossGuide(ui::Object& button, Callback<std::string()> page);
