/*
 * Declares the small button for general items, a view behind the ICommonItemView interface. Set an
 * item first, then style, amount, tips type and listener; the touch handlers use whatever is
 * stored when the touch happens.
 */
#pragma once

#include "engine/ui/loader.h"
#include "engine/ui/long_press.h"
#include "ui/common/UI_Button_Item_S_Layout.h"
#include "ui/common/items/common_item_view.h"

struct crew_enchant_min_max_desc;

namespace common {

class UI_Button_Item_S : public UI_Button_Item_S_Layout, public ICommonItemView {
public:
    void SetCommonItemData(const std::shared_ptr<CommonItemData>& item) override;
    void SetAmount(int64_t amount) override;
    void SetStyleType(ItemStyleType style) override;
    void SetCommonItemTipsType(CommonItemTipsType type) override { mCommonItemTipsType = type; }
    void SetLongPressShowCommonItemTips(bool) override {}
    void AddShowCommonItemTipsListener(TipsListener listener) override { mShowItemTipsListener = std::move(listener); }

    // Shows "specialAmount/amount", such as "3/10".
    void SetCommonItemDataWithSpecialAmount(const std::shared_ptr<CommonItemData>& item, int64_t specialAmount);
    void SetEnchantDescData(const crew_enchant_min_max_desc& desc);

    // Clicks are heard on the frame, not on the whole button. This also removes the button's own
    // handler, but not the long press.
    void ClearClickEvent() { m_ItemFrame->onClick.Clear(); }
    void RegistExtraClickEvent(Callback<void()> action) { m_ItemFrame->onClick.Append(this, std::move(action)); }

private:
    void ShowItem(const std::string& amount);
    void ShowEnchantStars();
    void ListenToTouches();
    bool IsInBattle() const;
    void OnItemClick(ui::EventContext& context);
    void ShowNotice();
    void ShowItemWindow();
    void ShowPotionWindow();
    bool TellsNothingWhenHeld() const;
    void OnItemLongPress();
    void OnItemLongPressEnd();

    // Null when nothing is shown or when SetEnchantDescData was used; touches then have no effect.
    std::shared_ptr<CommonItemData> mCommonItemData;
    CommonItemTipsType mCommonItemTipsType = CommonItemTipsType::Default;
    TipsListener mShowItemTipsListener;
    // Created with the first item and then kept, so its handlers are attached once.
    std::unique_ptr<ui::LongPress> mLongPressGesture;
};

}  // namespace common
