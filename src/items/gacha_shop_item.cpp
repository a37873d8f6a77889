/*
 * Reads the shop offers of a gacha from one text and looks up the item and ship behind an offer in
 * the config tables.
 */
#include "items/gacha_shop_item.h"

#include "base/log.h"
#include "base/text.h"
#include "config/item_raw.h"
#include "config/ship_info_raw.h"
#include "protocol/item/item_types.pb.h"
#include "protocol/operator_data/gacha_pool_config.pb.h"

item_raw* GachaShopItem::GetItemConfig() const { return item_raw::GetData(ItemId); }

ship_info_raw* GachaShopItem::GetShipConfig() const {
    const item_raw* item = GetItemConfig();
    return item && item->type == protocol::ITEM_TYPE_Ship ? ship_info_raw::GetData(item->relate_id) : nullptr;
}

std::vector<GachaShopItem> GachaShopItems(const protocol::GachaInfoRaw& gacha) {
    std::string offers = gacha.shop_items();
    std::erase(offers, ' ');
    std::vector<GachaShopItem> items;
    for (const std::string_view offer : Split(offers, '|')) {
        const auto parts = Split(offer, ',');
        // A piece without a comma is skipped without a log entry.
        if (parts.size() < 2) continue;
        const auto item = ToInt(parts[0]), count = ToInt(parts[1]), cost = ToInt(parts.size() > 2 ? parts[2] : "");
        // This tests whether the three numbers could be parsed, not their values, so a cost of 0
        // is accepted.
        if (item && count && cost) items.push_back({*item, *count, *cost});
        else LogError("Gacha {} has a broken shop offer: {}", gacha.id(), offer);
    }
    return items;
}
