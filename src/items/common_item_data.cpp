/*
 * Looks up the shared data of an item and creates the right class for each item type. The
 * overloads of CreateCommonItemData for ids and messages all end in the one that takes a table
 * row, which is the only place that chooses a class. Items hold their row in a cache that may be
 * filled late, and the getters give neutral values if there is no row. The two merging functions
 * work on whole lists and differ in whether they build new items or change existing ones.
 */
#include "items/common_item_data.h"

#include "config/crews_info_raw.h"
#include "config/ship_info_raw.h"
#include "framework/text/markup_text.h"
#include "framework/text/number_text.h"
#include "items/crew_item_data.h"
#include "items/item_kinds.h"
#include "items/ship_item_data.h"
#include "protocol/item/item_bag_data.pb.h"
#include "protocol/item/item_types.pb.h"
#include "protocol/item/items.pb.h"
#include "protocol/operator_data/activity_config.pb.h"

#include <algorithm>
#include <map>
#include <unordered_map>

namespace {

// From white (common) to gold.
constexpr Color kRarityTextColors[] = {{1, 1, 1, 1},         {1, 1, 1, 1}, {0, 1, 0, 1},
                                       {0.35f, 0.65f, 1, 1}, {1, 0, 1, 1}, {1, 0.92157f, 0.015686f, 1}};

}  // namespace

CommonItemData::CommonItemData(uint64_t id, int itemId, int64_t amount) : Amount(amount), mId(id), mCfgId(itemId) {}

// A null row is allowed and gives the config id 0.
CommonItemData::CommonItemData(uint64_t id, item_raw* row, int64_t amount)
    : Amount(amount), mId(id), mCfgId(row ? row->id : 0), mItemBaseData(row) {}

// Loads the row on first use, which is why the cached pointer is mutable. A failed lookup isn't
// remembered, so an unknown id is looked up again by each call.
item_raw* CommonItemData::ItemBaseData() const {
    if (!mItemBaseData) mItemBaseData = item_raw::GetData(mCfgId);
    return mItemBaseData;
}

protocol::ITEM_TYPE CommonItemData::ItemType() const {
    const item_raw* row = ItemBaseData();
    // An unknown item reports ITEM_TYPE_Init, so type checks need no test for a missing row.
    return row ? protocol::ITEM_TYPE(row->type) : protocol::ITEM_TYPE_Init;
}

int CommonItemData::ItemSubType() const {
    const item_raw* row = ItemBaseData();
    return row ? row->subtype : 0;
}

bool CommonItemData::CanStack() const {
    const item_raw* row = ItemBaseData();
    // An unknown item counts as stackable.
    return !row || row->CanStack();
}

int CommonItemData::Rarity() const { return mItemBaseData ? mItemBaseData->rarity : 0; }

// Like Rarity(), this reads only the cached pointer. An item built from an id gives 0 until
// another getter has called ItemBaseData().
int CommonItemData::Star() const { return mItemBaseData ? mItemBaseData->star : 0; }

std::string CommonItemData::LocalizationName() const {
    item_raw* row = ItemBaseData();
    return row ? row->LocalizationName() : "";
}

std::string CommonItemData::LocalizationNameWrapColor() const {
    const std::string name = LocalizationName();  // also loads the item's data, which Rarity() needs
    // The clamp keeps the index inside the table: a rarity of 9 gets the last colour, at index 5.
    return Utils::WrapColor(name, kRarityTextColors[std::clamp<size_t>(Rarity(), 0, std::size(kRarityTextColors) - 1)]);
}

std::string CommonItemData::LocalizationDesc() const {
    item_raw* row = ItemBaseData();
    return row ? row->LocalizationDesc() : "";
}

std::string CommonItemData::IconPath() const {
    item_raw* row = ItemBaseData();
    return row ? row->IconPath() : "";
}

std::string CommonItemData::SmallIconPath() const {
    item_raw* row = ItemBaseData();
    return row ? row->SmallIconPath() : "";
}

std::string CommonItemData::GetImageText(int width, int height) const {
    return Utils::GetImageText(SmallIconPath(), width, height);
}

std::string CommonItemData::GetImageText(int fontSize) const { return Utils::GetImageText(SmallIconPath(), fontSize); }

std::string CommonItemData::GetAmountImageText(int width, int height) const {
    return GetImageText(width, height) + Utils::ToThousand(Amount);
}

std::string CommonItemData::GetAmountImageText(int fontSize) const {
    return GetImageText(fontSize) + Utils::ToThousand(Amount);
}

std::shared_ptr<CommonItemData> CommonItemData::CreateCommonItemData(int itemId, int amount) {
    return CreateCommonItemData(item_raw::GetData(itemId), amount);
}

std::shared_ptr<CommonItemData> CommonItemData::CreateCommonItemData(const protocol::ActivityGoodsItemRaw& goods) {
    return CreateCommonItemData(static_cast<int>(goods.goods_id()), static_cast<int>(goods.goods_num()));
}

std::shared_ptr<CommonItemData> CommonItemData::CreateCommonItemData(const protocol::ItemInfo& item) {
    return CreateCommonItemData(static_cast<int>(item.cfg_id()), item.count());
}

std::shared_ptr<CommonItemData> CommonItemData::CreateCommonItemData(const protocol::Items& item) {
    return CreateCommonItemData(static_cast<int>(item.cfg_id()), static_cast<int>(item.cnt()));
}

// Ships and crews need a second row, found by relate_id, so both are checked before construction.
// Types without a case of their own become UniversalItemData.
std::shared_ptr<CommonItemData> CommonItemData::CreateCommonItemData(item_raw* row, int amount) {
    if (!row) return nullptr;
    switch (row->type) {
        case protocol::ITEM_TYPE_Ship: {
            if (!ship_info_raw::GetData(row->relate_id)) return nullptr;
            auto ship = std::make_shared<ShipItemData>(row, false);
            ship->Amount = amount;
            return ship;
        }
        case protocol::ITEM_TYPE_Crew: {
            // The constructor demands this row through Need(), so an unknown crew has to be turned
            // away here.
            if (!crews_info_raw::GetData(row->relate_id)) return nullptr;
            auto crew = std::make_shared<CrewItemData>(row);
            // The constructor sets the amount to 1, so the requested amount must be stored
            // afterwards.
            crew->Amount = amount;
            return crew;
        }
        case protocol::ITEM_TYPE_Avatar: return std::make_shared<AvatarItemData>(row, amount);
        case protocol::ITEM_TYPE_AvatarFram: return std::make_shared<AvatarFrameItemData>(row, amount);
        case protocol::ITEM_TYPE_Skin: return std::make_shared<ShipSkinItemData>(row, amount);
        case protocol::ITEM_TYPE_Flag: return std::make_shared<ShipFlagItemData>(row, amount);
        case protocol::ITEM_TYPE_CrewGeneration: return std::make_shared<GenerationCrewItemData>(row, amount);
        case protocol::ITEM_TYPE_CrewEnchant: return std::make_shared<CrewEnchantItemData>(row, amount);
        case protocol::ITEM_TYPE_CrewEnchantGeneration:
            return std::make_shared<GenerationCrewEnchantItemData>(row, amount);
        case protocol::ITEM_TYPE_Fragment: return std::make_shared<FragmentItemData>(row, amount);
        case protocol::ITEM_TYPE_ShipBlessingup:
            // Only this subtype has its own class; the others leave the switch and become
            // universal items.
            if (row->subtype == protocol::ItemSubBlessingFragSpecified)
                return std::make_shared<FragmentBlessingItemData>(row, amount);
            break;
        default: break;
    }
    return std::make_shared<UniversalItemData>(row, amount);
}

void CommonItemData::DistinctCommonItemList(CommonItemList& list) {
    // Sorting by std::greater puts the highest id first. For example, 5 x2, 7 x1 and 5 x3 become 7
    // x1 and 5 x5. Ids that the factory doesn't know drop out of the list.
    std::map<int, int64_t, std::greater<>> amounts;
    for (const auto& item : list) amounts[item->CfgId()] += item->Amount;
    // The old items are released, not changed, so other holders of them see no new amounts. A crew
    // is recreated with server id 0 and level 0.
    list.clear();
    for (const auto& [id, amount] : amounts)
        if (auto item = CreateCommonItemData(id, 0)) {
            // The factory takes an int, so the 64-bit sum is set afterwards; a total of 3 billion
            // wouldn't fit the parameter.
            item->Amount = amount;
            list.push_back(std::move(item));
        }
}

// Amounts are added to the first item of each id in place, so everyone who shares that item sees
// the new total. For example, A x2, ship, B x1, A x3 becomes ship, A x5, B x1. The list must not
// contain null.
void CommonItemData::MergeItemDataList(CommonItemList& items) {
    CommonItemList others;
    // Plain pointers suffice, because the list keeps the items alive while the loop runs.
    std::unordered_map<int, CommonItemData*> firstById;
    for (const auto& item : items) {
        if (item->ItemType() == protocol::ITEM_TYPE_Ship) continue;
        // emplace leaves an existing entry alone, so the map keeps pointing to the first item of
        // an id.
        const auto [first, isNew] = firstById.emplace(item->CfgId(), item.get());
        if (isNew) others.push_back(item);
        else first->second->Amount += item->Amount;
    }
    // Ships keep their order and their separate entries; the merged items then follow in order of
    // first appearance.
    std::erase_if(items, [](const auto& item) { return item->ItemType() != protocol::ITEM_TYPE_Ship; });
    items.insert(items.end(), others.begin(), others.end());
}
