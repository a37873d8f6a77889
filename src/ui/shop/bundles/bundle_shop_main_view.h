// The shopping centre's page for bundles, with a tab for each one on sale.
#pragma once

#include "ui/shop/bundles/bundle_view.h"
#include "ui/shop/shopping_center_view_base.h"

namespace lobby {
class UI_Bundle_Shop_Main;
}  // namespace lobby

struct SubViewInfo {
    std::string ViewUrl;
    BundleView& (*wrap)(ui::Component& component);
};

class UIRechargeBundleShopMainView : public ViewOf<lobby::UI_Bundle_Shop_Main, UIShoppingCenterViewBase> {
public:
    using Config = BundleView::Config;

    UIRechargeBundleShopMainView();
    static const SubViewInfo* GetSubViewInfo(const Config& config);  // null if the bundle's type has no view

    void SetRechargeShopType(int rechargeShopType, int activityId) override;
    void RefreshTabRedDot();

private:
    struct TabActivityInfo {
        Ref<ActivityInfo> activity;
        Config config;
    };
    struct SubView {
        const SubViewInfo* info = nullptr;
        Ref<BundleView> view;
    };

    void Init() override;
    void OnShow() override;
    void FollowSale();
    void BuildTabs();
    void OnTabClick(int index);
    void ShowSubView(int index);
    BundleView& ViewFor(const TabActivityInfo& tab, const SubViewInfo& info);

    std::vector<TabActivityInfo> mTabActivityInfo;
    std::map<int, SubView> mSubViews;  // by activity id
    Ref<BundleView> mCurrentView;
    int lastSelectedIndex = 0;
};
