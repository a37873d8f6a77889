/*
 * Shows the outcome of raising a blessing. SetShip draws the ship as it is after the raise, and
 * when the fade-in ends the two ships are compared to list the new level and changed attributes.
 * Hiding the window raises an event so that the opener can carry on.
 */
#include "ui/hangar/blessings/blessing_result_window.h"

#include "config/ship_blessing_info_raw.h"
#include "items/ship_item_data.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/hangar/upgrade/ship_change_rows.h"
#include "ui/lobby/UI_BlessingUpComplete_Transition.h"

// Both ships must be non-null: the later one is read here, the earlier one when the fade-in ends.
void UIShipBlessingUpAttributeChangedWindow::SetShip(std::shared_ptr<ShipItemData> before,
                                                     std::shared_ptr<ShipItemData> after) {
    mBeforeShip = std::move(before);
    mAfterShip = std::move(after);
    const ShipItemData& ship = *mAfterShip;
    lobby::UI_BlessingUpComplete& panel = *mMain->m_WindowFrame;
    // Removes rows of an earlier showing. OnFadeInCompleted adds the new ones.
    panel.m_list->RemoveChildrenToPool();
    panel.m_shipName->SetText(ship.LocalizationName());
    panel.m_Stars->SetStars(ship.Star(), ship.AscensionLevel(), ship.BlessingLv());
    panel.m_Stars->SetWaitingBlessingUp(false, 0, 0);
    panel.m_blessingIcon->Show(ship_blessing_info_raw::GetData(ship.BlessingId()));
    panel.m_blessingLvDesc->Show(ship.BlessingId(), ship.BlessingLv(), true, ship.Rarity());
    const auto bottomOf = [](const ui::Object& object) { return object.Y() + object.Height(); };
    // The tips go below whichever part reaches lower: bottoms of 200 and 230 give max(240, 265) =
    // 265.
    panel.m_Tips->SetY(std::max(bottomOf(*panel.m_blessingIcon) + 40, bottomOf(*panel.m_blessingLvDesc) + 35));
}

void UIShipBlessingUpAttributeChangedWindow::PlayFadeInAnimation(Callback<void()> onComplete) {
    UIWindow::PlayFadeInAnimation(std::move(onComplete));
    if (IsLoaded()) mMain->m_WindowFrame->m_FadeIn->Play();
}

void UIShipBlessingUpAttributeChangedWindow::OnFadeInCompleted() {
    UIWindow::OnFadeInCompleted();
    if (!mAfterShip) return;
    ShowShipChanges(*mMain->m_WindowFrame->m_list, LevelChange(mBeforeShip->BlessingLv(), mAfterShip->BlessingLv()),
                    ChangedAttributes(*mBeforeShip, *mAfterShip));
}

void UIShipBlessingUpAttributeChangedWindow::OnBlankClicked(ui::EventContext&) {
    // Clicks are ignored until SetShip has supplied the ships.
    if (mAfterShip) Hide();
}

void UIShipBlessingUpAttributeChangedWindow::OnHide() {
    UIToastWindowBase::OnHide();
    OnBlessingUpCompleteListener.Raise();
}

WINDOW(UIShipBlessingUpAttributeChangedWindow)
