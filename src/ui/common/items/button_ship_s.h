// The card of a ship, or of its fragments.
#pragma once

#include "engine/ui/long_press.h"
#include "ui/common/UI_Button_Ship_S_Layout.h"
#include "ui/common/items/common_item_view.h"

class ShipItemData;

namespace common {

// Shows a ship or its fragments behind the ICommonItemView interface. The amount comes from the
// item itself, which is why SetAmount does nothing.
class UI_Button_Ship_S : public UI_Button_Ship_S_Layout, public ICommonItemView {
public:
    void SetCommonItemData(const std::shared_ptr<CommonItemData>& item) override;
    void SetAmount(int64_t) override {}
    void SetStyleType(ItemStyleType style) override;
    void SetCommonItemTipsType(CommonItemTipsType type) override {
        // Tips open for Default only; every other type turns them off, for clicks and long presses
        // alike.
        mShowItemInfoEnable = type == CommonItemTipsType::Default;
    }
    void SetLongPressShowCommonItemTips(bool isLongPress) override;
    void AddShowCommonItemTipsListener(TipsListener listener) override { mShowItemTipsListener = std::move(listener); }

    void ShowFusionState(bool shown);
    void ShowLikeState(bool shown);
    void ShowLockState(bool shown);

    // Removes the card's own click handler too. The next SetCommonItemData brings it back unless
    // long press is on.
    void ClearClickEvent() { onClick.Clear(); }
    void RegistExtraClickEvent(Callback<void()> action) { onClick.Append(this, std::move(action)); }

private:
    // Also sets the fragment flags and the page, so it is more than a getter.
    std::shared_ptr<ShipItemData> ShipOfItem();
    bool IsSmall() const;
    void ShowShip(const ShipItemData& ship);
    void ShowAuras(const ShipItemData& ship);
    void OnShipClick(ui::EventContext& context);
    bool ShowTips();  // returns false if the ship has no tips

    std::shared_ptr<CommonItemData> mCommonItemData;
    TipsListener mShowItemTipsListener;
    std::unique_ptr<ui::LongPress> mLongPressGesture;
    // At most one of the two fragment flags is true; both are false for a plain ship.
    bool mIsLongPress = false, mShowItemInfoEnable = true, mIsFragment = false, mIsFragmentBlessing = false;
};

}  // namespace common
