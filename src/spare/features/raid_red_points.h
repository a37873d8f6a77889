// Red point for an unclaimed award for the player's highest number of cups.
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
