// What the player has of everything that stacks: money, resources, boxes, tickets, and what refills by itself.
#pragma once

#include <cstdint>
#include <memory>
#include <unordered_map>

class UniversalItemData;

namespace protocol {
class ItemBag;
class ItemCntChgInfo;
class ItemLimitChgInfo;
class ItemRefill;
class LastRefillTimeChgNtfMsg;
}  // namespace protocol

class UniversalBagData {
public:
    void Init(const protocol::ItemBag& bag);
    void InitItemRefill(const protocol::ItemRefill& refill);

    UniversalItemData* GetItem(int cfgId) const;  // null when the player has none
    int64_t GetItemAmount(int cfgId);             // with what has refilled since the server last told
    int GetItemLimit(int cfgId) const;            // INT32_MAX for no limit
    bool IsItemCostEnough(int cfgId, int64_t amount) { return GetItemAmount(cfgId) >= amount; }
    bool IsItemCostEnough(const UniversalItemData& cost);

    // What the server tells.
    void UpdateItem(const protocol::ItemCntChgInfo& change);
    void UpdateItemLimit(const protocol::ItemLimitChgInfo& change);
    void UpdateItemRefillInfo(const protocol::LastRefillTimeChgNtfMsg& notice);

private:
    std::unordered_map<int, std::shared_ptr<UniversalItemData>> mItems;
    std::unordered_map<int, int> mItemCountLimit;
    std::unordered_map<int, int64_t> mItemRefill;  // when it last refilled, in UTC milliseconds
};
