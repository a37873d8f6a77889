// Where the texts of a battle stand: each as near as it can to the place that its layout gives it, on the screen,
// beside the ships' bars, the controls and all other texts. It keeps its place until a bar comes there and pushes it
// on.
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
    const ui::Component& mScreen;
    std::vector<Ref<ui::Object>> mPlaced;  // the oldest first: new texts make way for them
};
