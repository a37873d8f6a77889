// The lobby's buttons that depend on the player's state.
#include "config/loc.h"
#include "config/localized_units.h"
#include "config/system_unlock_raw.h"
#include "framework/assets/versions.h"
#include "framework/time_manager.h"
#include "protocol/activity/activity.pb.h"
#include "protocol/item/item_bag.pb.h"
#include "protocol/operator_data/login_reward_config.pb.h"
#include "protocol/shop/recharge_orders.pb.h"
#include "services/assets_loading/assets_loading_service.h"
#include "services/bag/universal_bag_service.h"
#include "services/hangar/ship_bag_service.h"
#include "services/lobby/condition_service.h"
#include "services/lobby/online_reward_service.h"
#include "services/mini_game/mini_game_service.h"
#include "services/operator_data/lang_backstage_data.h"
#include "services/profile/user_service.h"
#include "services/service_manager.h"
#include "services/shop/gold_card_service.h"
#include "services/shop/recharge_service.h"
#include "ui/activities/event_times.h"
#include "ui/bulletin/bulletin_carousel.h"
#include "ui/check_in/login_gifts.h"
#include "ui/common/assets_loading/assets_loading_pop_window.h"
#include "ui/common/notices/server_maintenance_ntf_window.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_Component_MainUI.h"
#include "ui/lobby/legend_extra_panel_window.h"
#include "ui/lobby/lobby_window.h"
#include "ui/lobby/online_reward_window.h"
#include "ui/shop/gold_card.h"

// Holds what is wired once. ShowStatusButtons does the part that is repeated at each show.
// Handlers added here can run while the lobby is covered or not loaded, which is why several of
// them test IsLoaded() first.
void UILobbyWindow::SetUpStatusButtons() {
    mCarousel = std::make_unique<BulletinCarousel>(*mMain->m_Button_Bulletin);
    mMain->m_Button_OnlineReward->onClick.Add(this,
                                              [] { UIWindowManager::Instance().ShowWindow<UIOnlineRewardWindow>(); });
    mMain->m_Button_DoubleExp->SetShowDoubleExpWindow(TipPlace::Left_Left);
    mMain->m_Button_CoinExp->SetShowExpGoldWindow(TipPlace::Left_Left);
    mMain->m_Button_RaidCardBonus->SetShowRelation(TipPlace::Left_Left);
    UILegendExtraPanelMainWindow::OpenOnClick(*mMain->m_Button_LegendExtra);
    SetUpAssetsLoadingButton();
    // The lambdas choose between the two overloads of RefreshGoldCardBtnState; a bare pointer to
    // the method would be ambiguous. The handler for purchases takes the overload that looks at
    // what was bought.
    Service<GoldCardService>().OnPurchaseGoldCard.Add(this, [this] { RefreshGoldCardBtnState(); });
    Service<GoldCardService>().OnTakeGoldCardRewards.Add(this, [this] { RefreshGoldCardBtnState(); });
    Service<RechargeService>().OnRechargeSuccessNtfMsgRsp.Add(
        this, [this](const protocol::RechargeSuccessNtfMsg& purchase) { RefreshGoldCardBtnState(purchase); });
    Service<UserService>().OnMaintenanceNtf.Add(this, &UILobbyWindow::TellOfMaintenance);
}

// Each button is first updated directly and then follows its event. The direct update is needed
// because the state may have changed while the lobby was hidden, and the event reports only later
// changes.
void UILobbyWindow::ShowStatusButtons() {
    UpdateOnlineRewardButton();
    Every(1000, &UILobbyWindow::UpdateOnlineRewardButton);
    mCarousel->SetBulletinButton();
    Listen(Service<BulletinService>().OnBulletinChange, [this] { mCarousel->SetBulletinButton(); });
    SetLoginRewardButton();
    RefreshNationMonthButtonState();
    RefreshGoldCardBtnState();
    UpdateDoubleXp();
    Listen(Service<ShipBagService>().OnDoubleXPChanged, &UILobbyWindow::UpdateDoubleXp);
    UpdateExpGold();
    Listen(Service<ShipBagService>().OnExpGoldChanged, &UILobbyWindow::UpdateExpGold);
    UpdateRaidCard();
    Listen(Service<RechargeService>().OnUpdateRiadCardTime, &UILobbyWindow::UpdateRaidCard);
    // A raid card can run out simply because time passes, so its state is watched in addition to
    // the event above.
    Watch([] { return Service<RechargeService>().IsRaidCardActive(); }, &UILobbyWindow::UpdateRaidCard);
    UpdateLegendExtra();
    Listen(Service<UniversalBagService>().onChangedItemRsp, &UILobbyWindow::OnItemChanged);
    CheckMiniGameButtonRedPoint();
    TellOfMaintenance();
}

void UILobbyWindow::UpdateOnlineRewardButton() {
    auto& rewards = Service<OnlineRewardService>();
    lobby::UI_Button_OnlineReward& button = *mMain->m_Button_OnlineReward;
    const int left = rewards.GetLeftTime();
    button.m_c2->SetSelectedIndex(rewards.IsTimerEnd());
    // The countdown is written only while the timer runs. At its end the text stays as it was and
    // m_c2 switches the button to its other page.
    if (!rewards.IsTimerEnd()) button.m_CountDown->SetText(HotfixUtils::TimeToLocString(left));
    button.m_c1->SetSelectedIndex(rewards.IsRewardHint());
}

void UILobbyWindow::CheckMiniGameButtonRedPoint() {
    // The pages are the other way round than on most buttons: 0 stands for rewards to claim and 1
    // for none.
    mMain->m_Button_MiniGame->m_c1->SetSelectedIndex(!Service<MiniGameService>().HasRewardsToClaim());
}

// --- Activities

void UILobbyWindow::SetLoginRewardButton() {
    const auto* unlock =
        system_unlock_raw::GetFirstDataIf([](const auto& row) { return row.system_id == protocol::SysLoginReward; });
    const auto gifts = Service<ActivityService>().GetLoginRewardCheckInActivity();
    // Without a row in the unlock table there is no condition to meet, so only the offer counts.
    // The code below reads gifts.activity without a test and relies on IsStillOffered being false
    // when there is no activity.
    const bool isShown =
        (!unlock || Service<ConditionService>().CheckCondition(unlock->pre_condition)) && IsStillOffered(gifts);
    lobby::UI_Lobby_StatusButton& button = *mMain->m_Button_LoginReward;
    // Stored before the early return, so that the timer's handler does not keep working with the
    // previous activity.
    mLoginRewardActivityInfo = gifts.activity;
    button.SetVisible(isShown);
    if (!isShown) return StopTimer(&UILobbyWindow::OnLoginRewardTimerUpdate);
    Every(1000, &UILobbyWindow::OnLoginRewardTimerUpdate);
    // Page 0 is for long-term gifts, which have no countdown; OnLoginRewardTimerUpdate returns
    // early for them.
    button.m_c1->SetSelectedIndex(!gifts.activity->IsLongTerm());

    using Looks = protocol::LoginRewardActivityConfigs;
    const auto all = ActivityService::GetOneActivityConfig<Looks>(protocol::AtNewLogin);
    if (!all || all->list().empty()) return;
    const auto own = ActivityService::FindConfig<Looks>(protocol::AtNewLogin, gifts.activity->Id());
    // An activity without its own entry takes the last one in the list: with three entries and no
    // matching id, the third is used. The list cannot be empty here because of the return above,
    // so reading its last element is valid.
    const auto& look = own ? *own : *all->list().rbegin();
    if (!look.activity_icon().empty()) button.m_icon->SetUrl(look.activity_icon());
    button.m_title->SetText(FindPublishedText(look.activity_name()));
}

void UILobbyWindow::OnLoginRewardTimerUpdate() {
    const ActivityInfo* gifts = mLoginRewardActivityInfo;
    if (gifts && gifts->IsLongTerm()) return;
    // The call looks up the activity again and either stores the new one or hides the button and
    // stops this timer.
    if (!gifts || gifts->isExpired) SetLoginRewardButton();  // gifts is null after the activities were reloaded
    else mMain->m_Button_LoginReward->m_CountDown->SetText(HotfixUtils::TimeToLocString(gifts->EndLeftTime()));
}

void UILobbyWindow::RefreshNationMonthButtonState() {
    const auto months = Service<ActivityService>().GetNationMonthActivityInfos();
    const auto month = std::ranges::find_if(months, &ActivityInfo::IsValid);
    lobby::UI_Lobby_StatusButton& button = *mMain->m_Button_NM;
    button.SetVisible(month != months.end());
    if (month == months.end()) return TryStopNationMonthCountDown();
    button.m_c1->SetSelectedIndex(1);
    if (const auto config = ActivityService::GetEventActivityInfoConfig(protocol::AtNationMonth, (*month)->Id()))
        button.m_icon->SetUrl(fmt::format("ui://CommonRGBA/nation_icon_{}", config->nation()));
    TryStartNationMonthCountDown();
}

void UILobbyWindow::TryStartNationMonthCountDown() {
    // exchange sets the flag and returns its old value, so repeated refreshes start the timer only
    // once until TryStopNationMonthCountDown clears the flag. The flag and the timer must
    // therefore be changed together.
    if (!std::exchange(mIsCountingNationMonth, true)) Every(1000, &UILobbyWindow::UpdateNationMonthCountDown);
}

void UILobbyWindow::TryStopNationMonthCountDown() {
    mIsCountingNationMonth = false;
    StopTimer(&UILobbyWindow::UpdateNationMonthCountDown);
}

void UILobbyWindow::UpdateNationMonthCountDown() {
    // Looks the month up at each tick instead of keeping a pointer, which a reload could leave
    // dangling. When no month is valid any more, the refresh hides the button and stops this very
    // timer.
    const auto months = Service<ActivityService>().GetNationMonthActivityInfos();
    const auto month = std::ranges::find_if(months, &ActivityInfo::IsValid);
    if (month == months.end()) RefreshNationMonthButtonState();
    else mMain->m_Button_NM->m_CountDown->SetText(HotfixUtils::TimeToLocString(TimeLeftOf(**month)));
}

// The button is shown if the player has no gold card, or during the card's last week.
void UILobbyWindow::RefreshGoldCardBtnState() {
    // The services call this at any time, also when the window's layout is not loaded and mMain
    // cannot be used.
    if (!IsLoaded()) return;
    const auto cards = Service<ActivityService>().GetValidActivityInfos(protocol::AtGoldCard);
    const GoldCard card{.activity = cards.empty() ? nullptr : cards[0]};
    // A card that is not running counts as 0 days. So 0 shows the button without text, 7 shows it
    // with the days left, and 8 or more hides it. With no valid gold card activity it is hidden in
    // every case.
    const int remaining = card.activity && card.IsRunning() ? card.DaysLeft() : 0;
    lobby::UI_Lobby_StatusButton& button = *mMain->m_Button_GoldCard;
    button.SetVisible(!cards.empty() && remaining < 8);
    button.m_c1->SetSelectedIndex(remaining > 0);
    button.m_CountDown->SetText(remaining > 0 ? Loc("LOC_GOLDSUPPLY_REMAIN_1") + std::to_string(remaining) : "");
}

// Updates the button here, because the gold card's own page may be closed when the purchase is confirmed.
void UILobbyWindow::RefreshGoldCardBtnState(const protocol::RechargeSuccessNtfMsg& purchase) {
    if (purchase.recharge().entrance() == protocol::ReGoldCard) RefreshGoldCardBtnState();
}

// --- Boosts

void UILobbyWindow::UpdateDoubleXp() {
    mMain->m_Button_DoubleExp->m_c1->SetSelectedIndex(Service<ShipBagService>().IsExistXpBoostsBuff());
}

void UILobbyWindow::UpdateExpGold() {
    mMain->m_Button_CoinExp->SetVisible(Service<ShipBagService>().IsExistExpGoldBuff());
    // The page is fixed because this button is hidden without a boost, whereas the button for
    // double experience stays and changes its page.
    mMain->m_Button_CoinExp->m_c1->SetSelectedIndex(1);
}

void UILobbyWindow::UpdateRaidCard() {
    mMain->m_Button_RaidCardBonus->m_isActive->SetSelectedIndex(Service<RechargeService>().IsRaidCardActive());
}

void UILobbyWindow::UpdateLegendExtra() {
    mMain->m_Button_LegendExtra->SetVisible(
        Service<UniversalBagService>().Data().GetItemAmount(UILegendExtraPanelMainWindow::kItemId) > 0);
}

void UILobbyWindow::OnItemChanged(const protocol::ItemChgNtfMsg& notice) {
    for (const auto& change : notice.count_change())
        if (change.cfg_id() == UILegendExtraPanelMainWindow::kItemId) return UpdateLegendExtra();
}

// --- Download of the remaining ships. The button is also updated while other windows cover it.

void UILobbyWindow::SetUpAssetsLoadingButton() {
    auto& download = Service<AssetsLoadingService>();
    mMain->m_AssetsLoading->onClick.Add(this, &UILobbyWindow::OnAssetsLoadingClick);
    // The button stays after the download is complete until the reward is taken. For example, a
    // finished download with an unclaimed reward still shows it, and a claimed one does not.
    mMain->m_c3->SetSelectedIndex(Versions::Instance().EnableFullDownload && download.NeedOnDemandDownloading() &&
                                  (!download.IsCompleted() || !download.HasClaimedReward()));
    mMain->m_AssetsLoading->m_c1->SetSelectedIndex(download.IsCompleted());
    // Sets the first percentage directly, since a download that is paused or finished may send no
    // update.
    OnAssetsDownloadProgressUpdated(download.DownloadProgress().Fraction());

    download.OnDownloadUpdated.Add(this, [this](const AssetsLoadingService::Progress& progress) {
        OnAssetsDownloadProgressUpdated(progress.Fraction());
    });
    download.OnDownloadCompleted.Add(this, &UILobbyWindow::OnDownloadCompleted);
    download.OnTakeAssetsLoadingRewardAckMsgRsp.Add(this, &UILobbyWindow::OnTakeReward);
}

void UILobbyWindow::OnAssetsLoadingClick() { UIWindowManager::Instance().ShowWindow<UIAssetsLoadingPopWindow>(); }

void UILobbyWindow::OnTakeReward(const protocol::TakeAssetsLoadingRewardAckMsg& answer) {
    // If the server refuses the reward, the button stays, so the player can try again.
    if (IsLoaded() && answer.ret() == protocol::RcOk) mMain->m_c3->SetSelectedPage(Layout::Page_c3::nothing);
}

void UILobbyWindow::OnAssetsDownloadProgressUpdated(float progress) {
    if (IsLoaded() && Versions::Instance().EnableFullDownload)
        mMain->m_AssetsLoading->SetText(fmt::format("{}%", static_cast<int>(progress * 100)));
}

void UILobbyWindow::OnDownloadCompleted() {
    if (!IsLoaded() || !Versions::Instance().EnableFullDownload) return;
    // With the reward already claimed there is nothing left to offer and the button goes away.
    // Otherwise it changes to the page for a finished download.
    if (Service<AssetsLoadingService>().HasClaimedReward()) mMain->m_c3->SetSelectedPage(Layout::Page_c3::nothing);
    else mMain->m_AssetsLoading->m_c1->SetSelectedIndex(1);
}

// --- Maintenance

void UILobbyWindow::CheckShowMaintenanceMsgBox() {
    protocol::MaintenanceInfo& maintenance = Service<UserService>().MaintenanceInfo();
    // Several timers can be pending, and this test makes the outdated ones harmless. If the start
    // of the notice moves from 1000 to 1300, the timer set for 1000 finds 1300 > now and returns,
    // and the later one shows the notice. A time of 0 means that nothing is announced.
    if (maintenance.show_time() == 0 || maintenance.show_time() > ServerNow()) return;
    auto* notice = UIWindowManager::Instance().GetWindow<UIServerMaintenanceNtfWindow>();
    // A notice that is already on screen only gets the new data, so repeated messages do not open
    // it again.
    if (notice && notice->Visible()) notice->SetData(&maintenance);
    else UIWindowManager::Instance().ShowWindow<UIServerMaintenanceNtfWindow>(&maintenance);
}

// Announces the maintenance on every screen, because players outside the port are disconnected too.
void UILobbyWindow::TellOfMaintenance() {
    // With show_time at 1000 and the server's time at 940, the wait is 60. A time in the past, or
    // 0 for no maintenance, gives a negative number that is raised to 0; the check then runs at
    // once and sorts out the two cases.
    const int64_t left = Service<UserService>().MaintenanceInfo().show_time() - ServerNow();
    Clock::Instance().real.After(static_cast<double>(std::max<int64_t>(left, 0)),
                                 Guard(this, &UILobbyWindow::CheckShowMaintenanceMsgBox));
}
