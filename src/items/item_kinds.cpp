/*
 * Gives several item types their names, descriptions and icons. The avatar, skin, flag and enchant
 * types look up a config row at construction and keep the pointer; their text and path methods
 * then read it, with an empty result if the row was not found. Fragments instead forward to a ship
 * that they hold, and the generated crews and enchants look up their row on first use.
 */
#include "items/item_kinds.h"

#include "base/text.h"
#include "config/avatar_info_raw.h"
#include "config/crew_enchant_generation_raw.h"
#include "config/crew_enchant_info_raw.h"
#include "config/crew_generation_raw.h"
#include "config/item_refill_raw.h"
#include "config/l_avatar_raw.h"
#include "config/l_ships_raw.h"
#include "config/loc.h"
#include "config/ship_flag_raw.h"
#include "config/ship_info_raw.h"
#include "config/ship_skin_raw.h"
#include "framework/assets/asset_paths.h"
#include "items/ship_item_data.h"
#include "protocol/item/item_types.pb.h"
#include "protocol/item/items.pb.h"

namespace {

template <class Table>
std::string TextOf(const std::string& key) {
    // An empty key means that there is no text, so it skips the table lookup.
    return key.empty() ? "" : Loc<Table>(key);
}

}  // namespace

UniversalItemData::UniversalItemData(const protocol::Items& item)
    : CommonItemData(0, static_cast<int>(item.cfg_id()), item.cnt()) {}

std::string UniversalItemData::LocalizationDesc() const {
    const std::string text = CommonItemData::LocalizationDesc();
    const item_raw* row = ItemBaseData();
    // The row is looked up for a positive refill_policy; without one, or with a refill_type other
    // than 0, the text is returned without formatting.
    const item_refill_raw* refill =
        row && row->refill_policy > 0 ? item_refill_raw::GetData(row->refill_policy) : nullptr;
    if (!refill || refill->refill_type != 0) return text;
    // Fills the placeholders of the text. For example, a refill_time of 90 is passed as 1.5,
    // because the division is done in float.
    return Format(text, static_cast<float>(refill->refill_time) / 60, refill->refill_item_count);
}

std::shared_ptr<UniversalItemData> operator+(const std::shared_ptr<UniversalItemData>& a,
                                             const std::shared_ptr<UniversalItemData>& b) {
    // Returns the other stack itself, not a copy; two nulls give null.
    if (!a) return b;
    if (!b) return a;
    if (a->CfgId() != b->CfgId()) return nullptr;
    // Builds a new stack, so that both operands, which other lists may share, keep their amounts.
    return std::make_shared<UniversalItemData>(a->CfgId(), a->Amount + b->Amount);
}

// The row is dereferenced here, so it must not be null.
AvatarItemData::AvatarItemData(item_raw* row, int64_t amount)
    : UniversalItemData(row, amount), AvatarInfoRaw(avatar_info_raw::GetData(row->relate_id)) {}

std::string AvatarItemData::LocalizationName() const {
    return AvatarInfoRaw ? TextOf<l_avatar_raw>(AvatarInfoRaw->name) : "";
}

std::string AvatarItemData::IconPath() const {
    return AvatarInfoRaw ? GlobalDefine::UI_PLAYER_ICON_PATH + AvatarInfoRaw->icon : "";
}

AvatarFrameItemData::AvatarFrameItemData(item_raw* row, int64_t amount)
    : UniversalItemData(row, amount), AvatarFrameInfoRaw(avatar_info_raw::GetData(row->relate_id)) {}

std::string AvatarFrameItemData::LocalizationName() const {
    // Frames have no name, so show how to unlock them.
    return AvatarFrameInfoRaw ? TextOf<l_avatar_raw>(AvatarFrameInfoRaw->unlock_tips) : "";
}

std::string AvatarFrameItemData::IconPath() const {
    return AvatarFrameInfoRaw ? GlobalDefine::UI_PLAYER_ICON_PATH + AvatarFrameInfoRaw->icon : "";
}

// Enchant rows are found by the item's own id, not by relate_id as for avatars.
CrewEnchantItemData::CrewEnchantItemData(item_raw* row, int64_t amount)
    : UniversalItemData(row, amount), CrewEnchantInfoRaw(crew_enchant_info_raw::GetData(row->id)) {}

int CrewEnchantItemData::Star() const { return CrewEnchantInfoRaw ? CrewEnchantInfoRaw->star : 0; }

std::string CrewEnchantItemData::IconPath() const {
    if (!CrewEnchantInfoRaw) return "";
    return fmt::format("{}{}/{}", GlobalDefine::UI_ITEM_ICON_PATH, static_cast<int>(ItemType()),
                       CrewEnchantInfoRaw->type);
}

// The item's p1 holds the id of its ship. make_shared never returns null, so the methods below use
// Ship without a check.
FragmentItemData::FragmentItemData(item_raw* row, int64_t amount)
    : UniversalItemData(row, amount), Ship(std::make_shared<ShipItemData>(ship_info_raw::GetData(row->p1), false)) {}

std::string FragmentItemData::IconPath() const { return Ship->IconPath(); }

std::string FragmentItemData::CommonItemViewUrl() const { return Ship->CommonItemViewUrl(); }

std::string FragmentItemData::CommonItemStateViewUrl() const { return Ship->CommonItemStateViewUrl(); }

std::string FragmentItemData::CommonTransitionItemViewUrl() const { return Ship->CommonTransitionItemViewUrl(); }

ShipSkinItemData::ShipSkinItemData(item_raw* row, int64_t amount)
    : CommonItemData(0, row, amount), ShipSkinRaw(ship_skin_raw::GetData(row->relate_id)) {}

std::string ShipSkinItemData::LocalizationName() const {
    return ShipSkinRaw ? TextOf<l_ships_raw>(ShipSkinRaw->name) : "";
}

std::string ShipSkinItemData::LocalizationDesc() const {
    return ShipSkinRaw ? TextOf<l_ships_raw>(ShipSkinRaw->desc) : "";
}

std::string ShipSkinItemData::IconPath() const {
    return ShipSkinRaw ? GlobalDefine::SHIP_CUSTOMIZATION_SKIN_ICON_PATH + ShipSkinRaw->icon : "";
}

ShipFlagItemData::ShipFlagItemData(item_raw* row, int64_t amount)
    : CommonItemData(0, row, amount), ShipFlagRaw(ship_flag_raw::GetData(row->relate_id)) {}

std::string ShipFlagItemData::LocalizationName() const {
    return ShipFlagRaw ? TextOf<l_ships_raw>(ShipFlagRaw->name) : "";
}

std::string ShipFlagItemData::LocalizationDesc() const {
    return ShipFlagRaw ? TextOf<l_ships_raw>(ShipFlagRaw->desc) : "";
}

std::string ShipFlagItemData::IconPath() const {
    return ShipFlagRaw ? GlobalDefine::SHIP_CUSTOMIZATION_FLAG_ICON_PATH + ShipFlagRaw->icon : "";
}

crew_generation_raw* GenerationCrewItemData::CrewGenerationRaw() const {
    // The row is looked up on first use and then cached. If it was not found, the pointer stays
    // null and the next call searches again.
    if (!mCrewGenerationRaw && ItemBaseData())
        mCrewGenerationRaw = crew_generation_raw::GetData(ItemBaseData()->relate_id);
    return mCrewGenerationRaw;
}

// A generation row with a nation marks an accessory; without a row the answer is false.
bool GenerationCrewItemData::IsAccessory() const { return CrewGenerationRaw() && !CrewGenerationRaw()->nation.empty(); }

crew_enchant_generation_raw* GenerationCrewEnchantItemData::CrewEnchantGenerationRaw() const {
    if (!mCrewEnchantGenerationRaw && ItemBaseData())
        mCrewEnchantGenerationRaw = crew_enchant_generation_raw::GetData(ItemBaseData()->relate_id);
    return mCrewEnchantGenerationRaw;
}

std::string GenerationCrewEnchantItemData::IconPath() const {
    const auto* row = CrewEnchantGenerationRaw();
    // An enchant with one possible type shows the icon of that type. With several, with none or
    // without a row, it shows the common icon.
    const bool isOneType = row && row->type.size() == 1;
    // The folder comes from the fixed crew enchant type, not from this item's own type.
    return fmt::format("{}{}/{}", GlobalDefine::UI_ITEM_ICON_PATH, static_cast<int>(protocol::ITEM_TYPE_CrewEnchant),
                       isOneType ? std::to_string(row->type[0]) : "common");
}
