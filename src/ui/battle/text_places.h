// Where the texts of a battle stand: each as near as it can to the place that its layout gives it, on the screen,
// beside the ships' bars, the controls and all other texts. It keeps its place until a bar comes there and pushes it
// on, or the camera flies.
#pragma once

#include <vector>

#include "engine/ui/component.h"

class BattleTextPlaces {
public:
    struct Text {
        ui::Object* text;
        Rect bar;  // of the ship that it tells of, if it has one
    };

    explicit BattleTextPlaces(const ui::Component& screen) : mScreen(screen) {}

    // In each frame, with all texts, bars and controls that are shown, in the units of the screen.
    void Update(std::vector<Text> texts, const std::vector<Rect>& bars, const std::vector<Rect>& controls);

private:
    struct Placed {
        Ref<ui::Object> text;
        Vector2 own;  // the place that its layout gives it
    };

    const ui::Component& mScreen;
    std::vector<Placed> mPlaced;  // the oldest first: new texts make way for them
};
