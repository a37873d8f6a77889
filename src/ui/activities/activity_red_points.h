#pragma once

#include "ui/red_point/red_point_base_controller.h"

// Visible while one of a new player's seven gifts is unclaimed.
class Day7RewardRedPointController : public RedPointBaseController {
public:
    using RedPointBaseController::RedPointBaseController;

    bool GetVisible() override;
    void OnRegister() override;
    void OnRemove() override;
};

// Visible if the player has enough points for an unclaimed reward of the event "nation month".
class NationMonthRedPointController : public RedPointBaseController {
public:
    using RedPointBaseController::RedPointBaseController;

    bool GetVisible() override;
    void OnRegister() override;
    void OnRemove() override;
};
