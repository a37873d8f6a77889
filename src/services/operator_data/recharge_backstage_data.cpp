/*
 * Filters the downloaded offers by whether purchases are enabled, and answers queries about them.
 * The filtered lists point into mData, so they are rebuilt on each load and whenever the switch
 * changes.
 */
#include "services/operator_data/recharge_backstage_data.h"

#include <algorithm>
#include <set>

#include "services/payments/platform_store_manager.h"

void RechargeBackstageData::SetPurchaseEnable(bool enable) {
    if (enable == mPurchaseEnable) return;
    mPurchaseEnable = enable;
    UpdateRechargeData();
}

void RechargeBackstageData::UpdateRechargeData() {
    PlatformStoreBase& store = PlatformStoreManager::Instance().Store();
    mRechargeShopDataList.clear();
    mRechargeInfoDataList.clear();
    // Goods with iap_id 0 stay visible when purchases are off, as they are tied to no store
    // product.
    for (const auto& goods : mData->shop_raws())
        if (mPurchaseEnable || goods.iap_id() == 0) mRechargeShopDataList.push_back(&goods);
    for (const auto& product : mData->recharge_info_raws())
        if (mPurchaseEnable || store.GetIAPId(product).empty()) mRechargeInfoDataList.push_back(&product);
    // Must come after both lists are filled, because the store reads the product list during this
    // call.
    store.RechargeDataUpdate();
}

std::vector<const protocol::RechargeShopRaw*> RechargeBackstageData::GetRechargeShopDataList(
    int rechargeShopType) const {
    std::vector<const protocol::RechargeShopRaw*> goods;
    std::ranges::copy_if(mRechargeShopDataList, std::back_inserter(goods),
                         [&](const auto* row) { return static_cast<int>(row->shop_type()) == rechargeShopType; });
    // The sort is stable, so rows with equal order keep their downloaded sequence: orders 2, 1, 2
    // give the second row, then the first, then the third.
    std::ranges::stable_sort(goods, {}, &protocol::RechargeShopRaw::order);
    return goods;
}

// Searches only the goods on offer, so a row hidden by the purchase switch is logged as an error
// and gives null.
const protocol::RechargeShopRaw* RechargeBackstageData::GetRechargeShopData(int id) const {
    for (const auto* goods : mRechargeShopDataList)
        if (static_cast<int>(goods->id()) == id) return goods;
    LogError("Backend data cannot found recharge shop config id={}", id);
    return nullptr;
}

std::vector<int> RechargeBackstageData::GetRechargeShopTabList() const {
    // The set removes duplicates and sorts: the types 3, 1, 3 give the tabs 1, 3.
    std::set<int> types;
    for (const auto* goods : mRechargeShopDataList) types.insert(static_cast<int>(goods->shop_type()));
    return {types.begin(), types.end()};
}

const protocol::RechargeInfoRaw* RechargeBackstageData::GetRechargeInfoRaw(int rechargeId) const {
    for (const auto& product : mData->recharge_info_raws())
        if (static_cast<int>(product.id()) == rechargeId) return &product;
    LogError("Backend data cannot found recharge info config id={}", rechargeId);
    return nullptr;
}
