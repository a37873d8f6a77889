/*
 * Keeps all fleets in one world record and changes who belongs to them. Membership is stored
 * twice, as an entry in the fleet's list and as the fleet's id in the player's data, and Enter,
 * TakeOut and Dissolve change both together. Simulated members may have no Player, so lookups by
 * id search the lists, and notices go only to those who have one. A fleet goes away when its last
 * member is taken out or when its time in DismissedFleets has passed. Describe works out power,
 * rank, level and stars anew for each answer.
 */
#include "base/entries.h"
#include "config/fleet_achievement_raw.h"
#include "config/system_config.h"
#include "config/task_target_raw.h"
#include "protocol/fleet/fleet_applications.pb.h"
#include "protocol/fleet/fleet_joining.pb.h"
#include "protocol/fleet/fleet_members.pb.h"
#include "rules/raid_rules.h"
#include "sandbox/features/chat.h"
#include "sandbox/features/fleet/deeds.h"
#include "sandbox/features/fleet/extras.h"
#include "sandbox/features/fleet/fleet.h"
#include "sandbox/features/raid/raid.h"

namespace sandbox {
namespace {

struct Fleets {
    static constexpr char kName[] = "fleets";
    std::map<int, Fleet> byId;
    int lastId = 100;  // id of the last fleet that a player has founded; the initial fleets have lower ids
    FIELDS(byId, lastId)
};

// Returns the points for all completed levels of the fleet's achievements, and the number of these levels.
std::pair<int, int> AchievementsOf(const Fleet& fleet) {
    int points = 0, levels = 0;
    // With progress 50 and rows that need 10, 40 and 100, the first two rows count: levels is 2,
    // and points is the sum of their rewards. Rows without a target are skipped.
    for (const auto& achievement : fleet.info.achievements().achievements())
        for (const fleet_achievement_raw* row : fleet_achievement_raw::GetDataList()) {
            const task_target_raw* target = task_target_raw::GetData(row->target);
            if (!target || row->achievement_id != static_cast<int>(achievement.achievement_id())) continue;
            if (static_cast<int64_t>(achievement.achievement_task_progress()) < target->progress_count) continue;
            points += row->reward_points;
            ++levels;
        }
    return {points, levels};
}

int PowerOf(World& world, const Fleet& fleet) {
    // Adds in 64 bits and caps the result at INT32_MAX, so that a large sum cannot wrap to a
    // negative power.
    int64_t power = 0;
    for (const FleetMember& member : fleet.members) power += PowerOfMember(world, member.player_id());
    return static_cast<int>(std::min<int64_t>(power, INT32_MAX));
}

int RankOf(World& world, int power) {
    // Fleets with equal power share a rank: powers of 500, 300 and 300 give the ranks 1, 2 and 2.
    // Each call adds up the power of all fleets again.
    return 1 + static_cast<int>(std::ranges::count_if(
                   AllFleets(world), [&](const auto& entry) { return PowerOf(world, entry.second) > power; }));
}

void EndMembership(Player& player, const Fleet& fleet) {
    MailUnclaimedChest(player, fleet);
    player.data.mutable_base_info()->set_fleet_id(0);
    LeaveFleetChannel(player);
}

// Erases the fleet itself once nobody is left, so callers must not use the reference afterwards
// unless they know that other members remain.
void TakeOut(World& world, Fleet& fleet, uint64_t playerId) {
    std::erase_if(fleet.members, [&](const FleetMember& member) { return member.player_id() == playerId; });
    if (Player* player = world.FindPlayer(playerId)) EndMembership(*player, fleet);
    if (fleet.members.empty()) AllFleets(world).erase(fleet.Id());
}

void Dissolve(World& world, Fleet& fleet) {
    protocol::FleetDismissNtfMsg notice;
    notice.set_fleet_id(fleet.Id());
    // Does not call TakeOut here, because that would change the list during the loop and erase the
    // fleet with its last member.
    for (const FleetMember& member : fleet.members)
        if (Player* player = world.FindPlayer(member.player_id())) {
            EndMembership(*player, fleet);
            player->SendAfterAnswer(notice);
        }
    AllFleets(world).erase(fleet.Id());
}

void DissolveFleetsThatAreDue(World& world) {
    const auto& ends = world.Record<DismissedFleets>().ends;
    // Leaves early so that the map is copied only when some fleet is due.
    if (std::ranges::none_of(ends, [](const auto& entry) { return entry.second <= NowInSeconds(); })) return;
    // Loops over a copy, because the body erases entries from the record. An id whose fleet has
    // already gone, for example because its last member left, is erased as well.
    for (const auto& [id, end] : std::map(ends)) {
        if (end > NowInSeconds()) continue;
        if (Fleet* fleet = FindFleet(world, id)) Dissolve(world, *fleet);
        world.Record<DismissedFleets>().ends.erase(id);
    }
}

void DissolveInTime(Player& player) { DissolveFleetsThatAreDue(player.world); }

void ShowFleetOnCard(Player& player, protocol::PlayerCardInfo& card) {
    if (Fleet* fleet = FleetOf(player)) PutFleetOnCard(*fleet, player.Id(), *card.mutable_brief());
}

GATHERED(Handlers& handlers) {
    handlers.onCard.Add(ShowFleetOnCard);
    handlers.onTime.Add(DissolveInTime);
    handlers.onWorldDay.Add(DissolveFleetsThatAreDue);
}

}  // namespace

bool Fleet::IsFull() const { return std::ssize(members) >= SystemConfig::FleetMembersMaxCount; }

FleetMember* Fleet::Find(uint64_t playerId) { return FindEntry(members, playerId, &FleetMember::player_id); }

// Returns 0 if nobody holds FleetPos1.
uint64_t Fleet::Leader() const {
    for (const FleetMember& member : members)
        if (member.pos() == protocol::FleetPos1) return member.player_id();
    return 0;
}

std::map<int, Fleet>& AllFleets(World& world) { return world.Record<Fleets>().byId; }

Fleet* FindFleet(World& world, int64_t id) {
    const auto found = AllFleets(world).find(static_cast<int>(id));
    return found == AllFleets(world).end() ? nullptr : &found->second;
}

// Uses only the id in the player's data. An id whose fleet no longer exists gives null, as 0 does.
Fleet* FleetOf(Player& player) {
    const int id = player.data.base_info().fleet_id();
    return id == 0 ? nullptr : FindFleet(player.world, id);
}

// A player is in one fleet at most, because Enter takes the player out of the old one, so the
// first match is enough.
Fleet* FleetOfMember(World& world, uint64_t id) {
    for (auto& [fleetId, fleet] : AllFleets(world))
        if (fleet.Find(id)) return &fleet;
    return nullptr;
}

Fleet& NewFleet(World& world) {
    // Raises the counter before using it, so the first founded fleet gets 101, and the id of an
    // erased fleet is not given out again. The new fleet has no members until the caller uses
    // Enter.
    const int id = ++world.Record<Fleets>().lastId;
    Fleet& fleet = AllFleets(world)[id];
    fleet.info.set_id(id);
    BeginDayOfFleet(fleet);
    return fleet;
}

Fleet& FleetOrRefuse(World& world, int64_t id) {
    Fleet* fleet = FindFleet(world, id);
    // Relies on Refuse not returning, because the next line would otherwise dereference null. The
    // other checks here are written the same way.
    if (!fleet) Refuse(protocol::RcFleetNotReady, "there is no fleet {}", id);
    return *fleet;
}

Fleet& OwnFleetOrRefuse(Player& player, bool fleet_authority_raw::*right) {
    Fleet* fleet = FleetOf(player);
    if (!fleet) Refuse(protocol::RcFleetMemberNotFound, "the player is in no fleet");
    if (!MayIn(*fleet, player.Id(), right))
        Refuse(protocol::RcFleetAuthority, "the player's position does not allow it");
    return *fleet;
}

FleetMember& MemberOrRefuse(Fleet& fleet, uint64_t playerId) {
    FleetMember* member = fleet.Find(playerId);
    if (!member) Refuse(protocol::RcFleetMemberNotFound, "{} is no member", playerId);
    return *member;
}

void RefuseIfDismissing(World& world, const Fleet& fleet) {
    if (world.Record<DismissedFleets>().ends.contains(fleet.Id()))
        Refuse(protocol::RcFleetDismissing, "fleet {} is about to end", fleet.Id());
}

// The right is a pointer to a bool field of the row for the member's position, such as can_invite,
// so one function serves all rights. Players who are no members, and positions without a row, have
// no rights.
bool MayIn(Fleet& fleet, uint64_t playerId, bool fleet_authority_raw::*right) {
    const FleetMember* member = fleet.Find(playerId);
    const auto* row = member ? fleet_authority_raw::GetData(member->pos()) : nullptr;
    return row && row->*right;
}

int PowerOfMember(World& world, uint64_t id) {
    Player* player = world.FindPlayer(id);
    if (!player) return PowerOfExtra(id);
    KnowPowers(*player);
    return static_cast<int>(player->Role().powers(protocol::PlayerPower));
}

bool FightsByHimself(World& world, uint64_t memberId) {
    const Player* player = world.FindPlayer(memberId);
    // A connected player does not count as simulated, even while last_offline_time is still 0.
    return !player || (!player->connection && IsStranger(*player));
}

protocol::FleetInfo Describe(World& world, const Fleet& fleet) {
    protocol::FleetInfo info = fleet.info;
    // Calling the mutable accessors marks both submessages as present, even if they are empty.
    info.mutable_setting();
    info.mutable_achievements();
    info.set_member_cnt(static_cast<int>(fleet.members.size()));
    info.set_power(PowerOf(world, fleet));
    const auto [points, levels] = AchievementsOf(fleet);
    info.set_score(points);
    info.set_achievement_points(points);
    // A fleet without completed levels has level 1, and one with three has level 4.
    info.set_lv(1 + levels);
    info.set_rank(RankOf(world, info.power()));

    auto& activity = *info.mutable_activity_info();
    const uint32_t today = static_cast<uint32_t>(BeginningOfDay(Today()));
    uint32_t ofWeek = 0, ofToday = 0;
    for (const auto& day : activity.days_star()) {
        // Adds every stored day without checking its age, so the list itself must hold no more
        // than the week.
        ofWeek += day.day_stars();
        if (day.day_time() == today) ofToday += day.day_stars();
    }
    activity.set_activity7_day_stars(ofWeek);
    // Caps only today's stars. The sum for the week above stays uncapped.
    activity.set_stars(std::min<uint32_t>(ofToday, SystemConfig::FleetMaxActivityQuestStars));
    activity.set_last_reset_member_activity_time(today);
    activity.set_next_reset_time(today + kSecondsOfDay);
    return info;
}

protocol::FleetInfo DescribeBriefly(World& world, const Fleet& fleet) {
    protocol::FleetInfo info = Describe(world, fleet);
    // Score and level remain in the message, because Describe has already worked them out from the
    // achievements.
    info.clear_achievements();
    info.clear_msg();  // only members may read the fleet's message
    return info;
}

void PutFleetOnCard(Fleet& fleet, uint64_t playerId, protocol::PlayerBriefInfo& brief) {
    const FleetMember* member = fleet.Find(playerId);
    if (!member) return;
    brief.set_fleet_id(fleet.Id());
    brief.set_fleet(fleet.info.name());
    brief.set_fleet_tag(fleet.info.tag());
    brief.set_fleet_pos(static_cast<protocol::FleetPositionInfo>(member->pos()));
}

// Also deletes the player's applications to all fleets.
void Enter(World& world, Fleet& fleet, uint64_t playerId, protocol::FleetPositionInfo position) {
    for (auto& [id, other] : AllFleets(world)) DropApplication(other, playerId);
    Player* player = world.FindPlayer(playerId);
    // Must come before the new entry is added, or FleetOfMember could find that one, and before
    // the id is set, because EndMembership sets it to 0. This may erase the old fleet. References
    // to other entries of a std::map stay valid, so the new fleet must be a different one or have
    // other members.
    if (Fleet* old = FleetOfMember(world, playerId)) TakeOut(world, *old, playerId);
    FleetMember& member = fleet.members.emplace_back();
    member.set_player_id(playerId);
    member.set_pos(position);
    // Members without a Player exist only in the list, so there is no id to set and nobody to
    // notify.
    if (!player) return;
    player->data.mutable_base_info()->set_fleet_id(fleet.Id());
    protocol::JoinFleetNtfMsg notice;
    notice.set_fleet_id(fleet.Id());
    notice.set_pos(position);
    player->SendAfterAnswer(notice);
    Did(*player, JoinedFleet{});
}

void Leave(World& world, Fleet& fleet, uint64_t playerId) {
    // The fleet may be gone after this call, so nothing below uses it.
    TakeOut(world, fleet, playerId);
    if (Player* player = world.FindPlayer(playerId)) player->SendAfterAnswer(protocol::PlayerLeaveFleetNtfMsg());
}

bool DropApplication(Fleet& fleet, uint64_t playerId) {
    return std::erase_if(fleet.applications, [&](const auto& one) { return one.apply_id() == playerId; }) > 0;
}

void TellOfApplications(World& world, Fleet& fleet) {
    for (const FleetMember& member : fleet.members)
        if (Player* player = world.FindPlayer(member.player_id());
            player && MayIn(fleet, player->Id(), &fleet_authority_raw::can_handle_application))
            player->SendAfterAnswer(protocol::FleetApplyInfoChangeNtfMsg());
}

// Changes this one member only. Callers must see to it that a single member holds FleetPos1,
// because Leader returns the first one it finds.
void SetPosition(World& world, FleetMember& member, protocol::FleetPositionInfo position) {
    member.set_pos(position);
    protocol::PlayerFleetPosChgNtfMsg notice;
    notice.set_pos(position);
    if (Player* player = world.FindPlayer(member.player_id())) player->SendAfterAnswer(notice);
}

}  // namespace sandbox
