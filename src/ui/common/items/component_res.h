// The counter of a resource: its icon and how much there is, with the limit of the bag, a sign or a colour if need be.
#pragma once

#include "ui/common/UI_Component_Res_Layout.h"
#include "ui/common/items/common_item_view.h"

namespace common {

class UI_Component_Res : public UI_Component_Res_Layout, public ICommonItemView {
public:
    enum class TitleColor { White, Green, Red };

    bool ShowLimit = false;

    void SetCommonItemData(const std::shared_ptr<CommonItemData>& item) override;
    void SetAmount(int64_t amount) override;
    void AddSign(bool positive);
    void SetTitleColor(TitleColor color);
    void SetRefillPage(int page);  // in the top bar the same pages tell whether it is refilling, and give no colour

    void SetStyleType(ItemStyleType) override {}
    void SetCommonItemTipsType(CommonItemTipsType) override {}
    void SetLongPressShowCommonItemTips(bool) override {}
    void AddShowCommonItemTipsListener(TipsListener) override {}

private:
    std::shared_ptr<CommonItemData> mItem;
};

}  // namespace common
