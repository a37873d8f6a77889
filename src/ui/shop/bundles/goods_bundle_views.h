// Shop views for bundles whose content the player cannot choose.
#pragma once

#include "ui/shop/bundles/bundle_view.h"

namespace lobby {
class UI_ColorGachaBundle;
class UI_StarterBundle_Main;
}  // namespace lobby

// Sells ordinary bundles and those with daily rewards.
class UIRechargeBundleShopSubView : public ViewOf<lobby::UI_StarterBundle_Main, BundleView> {
public:
    UIRechargeBundleShopSubView();

private:
    void Init() override;
    void Refresh() override;
    void OnBought(const protocol::RechargeBundleItemInfo& record) override;
    void ShowGoods();
};

class UIRechargeBundleColorGachaView : public ViewOf<lobby::UI_ColorGachaBundle, BundleView> {
public:
    UIRechargeBundleColorGachaView();

private:
    void Init() override;
    void Refresh() override;
    void OnBought(const protocol::RechargeBundleItemInfo& record) override;
};
