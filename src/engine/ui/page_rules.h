// Changes of an object that depend on the selected pages of its component.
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
    // Sets the property on these pages. On all others, it keeps its previous value.
    void Add(Controller& controller, std::vector<int> pages, PageProperty property, Value value,
             Controller* child = nullptr);

    void Apply(Object& object, const Controller& changed);
    // Adds the object's movement and growth to the positions and sizes stored for other pages.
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
    // A property whose value depends on the selected page. If code changes it, that page keeps the new value.
    struct Ruled {
        PageProperty property;
        Controller* child;  // controller whose page is set; only for ChildPage
        Value elsewhere{};
        std::vector<Choice> choices{};
        int chosen = -1;  // index of the current value in `choices`; -1: `elsewhere`
        Value& ValueOf(int choice) { return choice < 0 ? elsewhere : choices[choice].value; }
    };

    std::vector<PageSet> mShownOn;
    std::vector<Ruled> mRuled;
};

}  // namespace ui
