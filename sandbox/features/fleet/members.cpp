// Changes of a fleet's members: positions, a new leader, removing members, leaving, and closing the fleet.
#include "config/system_config.h"
#include "protocol/fleet/fleet_members.pb.h"
#include "sandbox/features/fleet/fleet.h"

namespace sandbox {
namespace {

// Refuses members who do not have a lower position than the player, or who led the fleet in the last 24 hours.
FleetMember& SubordinateOrRefuse(Player& player, Fleet& fleet, uint64_t id) {
    // Used by reference from here on, so callers that keep the result change the member in the
    // fleet itself.
    FleetMember& member = MemberOrRefuse(fleet, id);
    // A smaller number is a higher position, and FleetPos1 is the leader. Equal positions are
    // refused too, which also covers players who name themselves.
    if (MemberOrRefuse(fleet, player.Id()).pos() >= member.pos())
        Refuse(protocol::RcFleetAuthority, "{} has the same or a higher position", id);
    // The time is 0 for members who have never led, so they pass.
    if (NowInSeconds() < member.last_leader_ts() + kSecondsOfDay)
        Refuse(protocol::RcFleetLeader24H, "{} has led the fleet until today", id);
    return member;
}

void ChangePosition(Player& player, const protocol::HandleFleetPosReqMsg& request,
                    protocol::HandleFleetPosAckMsg& answer) {
    answer.set_member_id(request.member_id());
    answer.set_new_pos(request.new_pos());
    Fleet& fleet = OwnFleetOrRefuse(player, &fleet_authority_raw::can_handle_position);
    FleetMember& member = SubordinateOrRefuse(player, fleet, request.member_id());
    const auto& row = RowOrRefuse<fleet_authority_raw>(request.new_pos(), protocol::RcFleetPosInvaild);
    // The count includes the member himself if he already has this position, so giving him a full
    // position again is refused as well.
    const auto holders = std::ranges::count(fleet.members, row.position, &FleetMember::pos);
    // Position 1 changes hands only in HandOver. A member_count of 0 means no limit; with a
    // member_count of 2, the second holder is accepted and the third refused.
    if (row.position == protocol::FleetPos1 || (row.member_count > 0 && holders >= row.member_count))
        Refuse(protocol::RcFleetPosInvaild, "position {} is taken", row.position);
    SetPosition(player.world, member, request.new_pos());
}

void HandOver(Player& player, const protocol::FleetChangeLeaderReqMsg& request,
              protocol::FleetChangeLeaderAckMsg& answer) {
    answer.set_member_id(request.member_id());
    Fleet& fleet = OwnFleetOrRefuse(player, &fleet_authority_raw::can_handle_position);
    FleetMember& member = SubordinateOrRefuse(player, fleet, request.member_id());
    FleetMember& leader = MemberOrRefuse(fleet, player.Id());
    // SubordinateOrRefuse reads this time, so for one day nobody can move or remove the player who
    // handed over.
    leader.set_last_leader_ts(NowInSeconds());
    // This move and the next belong together: with only one of them, the fleet would have no
    // leader or two.
    SetPosition(player.world, leader, protocol::FleetPos3);
    SetPosition(player.world, member, protocol::FleetPos1);
}

void RemoveMember(Player& player, const protocol::KickFleetMemberReqMsg& request,
                  protocol::KickFleetMemberAckMsg& answer) {
    answer.set_member_id(request.member_id());
    Fleet& fleet = OwnFleetOrRefuse(player, &fleet_authority_raw::can_kick_out);
    // Called only for its refusals; the member is not needed here.
    SubordinateOrRefuse(player, fleet, request.member_id());
    // WouldTake in strangers.cpp looks for this entry, so simulated members neither accept nor
    // invite the removed player again.
    fleet.removed[request.member_id()] = NowInSeconds();
    Leave(player.world, fleet, request.member_id());
}

void LeaveFleet(Player& player, const protocol::PlayerLeaveFleetReqMsg&, protocol::PlayerLeaveFleetAckMsg&) {
    Fleet* fleet = FleetOf(player);
    // Leaders are told why they cannot leave before the right to leave is looked up. Players
    // without a fleet pass on to OwnFleetOrRefuse.
    if (fleet && fleet->Leader() == player.Id()) Refuse(protocol::RcFleetLeader, "the player leads it");
    Leave(player.world, OwnFleetOrRefuse(player, &fleet_authority_raw::can_leave), player.Id());
}

Fleet& LedFleetOrRefuse(Player& player) {
    Fleet* fleet = FleetOf(player);
    if (!fleet || fleet->Leader() != player.Id()) Refuse(protocol::RcFleetAuthority, "the player leads no fleet");
    return *fleet;
}

void DismissFleet(Player& player, const protocol::FleetDismissReqMsg&, protocol::FleetDismissAckMsg& answer) {
    Fleet& fleet = LedFleetOrRefuse(player);
    // Without this check, a second request would move the stored end further into the future.
    RefuseIfDismissing(player.world, fleet);
    // The leader counts as a member, so a size of 1 means that he is alone.
    if (fleet.members.size() > 1) Refuse(protocol::RcFleetDismissNotEmpty, "others are in it");
    // The fleet stays for now. Only the time of its end is recorded, under its id, and KeepFleet
    // can still erase it.
    answer.set_dismiss_ts(NowInSeconds() + SystemConfig::FleetDisbandCountdown);
    player.world.Record<DismissedFleets>().ends[fleet.Id()] = answer.dismiss_ts();
}

void KeepFleet(Player& player, const protocol::FleetCancelDismissReqMsg&, protocol::FleetCancelDismissAckMsg&) {
    // An erase count of 0 means that no end was recorded, so nothing has changed when the request
    // is refused.
    if (player.world.Record<DismissedFleets>().ends.erase(LedFleetOrRefuse(player).Id()) == 0)
        Refuse(protocol::RcErr, "it was not about to end");
}

GATHERED(Handlers& handlers) {
    handlers.Add(ChangePosition);
    handlers.Add(HandOver);
    handlers.Add(RemoveMember);
    handlers.Add(LeaveFleet);
    handlers.Add(DismissFleet);
    handlers.Add(KeepFleet);
}

}  // namespace
}  // namespace sandbox
