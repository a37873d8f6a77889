// Bundles that are bought once, and then give rewards for each level or day.
#pragma once

#include "ui/shop/bundles/bundle_view.h"

namespace lobby {
class UI_DailyProgreeionItem;
class UI_DailyProgressionBundle_Main;
class UI_LevelProgressionBundle_Main;
class UI_BundleLevel_Item;
}  // namespace lobby

class UILevelProgressionBundleShopSubView : public ViewOf<lobby::UI_LevelProgressionBundle_Main, BundleView> {
public:
    UILevelProgressionBundleShopSubView();

private:
    void Init() override;
    void OnShow() override;
    void Refresh() override;
    void OnBought(const protocol::RechargeBundleItemInfo& record) override;
    bool LeadsToShop() const override { return false; }
    void ItemRenderer(lobby::UI_BundleLevel_Item& row, const RechargeBundle::ProgressConfig& level);
    Task<> ClaimLevel(RechargeBundle::ProgressConfig level);
};

// Shows the daily rewards after the purchase. UIRechargeBundleShopSubView sells the bundle.
class UIDailyProgressionBundleShopSubView : public ViewOf<lobby::UI_DailyProgressionBundle_Main, BundleView> {
public:
    UIDailyProgressionBundleShopSubView();

private:
    void OnShow() override;
    void Refresh() override;
    void OnBought(const protocol::RechargeBundleItemInfo&) override {}
    void ShowDay(lobby::UI_DailyProgreeionItem& row, const RechargeBundle::ProgressConfig& day, int nextDay);
    void RefreshNextRewardItem();
    Task<> ClaimDay();

    bool HasNewPeriodBegun() const;
    int LastDay() const;  // returns the last claimed day

    Ref<lobby::UI_DailyProgreeionItem> mNextRewardItem;
};
