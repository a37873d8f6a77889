// A bundle that the player puts together before he pays: one item in every slot.
#pragma once

#include "ui/shop/bundles/bundle_view.h"

namespace lobby {
class UI_PersonalBundle_Main;
class UI_PersonalItem;
}  // namespace lobby

class UIRechargeBundlePersonView : public ViewOf<lobby::UI_PersonalBundle_Main, BundleView> {
public:
    UIRechargeBundlePersonView();

    // For the shopping centre, before the player goes elsewhere: false while he is asked whether to give up his choice.
    bool ShowLeaveTips(Callback<void()> goOn);
    void ShowLeaveTips();  // after he has gone: who keeps his choice comes back to it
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

    int mActivityId = 0;               // whose slots these are
    std::vector<int> mSelected;        // by slot, the place of the item there; -1 for none
    CommonItemList mClaimRewardItems;  // as they were when he paid
};
