/*
 * Reveals the changes of a levelled ship row by row and accepts a closing click once a timer has
 * run out. SetShip supplies both states and empties the list, and must run before
 * OnFadeInCompleted, which compares them and fills it. Hiding raises the completion event, on
 * which the level-up page unlocks its button. The help window merely closes on a click on its
 * background or close button.
 */
#include "ui/hangar/upgrade/level_up_windows.h"

#include "items/ship_item_data.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/hangar/upgrade/ship_change_rows.h"
#include "ui/lobby/UI_OneKeyStrengthen_Transition.h"
#include "ui/lobby/UI_ShipLvUpComplete_Transition.h"

namespace {

constexpr int kMillisecondsOfRow = 100, kMillisecondsAfterRows = 500;

}  // namespace

void UIShipLvUpAttributeChangedWindow::Init() {
    UIToastWindowBase::Init();
    mTransitionController.emplace(*mMain->m_WindowFrame->m_list);
    // The float divisor matters: 100 / 1000.0f gives 0.1 seconds, whereas integer division would
    // give 0.
    mTransitionController->SetIntervalTime(kMillisecondsOfRow / 1000.0f);
}

void UIShipLvUpAttributeChangedWindow::OnShow() {
    UIToastWindowBase::OnShow();
    SetPlayingAnim(true);
}

void UIShipLvUpAttributeChangedWindow::SetPlayingAnim(bool isPlaying) {
    mIsPlayingAnim = isPlaying;
    mMain->m_HowToGoOn->SetVisible(!isPlaying);
}

void UIShipLvUpAttributeChangedWindow::OnHide() {
    UIToastWindowBase::OnHide();
    OnLevelUpCompleteListener.Raise();
}

void UIShipLvUpAttributeChangedWindow::SetShip(std::shared_ptr<ShipItemData> beforeShip,
                                               std::shared_ptr<ShipItemData> afterShip) {
    mBeforeShip = std::move(beforeShip);
    mAfterShip = std::move(afterShip);
    mTransitionController->RemoveChildrenToPool();
}

void UIShipLvUpAttributeChangedWindow::OnFadeInCompleted() {
    UIToastWindowBase::OnFadeInCompleted();
    const auto attributes = ChangedAttributes(*mBeforeShip, *mAfterShip);
    ShowShipChanges(*mMain->m_WindowFrame->m_list,
                    LevelChange(mBeforeShip->LevelRankAttribute().Level(), mAfterShip->LevelRankAttribute().Level()),
                    attributes, &*mTransitionController);
    // Three changed attributes take 100 * 3 + 500 = 800 milliseconds; with none, the window still
    // waits 500.
    After(kMillisecondsOfRow * std::ssize(attributes) + kMillisecondsAfterRows, [this] { SetPlayingAnim(false); });
}

void UIShipLvUpAttributeChangedWindow::OnBlankClicked(ui::EventContext& context) {
    // Clicks inside the frame are ignored even after the animation, so reading the rows does not
    // close the window.
    if (!mIsPlayingAnim && !mMain->m_WindowFrame->Contains(context.position)) Hide();
}

void UIShipOneKeyLvupWindow::Init() {
    UIWindow::Init();
    HideOnClick({mMain->m_Bg, mMain->m_Panel->m_Button_Close});
}

WINDOW(UIShipLvUpAttributeChangedWindow)
WINDOW(UIShipOneKeyLvupWindow, .layer = UILayerOrder::POP)
