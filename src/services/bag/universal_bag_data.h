// The player's stackable items: money, resources, boxes, tickets, and items that refill over time.
#pragma once

#include <tsl/ordered_map.h>

#include <cstdint>
#include <memory>
#include <unordered_map>
#include <vector>

#include "items/item_list.h"

struct item_raw;

namespace protocol {
class FragmentConfigSerialization;
class ItemBag;
class ItemLimitChgInfo;
class ItemRefill;
class LastRefillTimeChgNtfMsg;
enum ITEM_SUB_TYPE : int;
enum ITEM_TYPE : int;
}  // namespace protocol

class UniversalBagData {
public:
    explicit UniversalBagData(uint64_t playerId = 0) : mPlayerId(playerId) {}
    void Init(const protocol::ItemBag& bag);
    void InitItemRefill(const protocol::ItemRefill& refill);

    // --- Amounts
    UniversalItemData* GetItem(int cfgId) const;  // null when the player has none, except for items that refill
    int64_t GetItemAmount(int cfgId);             // also counts automatic refills that the server has not sent yet
    int GetItemLimit(int cfgId) const;            // INT32_MAX for no limit
    int GetItemStockRemainingAmount(int cfgId);   // how many more fit into the bag
    bool IsItemFull(int cfgId) { return GetItemStockRemainingAmount(cfgId) == 0; }
    bool IsItemCostEnough(int cfgId, int64_t amount) { return GetItemAmount(cfgId) >= amount; }
    bool IsItemCostEnough(const UniversalItemData& cost);
    bool IsItemsCostEnough(const UniversalItemList& costs);

    // --- Lists, in order of receipt. All three functions return the same list: copy it to keep it.
    const UniversalItemList& GetItemsByTab(int tab);
    const UniversalItemList& GetItems(protocol::ITEM_TYPE type);
    const UniversalItemList& GetItems(protocol::ITEM_SUB_TYPE subType);

    // --- Refills
    int64_t GetItemLastRecoveryTime(int cfgId) const;         // UTC milliseconds; 0 when unknown
    int64_t SecondsToNextRefill(const item_raw& item) const;  // 0 for items that do not refill at intervals
    // Amount that has refilled, but is not included in item.Amount yet.
    int64_t GetItemFixRefillTimeTypeAmount(const UniversalItemData& item) const;
    bool IsNeedRefreshRefillTime(const UniversalItemData& item) const;  // whether the item's daily refill is due

    // --- Updates from the server
    void UpdateItem(int cfgId, int amount);
    // amount: below 0 to remove items. Returns null when none is left, except for items that refill.
    UniversalItemData* ChangeItem(int cfgId, int64_t amount);
    void UpdateItemLimit(const protocol::ItemLimitChgInfo& change);
    void UpdateItemRefillInfo(const protocol::LastRefillTimeChgNtfMsg& notice);

    // --- Enchantments for crews that the player has not looked at yet
    void RecordNewCrewEnchant(uint32_t cfgId);
    bool IsNewCrewEnchant(int cfgId) const;
    bool HasNewCrewEnchant() const { return !mNewCrewEnchant.empty(); }
    void ReadNewCrewEnchant(int cfgId) { std::erase(mNewCrewEnchant, cfgId); }
    void ReadAllNewCrewEnchant();

    // --- Fragments of ships
    std::shared_ptr<UniversalItemData> LatestFragmentItemData;  // the fragment whose amount has changed last
    std::vector<int> LatestReceivedFragmentList;
    void RemoveLatestReceivedFragment(int cfgId) { std::erase(LatestReceivedFragmentList, cfgId); }
    int GetLastFragmentAmount(int cfgId);  // last amount shown to the player
    void SaveFragmentAmount(int cfgId);

private:
    template <class Condition>
    const UniversalItemList& ItemsWhere(Condition condition);
    void StoreNewCrewEnchant() const;
    protocol::FragmentConfigSerialization& ShownFragments();

    uint64_t mPlayerId;
    tsl::ordered_map<int, std::shared_ptr<UniversalItemData>> mItems;
    std::unordered_map<int, int> mItemCountLimit;
    std::unordered_map<int, int64_t> mItemRefill;  // time of the last refill, by item
    UniversalItemList mItemDataListTemp;
    std::vector<int> mNewCrewEnchant;
    std::shared_ptr<protocol::FragmentConfigSerialization> mFragmentConfigSerialization;  // loaded on first use
};
