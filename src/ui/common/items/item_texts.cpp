/*
 * Builds the names and amounts shown for items. The columns p1 and p2 mean something different for
 * each kind of item: seconds and extra experience for a coin, a ship's id for a blessing shard,
 * and the bounds of a random amount. The type must therefore be checked before they are read.
 */
#include "ui/common/items/item_texts.h"

#include <algorithm>

#include "config/l_items_raw.h"
#include "config/loc.h"
#include "config/localized_units.h"
#include "config/ship_info_raw.h"
#include "framework/time_manager.h"
#include "items/common_item_data.h"
#include "protocol/item/item_types.pb.h"

std::string ExpCoinText(const item_raw& coin) {
    // Whole days, rounded down but at least 1: 129600 seconds give 1 day, and so do 3600.
    const int days = std::max(1, coin.p1 / kSecondsOfDay);
    return Loc<l_items_raw>("LOC_NAME_EXP_COIN_PLUS", coin.p2, days);
}

std::string ItemTitle(const CommonItemData& item) {
    const ship_info_raw* ship = BlessedShip(item);
    if (!ship) return item.LocalizationName();
    return Loc<l_items_raw>("LOC_NAME_BLESSING_FRAGMENT_EXCLUSIVE") + ship->LocalizationName();
}

const ship_info_raw* BlessedShip(const CommonItemData& item) {
    const bool isShard = item.ItemSubType() == protocol::ItemSubBlessingFragSpecified;
    // Also null if the shard's p1 names no known ship; ItemTitle then falls back to the item's own
    // name.
    return isShard ? ship_info_raw::GetData(item.ItemBaseData()->p1) : nullptr;
}

bool IsCrewOrRandomCrew(const CommonItemData& item) {
    return item.ItemType() == protocol::ITEM_TYPE_Crew || item.ItemType() == protocol::ITEM_TYPE_CrewGeneration;
}

bool HasRandomAmount(const CommonItemData& item) {
    const int type = item.ItemType();
    return type == protocol::ITEM_TYPE_ItemGen || type == protocol::ITEM_TYPE_ItemTypeGen ||
           type == protocol::ITEM_TYPE_ItemTypeGen1;
}

std::string ItemAmountText(const CommonItemData& item) {
    if (!HasRandomAmount(item)) return ShortAmount(item.Amount);
    // Amount is ignored here, because the real number is not decided yet.
    const auto bound = [](int number) { return HotfixUtils::ToKiloOrMillion(number, 1'000, 1'000'000); };
    return bound(item.ItemBaseData()->p1) + " - " + bound(item.ItemBaseData()->p2);
}
