/*
 * Runs a crew's upgrade attempts and the controls around them. UpgradeCrewOnce checks the crew and
 * the cost, PlayLvUp gets a result from the proxy and plays its animation, and OnAttemptPlayed
 * acts on it: a success is sent to the server by AskForLevel, a failure ends the run or starts the
 * next attempt. At the end ResetCrewUpgradeBeforeUI restores the idle controls. mAttempt records
 * the stage, so that a window closed midway still reports the result, and the proxy's upgrade type
 * says whether to go on.
 */
#include "engine/ui/tap_rest.h"
#include "protocol/crew/crew.pb.h"
#include "services/audio/audio_manager.h"
#include "services/lobby/system_unlock_service.h"
#include "services/service_manager.h"
#include "ui/common/toast.h"
#include "ui/crews/upgrade/crew_upgrade_tips_windows.h"
#include "ui/crews/upgrade/crew_upgrade_window.h"
#include "ui/crews/upgrade/crew_upgrade_window_proxy.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_CrewUpgrade_Desc_ListItem.h"
#include "ui/lobby/UI_CrewUpgrade_Main.h"

namespace {

constexpr int kMillisecondsUntilWait = 2000;

using UpgradeType = CrewUpgradeWindowModel::CrewUpgradeType;
using AttemptPage = lobby::UI_CrewUpgrade_MainAttr::Page_c2;

UpgradeType TypeOfChoice(const ui::Object& choice) { return static_cast<UpgradeType>(std::stoi(choice.Name())); }

// The two fixed target levels each depend on an unlocked system; other types pass.
bool IsChoiceUnlocked(UpgradeType type) {
    const auto& unlocks = Service<SystemUnlockService>();
    if (type == UpgradeType::MUST_TO_LV_16) return unlocks.IsSystemUnlocked(protocol::SysCrewUpgradeTo16);
    return type != UpgradeType::MUST_TO_LV_12 || unlocks.IsSystemUnlocked(protocol::SysCrewUpgradeTo12);
}

}  // namespace

void UICrewUpgradeWindow::InitAttempts() {
    mMain->m_Button_UpgradeCrew->AddClickListener(Guard(this, [this](ui::EventContext&) { OnUpgradeButtonClick(); }));
    mMain->m_Button_UpgradeCrewToLv->onClick.Add(this, &UICrewUpgradeWindow::OnUpgradeCrewToLvButtonClick);
    mMain->m_Button_UpgradeCancel->onClick.Add(this, &UICrewUpgradeWindow::OnCrewUpgradeCancelButtonClick);

    // Saved before a choice can replace it, so that ResetChoiceLvToDefault can put it back.
    mDefaultChoiceLvButtonTitle = mMain->m_UpgradeToLvTips->GetText();
    mMain->m_Button_ChoiceLv->onClick.Add(this, &UICrewUpgradeWindow::OnChoiceUpgradeLv);
    mMain->m_TouchClickCheck->onClick.Add(this, &UICrewUpgradeWindow::OnScreenClick);
    mMain->m_CrewUpgradeLvPanel_Main->m_list->onItemClick.Add(this,
                                                              &UICrewUpgradeWindow::OnCrewUpgradeLvSelectPanelClick);

    lobby::UI_CrewUpgrade_MainAttr& panel = *mMain->m_CrewUpgrade_MainAttr;
    panel.m_UPGrade_succeed->SetHook("success", [] { AudioManager::Instance().PlayUIOneShotSound("crew_success"); });
    panel.m_UPGrade_Failed->SetHook("failed", [] { AudioManager::Instance().PlayUIOneShotSound("crew_failed"); });

    lobby::UI_CrewUpgrade_Instant& instant = *mMain->m_UpgradeInstant;
    instant.m_c1->SetSelectedIndex(!mProxy->IsCrewQuickLvUpUnlocked());
    // Selected before the listener is attached, so restoring the saved mode is not reported as a
    // change.
    instant.m_n116->SetSelected(mProxy->CrewQuickLvUpSelection());
    instant.m_n116->onChanged.Add(this, &UICrewUpgradeWindow::OnQuickLvUpSelectionChanged);
    instant.m_Button_I->onClick.Add(this, &UICrewUpgradeWindow::OnQuickLvUpInfoClicked);
    instant.m_Mask->onClick.Add(this, &UICrewUpgradeWindow::OnQuickLvUpUnlockTipsClicked);
}

void UICrewUpgradeWindow::OnQuickLvUpSelectionChanged() {
    mProxy->SetCrewQuickLvUpSelection(mMain->m_UpgradeInstant->m_n116->Selected());
}

void UICrewUpgradeWindow::OnQuickLvUpInfoClicked() {
    UIWindowManager::Instance().ShowWindow<UICrewInstantUpgradeTipsWindow>();
}

void UICrewUpgradeWindow::OnQuickLvUpUnlockTipsClicked() { Toast::ShowLocId("LOC_UPGRADE_LV25_UNLOCK_TIP"); }

void UICrewUpgradeWindow::OnUpgradeButtonClick() {
    mProxy->SetCurrUpgradeType(UpgradeType::UPGRADE_ONCE);
    UpgradeCrewOnce();
}

void UICrewUpgradeWindow::UpgradeCrewOnce() {
    if (!mProxy->CurrCrew() || mProxy->CurrCrew()->IsMaxLevel()) return;
    // A cancelled run goes on to PlayLvUp even without enough resources, because the cancellation
    // is sent from there.
    if (mIsCancelUpgrade || mProxy->IsCostEnough()) return PlayLvUp();
    ResetCrewUpgradeBeforeUI();
    CommonWithValueButtonController::TryShowResNotEnoughTips(mProxy->UpgradePrice());
}

void UICrewUpgradeWindow::PlayLvUp() {
    SetControlsEnabled(false);
    if (mIsCancelUpgrade) return CancelUpgrade();
    if (!mProxy->IsCostEnough()) {
        CancelUpgrade();
        CommonWithValueButtonController::TryShowResNotEnoughTips(mProxy->UpgradePrice());
        return;
    }
    lobby::UI_CrewUpgrade_MainAttr& panel = *mMain->m_CrewUpgrade_MainAttr;
    AudioManager::Instance().PlayUIOneShotSound("crew_upgrade");
    panel.m_c2->SetSelectedPage(AttemptPage::attempting);
    mMain->m_c2->SetSelectedPage(Layout::Page_c2::attempting);
    // The result is known before the animation starts, and picks which one plays. Two animations
    // run, but just the panel's calls OnAttemptPlayed, so the next step is taken once.
    const bool succeeds = mProxy->UpgradeOnce();
    mAttempt = succeeds ? Attempt::Succeeding : Attempt::Failing;
    (succeeds ? mMain->m_UPGrade_succeed : mMain->m_UPGrade_Failed)->Play();
    (succeeds ? panel.m_UPGrade_succeed : panel.m_UPGrade_Failed)
        ->Play(Guard(this, &UICrewUpgradeWindow::OnAttemptPlayed));
}

void UICrewUpgradeWindow::OnAttemptPlayed() {
    if (mAttempt == Attempt::Succeeding) {
        AskForLevel();
    } else if (mAttempt == Attempt::Failing) {
        // A failed single attempt ends the run. With another type the next attempt starts at once;
        // PlayLvUp checks for a cancellation and the cost again.
        if (mProxy->CrewUpgradeType() == UpgradeType::UPGRADE_ONCE) CancelUpgrade();
        else PlayLvUp();
    }
}

Task<> UICrewUpgradeWindow::AskForLevel() {
    const bool isQuick = mProxy->IsQuick();  // read now, because the player may change the mode before the answer
    mAttempt = Attempt::Asking;
    // ShowWait runs only if the answer takes longer than this delay, since the timer is stopped
    // once it arrives.
    After(kMillisecondsUntilWait, &UICrewUpgradeWindow::ShowWait);
    const bool isRaised = co_await mProxy->SendUpgradeReq();
    StopTimer(&UICrewUpgradeWindow::ShowWait);
    mBusy.reset();
    const int target = mProxy->CrewUpgradeType();
    // Types above MUST_UPGRADE_SUCCESS stand for a level to reach, compared directly with the
    // crew's: with target 12, level 11 goes on and level 12 stops. A refused request or quick mode
    // ends the run after one answer.
    const bool goesOn = isRaised && !isQuick && target > UpgradeType::MUST_UPGRADE_SUCCESS &&
                        mProxy->Level() < target && !mProxy->CurrCrew()->IsMaxLevel();
    if (goesOn) UpgradeCrewOnce();
    else EndRun();
}

void UICrewUpgradeWindow::CancelUpgrade() {
    mProxy->SendCancelUpgrade();
    EndRun();
}

// "Keep trying" replaces the "Stop" button, so briefly ignore taps, which were meant for "Stop".
void UICrewUpgradeWindow::EndRun() {
    // The type has to be read before the reset below, which sets it back to the default.
    if (mProxy->CrewUpgradeType() != UpgradeType::UPGRADE_ONCE)
        ui::TapRest::Instance().LetRest(*mMain->m_Button_UpgradeCancel);
    ResetCrewUpgradeBeforeUI();
}

// If the window closes during an attempt, still sends its result to the server.
void UICrewUpgradeWindow::EndRunOnHide() {
    // Taking the stage out with std::exchange leaves None behind, so the result is sent once.
    // Asking sends nothing, because its request is already on the way.
    const Attempt attempt = std::exchange(mAttempt, Attempt::None);
    if (attempt == Attempt::Succeeding) mProxy->SendUpgradeReq();
    if (attempt == Attempt::Failing) mProxy->SendCancelUpgrade();
}

void UICrewUpgradeWindow::SetControlsEnabled(bool enabled) {
    mMain->m_Button_UpgradeCrew->SetEnabled(enabled);
    mMain->m_Button_UpgradeCrew->SetDisableCheckEnough(!enabled);
    mMain->m_Button_Enchant->SetEnabled(enabled);
    mMain->m_TopBar->m_ResTitle->m_Button_ResTitle_Back->SetEnabled(enabled);
}

void UICrewUpgradeWindow::ResetCrewUpgradeBeforeUI() {
    mIsCancelUpgrade = false;
    mAttempt = Attempt::None;
    SetControlsEnabled(true);
    if (const auto& crew = mProxy->CurrCrew()) {
        mMain->m_CrewUpgrade_MainAttr->m_c2->SetSelectedPage(crew->IsMaxLevel() ? AttemptPage::max : AttemptPage::idle);
        SetPrice();
    }
    mMain->m_c2->SetSelectedPage(Layout::Page_c2::idle);
    // Also drops the chosen target level, so the player has to pick it again for another run.
    ResetChoiceLvToDefault();
}

// --- Selection of the target level

void UICrewUpgradeWindow::OnChoiceUpgradeLv() {
    if (!mProxy->CurrCrew() || mProxy->CurrCrew()->IsMaxLevel()) return;
    SetUpgradeLvPanelVisible(true);
    for (ui::Object* choice : mMain->m_CrewUpgradeLvPanel_Main->m_list->Children()) {
        const UpgradeType type = TypeOfChoice(*choice);
        // A level that the crew has already reached is disabled without the lock mark; one still
        // ahead but not unlocked is disabled with it. At level 12, target 12 is the first case,
        // and target 16 the second if its system is locked.
        const bool isAhead = type <= UpgradeType::MUST_UPGRADE_SUCCESS || mProxy->Level() < type;
        const bool isLocked = isAhead && !IsChoiceUnlocked(type);
        choice->SetEnabled(isAhead && !isLocked);
        dynamic_cast<lobby::UI_CrewUpgrade_Desc_ListItem&>(*choice).m_c1->SetSelectedIndex(isLocked);
    }
}

void UICrewUpgradeWindow::OnCrewUpgradeLvSelectPanelClick(ui::EventContext& context) {
    const ui::Object& choice = *std::any_cast<ui::Object*>(context.data);
    mProxy->SetCurrUpgradeType(TypeOfChoice(choice));
    mMain->m_UpgradeToLvTips->SetText(choice.GetText());
    SetUpgradeLvPanelVisible(false);
}

void UICrewUpgradeWindow::SetUpgradeLvPanelVisible(bool visible) {
    // Shown and hidden together with the panel, so that its click handler can fire only while the
    // panel is open.
    mMain->m_TouchClickCheck->SetVisible(visible);
    mMain->m_CrewUpgradeLvPanel_Main->SetVisible(visible);
}

void UICrewUpgradeWindow::ResetChoiceLvToDefault() {
    mProxy->SetCurrUpgradeType(UpgradeType::MUST_UPGRADE_SUCCESS);
    mMain->m_UpgradeToLvTips->SetText(mDefaultChoiceLvButtonTitle);
}
