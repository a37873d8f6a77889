// Buttons of crews with additions, such as a tick or a price.
#pragma once

#include "ui/common/UI_Button_CrewItem_S_Multiply_Layout.h"
#include "ui/common/UI_Button_CrewItem_Transition_Layout.h"
#include "ui/common/items/button_crew_item_s.h"

namespace common {

class UI_Button_CrewItem_S_Multiply : public UI_Button_CrewItem_S_Multiply_Layout,
                                      public ItemViewWrapper,
                                      public ICommonItemStateView {
public:
    void SetCommonItemData(const std::shared_ptr<CommonItemData>& item) override;
    void SetStateType(ItemStateType state) override;

private:
    ICommonItemView& Inner() override { return *m_Button_CrewItem; }
};

// For lists in which the items appear one by one.
class UI_Button_CrewItem_Transition : public UI_Button_CrewItem_Transition_Layout, public ItemViewWrapper {
    ICommonItemView& Inner() override { return *m_Item; }
};

}  // namespace common
