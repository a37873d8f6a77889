/*
 * Reduces a team or an enemy to one power number. The two team functions only pick the flagship
 * and leave the sum to ShipBagService, while the enemy function builds a temporary ship record
 * from a table row and runs the ship power calculator on it.
 */
#include "services/battle/team_power.h"

#include "config/battle_npc_raw.h"
#include "config/ship_info_raw.h"
#include "services/hangar/ship_bag_service.h"
#include "services/hangar/ship_power_calculator.h"

uint32_t PowerOfTeam(std::span<const std::shared_ptr<ShipItemData>> places, protocol::BattleModeType mode) {
    return ShipBagService::GetTeamPowerInt(mode, places, places.empty() ? nullptr : places.front().get());
}

uint32_t PowerOfSlots(const std::vector<FormationSlotModel>& slots, protocol::BattleModeType mode) {
    ShipItemList ships;
    const ShipItemData* flagship = nullptr;
    for (const FormationSlotModel& slot : slots) {
        ships.push_back(slot.Ship);
        // The first leader slot decides; without one, flagship stays null, as it does for an empty
        // team in PowerOfTeam.
        if (slot.IsLeader() && !flagship) flagship = slot.Ship.get();
    }
    return ShipBagService::GetTeamPowerInt(mode, ships, flagship);
}

float PowerOfEnemy(const battle_npc_raw& npc) {
    auto record = std::make_shared<protocol::ShipInfo>();
    record->set_id(npc.id);  // required, because the power of a ship without an id is 0
    record->set_cfg_id(npc.ship);
    record->set_lv(npc.ship_lv);
    record->set_rank(npc.ship_rank);
    record->set_ascension_lv(npc.ship_ascend);
    record->set_hp_factor(npc.npc_factor_hp);
    record->set_atk_factor(npc.npc_factor_attack);
    record->set_def_factor(npc.npc_factor_defense);
    record->set_spd_factor(npc.npc_factor_speed);
    // Adds one level 1 skill for each skill of the ship's row, so three skills get idx 0, 1 and 2.
    for (size_t i = 0; i < Need(ship_info_raw::GetData(npc.ship), "ship").GetSkills().size(); ++i) {
        auto& skill = *record->add_skill();
        skill.set_idx(i);
        skill.set_lv(1);
    }
    // The record is moved away here, so all its fields must be set before this line.
    ShipItemData ship(std::move(record), true);
    ship.IsPveRobotShip = true;
    ShipPowerCalculator::GetTempShipPowerCalculator().CalcNpcShipAttrPower(ship, 0);
    return ship.TotalPower();
}
