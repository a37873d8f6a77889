/*
 * Shows a red point while the raid service reports a rank reward to collect, and checks again when
 * cups change or a claim is accepted.
 */
#include "ui/raid/raid_red_points.h"

#include "services/raid/pvp_service.h"

bool RaidHonorRedPointController::GetVisible() { return Raids().IsAvaReceiveRankReward(); }

void RaidHonorRedPointController::OnRegister() {
    Raids().OnPvpCupChgNtfMsgRsp.Add(this, &RaidHonorRedPointController::Refresh);
    Raids().OnPvpAwardTopCupAckMsgRsp.Add(this, [this](const protocol::PvpAwardTopCupAckMsg& answer) {
        if (answer.ret() == protocol::RcOk) Refresh();
    });
}

// Mirrors OnRegister: a handler left behind would still call this controller after its removal.
void RaidHonorRedPointController::OnRemove() {
    RedPointBaseController::OnRemove();
    Raids().OnPvpCupChgNtfMsgRsp.Remove(this);
    Raids().OnPvpAwardTopCupAckMsgRsp.Remove(this);
}
