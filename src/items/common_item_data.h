// Anything that a player can own, pay with or win, such as a resource, a ship or a crew.
#pragma once

#include "config/item_raw.h"
#include "items/item_list.h"

#include <cstdint>
#include <string>

namespace protocol {
class ActivityGoodsItemRaw;
class ItemInfo;
class Items;
enum ITEM_TYPE : int;
}  // namespace protocol

class CommonItemData {
public:
    CommonItemData() = default;
    CommonItemData(uint64_t id, int itemId, int64_t amount);
    CommonItemData(uint64_t id, item_raw* row, int64_t amount);
    virtual ~CommonItemData() = default;

    int64_t Amount = 0;

    uint64_t Id() const { return mId; }  // the server's id of a ship or crew; 0 for stackable items
    int CfgId() const { return mCfgId; }
    item_raw* ItemBaseData() const;  // null if the item is unknown
    protocol::ITEM_TYPE ItemType() const;
    int ItemSubType() const;
    bool CanStack() const;

    virtual int Rarity() const;  // 0 until the item's data is loaded
    virtual int Star() const;
    virtual std::string LocalizationName() const;
    std::string LocalizationNameWrapColor() const;  // in the colour of the item's rarity
    virtual std::string LocalizationDesc() const;
    virtual std::string IconPath() const;
    virtual std::string SmallIconPath() const;

    // URLs of the UI components that show the item.
    virtual std::string CommonItemViewUrl() const;
    virtual std::string CommonItemStateViewUrl() const;
    virtual std::string CommonTransitionItemViewUrl() const;

    // Returns the small icon for rich text, alone or followed by the amount.
    std::string GetImageText(int width, int height) const;
    std::string GetImageText(int fontSize = 0) const;
    std::string GetAmountImageText(int width, int height) const;
    std::string GetAmountImageText(int fontSize = 0) const;

    // Returns null for unknown items, and for ships and crews of an unknown type.
    static std::shared_ptr<CommonItemData> CreateCommonItemData(int itemId, int amount);
    static std::shared_ptr<CommonItemData> CreateCommonItemData(item_raw* row, int amount);
    static std::shared_ptr<CommonItemData> CreateCommonItemData(const protocol::ActivityGoodsItemRaw& goods);
    static std::shared_ptr<CommonItemData> CreateCommonItemData(const protocol::ItemInfo& item);
    static std::shared_ptr<CommonItemData> CreateCommonItemData(const protocol::Items& item);

    // Replaces the list by one new item per id, highest id first. Also merges ships and crews.
    static void DistinctCommonItemList(CommonItemList& list);

    // Merges items with the same CfgId, except ships, by adding up their amounts. Moves the ships to the front.
    static void MergeItemDataList(CommonItemList& items);

protected:
private:
    uint64_t mId = 0;
    int32_t mCfgId = 0;
    mutable item_raw* mItemBaseData = nullptr;
};
