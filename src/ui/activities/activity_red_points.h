// When an activity's button in the lobby has a dot.
#pragma once

#include "ui/red_point/red_point_base_controller.h"

// One of a new player's seven gifts waits.
class Day7RewardRedPointController : public RedPointBaseController {
public:
    using RedPointBaseController::RedPointBaseController;

    bool GetVisible() override;
    void OnRegister() override;
    void OnRemove() override;
};

// He has the points for a reward of the nation month.
class NationMonthRedPointController : public RedPointBaseController {
public:
    using RedPointBaseController::RedPointBaseController;

    bool GetVisible() override;
    void OnRegister() override;
    void OnRemove() override;
};
