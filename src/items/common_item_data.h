// Anything that a player can own, pay with or win: a stack of a resource, a box, a ship, a crew.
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

    uint64_t Id() const { return mId; }  // the server's id of a ship or crew; 0 for what stacks
    int CfgId() const { return mCfgId; }
    item_raw* ItemBaseData() const;  // null for an unknown item
    protocol::ITEM_TYPE ItemType() const;
    int ItemSubType() const;
    bool CanStack() const;

    virtual int Rarity() const;  // 0 as long as nobody has asked for the row
    virtual int Star() const;
    virtual std::string LocalizationName() const;
    std::string LocalizationNameWrapColor() const;  // in the colour of its rarity
    virtual std::string LocalizationDesc() const;
    virtual std::string IconPath() const;
    virtual std::string SmallIconPath() const;

    // The buttons that show it: in lists, with a state on top, and appearing one after the other.
    virtual std::string CommonItemViewUrl() const;
    virtual std::string CommonItemStateViewUrl() const;
    virtual std::string CommonTransitionItemViewUrl() const;

    // Its small icon as part of a rich text, alone or with the amount behind it.
    std::string GetImageText(int width, int height) const;
    std::string GetImageText(int fontSize = 0) const;
    std::string GetAmountImageText(int width, int height) const;
    std::string GetAmountImageText(int fontSize = 0) const;

    // The kind of object follows from the row's type. Null for an unknown item, and for a ship or crew without a row.
    static std::shared_ptr<CommonItemData> CreateCommonItemData(int itemId, int amount);
    static std::shared_ptr<CommonItemData> CreateCommonItemData(item_raw* row, int amount);
    static std::shared_ptr<CommonItemData> CreateCommonItemData(const protocol::ActivityGoodsItemRaw& goods);
    static std::shared_ptr<CommonItemData> CreateCommonItemData(const protocol::ItemInfo& item);
    static std::shared_ptr<CommonItemData> CreateCommonItemData(const protocol::Items& item);

    // One new item for each id, the highest id first. Ships and crews are counted like all others.
    static void DistinctCommonItemList(CommonItemList& list);

    // The ships in their order, then one item for each other id.
    static void MergeItemDataList(CommonItemList& items);

protected:
private:
    uint64_t mId = 0;
    int32_t mCfgId = 0;
    mutable item_raw* mItemBaseData = nullptr;
};
