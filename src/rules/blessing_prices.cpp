/*
 * Looks up what a ship's blessing costs: fragments to raise it, depending on rarity, and items to
 * change it. Amounts come from SystemConfig, and nothing is used up here.
 */
#include "rules/blessing_prices.h"

#include "config/ship_blessing_info_raw.h"
#include "config/system_config.h"
#include "items/item_kinds.h"
#include "items/ship_item_data.h"

BlessingFragments BlessingFragmentsFor(const ShipItemData& ship) {
    // Ship type 1234, for example, has the fragment item 15001234.
    const int bound = 15'000'000 + ship.ShipCfgId();
    switch (ship.Rarity()) {
        case 3: return {SystemConfig::RareBlessingFragId, bound, SystemConfig::RareBlessingFragNeedAmount};
        case 4: return {SystemConfig::EpicBlessingFragId, bound, SystemConfig::EpicBlessingFragNeedAmount};
        case 5: return {SystemConfig::LegendaryBlessingFragId, bound, SystemConfig::LegendaryBlessingFragNeedAmount};
        case 6: return {SystemConfig::MysticBlessingFragId, bound, SystemConfig::MysticBlessingFragNeedAmount};
        // Other rarities still get the bound id, but perLevel 0 rules out the use of fragments.
        default: return {0, bound, 0};
    }
}

std::shared_ptr<UniversalItemData> PriceOfBlessingChange(const ShipItemData& ship, const ship_blessing_info_raw& to) {
    const bool isSameType = to.type == ship.BlessingType();
    const int itemId =
        isSameType ? SystemConfig::ItemIdForSameBlessingChanging : SystemConfig::ItemIdForDifferentBlessingChanging;
    const int amount = isSameType ? SystemConfig::ItemAmountForSameBlessingChanging
                                  : SystemConfig::ItemAmountForDifferentBlessingChanging;
    // Level id 0 means that the ship has no blessing yet. A zero item or amount in SystemConfig
    // also makes the change free.
    if (ship.BlessingLvId() == 0 || itemId == 0 || amount == 0) return nullptr;
    return std::make_shared<UniversalItemData>(itemId, amount);
}
