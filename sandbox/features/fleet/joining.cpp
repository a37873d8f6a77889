// The ways into a fleet: founding one, joining directly, and applying to its officers.
#include "base/letters.h"
#include "config/language_raw.h"
#include "config/system_config.h"
#include "framework/text/name_rules.h"
#include "protocol/fleet/fleet_applications.pb.h"
#include "protocol/fleet/fleet_joining.pb.h"
#include "sandbox/books/books.h"
#include "sandbox/books/level.h"
#include "sandbox/features/fleet/fleet.h"

namespace sandbox {
namespace {

constexpr int64_t kSecondsUntilForgiven = kSecondsOfDay;  // until removed members may return

void CreateFleet(Player& player, const protocol::CreateFleetReqMsg& request, protocol::CreateFleetAckMsg&) {
    RefuseUnlessOpen(player, protocol::SysFleet);
    RefuseUnlessOpen(player, protocol::SysCreateFleet);
    if (FleetOf(player)) Refuse(protocol::RcCreateFleetRepeated, "the player is in a fleet");
    const protocol::FleetInfo& wish = request.fleet_info();
    RefuseFleetName(player.world, wish.name());
    if (!Utils::IsValidFleetTag(wish.tag())) Refuse(protocol::RcFleetName, "the tag breaks the rules");
    if (!language_raw::FindWithIndex(wish.setting().lang())) Refuse(protocol::RcConfig, "there is no such language");
    // Pays after the checks, so that a bad name, tag or language costs nothing, and before
    // NewFleet, so that a refused payment would leave no fleet without members.
    Pay(player, {{SystemConfig::FleetCreateCostItemId, SystemConfig::FleetCreateCostItemCount}},
        protocol::IcsCreateFleet);
    Fleet& fleet = NewFleet(player.world);
    fleet.info.set_name(wish.name());
    fleet.info.set_tag(wish.tag());
    fleet.info.mutable_setting()->set_lang(wish.setting().lang());
    // The founder gets FleetPos1, the position that Leader looks for. Enter also deletes the
    // applications that the founder has made to other fleets.
    Enter(player.world, fleet, player.Id(), protocol::FleetPos1);
}

void Apply(Player& player, Fleet& fleet, const std::string& message) {
    // Allows one application for each fleet, but a player may apply to several fleets at once.
    // Enter deletes them all when one of them takes the player in.
    if (std::ranges::count(fleet.applications, player.Id(), &protocol::FleetApplyRecord::apply_id) > 0)
        Refuse(protocol::RcFleetApplyAlready, "the player has applied");
    auto& application = fleet.applications.emplace_back();
    application.set_apply_id(player.Id());
    application.set_ts(static_cast<int32_t>(NowInSeconds()));
    application.set_apply_msg(message);
    protocol::PlayerFleetApplyRecordNtfMsg notice;
    notice.mutable_record()->set_fleet_id(fleet.Id());
    notice.mutable_record()->set_ts(application.ts());
    player.Send(notice);
    TellOfApplications(player.world, fleet);
}

// Lets a player join or apply to a fleet. The answer has a different return code for an application.
void JoinFleet(Player& player, const protocol::JoinFleetReqMsg& request, protocol::JoinFleetAckMsg& answer) {
    RefuseUnlessOpen(player, protocol::SysFleet);
    Fleet& fleet = FleetOrRefuse(player.world, request.fleet_id());
    if (fleet.Find(player.Id())) Refuse(protocol::RcFleetJoinAlready, "the player is a member");
    // A leader who joined elsewhere would leave the old fleet without a leader. Other members may
    // change fleets directly, because Enter takes them out of the old one.
    RefuseIfLeader(player.world, player.Id());
    const auto removed = fleet.removed.find(player.Id());
    // A player removed at second 1000 is refused up to second 87399 and may return from second
    // 87400.
    if (removed != fleet.removed.end() && NowInSeconds() < removed->second + kSecondsUntilForgiven)
        Refuse(protocol::RcFleetBlacklist, "the fleet has removed the player");
    RefuseUnlessMayJoin(player.world, fleet, player.Id());
    // A full fleet, or one that needs more power, has been refused above, so this also holds for
    // applications. Types other than Free and None lead to an application. The case for None needs
    // no break, because Refuse does not return.
    switch (fleet.info.setting().join_type()) {
        case protocol::FleetJoinType_Free: return Enter(player.world, fleet, player.Id(), protocol::FleetPos3);
        case protocol::FleetJoinType_None: Refuse(protocol::RcJoinFleetNotOpen, "the fleet takes nobody");
        default: Apply(player, fleet, request.apply_msg()); answer.set_ret(protocol::RcFleetApplyOk);
    }
}

// Joins the most active fleet that accepts the player immediately, preferably one with the same language.
void JoinAnyFleet(Player& player, const protocol::QuickJoinFleetReqMsg& request, protocol::QuickJoinFleetAckMsg&) {
    RefuseUnlessOpen(player, protocol::SysFleet);
    if (FleetOf(player)) Refuse(protocol::RcFleetJoinAlready, "the player is in a fleet");
    Fleet* best = nullptr;
    std::tuple<bool, uint32_t> most;
    for (auto& [id, fleet] : AllFleets(player.world)) {
        const protocol::FleetInfo info = Describe(player.world, fleet);
        const bool canJoin = !fleet.IsFull() && info.setting().join_type() == protocol::FleetJoinType_Free &&
                             info.setting().power_limit() <= PowerOfMember(player.world, player.Id()) &&
                             !player.world.Record<DismissedFleets>().ends.contains(id) &&
                             !fleet.removed.contains(player.Id());
        // Tuples compare their first element first, so a fleet with the requested language and 10
        // stars beats one with another language and 900. The stars for the week exist only in the
        // result of Describe, not in the stored fleet.
        const std::tuple worth(info.setting().lang() == request.lang(), info.activity_info().activity7_day_stars());
        // The check for a missing best is needed because a fleet with another language and no
        // stars equals the initial value of most and would never be chosen. Of equal fleets, the
        // one with the lowest id wins.
        if (canJoin && (!best || worth > most)) std::tie(best, most) = std::tuple(&fleet, worth);
    }
    if (!best) Refuse(protocol::RcJoinFleetCondition, "no fleet would take the player");
    Enter(player.world, *best, player.Id(), protocol::FleetPos3);
}

void WithdrawApplication(Player& player, const protocol::CancelPlayerApplyInfoReqMsg& request,
                         protocol::CancelPlayerApplyInfoAckMsg& answer) {
    answer.set_fleet_id(request.fleet_id());
    Fleet* fleet = FindFleet(player.world, request.fleet_id());
    // DropApplication both deletes the application and reports whether there was one. Officers are
    // therefore notified only after a real change.
    if (!fleet || !DropApplication(*fleet, player.Id()))
        Refuse(protocol::RcFleetApplyNotFound, "the player has not applied");
    TellOfApplications(player.world, *fleet);
}

void LoadApplications(Player& player, const protocol::LoadFleetApplyInfoReqMsg&,
                      protocol::LoadFleetApplyInfoAckMsg& answer) {
    // Refuses members who lack the right, unlike CountApplications, which gives them an empty
    // answer.
    const Fleet& fleet = OwnFleetOrRefuse(player, &fleet_authority_raw::can_handle_application);
    for (const auto& application : fleet.applications) *answer.mutable_apply_info()->add_records() = application;
}

// Members who are not officers get an empty answer, because their clients request it too.
void CountApplications(Player& player, const protocol::QueryFleetApplyInfoCntReqMsg& request,
                       protocol::QueryFleetApplyInfoCntAckMsg& answer) {
    Fleet* fleet = FleetOf(player);
    if (!fleet || !MayIn(*fleet, player.Id(), &fleet_authority_raw::can_handle_application)) return;
    // Counts only applications later than the given time: with times 100, 200 and 300 and a start
    // of 200, the count is 1.
    answer.set_apply_info_cnt(static_cast<int>(std::ranges::count_if(
        fleet->applications, [&](const auto& one) { return one.ts() > request.apply_start_time(); })));
}

void HandleApplication(Player& player, const protocol::HandleFleetApplyInfoReqMsg& request,
                       protocol::HandleFleetApplyInfoAckMsg& answer) {
    // Copies the request into the answer before the checks that may refuse it.
    answer.set_player_id(request.player_id());
    answer.set_vote(request.vote());
    Fleet& fleet = OwnFleetOrRefuse(player, &fleet_authority_raw::can_handle_application);
    AnswerApplication(player.world, fleet, request.player_id(), request.vote());
}

GATHERED(Handlers& handlers) {
    handlers.Add(CreateFleet);
    handlers.Add(JoinFleet);
    handlers.Add(JoinAnyFleet);
    handlers.Add(WithdrawApplication);
    handlers.Add(LoadApplications);
    handlers.Add(CountApplications);
    handlers.Add(HandleApplication);
}

}  // namespace

void RefuseFleetName(World& world, const std::string& name) {
    if (!Utils::IsValidFleetName(name)) Refuse(protocol::RcFleetName, "the name breaks the rules");
    // Compares the names in lower case, so names that differ only in case count as the same. The
    // function does not know who asks, so a fleet's own current name is refused too.
    for (const auto& [id, fleet] : AllFleets(world))
        if (Lower(Letters(fleet.info.name())) == Lower(Letters(name)))
            Refuse(protocol::RcFleetNameAlready, "fleet {} has the name", id);
}

// Holds the conditions shared by inviting, joining and taking in. It checks neither the join type
// nor whether the player is already a member, so callers must do that. Power equal to the limit is
// enough.
void RefuseUnlessMayJoin(World& world, const Fleet& fleet, uint64_t playerId) {
    RefuseIfDismissing(world, fleet);
    if (fleet.IsFull()) Refuse(protocol::RcFleetFull, "the fleet is full");
    if (PowerOfMember(world, playerId) < fleet.info.setting().power_limit())
        Refuse(protocol::RcJoinFleetCondition, "the player is too weak");
}

// Searches the lists of members by id, so it also works for simulated players without a Player.
// Somebody who is in no fleet passes.
void RefuseIfLeader(World& world, uint64_t playerId) {
    if (const Fleet* fleet = FleetOfMember(world, playerId); fleet && fleet->Leader() == playerId)
        Refuse(protocol::RcJoinFleetPos1, "the player leads a fleet");
}

void AnswerApplication(World& world, Fleet& fleet, uint64_t playerId, bool accepts) {
    // Removes the application whether the answer is yes or no, and refuses if there was none, so
    // an application cannot be answered twice.
    if (!DropApplication(fleet, playerId)) Refuse(protocol::RcFleetApplyNotFound, "{} has not applied", playerId);
    if (accepts) TakeIn(world, fleet, playerId);
}

// Checks everything again, because the fleet or the player may have changed since the invitation
// or application was made. The join type is not checked, since an officer or an invitation has
// already decided.
void TakeIn(World& world, Fleet& fleet, uint64_t playerId) {
    // Without this check, Enter would take a member out and add the same player again with
    // FleetPos3, losing the position held before.
    if (fleet.Find(playerId)) Refuse(protocol::RcFleetJoinAlready, "the player is a member");
    RefuseIfLeader(world, playerId);
    RefuseUnlessMayJoin(world, fleet, playerId);
    Enter(world, fleet, playerId, protocol::FleetPos3);
}

}  // namespace sandbox
