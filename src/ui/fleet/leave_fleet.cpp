/*
 * Handles leaving a fleet, which depends on the player's position. Ordinary members confirm and
 * then send the request. The leader gets either a refusal or, when alone in the fleet, the window
 * for closing it.
 */
#include "ui/fleet/leave_fleet.h"

#include "protocol/fleet/fleet_members.pb.h"
#include "protocol/fleet/fleet_queries.pb.h"
#include "services/fleet/fleet_service.h"
#include "services/service_manager.h"
#include "ui/common/ask_server.h"
#include "ui/common/player_agrees.h"
#include "ui/fleet/fleet_close_window.h"
#include "ui/framework/ui_window_manager.h"

bool TryShowDismissMessageBox() {
    if (!Service<FleetService>().IsInDismissTime()) return false;
    CommonMessageBoxData().SetLocId("", "LOC_FLEET_DISMISSING_TIPS", CommonMessageBoxType::ConfirmOkAndClose).Show();
    return true;
}

Task<> LeaveFleet() {
    auto& fleets = Service<FleetService>();
    // FleetPos1 is the leader; everyone else takes this branch and is done after the question.
    if (fleets.OwnPosition() != protocol::FleetPos1) {
        if (co_await PlayerAgrees("LOC_FLEET_LEAVE_TIPS", "LOC_FLEET_LEAVE"))
            co_await AskServer(fleets.SendPlayerLeaveFleetReqMsg());
        co_return;
    }
    // The leader's choice depends on the member count, so the fleet is requested first.
    const auto answer = co_await AskServer(fleets.GetFleetInfo(fleets.OwnFleetId(), true));
    if (!answer) co_return;
    if (answer->fleet_info().member_cnt() != 1)
        co_return CommonMessageBoxData()
            .SetLocId("LOC_FLEET_COMMANDER_CANNOT_LEAVE_TITLE", "LOC_FLEET_COMMANDER_CANNOT_LEAVE_TIPS",
                      CommonMessageBoxType::ConfirmOkAndClose)
            .Show();
    // The callback holds a copy of the fleet, since the answer is gone once this coroutine ends.
    UIWindowManager::Instance().ShowWindow<UIFleetCloseWindow>(
        Unguarded([fleet = answer->fleet_info()](UIFleetCloseWindow* window) { window->SetFleetInfo(fleet, true); }));
}
