/*
 * Stops the battle timer while the window is open and starts it again on hiding. The button to
 * continue just hides the window. The button to end the battle first asks in a message box, and a
 * confirmation surrenders, breaks a running series of battles and hides the window.
 */
#include "ui/battle/battle_pause.h"

#include "battle/battle.h"
#include "battle/records/battle_info.h"
#include "services/battle/multi_battle_service.h"
#include "services/service_manager.h"
#include "ui/battle/UI_BattlePause.h"
#include "ui/common/common_message_box.h"
#include "ui/framework/ui_window_manager.h"

UIBattlePause::UIBattlePause() = default;

void UIBattlePause::Init() {
    UIWindow::Init();
    HideOnClick({mMain->m_btn_continue});
    mMain->m_btn_endgame->onClick.Add(this, &UIBattlePause::OnClickEnd);
}

void UIBattlePause::OnShow() {
    using Page = Layout::Page_c1;
    UIWindow::OnShow();
    if (!BattleManager::sInstance) return;
    // OnHide has the matching ResumeGame, so each way of closing the window lets the battle go on.
    Battle().Timer().PauseGame();
    const protocol::BattleModeType mode = Battle().Info().ModeType;
    mMain->m_c1->SetSelectedPage(mode == protocol::BattleModeNationWar  ? Page::nation_war
                                 : mode == protocol::BattleModeCampaign ? Page::campaign
                                                                        : Page::plain);
}

void UIBattlePause::OnHide() {
    UIWindow::OnHide();
    if (BattleManager::sInstance) Battle().Timer().ResumeGame();
}

void UIBattlePause::OnClickEnd() {
    const bool isFleetBoss = BattleManager::sInstance && Battle().Info().ModeType == protocol::BattleModeFleetBoss;
    CommonMessageBoxData()
        .SetLocId("LOC_BATTLE_QUIT_TITLE", isFleetBoss ? "LOC_BATTLE_QUIT_BOSS_DESC" : "LOC_BATTLE_QUIT_DESC",
                  CommonMessageBoxType::ConfirmOkAndCancel, Guard(this, &UIBattlePause::OnConfirmFinishBattle))
        .SetConfirmButtonLocText("LOC_BATTLE_QUIT")
        .Show();
}

void UIBattlePause::OnConfirmFinishBattle() {
    // Checked again, because the battle may have ended while the question was open.
    if (BattleManager::sInstance) GamePlay().PlayerSurrender();
    auto& series = Service<MultiBattleService>();
    if (series.IsPlayingMultiBattle()) series.BreakMultiBattle();
    // Leads to OnHide, which resumes the timer after the surrender.
    Hide();
}

WINDOW(UIBattlePause, .layer = UILayerOrder::POP)
