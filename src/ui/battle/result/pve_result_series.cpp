// In a series of battles, the result window counts down to the next battle, unless the player stops it.
#include "config/loc.h"
#include "config/system_config.h"
#include "protocol/battle/campaign_battle.pb.h"
#include "services/battle/multi_battle_service.h"
#include "services/service_manager.h"
#include "ui/bag/temp_bag_warning.h"
#include "ui/battle/UI_Campaign_Result.h"
#include "ui/battle/battle_window.h"
#include "ui/battle/result/multi_battle_result_window.h"
#include "ui/battle/result/pve_result_view.h"
#include "ui/common/player_agrees.h"
#include "ui/common/ui_loading.h"
#include "ui/framework/ui_window_manager.h"

// Reads the collected loot, so CollectDroppedItems must have run. The series takes in this battle
// before it is asked whether it has ended, so that the last battle counts too.
void PveResultView::UpdateMultiBattleResult() {
    MultiBattleService& series = *mMultiBattleService;
    mMain->m_IsMultiBattle->SetSelectedPage(Layout::Page_IsMultiBattle::single);
    if (!series.IsPlayingMultiBattle()) return;
    series.UpdateOnSingleBattleEnd(mRewardItems, mFirstWinItems, *mInfo);
    if (series.IsMultiBattleEnded()) return OnMultiBattleEnd();
    CountDownToNextBattle();
    // The countdown first looks at mIsTimerPaused after a second, so the warning can still hold it
    // at its first number.
    TryShowTempBagFullWarning();
}

Task<> PveResultView::CountDownToNextBattle() {
    battle::UI_MultiBattleResultWaiting& panel = *mMain->m_WaitMultiBattle->m_MultiResult;
    mMain->m_IsMultiBattle->SetSelectedPage(Layout::Page_IsMultiBattle::waiting);
    panel.m_BattleCompleteCount->SetText(Loc("LOC_MULTI_BATTLE_COMPLETE_COUNT") +
                                         mMultiBattleService->GetCompleteStateStr());
    panel.m_TurnOffButton->onClick.Add(this, [this] { AskToStopSeries(); });
    mIsCountingDown = true;
    int left = SystemConfig::MultiBattleWaitCountDown;
    // A pause short-circuits the condition before `--left`, so the number stays: 5 remains 5
    // through a paused second and becomes 4 after the next free one.
    do {
        panel.m_NextBattleCountdown->SetText(Loc("LOC_MULTI_BATTLE_NEXT_COUNTDOWN", left));
        co_await RealSeconds(1);
        // OnHide and OnMultiBattleEnd stop the countdown by clearing this flag, so it must be
        // tested after every wait.
        if (!mIsCountingDown) co_return;
        if (const char* text = UIBattleWindow::TextOfEnd()) {
            mMultiBattleService->BreakMultiBattle(text);
            co_return OnMultiBattleEnd();
        }
    } while (mIsTimerPaused || mMultiBattleService->IsMultiBattlePaused() || --left > 0);
    panel.m_NextBattleCountdown->SetText(Loc("LOC_MULTI_BATTLE_NEXT_COUNTDOWN", 0));
    // Must be cleared before the window hides below, because OnHide ends the series if a countdown
    // is still marked as running.
    mIsCountingDown = false;

    const BusyIndicator busy;
    const auto [goesOn, code] = co_await WaitFor<std::pair<bool, protocol::RetCode>>(
        [&](auto done) { mMultiBattleService->ContinueMultiBattle(done); });
    // The series ends if the service declines to go on or if an error box was shown for the code.
    if (goesOn &&
        !CommonMessageBoxData::TryShowServerErrorMessageBox<protocol::ChallengeCampaignStartAckMsg>(code, "LOC_ERROR"))
        mWindow->SetVisible(false);
    else OnMultiBattleEnd();
}

// Pauses the countdown rather than ending it, so that after a refusal it goes on from the same
// number.
Task<> PveResultView::AskToStopSeries() {
    mIsTimerPaused = true;
    const bool stops = co_await PlayerAgrees(
        CommonMessageBoxData().SetLocId("LOC_MULTI_BATTLE_STOP_TITLE", "LOC_MULTI_BATTLE_STOP_TIPS",
                                        CommonMessageBoxType::ConfirmOkAndCancel, {}, {}, "LOC_YES", "LOC_NO"));
    mIsTimerPaused = false;
    if (stops) OnMultiBattleEnd();
}

// Going on is remembered in the service, which spares the player the question while
// RisksDeliveries holds. The countdown is paused if the box was shown, until one of the two
// callbacks runs.
void PveResultView::TryShowTempBagFullWarning() {
    if (mMultiBattleService->RisksDeliveries()) return;
    const auto goOn = Guard(this, [this] {
        mMultiBattleService->SetRisksDeliveries();
        mIsTimerPaused = false;
    });
    mIsTimerPaused = TryShowTempBagFullMessageBox(mInfo->ModeType, goOn, Guard(this, &ViewImpl::OnMultiBattleEnd));
}

// Clearing the flag also makes a waiting countdown return at its next check.
void PveResultView::OnMultiBattleEnd() {
    mIsCountingDown = false;
    mMain->m_IsMultiBattle->SetSelectedPage(Layout::Page_IsMultiBattle::single);
    UIWindowManager::Instance().ShowWindow<UIMultiBattleResultWindow>();
}
