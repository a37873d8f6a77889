// For a player who is short of energy: it offers a refill that waits in the temporary bag, or else one to buy.
#pragma once

#include <optional>

#include "base/task.h"
#include "ui/framework/ui_window.h"

namespace common {
class UI_SupplyTips_Main_Transition;
}

namespace protocol {
class TempBagItem;
}  // namespace protocol

class CommonItemData;
struct item_raw;
struct shop_raw;

class UISupplyTipsWindow : public WindowOf<common::UI_SupplyTips_Main_Transition> {
public:
    static bool IsPointItem(int itemSubType);  // the kinds of energy that it is for
    static void ShowFor(const item_raw& pointItem, Callback<void()> onSupplied = {});

    void SetItem(const item_raw& pointItem);
    void SetBuyInfo();
    void SetItemSupplementListener(Callback<void()> callback) { mItemSupplementCallback = std::move(callback); }
    static bool TempBagListSort(const protocol::TempBagItem& a, const protocol::TempBagItem& b);  // a expires first

    void OnUseButtonClick();
    void OnBuyButtonClick();

private:
    void Init() override;
    void OnHide() override;
    const protocol::TempBagItem* FindOffer() const;
    void ShowOffer(std::shared_ptr<CommonItemData> offer);
    void TakeWithinLimit();
    Task<> Take();

    const item_raw* mItemRaw = nullptr;
    std::shared_ptr<CommonItemData> mOffer;  // null when there is none
    std::optional<uint32_t> mTempBagId;      // of the offer; without one it is the shop's
    const shop_raw* mShopRaw = nullptr;
    Callback<void()> mItemSupplementCallback;
    bool mIsAsking = false;
};
