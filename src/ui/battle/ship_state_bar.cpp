/*
 * Fills the bar over a ship and connects the elements of its layout to UIStateBarBase. Both
 * layouts name their elements alike, so one template serves the long and the short bar.
 */
#include "ui/battle/ship_state_bar.h"

#include "battle/rules/ship_object.h"
#include "ui/battle/UI_ShipBar.h"
#include "ui/battle/UI_ShipBarShort.h"

template <class Layout>
ShipStateBarOf<Layout>::ShipStateBarOf(Layout& component) : mUIShipBar(component) {
    mOriginalWidth = component.m_HPbarFriend->Width();
}

template <class Layout>
ui::Component& ShipStateBarOf<Layout>::Shipbar() const {
    return mUIShipBar;
}

template <class Layout>
void ShipStateBarOf<Layout>::Initialize(ShipObject& hostShip) {
    Layout& bar = mUIShipBar;
    const bool isOurs = hostShip.IsPlayerSide();
    // The layout has separate health bars for the two sides, and mParts gets those of the ship's
    // side.
    mParts = {.hp = isOurs ? static_cast<ui::ProgressBar*>(bar.m_HPbarFriend) : bar.m_HPbarEnemy,
              .drain = isOurs ? bar.m_HPbar_HP_Pre_increase_Friend : bar.m_HPbar_HP_Pre_increase_Enemy,
              .shield = bar.m_HPbarArmor,
              .action = bar.m_HPBar_Action,
              .limit = bar.m_HpLimit,
              .splitters = bar.m_LineList,
              .buffs = bar.m_List_buff};
    bar.m_HpbarColor->SetSelectedIndex(!isOurs);
    bar.m_text_LV->SetText(std::to_string(hostShip.Data().ShipLevel));
    bar.m_ShipTypeIcon->SetUrl(hostShip.Row().ShipTypeIconPath());
    bar.m_NameText->SetClippedText(hostShip.Data().LocShipName());
    // Color types count from 1 and the pages from 0, so type 3 selects page 2.
    bar.m_HPbar_LV->m_Property_color->SetSelectedIndex(hostShip.Row().color_type - 1);
    // Runs after mParts is set, so the base class finds the parts of this ship.
    UIStateBarBase::Initialize(hostShip);
}

template <class Layout>
void ShipStateBarOf<Layout>::Dispose() {
    UIStateBarBase::Dispose();
    mUIShipBar.Dispose();
}

// The members are defined in this file, so any further layout needs its own instantiation here.
template class ShipStateBarOf<battle::UI_ShipBar>;
template class ShipStateBarOf<battle::UI_ShipBarShort>;
