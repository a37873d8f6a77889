/*
 * Lists the open battle modes as cards and forwards clicks and timer ticks to them. Each show
 * rebuilds the list from the config, so the cards reflect the current set of modes. A click finds
 * its card through the config row stored in the clicked list item, whose id is the key in
 * mItemControllers.
 */
#include "ui/modes/battle_mode_window.h"

#include "config/mode_list_raw.h"
#include "engine/ui/scroll_pane.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_Component_BattleMode_Main.h"
#include "ui/lobby/lobby_window.h"

LobbyCommonTopBar UIBattleModeWindow::TopBar() {
    return LobbyCommonTopBar().SetLocId("LOC_CHOICE_MODE", Guard(this, &UIBattleModeWindow::Back));
}

std::string UIBattleModeWindow::BackPageUrl() const { return UIWindowManager::Instance().GetUrl<UILobbyWindow>(); }

void UIBattleModeWindow::Init() {
    UINavigationWindow::Init();
    // Created here and not with the window, because it needs the list from mMain.
    mListTransitionController.emplace(*mMain->m_List_Item);
    mMain->m_List_Item->onItemClick.Add(this, &UIBattleModeWindow::OnModeItemClick);
}

void UIBattleModeWindow::OnShow() {
    UINavigationWindow::OnShow();
    mMain->m_List_Item->GetScrollPane()->SetShareX(0);
    UpdateModeList();
    Every(1000, &UIBattleModeWindow::OnTimerUpdate);
}

void UIBattleModeWindow::UpdateModeList() {
    // The cards point into the list's rows, so they are destroyed before the rows go back to the
    // pool for reuse.
    mItemControllers.clear();
    mListTransitionController->RemoveChildrenToPool();
    std::vector<mode_list_raw*> modes = mode_list_raw::GetOpenModes();
    // Stable, so modes with the same order value stay in the sequence that GetOpenModes returned.
    std::ranges::stable_sort(modes, {}, &mode_list_raw::order);
    for (const mode_list_raw* mode : modes)
        mItemControllers[mode->id] = UIBattleModeItemViewController::CreateView(*mode, *mListTransitionController);
}

void UIBattleModeWindow::OnModeItemClick(ui::EventContext& context) {
    const auto* mode = std::any_cast<const mode_list_raw*>(std::any_cast<ui::Object*>(context.data)->data);
    // at() throws for an unknown id; each row in the list got its card in UpdateModeList.
    mItemControllers.at(mode->id)->OnItemClicked();
}

void UIBattleModeWindow::OnTimerUpdate() {
    for (const auto& [id, card] : mItemControllers) card->OnTimerUpdate();
}

WINDOW(UIBattleModeWindow, .fullScreen = true)
