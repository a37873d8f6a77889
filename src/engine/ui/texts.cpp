#include "engine/ui/texts.h"

#include "engine/ui/component.h"
#include "engine/ui/text.h"

namespace ui {

namespace {

// The object itself, or the title that speaks for it.
template <class T>
T& Speaker(T& object) {
    const auto* component = dynamic_cast<const Component*>(&object);
    Object* title = component ? component->GetChild("title") : nullptr;
    return title ? *title : object;
}

}  // namespace

void SetAuthoredText(Object& object, const std::string& text) {
    Object& speaker = Speaker(object);
    auto* field = dynamic_cast<Text*>(&speaker);
    if (field && text.starts_with("LOC_")) field->SetTextKey(text);
    else speaker.SetText(text);
}

std::string GetAuthoredText(const Object& object) {
    const Object& speaker = Speaker(object);
    const auto* field = dynamic_cast<const Text*>(&speaker);
    return field && !field->TextKey().empty() ? field->TextKey() : speaker.GetText();
}

}  // namespace ui
