/*
 * Switches an object's properties when a controller selects another page. AddShownOn and Add
 * collect the rules. Apply finds the choice that now holds for each ruled property and, if it
 * differs from the last one, stores the object's present value in the slot it leaves and writes
 * the value of the slot it enters. The value in force therefore lives in the object, and its slot
 * is stale until the next switch. Controllers are held by plain pointers and must outlive the
 * rules.
 */
#include "engine/ui/page_rules.h"

#include <algorithm>

#include "engine/ui/controller.h"
#include "engine/ui/object.h"
#include "engine/ui/texts.h"

namespace ui {

namespace {

PageRules::Value Get(const Object& object, PageProperty property, const Controller* child) {
    switch (property) {
        case PageProperty::Text: return GetAuthoredText(object);
        case PageProperty::Icon: return object.GetIcon();
        case PageProperty::Color: return object.GetColor();
        case PageProperty::Position: return object.Position();
        case PageProperty::Size: return object.Size();
        case PageProperty::Alpha: return object.Alpha();
        case PageProperty::Grayed: return object.Grayed();
        case PageProperty::ChildPage: return child->SelectedIndex();
    }
    return {};
}

// std::get throws if the value holds another type, so a rule's value must match its property, such
// as float for Alpha. ChildPage also needs a child that is not null.
void Set(Object& object, PageProperty property, Controller* child, const PageRules::Value& value) {
    switch (property) {
        case PageProperty::Text: return SetAuthoredText(object, std::get<std::string>(value));
        case PageProperty::Icon: return object.SetIcon(std::get<std::string>(value));
        case PageProperty::Color: return object.SetColor(std::get<Color>(value));
        case PageProperty::Position: return object.SetPosition(std::get<Vector2>(value));
        case PageProperty::Size: return object.SetSize(std::get<Vector2>(value));
        case PageProperty::Alpha: return object.SetAlpha(std::get<float>(value));
        case PageProperty::Grayed: return object.SetGrayed(std::get<bool>(value));
        case PageProperty::ChildPage: return child->SetSelectedIndex(std::get<int>(value));
    }
}

}  // namespace

bool PageRules::PageSet::HoldsNow() const { return std::ranges::count(pages, controller->SelectedIndex()) > 0; }

void PageRules::AddShownOn(Controller& controller, std::vector<int> pages) {
    mShownOn.push_back({&controller, std::move(pages)});
}

void PageRules::Add(Controller& controller, std::vector<int> pages, PageProperty property, Value value,
                    Controller* child) {
    // Rules for the same property and child share one entry; two entries would save and overwrite
    // the same property independently.
    auto ruled =
        std::ranges::find_if(mRuled, [&](const Ruled& r) { return r.property == property && r.child == child; });
    if (ruled == mRuled.end()) ruled = mRuled.insert(ruled, {property, child});
    ruled->choices.push_back({{&controller, std::move(pages)}, std::move(value)});
}

void PageRules::Apply(Object& object, const Controller& changed) {
    if (std::ranges::any_of(mShownOn, [&](const PageSet& set) { return set.controller == &changed; }))
        object.SetShownByPages(std::ranges::all_of(mShownOn, &PageSet::HoldsNow));

    for (Ruled& ruled : mRuled) {
        // The last choice that holds wins. With pages {0, 1} in choice 0 and {1} in choice 1, page
        // 1 gives 1, while page 2 leaves -1, which stands for `elsewhere`.
        int chosen = -1;
        for (size_t i = 0; i < ruled.choices.size(); ++i)
            if (ruled.choices[i].where.HoldsNow()) chosen = static_cast<int>(i);
        if (chosen == ruled.chosen) continue;
        // Must come before Set, which overwrites the value. Whatever other code gave the property
        // on the old page is thus back when that page returns.
        ruled.ValueOf(ruled.chosen) = Get(object, ruled.property, ruled.child);
        ruled.chosen = chosen;
        Set(object, ruled.property, ruled.child, ruled.ValueOf(chosen));
    }
}

void PageRules::Move(const Vector2& distance, const Vector2& grown) {
    for (Ruled& ruled : mRuled) {
        if (ruled.property != PageProperty::Position && ruled.property != PageProperty::Size) continue;
        const Vector2& change = ruled.property == PageProperty::Position ? distance : grown;
        // Starts at -1 to include `elsewhere`. The chosen slot is skipped because the next switch
        // overwrites it with the object's own value.
        for (int i = -1; i < static_cast<int>(ruled.choices.size()); ++i)
            if (i != ruled.chosen)
                if (auto* value = std::get_if<Vector2>(&ruled.ValueOf(i))) *value += change;
    }
}

}  // namespace ui
