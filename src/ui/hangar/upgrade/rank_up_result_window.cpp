/*
 * Presents a finished rank-up: the old stars first, then the star animation, with the changed
 * attributes listed after the fade-in. SetShip must run before the fade-in ends, because
 * OnFadeInCompleted reads both ships. Blank clicks are ignored until the star animation reports
 * its end. Hiding raises the completion event.
 */
#include "ui/hangar/upgrade/rank_up_result_window.h"

#include "config/ship_info_raw.h"
#include "items/ship_item_data.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/hangar/upgrade/ship_change_rows.h"
#include "ui/lobby/UI_ShipRankUpComplete_Transition.h"

void UIShipRankUpAttributeChangedWindow::OnShow() {
    UIToastWindowBase::OnShow();
    mIsPlayingAnim = true;
}

void UIShipRankUpAttributeChangedWindow::OnHide() {
    UIToastWindowBase::OnHide();
    OnRankUpCompleteListener.Raise();
}

void UIShipRankUpAttributeChangedWindow::SetShip(std::shared_ptr<ShipItemData> beforeShip,
                                                 std::shared_ptr<ShipItemData> afterShip) {
    constexpr float kSecondsBeforeStar = 0.5f;
    mBeforeShip = std::move(beforeShip);
    mAfterShip = std::move(afterShip);
    lobby::UI_ShipRankUpComplete& panel = *mMain->m_WindowFrame;
    panel.m_list->RemoveChildrenToPool();
    panel.m_shipName->SetText(mBeforeShip->ShipInfoRaw()->LocalizationName());
    // The stars start from the earlier state, so that the animation, set to begin after half a
    // second, has a change to show.
    panel.m_Stars->SetStars(mBeforeShip->Star(), mBeforeShip->AscensionLevel());
    panel.m_Stars->SetWaitingRankUp(false);
    panel.m_Stars->SetShowRankUpComplete(true, kSecondsBeforeStar, Guard(this, [this] { mIsPlayingAnim = false; }));
}

void UIShipRankUpAttributeChangedWindow::PlayFadeInAnimation(Callback<void()> onComplete) {
    // The layout's own animation needs loaded widgets, but the base call runs regardless, so
    // onComplete is handed on in both cases.
    if (IsLoaded()) mMain->m_WindowFrame->m_FadeIn->Play();
    UIToastWindowBase::PlayFadeInAnimation(std::move(onComplete));
}

void UIShipRankUpAttributeChangedWindow::OnFadeInCompleted() {
    UIToastWindowBase::OnFadeInCompleted();
    ShowShipChanges(*mMain->m_WindowFrame->m_list,
                    LevelChange(mBeforeShip->LevelRankAttribute().Level(), mAfterShip->LevelRankAttribute().Level()),
                    ChangedAttributes(*mBeforeShip, *mAfterShip));
}

void UIShipRankUpAttributeChangedWindow::OnBlankClicked(ui::EventContext&) {
    if (!mIsPlayingAnim) Hide();
}

WINDOW(UIShipRankUpAttributeChangedWindow)
