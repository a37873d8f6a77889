// Objects on the screen, with their names in scripts: Button_Claim, "Claim all", Mail_Main/List/3/Button_Claim.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/math.h"

namespace ui {
class Object;
}

// A text pattern of scripts: * matches anything, and a text key (LOC_…) stands for its text.
class TextPattern {
public:
    explicit TextPattern(const std::string& word);
    bool Fits(const std::string& text) const;
    const std::string& Written() const { return mPattern; }

private:
    std::string mPattern;
};

class Thing {
public:
    explicit Thing(const std::string& path);

    // Shown, Seen and Touchable return the frontmost object of the path, or null. If necessary, they scroll lists to
    // it.
    ui::Object* Shown() const;  // may be covered by a window
    ui::Object* Seen() const;   // not covered by a window
    ui::Object* Touchable() const;

    // WaitUntilSeen and WaitUntilTouchable throw if no such object appears.
    ui::Object& WaitUntilSeen() const;
    ui::Object& WaitUntilTouchable() const;

private:
    struct Step {
        std::string name;
        std::optional<TextPattern> text;
        std::optional<int> row;
    };
    struct Search;

    ui::Object* Find(const std::function<bool(ui::Object&)>& isRight) const;

    std::string mPath;
    std::vector<Step> mSteps;
};

std::optional<Vector2> TouchPoint(ui::Object& object);  // on the stage: the centre, or another uncovered point
std::vector<ui::Object*> TouchableThings();
std::string NameOnScreen(const ui::Object& object);  // path of names, starting with the window
std::string ShownText(const ui::Object& object);     // without markup; for a component, its title
std::string DescribeScreen();
