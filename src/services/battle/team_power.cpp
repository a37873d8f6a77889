#include "services/battle/team_power.h"

#include "services/hangar/ship_bag_service.h"

uint32_t PowerOfSlots(const std::vector<FormationSlotModel>& slots, protocol::BattleModeType mode) {
    ShipItemList ships;
    const ShipItemData* flagship = nullptr;
    for (const FormationSlotModel& slot : slots) {
        ships.push_back(slot.Ship);
        if (slot.IsLeader() && !flagship) flagship = slot.Ship.get();
    }
    return ShipBagService::GetTeamPowerInt(mode, ships, flagship);
}
