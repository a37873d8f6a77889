/*
 * Hosts the shared formation view inside a mode's window, hands it each level's title and data,
 * and hides the window shortly after a battle begins.
 */
#include "ui/formation/formation_window.h"

#include "ui/framework/ui_view_manager.h"
#include "ui/lobby/UI_Formation_Main.h"

void UIFormationWindow::EmbedFormationView(ui::Component* formation) {
    mTopBar.SetLocId(Guard(this, &UIFormationWindow::Back));
    mBattleFormationView = &UIViewManager::Instance().CreateView<UIBattleFormationView>(formation);
    mBattleFormationView->SetParent(*this, true);
    if (IsNeedPreload) mBattleFormationView->OnAllLoaded = Guard(this, [this] { SetPreloadComplete(); });
}

void UIFormationWindow::ShowLevel(const std::string& title) {
    mBattleFormationView->InitMultiBattleButton();
    mTopBar.SetTitle(title);
    mBattleFormationView->Proxy().SetFormationData();
}

Task<> UIFormationWindow::HideBehindBattle() {
    // The named object lives until the coroutine ends, so it spans the wait and the call to Hide.
    const BusyIndicator busy;
    co_await Seconds(0.5f);
    Hide();
}
