/*
 * Lets callers set and read an object's text without knowing whether it is a key or plain text, or
 * whether a "title" child shows it.
 */
#include "engine/ui/texts.h"

#include "engine/ui/component.h"
#include "engine/ui/text.h"

namespace ui {

namespace {

bool IsKey(const std::string& text) { return text.starts_with("LOC_"); }

// Returns the child "title", which shows the object's text, or the object itself if there is none.
template <class T>
T& Speaker(T& object) {
    // T is Object or const Object, so that the setter and the getter find their target by the same
    // rule.
    const auto* component = dynamic_cast<const Component*>(&object);
    Object* title = component ? component->GetChild("title") : nullptr;
    return title ? *title : object;
}

}  // namespace

std::string Localized(const std::string& text) {
    const auto& localize = Texts::Instance().localize;
    // Without a translator the key itself is returned.
    return IsKey(text) && localize ? localize(text) : text;
}

void SetAuthoredText(Object& object, const std::string& text) {
    Object& speaker = Speaker(object);
    auto* field = dynamic_cast<Text*>(&speaker);
    // Only a Text can hold a key; other objects receive the string unchanged.
    if (field && IsKey(text)) field->SetTextKey(text);
    else speaker.SetText(text);
}

std::string GetAuthoredText(const Object& object) {
    const Object& speaker = Speaker(object);
    const auto* field = dynamic_cast<const Text*>(&speaker);
    // Prefers the key to its translation, so that the result can be passed to SetAuthoredText
    // again.
    return field && !field->TextKey().empty() ? field->TextKey() : speaker.GetText();
}

}  // namespace ui
