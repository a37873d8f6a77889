// Positions the texts of a battle without covering the ships' bars, the controls or other texts. A text stays in place
// until a bar pushes it away or the camera moves quickly.
#pragma once

#include <vector>

#include "engine/ui/component.h"

class BattleTextPlaces {
public:
    struct Text {
        ui::Object* text;
        Rect bar;  // empty if the ship has no bar
    };

    explicit BattleTextPlaces(const ui::Component& screen) : mScreen(screen) {}

    // Call every frame with all visible texts, bars and controls, in `screen`'s coordinates.
    void Update(std::vector<Text> texts, const std::vector<Rect>& bars, const std::vector<Rect>& controls);

private:
    struct Placed {
        Ref<ui::Object> text;
        Vector2 own;  // the text's position before it was moved away from other elements
    };

    const ui::Component& mScreen;
    std::vector<Placed> mPlaced;  // oldest first, so that newer texts move out of the way
};
