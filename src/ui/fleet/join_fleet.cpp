/*
 * Sends a request to join a fleet and turns each kind of refusal into a message for the player.
 * JoinFleet passes the server's refusals on to TellOfRefusal instead of leaving them to AskServer.
 * WriteApplication only opens the window for an application; it sends nothing itself.
 */
#include "ui/fleet/join_fleet.h"

#include "protocol/fleet/fleet_joining.pb.h"
#include "services/fleet/fleet_service.h"
#include "services/service_manager.h"
#include "ui/common/ask_server.h"
#include "ui/common/toast.h"
#include "ui/fleet/fleet_join_apply_window.h"
#include "ui/framework/ui_window_manager.h"

namespace {

// Four refusals get a toast and the blacklist gets a message box. Any other code goes to the
// general server error box.
void TellOfRefusal(protocol::RetCode code) {
    switch (code) {
        case protocol::RcJoinFleetCondition: return Toast::ShowLocId("LOC_FLEET_JOIN_TIPS1");
        case protocol::RcFleetFull: return Toast::ShowLocId("LOC_FLEET_JOIN_TIPS2");
        case protocol::RcFleetDismissing: return Toast::ShowLocId("LOC_FLEET_CLOSED_TIPS");
        case protocol::RcFleetJoinAlready: return Toast::ShowLocId("LOC_IN_FLEET_TIPS");
        case protocol::RcFleetBlacklist:
            return CommonMessageBoxData().SetLocId("", "LOC_FLEET_REMOVE_REJOIN_TIPS").Show();
        default: CommonMessageBoxData::TryShowServerErrorMessageBox<protocol::JoinFleetAckMsg>(code, "LOC_ERROR");
    }
}

}  // namespace

Task<bool> JoinFleet(int fleetId, std::string message) {
    const auto answer =
        co_await AskServer(Service<FleetService>().SendJoinFleetReqMsg(fleetId, message), OnRefusal::PassOn);
    // Without an answer there is no code to explain, so only the result is returned.
    if (!answer) co_return false;
    // An accepted application counts as success too, so true does not prove that the player is now
    // a member.
    if (answer->ret() == protocol::RcOk || answer->ret() == protocol::RcFleetApplyOk) co_return true;
    TellOfRefusal(answer->ret());
    co_return false;
}

void WriteApplication(int fleetId) {
    UIWindowManager::Instance().ShowWindow<UIFleetJoinApplyWindow>(
        Unguarded([fleetId](UIFleetJoinApplyWindow* window) { window->SetFleet(fleetId); }));
}
