// Offers a refill to a player who lacks energy: from the temporary bag if available, otherwise from the shop.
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
    static bool IsPointItem(int itemSubType);
    static void ShowFor(const item_raw& pointItem, Callback<void()> onSupplied = {});

    void SetItem(const item_raw& pointItem);
    void SetBuyInfo();
    void SetItemSupplementListener(Callback<void()> callback) { mItemSupplementCallback = std::move(callback); }
    // Sort order: returns whether `a` expires before `b`.
    static bool TempBagListSort(const protocol::TempBagItem& a, const protocol::TempBagItem& b);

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
    std::shared_ptr<CommonItemData> mOffer;  // null if there is nothing to offer
    std::optional<uint32_t> mTempBagId;      // std::nullopt if the offer is from the shop
    const shop_raw* mShopRaw = nullptr;
    Callback<void()> mItemSupplementCallback;
    bool mIsAsking = false;
};
