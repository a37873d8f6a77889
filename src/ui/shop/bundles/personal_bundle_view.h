// A bundle for which the player selects an item for every slot before paying.
#pragma once

#include "ui/shop/bundles/bundle_view.h"

namespace lobby {
class UI_PersonalBundle_Main;
class UI_PersonalItem;
}  // namespace lobby

class UIRechargeBundlePersonView : public ViewOf<lobby::UI_PersonalBundle_Main, BundleView> {
public:
    UIRechargeBundlePersonView();

    // Call before leaving the page. Returns false while asking the player whether to discard the selection.
    bool ShowLeaveTips(Callback<void()> goOn);
    void ShowLeaveTips();
    void ClearSelectedRewardItems();

private:
    void Init() override;
    void OnShow() override;
    void OnHide() override;
    void Refresh() override;
    BundleOffer CurrentOffer() const override;
    Task<> Buy(BundleOffer offer) override;
    void OnBought(const protocol::RechargeBundleItemInfo& record) override;

    void FillSlot(lobby::UI_PersonalItem& slot, int index);
    void Choose(int slot, int candidate);
    bool IsComplete() const;
    bool AskToLeave(Callback<void()> goOn, Callback<void()> stay);

    int mActivityId = 0;
    std::vector<int> mSelected;        // index of the selected item for each slot, or -1
    CommonItemList mClaimRewardItems;  // the goods of the latest purchase
};
