// The badges that a fleet gives its members.
#pragma once

#include "ui/red_point/red_point_base_controller.h"

// He may check in.
class FleetCheckInRedPointController : public RedPointBaseController {
public:
    using RedPointBaseController::RedPointBaseController;

    bool GetVisible() override;
    void Refresh() override;  // and again when his cool-down is over
    void OnRegister() override;
    void OnRemove() override;

private:
    void StopTimer();

    std::unique_ptr<Tracked> mListener;
    int coolDownTimer = 0;
};

// The lobby's button.
class FleetRedPointController : public RedPointBaseController {
public:
    using RedPointBaseController::RedPointBaseController;

    void OnRegister() override { AddChild(std::make_unique<FleetCheckInRedPointController>()); }
};

// The fleet is about to end.
class FleetDismissRedPointController : public RedPointBaseController {
public:
    using RedPointBaseController::RedPointBaseController;

    bool GetVisible() override;
    void OnRegister() override;
    void OnRemove() override;

private:
    std::unique_ptr<Tracked> mListener;
};

// Somebody has applied since the player looked.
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
    bool mHasNewApply = false;
};
