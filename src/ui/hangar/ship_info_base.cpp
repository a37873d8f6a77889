/*
 * Fills the panels around a ship from its item data and config row. BelongTo must run before
 * SetShip, because it creates the attribute view that SetShip uses.
 */
#include "ui/hangar/ship_info_base.h"

#include "config/ship_info_raw.h"
#include "items/ship_item_data.h"
#include "ui/framework/ui_view_manager.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/hangar/attributes/ship_info_panel_view.h"
#include "ui/lobby/lobby_top_bar_window.h"

namespace lobby {

void UI_ShipInfoBase::BelongTo(UIWindow& window) {
    mShipInfoPanelView = &UIViewManager::Instance().CreateView<UIShipInfoPanelView>(m_List_Info);
    mShipInfoPanelView->SetParent(window, true);
    UILobbyTopBarWindow::RegisterShowShip(window.Url());
}

void UI_ShipInfoBase::SetShip(const std::shared_ptr<ShipItemData>& ship, bool showAttrTips, bool showAttrDetail) {
    mShipInfoPanelView->SetShip(ship, showAttrTips, showAttrDetail);
    if (auto* bar = UIWindowManager::Instance().GetWindow<UILobbyTopBarWindow>()) bar->SetShip(ship);
    SetShipInfo(*ship->ShipInfoRaw());
}

void UI_ShipInfoBase::SetShipInfo(const ship_info_raw& ship) {
    m_nation->SetUrl(ship.ShipNationIconPath());
    m_rarity->SetRarity(ship.rarity);
    m_attack_type->SetText(ship.LocalizationTag());
}

// The index counts from 0. With a count of 2, index 0 shows only the right arrow and index 1 only
// the left; index 0 with a count of 0 or 1 hides both.
void UI_ShipInfoBase::ShowArrows(int index, int count) {
    m_Button_Left->SetVisible(index > 0);
    m_Button_Right->SetVisible(index < count - 1);
}

}  // namespace lobby
