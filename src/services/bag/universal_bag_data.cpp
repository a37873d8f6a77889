#include "services/bag/universal_bag_data.h"

#include "config/item_refill_raw.h"
#include "framework/time_manager.h"
#include "items/item_kinds.h"
#include "protocol/battle/battle_team.pb.h"
#include "protocol/item/item_bag.pb.h"
#include "protocol/player/player_assets.pb.h"

namespace {

// Ships, crews and the like have bags of their own.
std::shared_ptr<UniversalItemData> CreateItem(int cfgId, int amount) {
    return std::dynamic_pointer_cast<UniversalItemData>(CommonItemData::CreateCommonItemData(cfgId, amount));
}

// What refills stays in the bag with nothing left of it.
bool StaysInBag(const UniversalItemData& item) {
    return item.Amount > 0 || item.ItemType() == protocol::ITEM_TYPE_Refill;
}

}  // namespace

void UniversalBagData::Init(const protocol::ItemBag& bag) {
    mItems.clear();
    for (const protocol::ItemInfo& info : bag.info()) {
        const int cfgId = static_cast<int>(info.cfg_id());
        auto item = CreateItem(cfgId, info.count());
        if (!item) continue;
        mItemCountLimit[cfgId] = static_cast<int>(info.limit());
        if (StaysInBag(*item)) mItems[cfgId] = std::move(item);
    }
}

void UniversalBagData::InitItemRefill(const protocol::ItemRefill& refill) {
    for (const protocol::ItemRefillInfo& info : refill.refill_info())
        mItemRefill[static_cast<int>(info.item_cfg_id())] = static_cast<int64_t>(info.last_refill_time());
}

UniversalItemData* UniversalBagData::GetItem(int cfgId) const {
    const auto found = mItems.find(cfgId);
    return found == mItems.end() ? nullptr : found->second.get();
}

int64_t UniversalBagData::GetItemAmount(int cfgId) {
    UniversalItemData* item = GetItem(cfgId);
    if (!item) return 0;
    const item_refill_raw* refill =
        item->ItemType() == protocol::ITEM_TYPE_Refill ? item->ItemBaseData()->ItemRefillRaw() : nullptr;
    if (!refill) return item->Amount;

    const int64_t missing = GetItemLimit(cfgId) - item->Amount;
    const auto last = mItemRefill.find(cfgId);
    const int64_t lastTime = last == mItemRefill.end() ? 0 : last->second;
    if (refill->refill_time_type == 1 &&
        refill->CalculateRefillAmount(1, lastTime) > 0) {  // once a day the client refills it
        mItemRefill[cfgId] = TimeManager::Instance().ServerMillisecondUtcTimestamp();
        if (missing > 0) item->Amount += missing;
    }
    const bool refillsSteadily = refill->refill_time_type == 0 && lastTime > 0 && missing > 0;
    return item->Amount + (refillsSteadily ? refill->CalculateRefillAmount(missing, lastTime) : 0);
}

int UniversalBagData::GetItemLimit(int cfgId) const {
    const auto found = mItemCountLimit.find(cfgId);
    return found == mItemCountLimit.end() || found->second == 0 ? INT32_MAX : found->second;
}

bool UniversalBagData::IsItemCostEnough(const UniversalItemData& cost) {
    return IsItemCostEnough(cost.CfgId(), cost.Amount);
}

void UniversalBagData::UpdateItem(const protocol::ItemCntChgInfo& change) {
    const int cfgId = static_cast<int>(change.cfg_id());
    auto& item = mItems[cfgId];
    if (!item) item = CreateItem(cfgId, 0);
    if (item) item->Amount = std::max<int64_t>(0, static_cast<int32_t>(change.cnt()));
    if (!item || !StaysInBag(*item)) mItems.erase(cfgId);
}

void UniversalBagData::UpdateItemLimit(const protocol::ItemLimitChgInfo& change) {
    mItemCountLimit[static_cast<int>(change.cfg_id())] = static_cast<int>(change.limit());
}

void UniversalBagData::UpdateItemRefillInfo(const protocol::LastRefillTimeChgNtfMsg& notice) {
    mItemRefill[static_cast<int>(notice.item_cfg_id())] = static_cast<int64_t>(notice.last_refill_time());
}
