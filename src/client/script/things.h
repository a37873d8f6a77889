// What is on the screen, as scripts name it: Button_Claim, "Claim all", Mail_Main/List/3/Button_Claim.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/math.h"

namespace ui {
class Object;
}

// A text as scripts write it: * stands for anything, and a key of the common texts for its words.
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

    // The frontmost object of the path, or null. Lists are scrolled to it if need be.
    ui::Object* Shown() const;      // though a window may cover it
    ui::Object* Seen() const;       // and none does
    ui::Object* Touchable() const;  // a finger would reach it

    // The same, once there is one; they throw when none comes.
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

std::optional<Vector2> TouchPoint(ui::Object& object);  // on the stage: its middle, or where it is not covered
std::vector<ui::Object*> TouchableThings();             // all that a finger reaches and that may answer it
std::string NameOnScreen(const ui::Object& object);     // of its window, and the names down to it
std::string ShownText(const ui::Object& object);        // without markup; of a component, that of its title
std::string DescribeScreen();                           // the windows from the front, with their buttons and texts
