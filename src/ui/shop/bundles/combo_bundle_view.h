// A bundle whose parts are sold separately. Players who buy enough parts can claim an extra reward.
#pragma once

#include "ui/shop/bundles/bundle_view.h"

namespace lobby {
class UI_ComboBundle_Main;
}  // namespace lobby

class UIComboBundleShopSubView : public ViewOf<lobby::UI_ComboBundle_Main, BundleView> {
public:
    UIComboBundleShopSubView();

private:
    void Init() override;
    void OnShow() override;
    void Refresh() override;
    void OnBought(const protocol::RechargeBundleItemInfo& record) override;

    void RefreshProgressBar();
    int BoughtAndUnclaimed() const;
    std::vector<BundleOffer> Parts() const;
};
