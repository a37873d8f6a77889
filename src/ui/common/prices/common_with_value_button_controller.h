// What makes a button a price button. It shows one or two costs, stays up to date while the bag changes, and lets a tap
// through when the player can pay; else it tells what is missing.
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

struct PriceParts {  // where a cost is shown; the state's page 1 means that it cannot be paid
    ui::Loader* icon = nullptr;
    ui::Text* text = nullptr;
    ui::Controller* state = nullptr;
};

class CommonWithValueButtonController {
public:
    using Cost = std::shared_ptr<UniversalItemData>;

    virtual ~CommonWithValueButtonController() = default;

    void SetUniversalItem(const Cost& cost, bool useFreeLoc = false);  // with it, nothing to pay reads "Free"
    void SetMultiUniversalItem(const Cost& first, const Cost& second);
    void SetAmountText(const std::string& text);  // in place of a price

    // Looks into the bag, and shows whether it is enough.
    bool CheckUniversalItemEnough();
    bool CheckMultiUniversalItemEnough();
    void SetItemEnough(bool enough);
    void SetExtraEnough(bool enough);  // a condition of the caller, such as a daily limit
    bool ItemEnough() const { return mItemEnough; }
    bool ExtraEnough() const { return mExtraEnough; }
    const Cost& CostItem() const { return mUniversalItemData; }

    void AddClickListener(Callback<void(ui::EventContext&)> action) { mOnClick = std::move(action); }  // there is one
    void RemoveClickListener() { mOnClick = nullptr; }
    // One that returns true has taken the tap.
    void AddExtraTryShowMsgBox(Callback<bool()> condition) { mExtraCheckMsgBox.push_back(std::move(condition)); }
    void AddItemChangedListener(Callback<void()> action) { mItemRefreshCallback0 = std::move(action); }
    void AddItemSupplementListener(Callback<void()> action) { mItemSupplementCallback0 = std::move(action); }
    void SetUseCustomButtonClick(bool isCustom);  // the caller listens to the button itself
    void SetDisableShowNotEnoughTips(bool disable) { mDisableShowNotEnoughTips = disable; }
    void SetDisableCheckEnough(bool disable) { mDisableCheckEnough = disable; }

    bool TryShowResNotEnoughTips();  // true: it could not be paid
    static bool TryShowResNotEnoughTips(const Cost& cost);
    static void ShowResNotEnoughTips(const UniversalItemData* cost, Callback<void()> onSupplied = {});

protected:
    void SetComponents(ui::Button& button, const PriceParts& single);
    void SetMultiItemComponents(const PriceParts& first, const PriceParts& second);
    void ShowIcon(const std::string& url);
    void ShowSmallIconAndAmount(int itemId, int amount);
    void LeaveCostToListener();  // what is shown is not held against the bag here

private:
    void Show(const PriceParts& parts, const UniversalItemData* cost);  // null: nothing there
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
    Callback<void()> mItemSupplementCallback0;  // the player has got the energy that he lacked
    std::vector<Callback<bool()>> mExtraCheckMsgBox;
};
