/*
 * Decides when the siege's two red points are visible and which events make them check again.
 * OnRegister subscribes Refresh to service events, and OnRemove must undo each of those
 * subscriptions, because the services keep the handlers under this object's pointer. An event
 * added to one method therefore belongs in the other too.
 */
#include "ui/siege/siege_red_points.h"

#include "services/fleet/fleet_service.h"
#include "services/service_manager.h"
#include "services/siege/fleet_siege_helper.h"
#include "services/siege/fleet_siege_service.h"

bool RedPoint_FleetSiege_ExtraTeam::GetVisible() {
    const auto& data = Service<FleetSiegeService>().Data();
    if (!data || data->Battle->Stage() != protocol::FbstPrepare) return false;
    // Entries whose ship id is 0 count as free positions. A reserve with no entries also shows the
    // point, since none_of is true for an empty range.
    return !data->ExtraTeam ||
           std::ranges::none_of(data->ExtraTeam->Team(),
                                [](const protocol::FleetBattleTeam& entry) { return entry.ship().id() != 0; });
}

void RedPoint_FleetSiege_ExtraTeam::OnRegister() {
    Service<FleetSiegeService>().onLoadFBPrepareStageRouteDefenceInfosAckMsg.Add(
        this, &RedPoint_FleetSiege_ExtraTeam::Refresh);
}

void RedPoint_FleetSiege_ExtraTeam::OnRemove() {
    RedPointBaseController::OnRemove();
    Service<FleetSiegeService>().onLoadFBPrepareStageRouteDefenceInfosAckMsg.Remove(this);
}

bool RedPoint_FleetSiege_Result::GetVisible() {
    return FleetSiegeHelper::HasReward() && FleetSiegeHelper::CanTakeReward();
}

// Fleet events matter as well as siege events, so the point is checked again when the player joins
// a fleet or a player leaves one.
void RedPoint_FleetSiege_Result::OnRegister() {
    auto& siege = Service<FleetSiegeService>();
    siege.onLoadFBFinishStageFleetInfoAckMsg.Add(this, &RedPoint_FleetSiege_Result::Refresh);
    siege.onFleetBattleTimeInfoNtfMsg.Add(this, &RedPoint_FleetSiege_Result::Refresh);
    auto& fleets = Service<FleetService>();
    fleets.OnJoinFleetRsp.Add(this, &RedPoint_FleetSiege_Result::Refresh);
    fleets.OnPlayerLeaveFleetNtfMsgRsp.Add(this, &RedPoint_FleetSiege_Result::Refresh);
}

void RedPoint_FleetSiege_Result::OnRemove() {
    RedPointBaseController::OnRemove();
    auto& siege = Service<FleetSiegeService>();
    siege.onLoadFBFinishStageFleetInfoAckMsg.Remove(this);
    siege.onFleetBattleTimeInfoNtfMsg.Remove(this);
    auto& fleets = Service<FleetService>();
    fleets.OnJoinFleetRsp.Remove(this);
    fleets.OnPlayerLeaveFleetNtfMsgRsp.Remove(this);
}
