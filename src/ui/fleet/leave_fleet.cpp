#include "ui/fleet/leave_fleet.h"

#include "services/fleet/fleet_service.h"
#include "services/service_manager.h"
#include "ui/common/ask_server.h"
#include "ui/common/player_agrees.h"

Task<> LeaveFleet() {
    auto& fleets = Service<FleetService>();
    if (fleets.OwnPosition() != protocol::FleetPos1) {
        if (co_await PlayerAgrees("LOC_FLEET_LEAVE_TIPS", "LOC_FLEET_LEAVE"))
            co_await AskServer(fleets.SendPlayerLeaveFleetReqMsg());
        co_return;
    }
    const auto answer = co_await AskServer(fleets.GetFleetInfo(fleets.OwnFleetId(), true));
    if (answer && answer->fleet_info().member_cnt() != 1)
        CommonMessageBoxData()
            .SetLocId("LOC_FLEET_COMMANDER_CANNOT_LEAVE_TITLE", "LOC_FLEET_COMMANDER_CANNOT_LEAVE_TIPS",
                      CommonMessageBoxType::ConfirmOkAndClose)
            .Show();
    // TODO(UIFleetCloseWindow): as the only member, SetFleetInfo(answer->fleet_info(), true).
}
