/*
 * Answers whether the daily check-in has a reward to claim, as shown or hidden rather than as a
 * number.
 */
#pragma once

#include "ui/red_point/red_point_base_controller.h"

class CheckInRewardRedPointController : public RedPointBaseController {
public:
    using RedPointBaseController::RedPointBaseController;

    bool GetVisible() override;
    void OnRegister() override;
    void OnRemove() override;
};
