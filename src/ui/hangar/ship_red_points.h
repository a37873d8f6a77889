// Red points on the buttons that lead to the player's ships.
#pragma once

#include "ui/red_point/red_point_base_controller.h"

// Shown if the collection has a new ship that the player has not viewed.
class ShipIndexRedPointController : public RedPointBaseController {
public:
    using RedPointBaseController::RedPointBaseController;

    bool GetVisible() override { return mHasNewShip; }
    void OnRegister() override;
    void OnRemove() override;

private:
    static bool HasNewShip();
    void SetHasNewShip(bool has);

    bool mHasNewShip = false;
};

// Shown if a ship has enough scrolls for a mastery.
class ShipMasteryRedPointController : public RedPointBaseController {
public:
    using RedPointBaseController::RedPointBaseController;

    bool GetVisible() override;
};

// Shown for new fragments, or if a ship can be built.
class FragmentPointController : public RedPointBaseController {
public:
    using RedPointBaseController::RedPointBaseController;

    bool GetVisible() override;
};

// The red dot for the fragments of one ship. Shown if some are new, or if the ship can be built.
class FragmentTabPointController : public RedPointBaseController {
public:
    FragmentTabPointController(ui::Object* redPoint, int fragmentItemId)
        : RedPointBaseController(redPoint), mFragmentItemId(fragmentItemId) {}

    bool GetVisible() override;

private:
    int mFragmentItemId;
};
