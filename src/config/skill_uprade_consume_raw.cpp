#include "config/skill_uprade_consume_raw.h"

#include "items/item_kinds.h"
#include "items/ship_item_data.h"

std::shared_ptr<UniversalItemData> skill_uprade_consume_raw::GetCostItem(const ShipItemData* ship, int costCount) {
    constexpr int kCoins = 2;
    const skill_uprade_consume_raw* row = ship ? GetData(ship->Rarity()) : nullptr;
    if (!row) return std::make_shared<UniversalItemData>(kCoins, 0);
    return std::make_shared<UniversalItemData>(row->upgrade_need_item, int64_t{costCount} * row->upgrade_need_item_num);
}
