// Connects a button to the web pages that explain how to defeat a boss.
#pragma once

#include <string>

#include "base/tracked.h"

namespace ui {
class Object;
}

// `page` returns the end of the guide's URL, without the language.
void BindBossGuide(ui::Object& button, Callback<std::string()> page);
