/*
 * Declares the controllers behind the red points of the fleet's screens. Each one with a condition
 * of its own overrides GetVisible and holds its event subscriptions between OnRegister and
 * OnRemove.
 */
#pragma once

#include "ui/red_point/red_point_base_controller.h"

class FleetCheckInRedPointController : public RedPointBaseController {
public:
    using RedPointBaseController::RedPointBaseController;

    bool GetVisible() override;
    void Refresh() override;
    void OnRegister() override;
    void OnRemove() override;

private:
    void StopTimer();

    // Owner of the event subscriptions: created in OnRegister and destroyed in OnRemove.
    std::unique_ptr<Tracked> mListener;
    // 0 means that no timer is set.
    int coolDownTimer = 0;
};

// Has no condition or subscriptions of its own; it only adds the check-in controller as a child.
class FleetRedPointController : public RedPointBaseController {
public:
    using RedPointBaseController::RedPointBaseController;

    void OnRegister() override { AddChild(std::make_unique<FleetCheckInRedPointController>()); }
};

class FleetDismissRedPointController : public RedPointBaseController {
public:
    using RedPointBaseController::RedPointBaseController;

    bool GetVisible() override;
    void OnRegister() override;
    void OnRemove() override;

private:
    std::unique_ptr<Tracked> mListener;
};

// Visible after new applications until the player opens their list.
class FleetJoinApplyRedPointController : public RedPointBaseController {
public:
    static constexpr const char* NAME = "FleetJoinApplyRedPointController";

    using RedPointBaseController::RedPointBaseController;

    std::string Name() const override { return NAME; }
    bool GetVisible() override { return mHasNewApply; }
    void OnRegister() override;
    void OnRemove() override;

private:
    void SetHasNewApply(bool has);

    std::unique_ptr<Tracked> mListener;
    // Kept here because the change notification carries no count into the handler; SetHasNewApply
    // updates it and refreshes.
    bool mHasNewApply = false;
};
