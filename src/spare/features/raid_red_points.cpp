/*
 * Shows the red point while the PVP service reports a rank reward to receive, and refreshes it
 * after a change of cups or a successful claim. OnRemove has to cancel both subscriptions that
 * OnRegister makes.
 */
#include "spare/features/raid_red_points.h"

#include "protocol/raid/raid.pb.h"
#include "services/raid/pvp_service.h"
#include "services/service_manager.h"

bool RaidHonorRedPointController::GetVisible() { return Service<PvpService>().IsAvaReceiveRankReward(); }

void RaidHonorRedPointController::OnRegister() {
    Service<PvpService>().OnPvpCupChgNtfMsgRsp.Add(this, &RaidHonorRedPointController::Refresh);
    Service<PvpService>().OnPvpAwardTopCupAckMsgRsp.Add(this, [this](const protocol::PvpAwardTopCupAckMsg& answer) {
        if (answer.ret() == protocol::RcOk) Refresh();
    });
}

void RaidHonorRedPointController::OnRemove() {
    RedPointBaseController::OnRemove();
    Service<PvpService>().OnPvpCupChgNtfMsgRsp.Remove(this);
    Service<PvpService>().OnPvpAwardTopCupAckMsgRsp.Remove(this);
}
