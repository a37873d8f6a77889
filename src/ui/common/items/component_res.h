// A resource counter: icon and amount.
#pragma once

#include "ui/common/UI_Component_Res_Layout.h"
#include "ui/common/items/common_item_view.h"

namespace common {

class UI_Component_Res : public UI_Component_Res_Layout, public ICommonItemView {
public:
    // The values are used as page indexes of m_c1, so their order must match the layout.
    enum class TitleColor { White, Green, Red };

    // Read at the moment an amount is set, so set it before SetCommonItemData; changing it later
    // does not redraw the text.
    bool ShowLimit = false;

    void SetCommonItemData(const std::shared_ptr<CommonItemData>& item) override;
    void SetAmount(int64_t amount) override;
    void AddSign(bool positive);
    void SetTitleColor(TitleColor color);
    void SetRefillPage(int page);

    void SetStyleType(ItemStyleType) override {}
    void SetCommonItemTipsType(CommonItemTipsType) override {}
    void SetLongPressShowCommonItemTips(bool) override {}
    // The listener is dropped, because this counter opens no tips.
    void AddShowCommonItemTipsListener(TipsListener) override {}

private:
    std::shared_ptr<CommonItemData> mItem;
};

}  // namespace common
