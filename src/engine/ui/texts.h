// Translates the texts that packages name by a key, such as "LOC_CONFIRM".
#pragma once

#include <map>
#include <string>

#include "base/event.h"
#include "base/singleton.h"

namespace ui {

class Object;

struct Texts : Singleton<Texts> {
    Callback<std::string(const std::string& key)> localize;  // if not set, keys stay as they are
    Event<> onLanguageChanged;                               // raise it after changing language or fonts

    // By markup tag, such as "loc": returns the text to show for [loc]LOC_CONFIRM[/loc].
    std::map<std::string, Callback<std::string(const std::string& content)>> tags;
};

// Translates the text if it is a key, which begins with LOC_.
std::string Localized(const std::string& text);
void SetAuthoredText(Object& object, const std::string& text);
std::string GetAuthoredText(const Object& object);

}  // namespace ui
