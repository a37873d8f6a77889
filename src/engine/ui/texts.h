// Where the words of texts come from that packages name by a key, as "LOC_CONFIRM".
#pragma once

#include <map>
#include <string>

#include "base/event.h"
#include "base/singleton.h"

namespace ui {

class Object;

struct Texts : Singleton<Texts> {
    Callback<std::string(const std::string& key)> localize;  // without one, keys stay as they are
    Event<> onLanguageChanged;                               // raise it after a change of language or fonts

    // A tag of marked-up text whose content is a key, such as "loc" for [loc]LOC_CONFIRM[/loc].
    std::map<std::string, Callback<std::string(const std::string& content)>> tags;
};

// A text as packages write it: one that begins with LOC_ is a key.
std::string Localized(const std::string& text);
// Of a button, it is the title.
void SetAuthoredText(Object& object, const std::string& text);
std::string GetAuthoredText(const Object& object);

}  // namespace ui
