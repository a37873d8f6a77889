/*
 * Presents the outcome of an ascension and tells the opener when it has been closed. A click on
 * the layout hides the window, and hiding it raises the event that lets the opener continue.
 */
#include "ui/hangar/ascension/ascend_completed_window.h"

#include "items/ship_item_data.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/hangar/upgrade/ship_change_rows.h"
#include "ui/lobby/UI_ShipAscend_Complete_Transition.h"

void UIShipAscendCompletedWindow::Init() {
    UIWindow::Init();
    HideOnClick({&*mMain});
}

void UIShipAscendCompletedWindow::OnHide() {
    UIWindow::OnHide();
    OnAscendCompleteListener.Raise();
}

void UIShipAscendCompletedWindow::PlayFadeInAnimation(Callback<void()> onComplete) {
    UIWindow::PlayFadeInAnimation(std::move(onComplete));
    // The panel's own animation runs beside the base class's one, but only once the layout is
    // loaded, because it is reached through mMain.
    if (IsLoaded()) mMain->m_ShipAscend_Complete->m_FadeIn->Play();
}

void UIShipAscendCompletedWindow::SetWindow(const ShipItemData* shipItemData, int ascendLevelBefore) {
    if (!shipItemData) return;
    lobby::UI_ShipAscend_Complete& panel = *mMain->m_ShipAscend_Complete;
    panel.m_ShipName->SetText(shipItemData->LocalizationName());
    panel.m_StarList->SetStars(shipItemData->Star(), shipItemData->AscensionLevel());
    if (shipItemData->AscensionLevel() < 1) return;
    // The old values come from a copy of the same ship at its former level, so the rows show only
    // what ascending changed. From level 2 to 4 they cover both steps at once.
    const auto before = shipItemData->Clone({.ascensionLevel = ascendLevelBefore});
    ShowShipChanges(*panel.m_AttrList, std::nullopt, ChangedBasicAttributes(*before, *shipItemData));
}

WINDOW(UIShipAscendCompletedWindow, .layer = UILayerOrder::POP)
