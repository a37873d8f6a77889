// The ships that go into a battle, as the player places them and as requests name them.
#pragma once

#include <memory>
#include <vector>

#include "protocol/battle/battle_team.pb.h"

class ShipItemData;

using BattleTeam = std::vector<protocol::BattleTeamInfo>;  // an entry with the ship 0 is an empty slot

struct FormationSlotModel {
    int Index = 0;
    std::shared_ptr<ShipItemData> Ship;  // null in an empty slot

    bool IsLeader() const { return Index == 0; }
    uint64_t ShipId() const;
    protocol::BattleTeamInfo ConvertToBattleTeam() const;  // without the power
};

BattleTeam TeamOfSlots(const std::vector<FormationSlotModel>& slots);  // of those with a ship, with its power

// For a start request of any mode.
template <class Request>
void PutTeam(Request& request, const BattleTeam& team) {
    uint64_t power = 0;
    for (const protocol::BattleTeamInfo& ship : team) power += ship.power();
    request.mutable_team()->Assign(team.begin(), team.end());
    request.set_total_power(static_cast<uint32_t>(power));
}
