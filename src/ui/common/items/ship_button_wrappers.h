// Cards of ships with additions, such as a tick or an animation.
#pragma once

#include "engine/ui/controller.h"
#include "ui/common/UI_Button_Ship_S_Common_Layout.h"
#include "ui/common/UI_Button_Ship_S_Multiply_Formation_Layout.h"
#include "ui/common/UI_Button_Ship_S_Multiply_Layout.h"
#include "ui/common/UI_Button_Ship_S_Transition_Layout.h"
#include "ui/common/UI_ShipWithExp_Multiply_Layout.h"
#include "ui/common/items/button_ship_s.h"

namespace common {

// The state selects a page of this button's own controller; the item, amount, style and tips go to
// the card inside.
class UI_Button_Ship_S_Common : public UI_Button_Ship_S_Common_Layout,
                                public ItemViewWrapper,
                                public ICommonItemStateView {
public:
    void SetStateType(ItemStateType state) override { m_c1->SetSelectedPageNamedLike(state); }

private:
    ICommonItemView& Inner() override { return *m_ShipCard_S; }
};

// Besides forwarding the item, it has a state page and access to marks on the card. SetStateType
// and ResetControllers both change m_c1, so the later call wins.
class UI_Button_Ship_S_Multiply : public UI_Button_Ship_S_Multiply_Layout,
                                  public ItemViewWrapper,
                                  public ICommonItemStateView {
public:
    void SetStateType(ItemStateType state) override { m_c1->SetSelectedPageNamedLike(state); }
    // Returns this button and the three controllers of its card to their first pages. Call it
    // before setting states, not after, or they are lost.
    void ResetControllers();
    // This and the next two call the card directly, because ICommonItemView has no such methods.
    void ShowFusionState(bool shown) { m_ShipCard_S->ShowFusionState(shown); }
    void ShowLikeState(bool shown) { m_ShipCard_S->ShowLikeState(shown); }
    void ShowLockState(bool shown) { m_ShipCard_S->ShowLockState(shown); }

private:
    ICommonItemView& Inner() override { return *m_ShipCard_S; }
};

// Has no state page of its own: unlike the two classes above, it passes the state on to the inner
// button, together with the item.
class UI_Button_Ship_S_Multiply_Formation : public UI_Button_Ship_S_Multiply_Formation_Layout,
                                            public ItemViewWrapper,
                                            public ICommonItemStateView {
public:
    void SetStateType(ItemStateType state) override { m_ShipButton->SetStateType(state); }

private:
    ICommonItemView& Inner() override { return *m_ShipButton; }
};

// For lists in which the items appear one by one.
class UI_Button_Ship_S_Transition : public UI_Button_Ship_S_Transition_Layout, public ItemViewWrapper {
    // Only the item calls are forwarded; there is no state to set through this class.
    ICommonItemView& Inner() override { return *m_ShipCardS; }
};

// Not an ICommonItemView, so FillItems cannot fill it. It takes a ShipItemData instead of a
// general item, because the bar needs the ship's experience and next level.
class UI_ShipWithExp_Multiply : public UI_ShipWithExp_Multiply_Layout {
public:
    // The ship must not be null: its experience is read without a check. The bar is calculated
    // only here, so call this again when the experience changes.
    void SetCommonItemData(const std::shared_ptr<ShipItemData>& ship);
    void SetStyleType(ItemStyleType style) { m_ShipButton->SetStyleType(style); }
    void SetCommonItemTipsType(CommonItemTipsType type) { m_ShipButton->SetCommonItemTipsType(type); }
};

}  // namespace common
