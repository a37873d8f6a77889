// Objects of the siege's map that look different on the player's side and on the opponent's side.
#pragma once

#include <memory>

#include "engine/render/renderer.h"

class FleetSiegeSceneSwitcher : public Component {
public:
    bool isOpponent = false;  // whether the opponent's side is displayed
    FIELDS(isOpponent)

    void Switch(bool toOpponent, bool init) {  // init: updates the objects even if the side is the same
        if (!init && toOpponent == isOpponent) return;
        isOpponent = toOpponent;
        OnSwitch(isOpponent);
    }
    virtual void OnSwitch(bool) {}
};

class FleetSiegeSceneSwitcher_Material : public FleetSiegeSceneSwitcher {
public:
    std::shared_ptr<Material> ally, opponent;
    FIELDS_AND_BASE(FleetSiegeSceneSwitcher, ally, opponent)

    void Awake() override { mRenderer = Owner().GetComponent<Renderer>(); }
    void OnSwitch(bool toOpponent) override {
        if (mRenderer) mRenderer->materials = {toOpponent ? opponent : ally};
    }

private:
    Ref<Renderer> mRenderer;
};
