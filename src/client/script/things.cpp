#include "client/script/things.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

#include "base/text.h"
#include "client/script/command.h"
#include "client/script/waiting.h"
#include "engine/ui/button.h"
#include "engine/ui/controller.h"
#include "engine/ui/list.h"
#include "engine/ui/markup.h"
#include "engine/ui/packages.h"
#include "engine/ui/rich_text.h"
#include "engine/ui/scroll_pane.h"
#include "engine/ui/stage.h"
#include "engine/ui/texts.h"
#include "ui/framework/ui_layers.h"

namespace {

bool FitsPattern(std::string_view pattern, std::string_view text) {
    const size_t star = pattern.find('*');
    if (star == pattern.npos) return pattern == text;
    if (!text.starts_with(pattern.substr(0, star))) return false;
    for (size_t rest = star; rest <= text.size(); ++rest)
        if (FitsPattern(pattern.substr(star + 1), text.substr(rest))) return true;
    return false;
}

std::string LayoutName(const ui::Object& object) {
    const ui::PackageItem* item = object.Url().empty() ? nullptr : ui::Packages::Instance().Find(object.Url());
    return item && item->kind == ui::PackageItem::Component ? item->name : "";
}

bool IsDrawn(const ui::Object& object) { return object.IsShownInParent() && object.Alpha() > 0; }

// Returns the visible children of an object, the frontmost first; for a list, the first row first.
std::vector<ui::Object*> DrawnChildren(const ui::Object& object) {
    const auto* component = dynamic_cast<const ui::Component*>(&object);
    if (!component) return {};
    std::vector<ui::Object*> children = component->Children();
    std::erase_if(children, [](const ui::Object* child) { return !IsDrawn(*child); });
    if (!dynamic_cast<const ui::List*>(component)) std::ranges::reverse(children);
    return children;
}

std::vector<ui::Object*> DrawnWindows() {
    std::vector<ui::Object*> windows;
    for (const ui::Object* layer : DrawnChildren(ui::Stage::Instance().Root()))
        for (ui::Object* window : DrawnChildren(*layer)) windows.push_back(window);
    return windows;
}

bool IsOrHolds(const ui::Object& outer, const ui::Object* object) {
    while (object && object != &outer) object = object->Parent();
    return object != nullptr;
}

Rect PartInView(const ui::Object& object) {
    Rect part = object.LocalToStage(object.Bounds());
    for (const ui::Component* outer = object.Parent(); outer; outer = outer->Parent())
        if (outer->IsClipping() || outer->GetScrollPane() || !outer->Parent())
            part = part.Intersection(outer->LocalToStage(outer->Bounds()));
    return part;
}

void ScrollTo(const ui::Object& object) {
    const Ref<const ui::Object> kept = &object;
    for (ui::Component* outer = object.Parent(); outer && kept; outer = outer->Parent())
        if (ui::ScrollPane* pane = outer->GetScrollPane()) {
            Rect place = object.TransformRect(object.Bounds(), *outer);
            place.x += pane->Position().x;
            place.y += pane->Position().y;
            pane->ScrollToView(place);
        }
}

// Returns whether a window covers the object's centre. Ignores the transparent masks of the tutorial.
bool IsCovered(const ui::Object& object) {
    const Vector2 middle = PartInView(object).Center();
    const auto layer = [](UILayerOrder order) { return UILayerManager::Instance().GetLayer(order); };
    for (ui::Object* window : DrawnWindows()) {
        if (IsOrHolds(*window, &object) || IsOrHolds(object, window)) return false;
        if (window->Parent() == layer(UILayerOrder::TUTORIAL) || window->Parent() == layer(UILayerOrder::TUTORIAL_MASK))
            continue;
        if (window->HitTest(middle)) return true;
    }
    return false;
}

// Returns whether the object is a locked tab. Touches on it go to its parent, which shows why it is locked.
bool IsLocked(const ui::Object& object) {
    const auto* component = dynamic_cast<const ui::Component*>(&object);
    const ui::Controller* lock = component ? component->GetController("lock") : nullptr;
    return lock && lock->SelectedIndex() != 0 && !object.Touchable();
}

// Texts and images receive no touches: returns their button or row, or else their parent.
const ui::Object& TouchedThrough(const ui::Object& object) {
    if (IsLocked(object)) return *object.Parent();
    if (dynamic_cast<const ui::Button*>(&object)) return object;
    for (const ui::Object* outer = &object; outer->Parent(); outer = outer->Parent())
        if (dynamic_cast<const ui::Button*>(outer) || dynamic_cast<const ui::List*>(outer->Parent())) return *outer;
    return dynamic_cast<const ui::Text*>(&object) && object.Parent() ? *object.Parent() : object;
}

void CollectWords(const ui::Object& object, std::vector<std::string>& words) {
    if (const auto* list = dynamic_cast<const ui::List*>(&object))
        words.push_back(fmt::format("{} ({} rows)", list->Name(), list->ItemCount()));
    else if (dynamic_cast<const ui::Button*>(&object) && !object.Name().empty())
        words.push_back(object.Name() + (object.Touchable() ? "" : " (off)"));
    else if (dynamic_cast<const ui::Text*>(&object) && !object.GetText().empty())
        words.push_back(fmt::format("{}{}\"{}\"", object.Name(), object.Name().empty() ? "" : "=", ShownText(object)));
    if (const auto* component = dynamic_cast<const ui::Component*>(&object))
        for (const ui::Object* child : component->Children())
            if (IsDrawn(*child)) CollectWords(*child, words);
}

bool MayAnswer(const ui::Object& object) {
    return object.onClick.HasListeners() || object.onTouchBegin.HasListeners() ||
           dynamic_cast<const ui::Button*>(&object) || dynamic_cast<const ui::Input*>(&object) ||
           dynamic_cast<const ui::List*>(object.Parent());
}

void CollectTouchable(ui::Object& object, std::vector<ui::Object*>& found) {
    if (MayAnswer(object) && TouchPoint(object)) found.push_back(&object);
    for (ui::Object* child : DrawnChildren(object)) CollectTouchable(*child, found);
}

}  // namespace

TextPattern::TextPattern(const std::string& word) : mPattern(Unquoted(word)) {
    if (!word.starts_with("LOC_")) return;
    mPattern = ui::WithoutMarkup(ui::Localized(word));
    for (size_t open = 0, close = 0; (open = mPattern.find('{')) < (close = mPattern.find('}')) && close != word.npos;)
        mPattern.replace(open, close - open + 1, "*");
}

bool TextPattern::Fits(const std::string& text) const { return FitsPattern(mPattern, text); }

// Follows a path from object to object. If an object matches its step, but the later steps fail, tries the next one.
struct Thing::Search {
    const std::vector<Step>& steps;
    const std::function<bool(ui::Object&)>& isRight;
    bool mayScroll;

    ui::Object* From(ui::Object& object, size_t next) const {
        if (next == steps.size()) {
            if (mayScroll) ScrollTo(object);
            return isRight(object) ? &object : nullptr;
        }
        const Step& step = steps[next];
        auto* list = dynamic_cast<ui::List*>(&object);
        if (step.row && list) return FromRow(*list, *step.row, next);
        if (step.row) return FromNumbered(object, next);
        if (list) return InRows(*list, next);
        if (step.text && Fits(object, step)) return From(object, next + 1);
        for (ui::Object* child : DrawnChildren(object))
            if (ui::Object* found = AtOrBelow(*child, next)) return found;
        return nullptr;
    }

    ui::Object* AtOrBelow(ui::Object& object, size_t next) const {
        if (Fits(object, steps[next]))
            if (ui::Object* found = From(object, next + 1)) return found;
        for (ui::Object* child : DrawnChildren(object))
            if (ui::Object* found = AtOrBelow(*child, next)) return found;
        return nullptr;
    }

    ui::Object* Row(ui::List& list, int index) const {
        if (index < 0 || index >= list.ItemCount()) return nullptr;
        if (mayScroll) list.ScrollToItem(index);
        ui::Object* row = list.ItemAt(index);
        return row && IsDrawn(*row) ? row : nullptr;
    }

    ui::Object* FromRow(ui::List& list, int number, size_t next) const {
        ui::Object* row = Row(list, number < 0 ? list.ItemCount() + number : number - 1);
        return row ? From(*row, next + 1) : nullptr;
    }

    ui::Object* FromNumbered(ui::Object& object, size_t next) const {
        for (ui::Object* child : DrawnChildren(object))
            if (child->Name() == steps[next].name) return From(*child, next + 1);
        return nullptr;
    }

    // In a list, a text followed by further steps means the row that contains it.
    ui::Object* InRows(ui::List& list, size_t next) const {
        const bool meansRow = steps[next].text && next + 1 < steps.size();
        const Vector2 before = list.Scrolled();
        for (int index = 0; index < list.ItemCount(); ++index) {
            ui::Object* row = Row(list, index);
            if (!row || (meansRow && !Holds(*row, steps[next]))) continue;
            if (ui::Object* found = meansRow ? From(*row, next + 1) : AtOrBelow(*row, next)) return found;
        }
        if (mayScroll && list.GetScrollPane()) list.GetScrollPane()->SetPosition(before);
        return nullptr;
    }

    static bool Fits(const ui::Object& object, const Step& step) {
        if (step.text) return dynamic_cast<const ui::Text*>(&object) && step.text->Fits(ShownText(object));
        return object.Name() == step.name || LayoutName(object) == step.name;
    }

    static bool Holds(const ui::Object& object, const Step& step) {
        return Fits(object, step) ||
               std::ranges::any_of(DrawnChildren(object), [&](const ui::Object* child) { return Holds(*child, step); });
    }
};

Thing::Thing(const std::string& path) : mPath(path) {
    for (const std::string& word : SplitOutsideQuotes(path, '/')) {
        Step& step = mSteps.emplace_back();
        if (word.starts_with('"') || word.starts_with("LOC_")) step.text.emplace(word);
        else step.row = ToInt(step.name = word);
    }
}

ui::Object* Thing::Find(const std::function<bool(ui::Object&)>& isRight) const {
    for (const bool mayScroll : {false, true})
        if (ui::Object* found = Search{mSteps, isRight, mayScroll}.From(ui::Stage::Instance().Root(), 0)) return found;
    return nullptr;
}

ui::Object* Thing::Shown() const {
    return Find([](ui::Object&) { return true; });
}

ui::Object* Thing::Seen() const {
    return Find([](ui::Object& object) {
        const bool hasNoSize = object.Bounds().IsEmpty();  // for example an empty text
        return hasNoSize || (!PartInView(object).IsEmpty() && !IsCovered(object));
    });
}

ui::Object* Thing::Touchable() const {
    return Find([](ui::Object& object) { return TouchPoint(object).has_value(); });
}

ui::Object& Thing::WaitUntilSeen() const {
    ui::Object* found = nullptr;
    if (ComesAbout([&] { return (found = Seen()) != nullptr; })) return *found;
    throw std::runtime_error(mPath + (Shown() ? " is covered, or off the screen" : " is not there"));
}

ui::Object& Thing::WaitUntilTouchable() const {
    ui::Object* found = nullptr;
    if (ComesAbout([&] { return (found = Touchable()) != nullptr; })) return *found;
    throw std::runtime_error(mPath + (Shown() ? " is there, but no finger reaches it" : " is not there"));
}

std::optional<Vector2> TouchPoint(ui::Object& object) {
    const Rect part = PartInView(object);
    if (part.IsEmpty()) return std::nullopt;
    const ui::Object& touched = TouchedThrough(object);
    for (const float down : {0.5f, 0.15f, 0.85f})
        for (const float across : {0.5f, 0.15f, 0.85f}) {
            const Vector2 point(part.x + part.width * across, part.y + part.height * down);
            if (IsOrHolds(touched, ui::Stage::Instance().Root().HitTest(point))) return point;
        }
    return std::nullopt;
}

std::vector<ui::Object*> TouchableThings() {
    std::vector<ui::Object*> found;
    for (ui::Object* window : DrawnWindows()) CollectTouchable(*window, found);
    return found;
}

std::string NameOnScreen(const ui::Object& object) {
    std::string name = object.Name().empty() ? LayoutName(object) : object.Name();
    for (const ui::Object* outer = object.Parent(); outer && outer->Parent() && outer->Parent()->Parent();
         outer = outer->Parent()) {
        const std::string part = outer->Parent()->Parent()->Parent() ? outer->Name() : LayoutName(*outer);
        if (!part.empty()) name = part + "/" + name;
    }
    return name;
}

std::string ShownText(const ui::Object& object) {
    if (const auto* component = dynamic_cast<const ui::Component*>(&object))
        if (const ui::Object* title = component->GetChild("title")) return ShownText(*title);
    return dynamic_cast<const ui::RichText*>(&object) ? ui::WithoutMarkup(object.GetText()) : object.GetText();
}

std::string DescribeScreen() {
    std::string lines;
    for (const ui::Object* window : DrawnWindows()) {
        std::vector<std::string> words;
        CollectWords(*window, words);
        const std::string name = LayoutName(*window);
        if (!name.empty() || !words.empty()) lines += fmt::format("    {}: {}\n", name, fmt::join(words, ", "));
    }
    if (!ui::Stage::Instance().Root().Touchable()) lines += "    All touches are locked.\n";
    return lines.empty() ? "    no window\n" : lines;
}
