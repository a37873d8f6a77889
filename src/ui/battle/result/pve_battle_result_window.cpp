#include "ui/battle/result/pve_battle_result_window.h"

#include "config/campaign_info_raw.h"
#include "config/campaign_level_raw.h"
#include "services/battle/battle_info_manager.h"
#include "ui/battle/UI_Campaign_Result.h"
#include "ui/battle/result/pve_result_view.h"
#include "ui/framework/ui_window_manager.h"

class UIPveBattleResultWindow::CampaignViewImpl : public ViewImpl {
    void InitializeLevelTitle() override {
        const auto* info = BattleInfoManager::Instance().LatestCampaignPveBattleInfo();
        if (const auto* chapter = info ? campaign_info_raw::GetData(info->CampaignLevelData->campaign) : nullptr)
            mMain->m_LevelName->SetText(fmt::format("{}. {}", chapter->LocName(), info->CampaignLevelData->LocName()));
    }
};

UIPveBattleResultWindow::UIPveBattleResultWindow() = default;
UIPveBattleResultWindow::~UIPveBattleResultWindow() = default;

std::unique_ptr<UIPveBattleResultWindow::ViewImpl> UIPveBattleResultWindow::GetViewImpl() {
    if (BattleInfoManager::Instance().LatestCampaignPveBattleInfo()) return std::make_unique<CampaignViewImpl>();
    // TODO(SpecialActionService): a SpecialActionViewImpl for its battles.
    // TODO(NationWarService): a NationWarViewImpl for its battles.
    // TODO(DoomTowerService): a DoomTowerViewImpl for its battles.
    return std::make_unique<ViewImpl>();
}

void UIPveBattleResultWindow::OnShow() {
    UIBattleResultWindow::OnShow();
    mViewImpl = GetViewImpl();
    mViewImpl->Init(*this);
    mViewImpl->OnShow();
    Every(1000, [this] { mViewImpl->OnTimerUpdate(); });
}

void UIPveBattleResultWindow::OnHide() {
    UIBattleResultWindow::OnHide();
    if (!mViewImpl) return;
    mViewImpl->OnHide();
    mViewImpl->OnDestroy();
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

WINDOW(UIPveBattleResultWindow)
