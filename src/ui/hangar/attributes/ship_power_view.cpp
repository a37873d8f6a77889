/*
 * Writes a ship's total power as a localized label and a number with separators, and hides it
 * without a ship.
 */
#include "ui/hangar/attributes/ship_power_view.h"

#include "config/loc.h"
#include "framework/text/number_text.h"
#include "items/ship_item_data.h"
#include "ui/lobby/UI_ShipPower.h"

void UIShipPowerView::Init() { FillTexts(Guard(this, &UIShipPowerView::UpdateShipPower)); }

void UIShipPowerView::SetShip(const std::shared_ptr<ShipItemData>& ship) {
    mShip = ship;
    mMain->m_Power->SetVisible(ship != nullptr);
    UpdateShipPower();
}

void UIShipPowerView::UpdateShipPower() {
    // Init also hands this method to FillTexts, so it must cope with no ship.
    if (mShip) mMain->m_Power->SetText(Loc("LOC_POWER") + " " + Utils::ToThousand(mShip->TotalPowerInt()));
}
