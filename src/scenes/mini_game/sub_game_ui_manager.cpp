/*
 * Shows the level number and result of the sailing puzzle and passes its buttons on to
 * SubGameManager. The panels arrive through a callback, so methods that touch them check mPanels
 * and do nothing to the display before that. A victory starts a timer that moves on to the next
 * level unless a button does so first.
 */
#include "scenes/mini_game/sub_game_ui_manager.h"

#include "base/clock.h"
#include "config/loc.h"
#include "engine/ui/stage.h"
#include "scenes/mini_game/sub_game_manager.h"
#include "ui/lobby/UI_SailGrid_Panels.h"

namespace {

constexpr double kSecondsOfVictory = 2;

using Page = lobby::UI_SailGrid_Panels::Page_c1;

}  // namespace

void SubGameUIManager::Awake() { instance = this; }

void SubGameUIManager::Start() {
    lobby::UI_SailGrid_Panels::CreateInstanceFromAB(Guard(this, &SubGameUIManager::OnLoaded));
}

void SubGameUIManager::OnLoaded(lobby::UI_SailGrid_Panels* panels) {
    mPanels = panels;
    ui::Component& root = ui::Stage::Instance().Root();
    root.AddChild(panels);
    panels->SetSize(root.Size());
    // Makes the panels follow later changes of the root's size.
    panels->AddRelation(&root, ui::Relation::Size);
    panels->m_RefreshBtn->onClick.Add(this, &SubGameUIManager::OnRefreshBtn);
    panels->m_NextBtn->onClick.Add(this, &SubGameUIManager::OnNextBtn);
    panels->m_RetryBtn->onClick.Add(this, &SubGameUIManager::OnRetryBtn);
    // Earlier calls had no text fields to fill, so the level is written now.
    ShowLevel();
}

void SubGameUIManager::OnDestroy() {
    // The timer would otherwise call OnNextBtn after the manager is gone.
    Clock::Instance().game.Cancel(mNextLevel);
    if (mPanels) mPanels->Dispose();
}

void SubGameUIManager::ShowLevel() {
    if (!mPanels) return;
    mPanels->m_LevelText->SetText(Loc("LOC_SAIL_GRID_LEVEL", level));
    mPanels->m_LvText->SetText(Loc("LOC_SAIL_GRID_LEVEL", level));
}

void SubGameUIManager::FailOpen() {
    if (mPanels) mPanels->m_c1->SetSelectedPage(Page::failed);
}

void SubGameUIManager::VictoryOpen() {
    if (mPanels) mPanels->m_c1->SetSelectedPage(Page::won);
    mNextLevel = Clock::Instance().game.After(kSecondsOfVictory, Guard(this, &SubGameUIManager::OnNextBtn));
}

void SubGameUIManager::VictoryOff() {
    // Pressing Next during the two seconds cancels the timer, so the level rises by one and not by
    // two.
    Clock::Instance().game.Cancel(std::exchange(mNextLevel, 0));
    if (mPanels) mPanels->m_c1->SetSelectedPage(Page::playing);
}

void SubGameUIManager::FailOff() {
    if (mPanels) mPanels->m_c1->SetSelectedPage(Page::playing);
}

void SubGameUIManager::OnRefreshBtn() {
    // Also closes the failure panel, since both results share the controller that is set back to
    // the playing page.
    VictoryOff();
    SubGameManager::insctance->RefreshGame();
}

void SubGameUIManager::OnNextBtn() {
    // The number is for display; RefreshGame chooses the grid at random, whatever the level.
    ++level;
    ShowLevel();
    OnRefreshBtn();
}

void SubGameUIManager::OnRetryBtn() {
    SubGameManager::insctance->RetryGame();
    FailOff();
}
