// Bundles that are bought once and pay out over the levels or the days that follow.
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

// Once it is bought; before that it is sold like an ordinary bundle.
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

    bool HasNewPeriodBegun() const;  // since he last took a reward
    int LastDay() const;             // that he has taken

    Ref<lobby::UI_DailyProgreeionItem> mNextRewardItem;  // it waits for the next period
};
