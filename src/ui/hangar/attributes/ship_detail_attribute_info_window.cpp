/*
 * Opens a closable box that holds a UIShipInformationView as its child and hands the ship on to
 * it.
 */
#include "ui/hangar/attributes/ship_detail_attribute_info_window.h"

#include "ui/framework/ui_view_manager.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/hangar/attributes/ship_information_view.h"
#include "ui/lobby/UI_ShipDetailAttribute_Main.h"

void UIShipDetailAttributeInfoWindow::Init() {
    UIWindow::Init();
    HideOnClick({mMain->m_Bg, mMain->m_bg->m_Button_Close});
    mShipInformationView = &UIViewManager::Instance().CreateView<UIShipInformationView>(mMain->m_ShipInformation);
    AddChild(*mShipInformationView, true);
}

// Needs Init to have run, since that creates the view used here. A null ship is passed on as it
// is.
void UIShipDetailAttributeInfoWindow::SetShip(const std::shared_ptr<ShipItemData>& ship) {
    mShipInformationView->SetShip(ship);
    mMain->m_List_Attr->RemoveChildrenToPool();
}

WINDOW(UIShipDetailAttributeInfoWindow, .blurred = true)
