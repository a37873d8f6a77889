// When the buttons that lead to the player's ships have a dot.
#pragma once

#include "ui/red_point/red_point_base_controller.h"

// The collection has a kind that he has not looked at.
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

// A ship has scrolls for a mastery. Its screen refreshes it.
class ShipMasteryRedPointController : public RedPointBaseController {
public:
    using RedPointBaseController::RedPointBaseController;

    bool GetVisible() override;
};

// A ship can be built from its fragments, or new ones have come. Its screen refreshes it.
class FragmentPointController : public RedPointBaseController {
public:
    using RedPointBaseController::RedPointBaseController;

    bool GetVisible() override;
};

// The same for one kind of fragment.
class FragmentTabPointController : public RedPointBaseController {
public:
    FragmentTabPointController(ui::Object* redPoint, int fragmentItemId)
        : RedPointBaseController(redPoint), mFragmentItemId(fragmentItemId) {}

    bool GetVisible() override;

private:
    int mFragmentItemId;
};
