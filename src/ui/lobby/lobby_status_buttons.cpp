// The lobby's buttons that come and go with the player's state, and their count-downs.
#include "config/localized_units.h"
#include "framework/assets/versions.h"
#include "framework/time_manager.h"
#include "protocol/activity/activity_data.pb.h"
#include "protocol/item/item_bag.pb.h"
#include "services/assets_loading/assets_loading_service.h"
#include "services/bag/universal_bag_service.h"
#include "services/hangar/ship_bag_service.h"
#include "services/lobby/online_reward_service.h"
#include "services/mini_game/mini_game_service.h"
#include "services/profile/user_service.h"
#include "services/service_manager.h"
#include "ui/bulletin/bulletin_carousel.h"
#include "ui/common/assets_loading/assets_loading_pop_window.h"
#include "ui/common/notices/server_maintenance_ntf_window.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_Component_MainUI.h"
#include "ui/lobby/legend_extra_panel_window.h"
#include "ui/lobby/lobby_window.h"
#include "ui/lobby/online_reward_window.h"

namespace {

template <class Service>
Service& StatusOf() {
    return *ServiceManager::Instance().GetService<Service>();
}

int64_t ServerSecond() { return TimeManager::Instance().ServerSecondUtcTimestamp(); }

}  // namespace

void UILobbyWindow::SetUpStatusButtons() {
    mCarousel = std::make_unique<BulletinCarousel>(*mMain->m_Button_Bulletin);
    mMain->m_Button_OnlineReward->onClick.Add(this,
                                              [] { UIWindowManager::Instance().ShowWindow<UIOnlineRewardWindow>(); });
    mMain->m_Button_DoubleExp->SetShowDoubleExpWindow(TipPlace::Left_Left);
    mMain->m_Button_CoinExp->SetShowExpGoldWindow(TipPlace::Left_Left);
    mMain->m_Button_RaidCardBonus->SetShowRelation(TipPlace::Left_Left);
    UILegendExtraPanelMainWindow::OpenOnClick(*mMain->m_Button_LegendExtra);
    SetUpAssetsLoadingButton();
}

void UILobbyWindow::ShowStatusButtons() {
    UpdateOnlineRewardButton();
    Every(1000, &UILobbyWindow::UpdateOnlineRewardButton);
    mCarousel->SetBulletinButton();
    Listen(StatusOf<BulletinService>().OnBulletinChange, [this] { mCarousel->SetBulletinButton(); });
    UpdateDoubleXp();
    Listen(StatusOf<ShipBagService>().OnDoubleXPChanged, &UILobbyWindow::UpdateDoubleXp);
    UpdateExpGold();
    Listen(StatusOf<ShipBagService>().OnExpGoldChanged, &UILobbyWindow::UpdateExpGold);
    UpdateLegendExtra();
    Listen(StatusOf<UniversalBagService>().onChangedItemRsp, &UILobbyWindow::OnItemChanged);
    CheckMiniGameButtonRedPoint();
    CheckShowMaintenanceMsgBox();
    Listen(StatusOf<UserService>().OnMaintenanceNtf, &UILobbyWindow::OnMaintenanceNtf);
}

void UILobbyWindow::UpdateOnlineRewardButton() {
    auto& rewards = StatusOf<OnlineRewardService>();
    lobby::UI_Button_OnlineReward& button = *mMain->m_Button_OnlineReward;
    const int left = rewards.GetLeftTime();
    button.m_c2->SetSelectedIndex(rewards.IsTimerEnd());
    if (!rewards.IsTimerEnd()) button.m_CountDown->SetText(HotfixUtils::TimeToLocString(left, TimeToStringType::Time4));
    button.m_c1->SetSelectedIndex(rewards.IsRewardHint());
}

void UILobbyWindow::CheckMiniGameButtonRedPoint() {
    mMain->m_Button_MiniGame->m_c1->SetSelectedIndex(!StatusOf<MiniGameService>().HasRewardsToClaim());
}

// --- Boosts

void UILobbyWindow::UpdateDoubleXp() {
    mMain->m_Button_DoubleExp->m_c1->SetSelectedIndex(StatusOf<ShipBagService>().IsExistXpBoostsBuff());
}

void UILobbyWindow::UpdateExpGold() {
    mMain->m_Button_CoinExp->SetVisible(StatusOf<ShipBagService>().IsExistExpGoldBuff());
    mMain->m_Button_CoinExp->m_c1->SetSelectedIndex(1);
}

void UILobbyWindow::UpdateLegendExtra() {
    mMain->m_Button_LegendExtra->SetVisible(
        StatusOf<UniversalBagService>().Data().GetItemAmount(UILegendExtraPanelMainWindow::kItemId) > 0);
}

void UILobbyWindow::OnItemChanged(const protocol::ItemChgNtfMsg& notice) {
    for (const auto& change : notice.count_change())
        if (change.cfg_id() == UILegendExtraPanelMainWindow::kItemId) return UpdateLegendExtra();
}

// --- The ships that are still being fetched. The button stays right while other windows cover it.

void UILobbyWindow::SetUpAssetsLoadingButton() {
    auto& download = StatusOf<AssetsLoadingService>();
    mMain->m_AssetsLoading->onClick.Add(this,
                                        [] { UIWindowManager::Instance().ShowWindow<UIAssetsLoadingPopWindow>(); });
    mMain->m_c3->SetSelectedIndex(Versions::Instance().EnableFullDownload && download.NeedOnDemandDownloading() &&
                                  (!download.IsCompleted() || !download.HasClaimedReward()));
    mMain->m_AssetsLoading->m_c1->SetSelectedIndex(download.IsCompleted());
    OnAssetsDownloadProgressUpdated(download.DownloadProgress().Fraction());

    download.OnDownloadUpdated.Add(this, [this](const AssetsLoadingService::Progress& progress) {
        OnAssetsDownloadProgressUpdated(progress.Fraction());
    });
    download.OnDownloadCompleted.Add(this, &UILobbyWindow::OnDownloadCompleted);
    download.OnTakeAssetsLoadingRewardAckMsgRsp.Add(this,
                                                    [this](const protocol::TakeAssetsLoadingRewardAckMsg& answer) {
                                                        if (IsLoaded() && answer.ret() == protocol::RcOk)
                                                            mMain->m_c3->SetSelectedPage(Layout::Page_c3::nothing);
                                                    });
}

void UILobbyWindow::OnAssetsDownloadProgressUpdated(float progress) {
    if (IsLoaded() && Versions::Instance().EnableFullDownload)
        mMain->m_AssetsLoading->SetText(fmt::format("{}%", static_cast<int>(progress * 100)));
}

void UILobbyWindow::OnDownloadCompleted() {
    if (!IsLoaded() || !Versions::Instance().EnableFullDownload) return;
    if (StatusOf<AssetsLoadingService>().HasClaimedReward()) mMain->m_c3->SetSelectedPage(Layout::Page_c3::nothing);
    else mMain->m_AssetsLoading->m_c1->SetSelectedIndex(1);
}

// --- Maintenance

void UILobbyWindow::CheckShowMaintenanceMsgBox() {
    protocol::MaintenanceInfo& maintenance = StatusOf<UserService>().MaintenanceInfo();
    if (maintenance.show_time() == 0 || maintenance.show_time() > ServerSecond()) return;
    auto* notice = UIWindowManager::Instance().GetWindow<UIServerMaintenanceNtfWindow>();
    if (notice && notice->Visible()) notice->SetData(&maintenance);
    else UIWindowManager::Instance().ShowWindow<UIServerMaintenanceNtfWindow>(&maintenance);
}

void UILobbyWindow::OnMaintenanceNtf() {
    After((StatusOf<UserService>().MaintenanceInfo().show_time() - ServerSecond()) * 1000,
          &UILobbyWindow::CheckShowMaintenanceMsgBox);
}
