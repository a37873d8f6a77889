/*
 * Works out what a battle on a floor costs and whether the bag covers it. The first-time price
 * applies until the floor is done and the repeat price after that.
 */
#include "ui/doom_tower/floor_energy.h"

#include "config/doomtower_level_raw.h"
#include "config/loc.h"
#include "items/item_kinds.h"
#include "services/bag/universal_bag_service.h"
#include "services/doom_tower/doom_tower_service.h"
#include "services/service_manager.h"
#include "ui/common/toast.h"

std::shared_ptr<UniversalItemData> EnergyOfFloor(const doomtower_level_raw& level) {
    const bool isDone = Service<DoomTowerService>().DoomTowerData().CheckIsLevelDone(level.id);
    const int type = isDone ? level.repeat_energy_type : level.first_energy_type;
    const int cost = isDone ? level.repeat_energy_cost : level.first_energy_cost;
    // Either a missing type or a cost below 1 makes the battle free.
    return type < 1 || cost < 1 ? nullptr : std::make_shared<UniversalItemData>(type, cost);
}

bool TellIfFloorCostsTooMuch(const doomtower_level_raw& level) {
    const auto cost = EnergyOfFloor(level);
    UniversalBagData& bag = Service<UniversalBagService>().Data();
    // Free and affordable floors both end here, without a message.
    if (!cost || bag.IsItemCostEnough(cost->CfgId(), cost->Amount)) return false;
    const std::string name = cost->ItemBaseData() ? cost->LocalizationName() : "";
    // Names the missing amount, not the price: a cost of 5 with 3 in the bag reports 2.
    Toast().Set(Loc("LOC_DOOMTOWER_ENERGY_LACKING", name, cost->Amount - bag.GetItemAmount(cost->CfgId()))).Show();
    return true;
}
