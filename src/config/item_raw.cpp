#include "config/item_raw.h"

#include "base/log.h"
#include "config/item_refill_raw.h"
#include "config/l_items_raw.h"
#include "config/loc.h"
#include "config/row_index.h"
#include "framework/assets/asset_paths.h"
#include "framework/assets/versions.h"
#include "protocol/item/item_types.pb.h"

namespace {

// The icons of ship road items are loaded from the web, because each ship road can have new ones.
std::string Icon(const item_raw& item, const std::string& suffix) {
    const std::string& images = Versions::Instance().ImagesURL;
    const bool isRemote =
        item.type == protocol::ITEM_TYPE_ShipRoadKey || item.type == protocol::ITEM_TYPE_ShipRoadPoints;
    if (isRemote && !images.empty())
        return fmt::format("{}ItemIcon/{}/{}{}.webp", images, item.type, item.icon, suffix);
    return fmt::format("{}{}/{}{}", GlobalDefine::UI_ITEM_ICON_PATH, item.type, item.icon, suffix);
}

std::string ItemText(const std::string& key) { return key.empty() ? "" : Loc<l_items_raw>(key); }

}  // namespace

item_raw* item_raw::GetUniqueItem(protocol::ITEM_SUB_TYPE type) {
    static RowIndex<item_raw> bySubtype(&item_raw::subtype);
    const auto& items = bySubtype[type];
    return items.size() == 1 ? items[0] : nullptr;
}

item_raw* item_raw::GetRelateItem(protocol::ITEM_TYPE itemType, int relateId) {
    static RowIndex<item_raw> byRelateId(&item_raw::relate_id);
    for (item_raw* item : byRelateId[relateId])
        if (item->type == itemType) return item;
    LogError("Item_raw itemType={}, relate={} not found.", static_cast<int>(itemType), relateId);
    return nullptr;
}

item_raw* item_raw::GetShipItem(int shipId) { return GetRelateItem(protocol::ITEM_TYPE_Ship, shipId); }
item_raw* item_raw::GetAvatarItem(int avatarId) { return GetRelateItem(protocol::ITEM_TYPE_Avatar, avatarId); }
item_raw* item_raw::GetAvatarFrameItem(int avatarFrameId) {
    return GetRelateItem(protocol::ITEM_TYPE_AvatarFram, avatarFrameId);
}

item_refill_raw* item_raw::ItemRefillRaw() const { return item_refill_raw::GetData(refill_policy); }
bool item_raw::CanStack() const { return type != protocol::ITEM_TYPE_Ship && type != protocol::ITEM_TYPE_Crew; }

std::string item_raw::IconPath() const { return Icon(*this, ""); }
std::string item_raw::SmallIconPath() const { return Icon(*this, "_s"); }
std::string item_raw::IconPathAddD() const {
    return fmt::format("{}{}/{}_d", GlobalDefine::UI_ITEM_ICON_PATH, type, icon);
}

std::string item_raw::LocalizationName() const { return ItemText(name); }
std::string item_raw::LocalizationDesc() const { return ItemText(desc); }
