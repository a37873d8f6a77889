/*
 * Decides when the red points for checking in, dismissal and applications are visible. OnRegister
 * subscribes each controller to events of FleetService under a Tracked object, and OnRemove
 * destroys that object. The events lead to Refresh; the first two controllers ask the service for
 * their state, while the one for applications keeps its own flag.
 */
#include "ui/fleet/fleet_red_points.h"

#include "framework/time_manager.h"
#include "services/fleet/fleet_service.h"
#include "services/service_manager.h"

// --- Checking in

bool FleetCheckInRedPointController::GetVisible() { return Service<FleetService>().MayCheckIn(); }

void FleetCheckInRedPointController::Refresh() {
    RedPointBaseController::Refresh();
    // Several events can call Refresh during one cool-down, so the old timer is cleared first and
    // at most one is pending.
    StopTimer();
    const int64_t left = Service<FleetService>().GetCheckInCoolDownLeftTime();
    // The extra 1 puts the next Refresh just after the cool-down: 0 left gives a delay of 1, and 5
    // left gives 6. A negative value starts no timer.
    if (left >= 0) coolDownTimer = TimeManager::Instance().DoOnce(left + 1, Guard(this, [this] { Refresh(); }));
}

void FleetCheckInRedPointController::OnRegister() {
    auto& fleets = Service<FleetService>();
    mListener = std::make_unique<Tracked>();
    const auto refresh = [this] { Refresh(); };
    fleets.OnFleetMemberCanCheckinAckMsgRsp.Append(mListener.get(), refresh);
    fleets.OnFleetMemberCheckinAckMsgRsp.Append(mListener.get(), refresh);
    fleets.OnPlayerLeaveFleetNtfMsgRsp.Append(mListener.get(), refresh);
    fleets.OnFleetDismissNtfMsgRsp.Append(mListener.get(), refresh);
    fleets.OnJoinFleetRsp.Append(mListener.get(), refresh);
}

void FleetCheckInRedPointController::OnRemove() {
    RedPointBaseController::OnRemove();
    mListener = nullptr;
    StopTimer();
}

void FleetCheckInRedPointController::StopTimer() {
    // The exchange resets the field before the timer is cleared, so a repeated call does nothing.
    if (const int timer = std::exchange(coolDownTimer, 0)) TimeManager::Instance().ClearTimer(timer);
}

// --- Dismissal

bool FleetDismissRedPointController::GetVisible() { return Service<FleetService>().IsInDismissTime(); }

void FleetDismissRedPointController::OnRegister() {
    auto& fleets = Service<FleetService>();
    mListener = std::make_unique<Tracked>();
    fleets.OnFleetDismissAckMsgRsp.Append(mListener.get(), [this] { Refresh(); });
    fleets.OnFleetCancelDismissAckMsgRsp.Append(mListener.get(), [this] { Refresh(); });
}

void FleetDismissRedPointController::OnRemove() {
    RedPointBaseController::OnRemove();
    mListener = nullptr;
}

// --- Applications

void FleetJoinApplyRedPointController::OnRegister() {
    auto& fleets = Service<FleetService>();
    // The service may already know of applications from before this controller was registered, so
    // the flag starts from its count.
    mHasNewApply = fleets.Data().ApplyNum > 0;
    mListener = std::make_unique<Tracked>();
    // A count of 0 takes the red point away, whereas the change notification below can only turn
    // it on.
    fleets.OnQueryFleetApplyInfoCntAckMsgRsp.Append(mListener.get(), [this](int count) { SetHasNewApply(count > 0); });
    fleets.OnFleetApplyInfoChangeNtfMsgRsp.Append(mListener.get(), [this] { SetHasNewApply(true); });
}

void FleetJoinApplyRedPointController::OnRemove() {
    RedPointBaseController::OnRemove();
    mListener = nullptr;
}

void FleetJoinApplyRedPointController::SetHasNewApply(bool has) {
    // GetVisible returns just this flag, so it must be set before Refresh.
    mHasNewApply = has;
    Refresh();
}
