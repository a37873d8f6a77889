// The boosts of experience and of silver.
#include "config/item_raw.h"
#include "framework/time_manager.h"
#include "protocol/player/level_rewards.pb.h"
#include "protocol/ship/ship_bag.pb.h"
#include "services/hangar/ship_bag_service.h"

namespace {

// Replaces the timer with this id, and returns the id of the new one.
int RestartBoostTimer(int id, int64_t seconds, Handler onOver) {
    // The old timer goes first, so that a boost has at most one timer waiting and an outdated end
    // is not announced.
    TimeManager::Instance().ClearTimer(id);
    // DoOnce gets milliseconds, so 90 seconds become 90000. With no time left no timer starts, and
    // -1 is stored as the id.
    return seconds > 0 ? TimeManager::Instance().DoOnce(seconds * 1000, std::move(onOver)) : -1;
}

}  // namespace

int64_t ShipBagService::GetXpBoostsLeftTime() const {
    // An expiry at 1000 with the server at 1060 gives 0 instead of -60.
    return std::max<int64_t>(0, mShipBagData.XPBoostsExpireTime - ServerNow());
}

void ShipBagService::StartDoubleExpTimer() {
    mDoubleXpTimerId =
        RestartBoostTimer(mDoubleXpTimerId, GetXpBoostsLeftTime(), Guard(this, [this] { OnDoubleXPChanged.Raise(); }));
}

void ShipBagService::OnShipDoubleExpNtfMsg(const protocol::ShipDoubleExpNtfMsg& notice) {
    // The new expiry is stored first, because both the listeners and the timer read the remaining
    // time from it.
    mShipBagData.XPBoostsExpireTime = notice.expire();
    OnDoubleXPChanged.Raise();
    StartDoubleExpTimer();
}

// Not a pure query: it measures only the first boost, and removes it once it has expired. That
// call returns 0, and the next one measures the boost behind it.
int64_t ShipBagService::GetExpGoldLeftTime() {
    auto& boosts = mShipBagData.ExpGoldItemInfos;
    if (boosts.empty()) return 0;
    const int64_t left = boosts.front().expired_ts() - ServerNow();
    if (left > 0) return left;
    boosts.erase(boosts.begin());
    return 0;
}

float ShipBagService::GetCurrentExpGoldBuff() {
    if (!IsExistExpGoldBuff()) return 1;
    const item_raw* item = item_raw::GetData(static_cast<int>(GetExpGoldInfos().front().item_cfg_id()));
    // p2 is a percentage, so 50 gives a factor of 1.5. The neutral factor 1 is returned if no
    // boost exists or the item has no table row.
    return item ? 1 + static_cast<float>(item->p2) * 0.01f : 1;
}

std::shared_ptr<CommonItemData> ShipBagService::GetExpGoldItem(int index) const {
    if (index < 0 || index >= std::ssize(GetExpGoldInfos())) return nullptr;
    return CommonItemData::CreateCommonItemData(static_cast<int>(GetExpGoldInfos()[index].item_cfg_id()), 1);
}

void ShipBagService::StartExpGoldTimer() {
    mExpGoldTimerId =
        RestartBoostTimer(mExpGoldTimerId, GetExpGoldLeftTime(), Guard(this, [this] { OnExpGoldChanged.Raise(); }));
}

void ShipBagService::OnAwardExpGoldItemNtfMsg(const protocol::AwardExpGoldItemNtfMsg& notice) {
    // A new boost goes to the end, so the first one stays in effect and the timer is set again for
    // its remaining time.
    mShipBagData.ExpGoldItemInfos.push_back(notice.new_item());
    OnExpGoldChanged.Raise();
    StartExpGoldTimer();
}
