// Fleets: declarations shared by this folder. Some members are only simulated (see extras.h).
#pragma once

#include <set>

#include "config/fleet_authority_raw.h"
#include "protocol/fleet/fleet.pb.h"
#include "protocol/fleet/fleet_applications_data.pb.h"
#include "protocol/fleet/fleet_invitations_data.pb.h"
#include "protocol/player/player.pb.h"
#include "sandbox/handlers.h"

namespace sandbox {

using FleetMember = protocol::FleetMemberInfo;  // contains id, position, and when the member last led the fleet

// A player's tasks for the fleet today. Stored with the player, so that changing fleets does not restart them.
struct FleetDuty {
    static constexpr char kName[] = "fleet_duty";
    protocol::FleetMemberActivity activity;
    uint32_t lastCheckIn = 0;
    bool hasClaimed = false;  // whether the player has claimed today's chest
    FIELDS(activity, lastCheckIn, hasClaimed)
};

struct Fleet {
    int Id() const { return info.id(); }
    bool IsFull() const;
    FleetMember* Find(uint64_t playerId);
    uint64_t Leader() const;

    protocol::FleetInfo info;  // settings and achievements; Describe adds the computed fields
    std::vector<FleetMember> members;
    std::map<uint64_t, FleetDuty> duties;  // by member; only in old saved games, now stored with the players
    std::vector<protocol::FleetApplyRecord> applications;
    std::vector<protocol::FleetInviateInfo> invitations;
    std::map<uint64_t, uint32_t> removed;  // by removed member: the time of the removal
    FIELDS(info, members, duties, applications, invitations, removed)
};

// --- Lookup
std::map<int, Fleet>& AllFleets(World& world);
Fleet* FindFleet(World& world, int64_t id);
Fleet* FleetOf(Player& player);
Fleet* FleetOfMember(World& world, uint64_t id);

Fleet& FleetOrRefuse(World& world, int64_t id);
Fleet& OwnFleetOrRefuse(Player& player, bool fleet_authority_raw::*right);
FleetMember& MemberOrRefuse(Fleet& fleet, uint64_t playerId);
void RefuseIfDismissing(World& world, const Fleet& fleet);
bool MayIn(Fleet& fleet, uint64_t playerId, bool fleet_authority_raw::*right);

// --- Dissolving: the time in seconds for each fleet's id
struct DismissedFleets {
    static constexpr char kName[] = "dismissed_fleets";
    std::map<int, uint32_t> ends;
    FIELDS(ends)
};

// --- Data for the client
protocol::FleetInfo Describe(World& world, const Fleet& fleet);
protocol::FleetInfo DescribeBriefly(World& world, const Fleet& fleet);  // without details, which clients request later
int PowerOfMember(World& world, uint64_t id);
void PutFleetOnCard(Fleet& fleet, uint64_t playerId, protocol::PlayerBriefInfo& brief);

// --- Membership. These functions notify the affected players.
Fleet& NewFleet(World& world);
void Enter(World& world, Fleet& fleet, uint64_t playerId, protocol::FleetPositionInfo position);
void Leave(World& world, Fleet& fleet, uint64_t playerId);
void SetPosition(World& world, FleetMember& member, protocol::FleetPositionInfo position);
void TellOfApplications(World& world, Fleet& fleet);  // notifies members who may answer them
bool DropApplication(Fleet& fleet, uint64_t playerId);

// --- For requests and simulated officers. These refuse what is not allowed.
void RefuseFleetName(World& world, const std::string& name);
void RefuseIfLeader(World& world, uint64_t playerId);
void RefuseUnlessMayJoin(World& world, const Fleet& fleet, uint64_t playerId);
void TakeIn(World& world, Fleet& fleet, uint64_t playerId);
void AnswerApplication(World& world, Fleet& fleet, uint64_t playerId, bool accepts);

// --- Stars, which members earn with daily tasks
void BeginDayOfFleet(Fleet& fleet);
void AddStars(Fleet& fleet, int64_t day, int count);
protocol::FleetMemberActivity ActivityOf(World& world, const Fleet& fleet, uint64_t memberId);
void MailUnclaimedChest(Player& player, const Fleet& fleet);

void SetAchievement(Fleet& fleet, int achievementId, int64_t count);

// Returns whether the player is simulated: nobody has ever connected as this player.
inline bool IsStranger(const Player& player) { return player.data.last_offline_time() == 0; }
// Returns true for simulated members, whose battles the sandbox calculates.
bool FightsByHimself(World& world, uint64_t memberId);

}  // namespace sandbox
