// The sandbox's initial fleets, and the daily actions of simulated players, such as applications and invitations.
#include "base/text.h"
#include "protocol/fleet/fleet_activity.pb.h"
#include "protocol/fleet/fleet_applications.pb.h"
#include "protocol/fleet/fleet_invitations.pb.h"
#include "protocol/fleet/fleet_joining.pb.h"
#include "sandbox/books/deeds.h"
#include "sandbox/books/level.h"
#include "sandbox/features/fleet/extras.h"
#include "sandbox/features/fleet/fleet.h"
#include "sandbox/features/fleet/talk.h"

namespace sandbox {
namespace {

struct FoundedFleets {
    static constexpr char kName[] = "founded_fleets";
    std::set<int> ids;  // ids in fleets.csv whose fleet was created once, even if it was dismissed since
    FIELDS(ids)
};

// Skips empty parts, so an empty column gives no names and "a;;b" gives two.
std::vector<std::string> Names(const StoredRow& row, const std::string& column) {
    std::vector<std::string> names;
    for (const std::string_view name : Split(row.Text(column), ';'))
        if (!name.empty()) names.emplace_back(name);
    return names;
}

// --- The stored fleets

void AddStoredMember(World& world, Fleet& fleet, uint64_t id, int position) {
    // Extras are not players of the world, so for them only the entry in the fleet is made.
    if (Player* player = world.FindPlayer(id)) {
        if (FleetOf(*player)) return;  // the player has joined another fleet since the game was saved
        // The player's fleet id and the entry in the fleet's members must agree, so both are set
        // in the same call.
        player->data.mutable_base_info()->set_fleet_id(fleet.Id());
    }
    FleetMember& member = fleet.members.emplace_back();
    member.set_player_id(id);
    member.set_pos(position);
}

Player& PlayerOfRow(World& world, const StoredRow& row, const std::string& account) {
    Player* player = world.FindPlayer(account);
    // Names the row, so that a wrong account in the stored table can be found.
    if (!player) throw std::runtime_error(row.place + ": there is no player " + account);
    return *player;
}

// The order matters: extras come last because they fill the lead only if nobody above has taken
// it.
void AddStoredMembers(World& world, Fleet& fleet, const StoredRow& row) {
    for (const std::string& account : Names(row, "leader"))
        AddStoredMember(world, fleet, PlayerOfRow(world, row, account).Id(), protocol::FleetPos1);
    for (const std::string& account : Names(row, "deputies"))
        AddStoredMember(world, fleet, PlayerOfRow(world, row, account).Id(), protocol::FleetPos2);
    for (const std::string& account : Names(row, "members"))
        AddStoredMember(world, fleet, PlayerOfRow(world, row, account).Id(), protocol::FleetPos3);
    // Without a leader so far, the first extra becomes one. With 3 extras and no leader, n = 0
    // gets FleetPos1, and n = 1 and 2 get FleetPos3. This also happens if the stored leader has
    // joined another fleet.
    for (int n = 0; n < row.Number("extras"); ++n)
        AddStoredMember(world, fleet, IdOfExtra(fleet.Id(), row.Number("band"), n),
                        fleet.Leader() == 0 ? protocol::FleetPos1 : protocol::FleetPos3);
}

void AddStoredFleet(World& world, const StoredRow& row) {
    Fleet& fleet = AllFleets(world)[row.Number("id")];
    // Set before the members are added, because their fleet ids and the ids of the extras are
    // derived from it.
    fleet.info.set_id(row.Number("id"));
    fleet.info.set_name(row.Text("name"));
    fleet.info.set_tag(row.Text("tag"));
    fleet.info.set_desc(row.Text("description"));
    fleet.info.set_msg(row.Text("notice"));
    fleet.info.set_fleet_battle_cup(row.Number("cups"));
    fleet.info.mutable_setting()->set_lang(row.Number("language"));
    fleet.info.mutable_setting()->set_join_type(static_cast<protocol::FleetJoinType>(row.Number("join")));
    fleet.info.mutable_setting()->set_power_limit(row.Number("power"));
    int achievement = 0;
    // Achievements are numbered by their place in the column, starting at 1.
    for (const int count : row.Numbers("achieved")) SetAchievement(fleet, ++achievement, count);
    AddStoredMembers(world, fleet, row);
    // Invents the stars of the six days before today, oldest first, because AddStars only appends.
    // Together with today, which BeginDayOfFleet adds, this makes the seven days that count. The
    // members must be in the fleet by now.
    for (int64_t day = Today() - 6; day < Today(); ++day)
        for (const FleetMember& member : fleet.members) AddStars(fleet, day, StarsOfExtra(member.player_id(), day));
    BeginDayOfFleet(fleet);
    for (const std::string& account : Names(row, "applicants")) {
        auto& application = fleet.applications.emplace_back();
        application.set_apply_id(PlayerOfRow(world, row, account).Id());
        // The new application is already in the list, so the first is one hour old, the second two
        // hours, and so on.
        application.set_ts(static_cast<int32_t>(NowInSeconds() - 3600 * std::ssize(fleet.applications)));
        // The applicant's id selects the words, so applicants of one fleet can say different
        // things.
        application.set_apply_msg(WordsOfStranger(fleet, "apply", application.apply_id()));
    }
}

void FoundNewFleets(Player& player, const LoggedIn&) {
    auto& founded = player.world.Record<FoundedFleets>().ids;
    // Runs at each login, but insert succeeds only once for an id. A row added to the table later
    // therefore founds its fleet at the next login.
    for (const StoredRow& row : ReadStoredRows("fleets"))
        if (founded.insert(row.Number("id")).second) AddStoredFleet(player.world, row);
}

// --- Daily actions

bool IsRunByStrangers(World& world, const Fleet& fleet) {
    return std::ranges::none_of(fleet.members, [&](const FleetMember& member) {
        const Player* player = world.FindPlayer(member.player_id());
        return player && !IsStranger(*player) && member.pos() != protocol::FleetPos3;
    });
}

// The simulated players' own test before they apply, accept or invite. Any entry in removed
// excludes the player, however old it is, and a power equal to the limit is enough.
bool WouldTake(World& world, const Fleet& fleet, uint64_t id) {
    return !fleet.IsFull() && !fleet.removed.contains(id) &&
           !world.Record<DismissedFleets>().ends.contains(fleet.Id()) &&
           PowerOfMember(world, id) >= fleet.info.setting().power_limit();
}

// Only the first member with the right to answer applications does so.
bool IsFirstWhoMayAnswerApplications(const Player& player, Fleet& fleet) {
    // Goes by the order of the member list. Extras are skipped because only a player can send the
    // request; SpendDayOfExtras acts for them.
    for (const FleetMember& member : fleet.members)
        if (!IsExtra(member.player_id()) &&
            MayIn(fleet, member.player_id(), &fleet_authority_raw::can_handle_application))
            return member.player_id() == player.Id();
    return false;
}

void AnswerApplications(Player& officer, Fleet& fleet) {
    for (const auto& application : fleet.applications) {
        // Applicants who do not fit are not voted down; their applications are left as they are.
        if (!WouldTake(officer.world, fleet, application.apply_id())) continue;
        protocol::HandleFleetApplyInfoReqMsg request;
        request.set_fleet_id(fleet.Id());
        request.set_player_id(application.apply_id());
        request.set_vote(true);
        officer.world.Act(officer, request);
    }
}

void InviteWhoIsPlayed(Player& leader, Fleet& fleet) {
    for (const Player* player : leader.world.Players()) {
        const bool isInvited =
            std::ranges::count(fleet.invitations, player->Id(), &protocol::FleetInviateInfo::be_inviated_player) > 0;
        // Only human players without a fleet are invited, unless they refuse invitations or
        // already have one from this fleet.
        if (IsStranger(*player) || player->data.base_info().fleet_id() != 0 || isInvited ||
            player->data.base_info().role().refuse_inviate() || !WouldTake(leader.world, fleet, player->Id()))
            continue;
        protocol::FleetInviationsReqMsg request;
        request.set_be_inviated_player(player->Id());
        leader.world.Act(leader, request);
    }
}

// Lets a simulated player without a fleet accept an invitation, or apply to a fleet with human players.
void LookForFleet(Player& player) {
    // Simulated players also have to unlock fleets first.
    if (!IsOpen(player, protocol::SysFleet)) return;
    // Ends with the first request, so a player tries one fleet a day. Fleets are tried in turn: an
    // earlier one that he can apply to comes before a later one that has invited him.
    for (auto& [id, fleet] : AllFleets(player.world)) {
        if (!WouldTake(player.world, fleet, player.Id())) continue;
        for (const auto& invitation : fleet.invitations) {
            if (invitation.be_inviated_player() != player.Id()) continue;
            protocol::PlayerFleetInviationsReqMsg request;
            request.set_fleet_id(id);
            request.set_op(protocol::PbiotAgree);
            return player.world.Act(player, request);
        }
        const bool hasApplied =
            std::ranges::count(fleet.applications, player.Id(), &protocol::FleetApplyRecord::apply_id) > 0;
        // A fleet to which he has already applied is passed over, so the next day he tries another
        // one instead of repeating himself.
        if (IsRunByStrangers(player.world, fleet) || hasApplied) continue;
        protocol::JoinFleetReqMsg request;
        request.set_fleet_id(id);
        request.set_apply_msg(WordsOfStranger(fleet, "apply", player.Id()));
        return player.world.Act(player, request);
    }
}

// Called for all players, so human ones are sorted out first. Those without a fleet only look for
// one; the others check in and may then do an officer's work.
void SpendDay(Player& player) {
    if (!IsStranger(player)) return;
    Fleet* fleet = FleetOf(player);
    if (!fleet) return LookForFleet(player);
    player.world.Act(player, protocol::FleetMemberCheckinReqMsg());
    // Where a human player leads or is an officer, decisions about applications and invitations
    // are left to him.
    if (!IsRunByStrangers(player.world, *fleet)) return;
    if (IsFirstWhoMayAnswerApplications(player, *fleet)) AnswerApplications(player, *fleet);
    if (fleet->Leader() == player.Id()) InviteWhoIsPlayed(player, *fleet);
}

// Fleets led by extras (see extras.h) accept all applicants who may join, and invited extras join.
void SpendDayOfExtras(World& world) {
    struct Arrival {
        int fleetId;
        uint64_t playerId;
    };
    // Collected first and carried out afterwards, because the second loop erases invitations and
    // adds members, which must not happen while the first one walks through these lists.
    std::vector<Arrival> arrivals;
    for (const auto& [id, fleet] : AllFleets(world)) {
        // An extra as leader cannot send requests like AnswerApplications, so the applicants are
        // admitted directly.
        if (IsExtra(fleet.Leader()) && IsRunByStrangers(world, fleet))
            for (const auto& application : fleet.applications) arrivals.push_back({id, application.apply_id()});
        for (const auto& invitation : fleet.invitations)
            if (IsExtra(invitation.be_inviated_player())) arrivals.push_back({id, invitation.be_inviated_player()});
    }
    for (const auto& [fleetId, playerId] : arrivals) {
        Fleet* fleet = FindFleet(world, fleetId);
        // Tested again for each arrival, because earlier ones change the fleet: with one free
        // place and two applicants, the second is skipped. Someone who both applied and was
        // invited enters once.
        if (!fleet || fleet->Find(playerId) || !WouldTake(world, *fleet, playerId)) continue;
        std::erase_if(fleet->invitations, [&](const auto& one) { return one.be_inviated_player() == playerId; });
        Enter(world, *fleet, playerId, protocol::FleetPos3);
    }
}

GATHERED(Handlers& handlers) {
    handlers.AddListener(FoundNewFleets);
    handlers.onWorldDay.Add(SpendDayOfExtras);
    handlers.onDay.Add(SpendDay);
}

}  // namespace
}  // namespace sandbox
