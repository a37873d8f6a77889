/*
 * Turns the slots of a formation into the messages that a request carries.
 */
#include "items/battle_team.h"

#include "items/ship_item_data.h"

uint64_t FormationSlotModel::ShipId() const { return Ship ? Ship->Id() : 0; }

protocol::BattleTeamInfo FormationSlotModel::ConvertToBattleTeam() const {
    protocol::BattleTeamInfo info;
    info.set_idx(Index);
    info.set_ship_id(ShipId());
    return info;
}

BattleTeam TeamOfSlots(const std::vector<FormationSlotModel>& slots) {
    BattleTeam team;
    // Each message keeps its slot's index, so ships in slots 0 and 2 stay 0 and 2.
    for (const FormationSlotModel& slot : slots)
        if (slot.Ship) team.emplace_back(slot.ConvertToBattleTeam()).set_power(slot.Ship->TotalPowerInt());
    return team;
}
