// Connects a button to the web pages that explain how to defeat a boss.
#pragma once

#include <string>

#include "base/tracked.h"

namespace ui {
class Object;
}

// The callback returns the end of the page's URL, to which the language is appended. The button is hidden if the server
// has not sent the first part of the URL.
void BindBossGuide(ui::Object& button, Callback<std::string()> page);
