// The offers of the recharge shop, and the prices of the products that are paid with money.
#pragma once

#include <vector>

#include "protocol/operator_data/recharge_shop_config.pb.h"
#include "services/operator_data/backstage_data.h"

class RechargeBackstageData : public BackstageData<protocol::RechargeConfig> {
public:
    std::string VersionJsonKey() const override { return "recharge_conf_ver"; }

    bool PurchaseEnable() const { return mPurchaseEnable; }
    void SetPurchaseEnable(bool enable);  // false hides everything that costs money

    const std::vector<const protocol::RechargeInfoRaw*>& RechargeInfoDataList() const { return mRechargeInfoDataList; }
    // Returns the rows in display order.
    std::vector<const protocol::RechargeShopRaw*> GetRechargeShopDataList(int rechargeShopType) const;
    const protocol::RechargeShopRaw* GetRechargeShopData(int id) const;
    std::vector<int> GetRechargeShopTabList() const;
    // Also finds products that are not on offer.
    const protocol::RechargeInfoRaw* GetRechargeInfoRaw(int rechargeId) const;

protected:
    std::string GetDataFileName(const std::string& version) const override {
        return "recharge_conf_" + version + ".data";
    }
    void OnDataLoaded() override { UpdateRechargeData(); }

private:
    void UpdateRechargeData();

    bool mPurchaseEnable = true;
    std::vector<const protocol::RechargeShopRaw*> mRechargeShopDataList;
    std::vector<const protocol::RechargeInfoRaw*> mRechargeInfoDataList;
};
