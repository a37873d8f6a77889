// What the player has of everything that stacks: money, resources, boxes, tickets, and what refills by itself.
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
    UniversalItemData* GetItem(int cfgId) const;  // null when the player has none
    int64_t GetItemAmount(int cfgId);             // with what has refilled since the server last told
    int GetItemLimit(int cfgId) const;            // INT32_MAX for no limit
    int GetItemStockRemainingAmount(int cfgId);   // what still fits
    bool IsItemFull(int cfgId) { return GetItemStockRemainingAmount(cfgId) == 0; }
    bool IsItemCostEnough(int cfgId, int64_t amount) { return GetItemAmount(cfgId) >= amount; }
    bool IsItemCostEnough(const UniversalItemData& cost);
    bool IsItemsCostEnough(const UniversalItemList& costs);

    // --- Lists, in the order in which the items came. All three fill the same list: copy what you keep.
    const UniversalItemList& GetItemsByTab(int tab);
    const UniversalItemList& GetItems(protocol::ITEM_TYPE type);
    const UniversalItemList& GetItems(protocol::ITEM_SUB_TYPE subType);

    // --- What refills
    int64_t GetItemLastRecoveryTime(int cfgId) const;         // UTC milliseconds; 0 when unknown
    int64_t SecondsToNextRefill(const item_raw& item) const;  // 0 for what does not refill at intervals
    int64_t GetItemFixRefillTimeTypeAmount(const UniversalItemData& item) const;  // has come, but is not booked yet
    bool IsNeedRefreshRefillTime(const UniversalItemData& item) const;            // its daily refill is due

    // --- What the server tells
    void UpdateItem(int cfgId, int amount);
    UniversalItemData* ChangeItem(int cfgId, int64_t amount);  // null when none is left
    void UpdateItemLimit(const protocol::ItemLimitChgInfo& change);
    void UpdateItemRefillInfo(const protocol::LastRefillTimeChgNtfMsg& notice);

    // --- Enchantments for crews that the player has not looked at
    void RecordNewCrewEnchant(uint32_t cfgId);
    bool IsNewCrewEnchant(int cfgId) const;
    bool HasNewCrewEnchant() const { return !mNewCrewEnchant.empty(); }
    void ReadNewCrewEnchant(int cfgId) { std::erase(mNewCrewEnchant, cfgId); }
    void ReadAllNewCrewEnchant();

    // --- Fragments of ships
    std::shared_ptr<UniversalItemData> LatestFragmentItemData;  // whose amount changed last
    std::vector<int> LatestReceivedFragmentList;
    void RemoveLatestReceivedFragment(int cfgId) { std::erase(LatestReceivedFragmentList, cfgId); }
    int GetLastFragmentAmount(int cfgId);  // that was shown to the player
    void SaveFragmentAmount(int cfgId);

private:
    template <class Condition>
    const UniversalItemList& ItemsWhere(Condition condition);
    void StoreNewCrewEnchant() const;
    protocol::FragmentConfigSerialization& ShownFragments();

    uint64_t mPlayerId;
    tsl::ordered_map<int, std::shared_ptr<UniversalItemData>> mItems;
    std::unordered_map<int, int> mItemCountLimit;
    std::unordered_map<int, int64_t> mItemRefill;  // when it last refilled
    UniversalItemList mItemDataListTemp;
    std::vector<int> mNewCrewEnchant;
    std::shared_ptr<protocol::FragmentConfigSerialization> mFragmentConfigSerialization;  // read at its first use
};
