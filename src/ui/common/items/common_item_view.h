// Interface of all buttons that show something the player owns, wins or pays with. Lists create the component that the
// item names (CommonItemData::CommonItemViewUrl), and fill it through this interface.
#pragma once

#include <cstdint>
#include <memory>

#include "base/names.h"
#include "base/tracked.h"

class CommonItemData;
class UIWindow;

// The names must match those of the pages in the button's layout.
ENUM(ItemStyleType, Normal, NoNum, FirstWin, Upgrade, ItemNotEnough, Icon, CheckInReward, ShipIndex, NoStar,
     SpecialDrop, CommonDrop, ShipIndexLocked, ClaimItem, ShipUpgrade, Extra, FirstPay, Tournament)

ENUM(ItemStateType, Normal, Hint, Locked, Received, ResFull, Redpoint, New, Training, SellSelect)

enum class CommonItemTipsType { None, Default, SpecialAction, BattleResult, PvpReward };  // the tips that a tap opens

struct ICommonItemView {
    using TipsListener = Callback<void(CommonItemTipsType, UIWindow*)>;

    virtual ~ICommonItemView() = default;
    virtual void SetCommonItemData(const std::shared_ptr<CommonItemData>& item) = 0;  // null clears the previous item
    virtual void SetAmount(int64_t amount) = 0;
    virtual void SetStyleType(ItemStyleType style) = 0;
    virtual void SetCommonItemTipsType(CommonItemTipsType type) = 0;
    virtual void SetLongPressShowCommonItemTips(bool isLongPress) = 0;      // has an effect only on ship buttons
    virtual void AddShowCommonItemTipsListener(TipsListener listener) = 0;  // replaces the previous listener
};

struct ICommonItemStateView {
    virtual ~ICommonItemStateView() = default;
    virtual void SetStateType(ItemStateType state) = 0;
};

struct ItemViewWrapper : ICommonItemView {
    void SetCommonItemData(const std::shared_ptr<CommonItemData>& item) override { Inner().SetCommonItemData(item); }
    void SetAmount(int64_t amount) override { Inner().SetAmount(amount); }
    void SetStyleType(ItemStyleType style) override { Inner().SetStyleType(style); }
    void SetCommonItemTipsType(CommonItemTipsType type) override { Inner().SetCommonItemTipsType(type); }
    void SetLongPressShowCommonItemTips(bool isLongPress) override {
        Inner().SetLongPressShowCommonItemTips(isLongPress);
    }
    void AddShowCommonItemTipsListener(TipsListener listener) override {
        Inner().AddShowCommonItemTipsListener(std::move(listener));
    }

protected:
    virtual ICommonItemView& Inner() = 0;
};
