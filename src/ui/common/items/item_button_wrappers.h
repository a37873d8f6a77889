// Buttons of items with additions, such as a tick or an animation.
#pragma once

#include "engine/ui/controller.h"
#include "ui/common/UI_Button_Item_S_Common_Layout.h"
#include "ui/common/UI_Button_Item_S_Multiply_Layout.h"
#include "ui/common/UI_Button_Item_Transition_Layout.h"
#include "ui/common/UI_Button_XP_Item_S_Multiply_Layout.h"
#include "ui/common/items/button_item_s.h"
#include "ui/common/ui_effect.h"

namespace common {

// State and item take separate ways: the state selects a page of this button, while the calls of
// ICommonItemView go to the inner button.
class UI_Button_Item_S_Common : public UI_Button_Item_S_Common_Layout,
                                public ItemViewWrapper,
                                public ICommonItemStateView {
public:
    void SetStateType(ItemStateType state) override {
        m_c1->SetSelectedPageNamedLike(state);
        // The effect starts on each call with Hint, even if the button is in that state already.
        if (state == ItemStateType::Hint) ShowUIEffect(*m_Holder, "FX_UIEffect_GotRewardIcon");
    }

private:
    // The wrapper asks for the inner button on each call, so the layout must be built before the
    // first one.
    ICommonItemView& Inner() override { return *m_Button_Item_S; }
};

// Does not implement ICommonItemStateView, so it cannot serve as the content for ShowRewardIn,
// which casts to that interface.
class UI_Button_Item_S_Multiply : public UI_Button_Item_S_Multiply_Layout, public ItemViewWrapper {
    ICommonItemView& Inner() override { return *m_Button_Item_S; }
};

// For lists in which the items appear one by one.
class UI_Button_Item_Transition : public UI_Button_Item_Transition_Layout, public ItemViewWrapper {
    ICommonItemView& Inner() override { return *m_Item; }
};

// Forwards like UI_Button_Item_S_Multiply, but on a layout of its own.
class UI_Button_XP_Item_S_Multiply : public UI_Button_XP_Item_S_Multiply_Layout, public ItemViewWrapper {
    ICommonItemView& Inner() override { return *m_Button_Item_S; }
};

}  // namespace common
