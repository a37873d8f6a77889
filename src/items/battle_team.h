// The ships for a battle, as placed by the player and as sent in requests.
#pragma once

#include <memory>
#include <vector>

#include "protocol/battle/battle_team.pb.h"

class ShipItemData;

using BattleTeam = std::vector<protocol::BattleTeamInfo>;  // ship id 0 means an empty slot

struct FormationSlotModel {
    int Index = 0;
    std::shared_ptr<ShipItemData> Ship;  // null if the slot is empty

    bool IsLeader() const { return Index == 0; }
    uint64_t ShipId() const;
    protocol::BattleTeamInfo ConvertToBattleTeam() const;  // doesn't set the power
};

BattleTeam TeamOfSlots(const std::vector<FormationSlotModel>& slots);  // skips empty slots; sets the power

template <class Request>
void PutTeam(Request& request, const BattleTeam& team) {
    uint64_t power = 0;
    for (const protocol::BattleTeamInfo& ship : team) power += ship.power();
    request.mutable_team()->Assign(team.begin(), team.end());
    request.set_total_power(static_cast<uint32_t>(power));
}
