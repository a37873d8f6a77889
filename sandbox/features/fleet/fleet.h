// Fleets: what the files of this folder share. A fleet has players as members, and extras (extras.h).
#pragma once

#include <set>

#include "config/fleet_authority_raw.h"
#include "protocol/fleet/fleet.pb.h"
#include "protocol/fleet/fleet_applications_data.pb.h"
#include "protocol/fleet/fleet_invitations_data.pb.h"
#include "protocol/player/player.pb.h"
#include "sandbox/handlers.h"

namespace sandbox {

using FleetMember = protocol::FleetMemberInfo;  // his id, position and last lead

// What a player does for fleets. It is the player's own, so that changing fleets does not begin the day anew.
struct FleetDuty {
    static constexpr char kName[] = "fleet_duty";
    protocol::FleetMemberActivity activity;  // today's tasks
    uint32_t lastCheckIn = 0;
    bool hasClaimed = false;  // today's chest
    FIELDS(activity, lastCheckIn, hasClaimed)
};

struct Fleet {
    int Id() const { return info.id(); }
    bool IsFull() const;
    FleetMember* Find(uint64_t playerId);
    uint64_t Leader() const;

    protocol::FleetInfo info;  // what its members decide and achieve; Describe adds the rest
    std::vector<FleetMember> members;
    std::map<uint64_t, FleetDuty> duties;  // by member; only in games saved before players had them
    std::vector<protocol::FleetApplyRecord> applications;
    std::vector<protocol::FleetInviateInfo> invitations;
    std::map<uint64_t, uint32_t> removed;  // members, and when
    FIELDS(info, members, duties, applications, invitations, removed)
};

// --- Finding them
std::map<int, Fleet>& AllFleets(World& world);
Fleet* FindFleet(World& world, int64_t id);
Fleet* FleetOf(Player& player);
Fleet* FleetOfMember(World& world, uint64_t id);

// Each refuses with the code that tells the client why.
Fleet& FleetOrRefuse(World& world, int64_t id);
Fleet& OwnFleetOrRefuse(Player& player, bool fleet_authority_raw::*right);
FleetMember& MemberOrRefuse(Fleet& fleet, uint64_t playerId);
void RefuseIfDismissing(World& world, const Fleet& fleet);
bool MayIn(Fleet& fleet, uint64_t playerId, bool fleet_authority_raw::*right);

// --- Its end, by id: the second at which a fleet is dissolved
struct DismissedFleets {
    static constexpr char kName[] = "dismissed_fleets";
    std::map<int, uint32_t> ends;
    FIELDS(ends)
};

// --- What the client sees
protocol::FleetInfo Describe(World& world, const Fleet& fleet);
protocol::FleetInfo DescribeBriefly(World& world, const Fleet& fleet);  // the client asks for the rest when it shows it
int PowerOfMember(World& world, uint64_t id);
void PutFleetOnCard(Fleet& fleet, uint64_t playerId, protocol::PlayerBriefInfo& brief);

// --- Who belongs to it. These tell those concerned.
Fleet& NewFleet(World& world);
void Enter(World& world, Fleet& fleet, uint64_t playerId, protocol::FleetPositionInfo position);  // leaves the old one
void Leave(World& world, Fleet& fleet, uint64_t playerId);
void SetPosition(World& world, FleetMember& member, protocol::FleetPositionInfo position);
void TellOfApplications(World& world, Fleet& fleet);  // to its officers
bool DropApplication(Fleet& fleet, uint64_t playerId);

// --- For requests, and for officers whom nobody plays. They refuse.
void RefuseFleetName(World& world, const std::string& name);
void RefuseIfHeLeads(World& world, uint64_t playerId);
void RefuseUnlessHeFits(World& world, const Fleet& fleet, uint64_t playerId);  // there is room, and he is strong enough
void TakeIn(World& world, Fleet& fleet, uint64_t playerId);
void AnswerApplication(World& world, Fleet& fleet, uint64_t playerId, bool accepts);

// --- Stars, which members earn by the tasks of the day
void BeginDayOfFleet(Fleet& fleet);
void AddStars(Fleet& fleet, int64_t day, int count);
protocol::FleetMemberActivity ActivityOf(World& world, const Fleet& fleet, uint64_t memberId);
void MailUnclaimedChest(Player& player, const Fleet& fleet);  // of today

void SetAchievement(Fleet& fleet, int achievementId, int64_t count);

// A player whom nobody has played yet.
inline bool IsStranger(const Player& player) { return player.data.last_offline_time() == 0; }
bool FightsByHimself(World& world, uint64_t memberId);  // nobody plays him

}  // namespace sandbox
