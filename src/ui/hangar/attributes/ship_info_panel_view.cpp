/*
 * Wraps a UIShipAttrListView and fills it with a skills block above an attributes block.
 */
#include "ui/hangar/attributes/ship_info_panel_view.h"

#include "ui/framework/ui_view_manager.h"
#include "ui/hangar/attributes/ship_attr_list_view.h"
#include "ui/lobby/UI_ShipInfo_Panel.h"

UIShipInfoPanelView::UIShipInfoPanelView() = default;

void UIShipInfoPanelView::Init() {
    mShipAttrListView = &UIViewManager::Instance().CreateView<UIShipAttrListView>(mMain->m_List_Info);
    AddChild(*mShipAttrListView, true);
}

void UIShipInfoPanelView::SetShip(const std::shared_ptr<ShipItemData>& ship, bool showAttrTips, bool showAttrDetail) {
    // This goes first: it empties the list and stores the ship that the next two calls read.
    mShipAttrListView->SetShip(ship);
    mShipAttrListView->SetSkills();
    mShipAttrListView->SetBaseAttributes(showAttrTips, showAttrDetail);
}
