/*
 * Leaves the contents of the window to a view chosen by the mode of the latest battle. Each show
 * makes a new view and calls Init and then OnShow on it; hiding calls OnHide and OnDestroy and
 * gives the view up. The paid buttons reach their callbacks only if the view's energy check
 * passes.
 */
#include "ui/battle/result/pve_battle_result_window.h"

#include "services/battle/battle_info_manager.h"
#include "ui/battle/UI_Campaign_Result.h"
#include "ui/battle/result/pve_result_view.h"
#include "ui/framework/ui_window_manager.h"

UIPveBattleResultWindow::UIPveBattleResultWindow() = default;
UIPveBattleResultWindow::~UIPveBattleResultWindow() = default;

std::unique_ptr<UIPveBattleResultWindow::ViewImpl> UIPveBattleResultWindow::GetViewImpl() {
    PveResultViews views;
    RunGathered(views);
    // A mode without a registered maker gets the plain ViewImpl.
    const auto found = views.makers.find(Need(BattleInfoManager::Instance().LatestBattleInfo.get(), "battle").ModeType);
    return found == views.makers.end() ? std::make_unique<ViewImpl>() : found->second();
}

void UIPveBattleResultWindow::OnShow() {
    UIBattleResultWindow::OnShow();
    mViewImpl = GetViewImpl();
    mViewImpl->Init(*this);
    mViewImpl->OnShow();
    // The greying is repeated because a mode can close while the window is open.
    Every(1000, [this] {
        mViewImpl->OnTimerUpdate();
        GreyOnceModeHasClosed({mMain->m_BtnNextLevel, mMain->m_BtnReFight, mMain->m_BtnEditFormation});
    });
}

void UIPveBattleResultWindow::OnHide() {
    UIBattleResultWindow::OnHide();
    if (!mViewImpl) return;
    mViewImpl->OnHide();
    mViewImpl->OnDestroy();
    // The view can hide the window from its own code, as CountDownToNextBattle does, so it must
    // outlive this call.
    DestroyLater(std::move(mViewImpl));
}

void UIPveBattleResultWindow::OnDestroy() {
    OnClickEditTeam = OnClickRetry = OnClickNextLevel = nullptr;
    if (mViewImpl) mViewImpl->OnDestroy();
    UIBattleResultWindow::OnDestroy();
}

void UIPveBattleResultWindow::OnNextLevelBtnClick() {
    if (mViewImpl->CheckEnergyEnough(true)) OnClickNextLevel();
}

void UIPveBattleResultWindow::OnRetryBtnClick() {
    if (mViewImpl->CheckEnergyEnough(false)) OnClickRetry();
}

void UIPveBattleResultWindow::OnEditTeamBtnClick() {
    if (mViewImpl->CheckEnergyEnough(false)) OnClickEditTeam();
}

// During a countdown, the back button asks about stopping the series instead of leaving.
void UIPveBattleResultWindow::OnClickDeviceBackButton() {
    if (mViewImpl && mViewImpl->IsCountingDown()) mViewImpl->AskToStopSeries();
    else UIBattleResultWindow::OnClickDeviceBackButton();
}

WINDOW(UIPveBattleResultWindow)
