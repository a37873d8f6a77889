// A sequence of bundles. Each can be bought when the previous ones are sold out.
#pragma once

#include "ui/shop/bundles/bundle_view.h"

namespace lobby {
class UI_ChainBundle_Main;
}  // namespace lobby

class UIChainBundleShopSubView : public ViewOf<lobby::UI_ChainBundle_Main, BundleView> {
public:
    UIChainBundleShopSubView();

private:
    void Init() override;
    void Refresh() override;
    BundleOffer CurrentOffer() const override;
    void OnBought(const protocol::RechargeBundleItemInfo& record) override;
    bool LeadsToShop() const override { return false; }

    void ShowSubBundle(int index);
    int FirstOpen() const;  // index of the first part that is not sold out; the number of parts if all are

    int mShown = 0;
};
