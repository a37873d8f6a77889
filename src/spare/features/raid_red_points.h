// When an award for the player's best cups waits.
#pragma once

#include "ui/red_point/red_point_base_controller.h"

class RaidHonorRedPointController : public RedPointBaseController {
public:
    using RedPointBaseController::RedPointBaseController;

    bool GetVisible() override;
    void OnRegister() override;
    void OnRemove() override;
};

class RaidButtonRedPointController : public RedPointBaseController {
public:
    using RedPointBaseController::RedPointBaseController;

    void OnRegister() override { AddChild(std::make_unique<RaidHonorRedPointController>()); }
};
