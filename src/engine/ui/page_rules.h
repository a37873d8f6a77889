// What an object looks like on the pages of its component's controllers.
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

    // Shown only on these pages. With several controllers, all have to agree.
    void AddShownOn(Controller& controller, std::vector<int> pages);
    // The object has this value there, and elsewhere the one that it had before.
    void Add(Controller& controller, std::vector<int> pages, PageProperty property, Value value,
             Controller* child = nullptr);

    void Apply(Object& object, const Controller& changed);
    // The whole layout has moved: what is kept for other pages moves too.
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
    // Code may set the property as well: the value then belongs to the page it was set on.
    struct Ruled {
        PageProperty property;
        Controller* child;  // of ChildPage
        Value elsewhere{};
        std::vector<Choice> choices{};
        int chosen = -1;  // -1: elsewhere
        Value& ValueOf(int choice) { return choice < 0 ? elsewhere : choices[choice].value; }
    };

    std::vector<PageSet> mShownOn;
    std::vector<Ruled> mRuled;
};

}  // namespace ui
