// Turns a button into a price button. It shows one or two costs and updates them when the bag changes. A tap calls the
// listener if the player can pay; otherwise it shows what is missing.
//
//     button->SetUniversalItem(price);
//     button->CheckUniversalItemEnough();
//     button->AddClickListener(Guard(this, &UIShopWindow::Buy));
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/ui/button.h"

class UniversalItemData;

namespace protocol {
class ItemChgNtfMsg;
}

namespace ui {
class Loader;
class Text;
}  // namespace ui

struct PriceParts {
    ui::Loader* icon = nullptr;
    ui::Text* text = nullptr;
    ui::Controller* state = nullptr;  // set to page 1 if the player cannot pay
};

class CommonWithValueButtonController {
public:
    using Cost = std::shared_ptr<UniversalItemData>;

    virtual ~CommonWithValueButtonController() = default;

    void SetUniversalItem(const Cost& cost, bool useFreeLoc = false);  // useFreeLoc: shows "Free" for an amount of 0
    void SetMultiUniversalItem(const Cost& first, const Cost& second);
    void SetAmountText(const std::string& text);

    // Also shows on the button whether the player can pay.
    bool CheckUniversalItemEnough();
    bool CheckMultiUniversalItemEnough();
    void SetItemEnough(bool enough);
    void SetExtraEnough(bool enough);  // whether the conditions besides the price are met
    bool ItemEnough() const { return mItemEnough; }
    bool ExtraEnough() const { return mExtraEnough; }
    const Cost& CostItem() const { return mUniversalItemData; }

    // Replaces the previous listener.
    void AddClickListener(Callback<void(ui::EventContext&)> action) { mOnClick = std::move(action); }
    void RemoveClickListener() { mOnClick = nullptr; }
    // If `condition` returns true, a tap does not call the click listener.
    void AddExtraTryShowMsgBox(Callback<bool()> condition) { mExtraCheckMsgBox.push_back(std::move(condition)); }
    void AddItemChangedListener(Callback<void()> action) { mItemRefreshCallback0 = std::move(action); }
    void AddItemSupplementListener(Callback<void()> action) { mItemSupplementCallback0 = std::move(action); }
    void SetUseCustomButtonClick(bool isCustom);  // if true, the caller handles the button's clicks
    void SetDisableShowNotEnoughTips(bool disable) { mDisableShowNotEnoughTips = disable; }
    void SetDisableCheckEnough(bool disable) { mDisableCheckEnough = disable; }

    bool TryShowResNotEnoughTips();  // returns false if the player can pay
    static bool TryShowResNotEnoughTips(const Cost& cost);
    static void ShowResNotEnoughTips(const UniversalItemData* cost, Callback<void()> onSupplied = {});

protected:
    void SetComponents(ui::Button& button, const PriceParts& single);
    void SetMultiItemComponents(const PriceParts& first, const PriceParts& second);
    void ShowIcon(const std::string& url);
    void ShowSmallIconAndAmount(int itemId, int amount);
    void LeaveCostToListener();  // the listener checks whether the player can pay

private:
    void Show(const PriceParts& parts, const UniversalItemData* cost);  // null hides the cost
    void FollowBag();
    void SetGray(bool gray);
    void OnButtonClick(ui::EventContext& context);
    void OnChangedItemRsp(const protocol::ItemChgNtfMsg& notice);

    ui::Button* mButton = nullptr;
    PriceParts mSingle, mMulti1, mMulti2;
    Cost mUniversalItemData, mMultiUniversalItemData1, mMultiUniversalItemData2;
    bool mItemEnough = true, mExtraEnough = true;
    bool mIsTextButton = false, mIsMultiRes = false;
    bool mDisableShowNotEnoughTips = false, mDisableCheckEnough = false;
    Callback<void(ui::EventContext&)> mOnClick;
    Callback<void()> mItemRefreshCallback0;
    Callback<void()> mItemSupplementCallback0;  // called when the player has got the missing energy
    std::vector<Callback<bool()>> mExtraCheckMsgBox;
};
