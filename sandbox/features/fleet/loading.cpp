/*
 * Answers the client's requests to read fleets: the player's own, those of others, members,
 * searches and recommendations. Nothing here changes a stored fleet. Each answer is built from
 * copies, mostly through Describe or DescribeBriefly, which add the computed fields that the
 * filters and sort orders below depend on. Members whom nobody has ever played get their times and
 * cards from the functions for simulated players.
 */
#include "base/letters.h"
#include "config/system_config.h"
#include "protocol/fleet/fleet_joining.pb.h"
#include "protocol/fleet/fleet_queries.pb.h"
#include "sandbox/connection.h"
#include "sandbox/features/fleet/extras.h"
#include "sandbox/features/fleet/fleet.h"
#include "sandbox/features/profile/player_cards.h"

namespace sandbox {
namespace {

FleetMember MemberWithOnlineState(World& world, const FleetMember& member) {
    // Works on a copy, so that the online state never gets into the saved fleet.
    FleetMember info = member;
    const Player* player = world.FindPlayer(info.player_id());
    const bool isPlayed = player && !IsStranger(*player);
    // For simulated members, LastSeen supplies the time, and they count as online exactly when
    // that time is the current second. For played ones, an open connection decides.
    info.set_leave_time(isPlayed ? player->data.last_offline_time() : LastSeen(info.player_id()));
    info.set_online(isPlayed ? player->connection && player->connection->IsOpen()
                             : info.leave_time() == NowInSeconds());
    return info;
}

void LoadOwnFleet(Player& player, const protocol::LoadPlayerFleetInfoReqMsg&,
                  protocol::LoadPlayerFleetInfoAckMsg& answer) {
    // Runs before the check for an own fleet, because players without one also need their
    // applications and invitations. All fleets must be searched, since these are stored with the
    // fleets and not with the player.
    for (const auto& [id, fleet] : AllFleets(player.world)) {
        for (const auto& application : fleet.applications)
            if (application.apply_id() == player.Id()) {
                auto& record = *answer.mutable_records()->add_records();
                record.set_fleet_id(id);
                record.set_ts(application.ts());
            }
        for (const auto& invitation : fleet.invitations)
            if (invitation.be_inviated_player() == player.Id()) *answer.add_invitations() = invitation;
    }
    Fleet* fleet = FleetOf(player);
    if (!fleet) return;
    // Refuses if the player's data names a fleet whose list does not contain the player.
    const FleetMember& member = MemberOrRefuse(*fleet, player.Id());
    answer.mutable_fleet()->set_fleet_id(fleet->Id());
    answer.mutable_fleet()->set_pos(member.pos());
    answer.set_last_checkin_ts(static_cast<int32_t>(player.Record<FleetDuty>().lastCheckIn));
    const auto& ends = player.world.Record<DismissedFleets>().ends;
    // The time is set only for a fleet that is going to be dissolved.
    if (const auto end = ends.find(fleet->Id()); end != ends.end()) answer.set_dissmiss_ts(end->second);
}

void LoadFleet(Player& player, const protocol::LoadFleetInfoReqMsg& request, protocol::LoadFleetInfoAckMsg& answer) {
    // Names the fleet as an error in advance and clears this after the lookup, so the id remains
    // in the answer only if FleetOrRefuse refuses.
    answer.set_error_fleet_id(request.fleet_id());
    const Fleet& fleet = FleetOrRefuse(player.world, request.fleet_id());
    answer.clear_error_fleet_id();
    *answer.mutable_fleet_info() = Describe(player.world, fleet);
    // A leader without a Player gets the card of a simulated player. If there is no such card
    // either, the leader stays unset.
    if (Player* leader = player.world.FindPlayer(fleet.Leader())) *answer.mutable_leader() = CardOf(*leader).brief();
    else if (const auto card = CardOfExtra(player.world, fleet.Leader())) *answer.mutable_leader() = card->brief();
}

void LoadMembers(Player& player, const protocol::LoadFleetMemberReqMsg& request,
                 protocol::LoadFleetMemberAckMsg& answer) {
    const Fleet& fleet = FleetOrRefuse(player.world, request.fleet_id());
    // Fills both lists in one loop, so that the same index means the same member in each.
    for (const FleetMember& member : fleet.members) {
        *answer.mutable_members()->add_member() = MemberWithOnlineState(player.world, member);
        *answer.mutable_members_activity()->add_member_activity() = ActivityOf(player.world, fleet, member.player_id());
    }
}

void QueryDetails(Player& player, const protocol::QueryFleetDetailInfoReqMsg& request,
                  protocol::QueryFleetDetailInfoAckMsg& answer) {
    *answer.mutable_fleet() = Describe(player.world, FleetOrRefuse(player.world, request.fleet_id()));
}

// Skips fleets that no longer exist.
void QueryBriefly(Player& player, const protocol::QueryFleetBriefInfoReqMsg& request,
                  protocol::QueryFleetBriefInfoAckMsg& answer) {
    for (const int id : request.fleets())
        if (const Fleet* fleet = FindFleet(player.world, id))
            *answer.add_fleets() = DescribeBriefly(player.world, *fleet);
}

void LoadFleetOfOther(Player& player, const protocol::LoadOtherPlayerFleetInfoReqMsg& request,
                      protocol::LoadOtherPlayerFleetInfoAckMsg& answer) {
    answer.set_player_id(request.player_id());
    Fleet* fleet = FleetOfMember(player.world, request.player_id());
    if (!fleet) return;
    // Find cannot return null here, because FleetOfMember has just found the player in this
    // fleet's list.
    answer.set_player_pos(fleet->Find(request.player_id())->pos());
    *answer.mutable_fleet_info() = Describe(player.world, *fleet);
}

// The filter's default, FleetJoinType_Free, matches all fleets.
bool IsWanted(const protocol::FleetInfo& fleet, const protocol::FleetSearchFilterInfo& filter) {
    // A negative language matches all languages. The numbers in the filter are minimums, so 0
    // leaves them without effect. Fleets that are full are left out unless show_full is set.
    return (filter.lang() < 0 || filter.lang() == fleet.setting().lang()) &&
           (filter.join_type() == protocol::FleetJoinType_Free || filter.join_type() == fleet.setting().join_type()) &&
           fleet.member_cnt() >= filter.member_cnt() && fleet.score() >= filter.score() &&
           fleet.power() >= filter.power() &&
           static_cast<int>(fleet.activity_info().activity7_day_stars()) >= filter.last7_day_activity() &&
           (filter.show_full() || fleet.member_cnt() < SystemConfig::FleetMembersMaxCount);
}

void SearchFleets(Player& player, const protocol::SearchFleetReqMsg& request, protocol::SearchFleetAckMsg& answer) {
    const std::u32string part = Lower(Letters(request.name()));
    // Copies the filter, because the language may be overwritten below.
    protocol::FleetSearchFilterInfo filter = request.fleet_search_filter_info();
    if (!part.empty()) filter.set_lang(-1);  // a search by name ignores the language
    for (const auto& [id, fleet] : AllFleets(player.world)) {
        // The line break between name and tag keeps a search from matching across the two: with
        // the name Nova and the tag ABC, a search for "vaab" finds nothing. An empty search text
        // matches every fleet. Checking this first avoids describing fleets that do not match,
        // which is costly because the rank needs the power of all fleets.
        if (Lower(Letters(fleet.info.name() + "\n" + fleet.info.tag())).find(part) == part.npos) continue;
        const protocol::FleetInfo info = DescribeBriefly(player.world, fleet);
        if (IsWanted(info, filter)) *answer.add_fleet_info() = info;
    }
    // Puts rank 1 first. Fleets with the same rank keep the order of their ids.
    std::ranges::stable_sort(*answer.mutable_fleet_info(), {}, &protocol::FleetInfo::rank);
}

// Sorts fleets by the player's language, then by whether the player has enough power, then by activity.
void RecommendFleets(Player& player, const protocol::RecommendFleetInfoReqMsg& request,
                     protocol::RecommendFleetInfoAckMsg& answer) {
    answer.set_page(request.page());
    std::vector<protocol::FleetInfo> fleets;
    // Leaves out fleets that are full or take nobody, but keeps those that need more power than
    // the player has. The sorting only moves these down.
    for (const auto& [id, fleet] : AllFleets(player.world))
        if (!fleet.IsFull() && fleet.info.setting().join_type() != protocol::FleetJoinType_None)
            fleets.push_back(DescribeBriefly(player.world, fleet));
    const int power = PowerOfMember(player.world, player.Id());
    // With std::greater, true comes before false and more stars before fewer. A later element of
    // the tuple matters only if the earlier ones are equal.
    std::ranges::stable_sort(fleets, std::greater(), [&](const protocol::FleetInfo& fleet) {
        return std::tuple(fleet.setting().lang() == request.lang(), fleet.setting().power_limit() <= power,
                          fleet.activity_info().activity7_day_stars());
    });
    // Counts the fleets on all pages, not just those in this answer.
    answer.set_total_size(static_cast<int>(fleets.size()));
    // Pages count from 0, and a negative page is treated as 0. With 25 fleets and 10 on a page,
    // page 2 starts at index 20 and holds 5 fleets, while page 3 starts at 30 and stays empty.
    const size_t perPage = SystemConfig::FleetRecommendPageMaxNum, first = std::max(0, request.page()) * perPage;
    for (size_t i = first; i < std::min(fleets.size(), first + perPage); ++i) *answer.add_fleet_info() = fleets[i];
}

GATHERED(Handlers& handlers) {
    handlers.Add(LoadOwnFleet);
    handlers.Add(LoadFleet);
    handlers.Add(LoadMembers);
    handlers.Add(QueryDetails);
    handlers.Add(QueryBriefly);
    handlers.Add(LoadFleetOfOther);
    handlers.Add(SearchFleets);
    handlers.Add(RecommendFleets);
}

}  // namespace
}  // namespace sandbox
