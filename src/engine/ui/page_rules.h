// Rules that change an object when the UI component that contains it switches to another page.
#pragma once

#include <string>
#include <variant>
#include <vector>

#include "engine/math.h"

namespace ui {

class Controller;
class Object;

enum class PageProperty { Text, Icon, Color, Position, Size, Alpha, Grayed, ChildPage };

class PageRules {
public:
    using Value = std::variant<std::string, Color, Vector2, float, bool, int>;

    // Shows the object only on these pages. With several controllers, all conditions must hold.
    void AddShownOn(Controller& controller, std::vector<int> pages);
    // Gives the property this value while one of these pages is selected.
    void Add(Controller& controller, std::vector<int> pages, PageProperty property, Value value,
             Controller* child = nullptr);

    void Apply(Object& object, const Controller& changed);
    void Move(const Vector2& distance, const Vector2& grown);

private:
    struct PageSet {
        Controller* controller;
        std::vector<int> pages;
        bool HoldsNow() const;
    };
    struct Choice {
        PageSet where;
        Value value;
    };
    // A property whose value depends on the selected page.
    struct Ruled {
        PageProperty property;
        Controller* child;  // for ChildPage: the controller whose page is set
        Value elsewhere{};  // value on all pages that `choices` does not contain
        std::vector<Choice> choices{};
        int chosen = -1;  // index in `choices`; -1 for `elsewhere`
        Value& ValueOf(int choice) { return choice < 0 ? elsewhere : choices[choice].value; }
    };

    std::vector<PageSet> mShownOn;
    std::vector<Ruled> mRuled;
};

}  // namespace ui
