/*
 * Shows a ship's name plate and, on a click on its colour icon, a small tip that names the colour.
 * The view sets the tip's colour and position once the window is there. The tip hides itself after
 * a while.
 */
#include "ui/hangar/attributes/ship_information_view.h"

#include "config/loc.h"
#include "config/ship_info_raw.h"
#include "items/ship_item_data.h"
#include "ui/common/widgets/ship_info.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_ShipColorTips_Main.h"

void UIShipInformationView::Init() {
    mMain->m_ShipColorIcon->onClick.Add(this, &UIShipInformationView::OnShipColorIcon);
}

void UIShipInformationView::SetShip(const std::shared_ptr<ShipItemData>& ship) {
    mShipItemData = ship;
    // A null ship leaves the plate's old content in place; only the click handler is then without
    // effect.
    if (ship) mMain->SetShipInfo(*ship);
}

void UIShipInformationView::OnShipColorIcon() {
    if (!mShipItemData) return;
    const auto setUp = [this](UIShipColorTipsWindow* tips) {
        // Checked again, because SetShip may have cleared the ship before the window was ready.
        if (mShipItemData) tips->SetColor(*mShipItemData->ShipInfoRaw());
        tips->SetPos(*mMain->m_ShipColorIcon);
    };
    UIWindowManager::Instance().ShowWindow<UIShipColorTipsWindow>(Guard(this, setUp));
}

void UIShipColorTipsWindow::Init() {
    UIPlacedTipWindow::Init();
    SetPanel(mMain->m_ShipColorTips);
}

void UIShipColorTipsWindow::OnShow() {
    UIPlacedTipWindow::OnShow();
    After(3000, &UIShipColorTipsWindow::Hide);
}

void UIShipColorTipsWindow::SetColor(const ship_info_raw& ship) {
    lobby::UI_ShipColorTips& panel = *mMain->m_ShipColorTips;
    panel.m_ShipColorIcon->SetUrl(ship.ShipColorIconPath());
    panel.m_ShipColorName->m_ShipColorName->SetText(Loc(fmt::format("LOC_SHIP_COLOR_{}", ship.color_type)));
    // Colour types start at 1 and pages at 0: type 3 uses LOC_SHIP_COLOR_3 and page 2.
    panel.m_ShipColorName->m_c1->SetSelectedIndex(ship.color_type - 1);
}

void UIShipColorTipsWindow::SetPos(const ui::Object& icon) { SetPosition(icon, {0.5f, 0.17f}, {0.7f, 0}); }

WINDOW(UIShipColorTipsWindow, .layer = UILayerOrder::POP)
