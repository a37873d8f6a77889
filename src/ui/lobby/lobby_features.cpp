// Sets up each feature of the lobby in its own function. Features add callbacks to mOnShow, mOnHide and mOnPanelOpens.
#include "framework/settings/product_setting.h"
#include "framework/time_manager.h"
#include "services/battle_pass/battle_pass_service.h"
#include "services/check_in/check_in_service.h"
#include "services/fleet/fleet_service.h"
#include "services/lobby/condition_service.h"
#include "services/lobby/level_reward_service.h"
#include "services/lobby/system_unlock_service.h"
#include "services/raid/pvp_service.h"
#include "services/service_manager.h"
#include "services/shop/recharge_service.h"
#include "services/siege/fleet_siege_helper.h"
#include "services/siege/fleet_siege_service.h"
#include "services/tasks/welfare_service.h"
#include "ui/activities/activity_red_points.h"
#include "ui/activities/event_buttons.h"
#include "ui/activities/event_ways.h"
#include "ui/battle_pass/battle_pass_button.h"
#include "ui/chat/chat_box_view.h"
#include "ui/chat/chat_main_window.h"
#include "ui/chat/chat_red_point.h"
#include "ui/check_in/check_in_red_point.h"
#include "ui/check_in/day7_reward_window_data.h"
#include "ui/check_in/login_gifts.h"
#include "ui/common/web_view.h"
#include "ui/fleet/fleet_red_points.h"
#include "ui/fleet/fleet_window.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/hangar/ship_red_points.h"
#include "ui/lobby/UI_ButtonItem.h"
#include "ui/lobby/UI_Component_MainUI.h"
#include "ui/lobby/UI_LobbyMainUiBottomBTN.h"
#include "ui/lobby/app_rate_window.h"
#include "ui/lobby/level_reward_window.h"
#include "ui/lobby/level_up_windows.h"
#include "ui/lobby/lobby_ways.h"
#include "ui/lobby/lobby_window.h"
#include "ui/mail/mail_red_points.h"
#include "ui/mail/mail_window.h"
#include "ui/mini_game/mini_game_map_window.h"
#include "ui/profile/player_info_view.h"
#include "ui/shop/bundles/bundle_jump_button.h"
#include "ui/shop/bundles/special_bundle_buttons.h"
#include "ui/shop/shop_red_points.h"
#include "ui/shop/shopping_center_window.h"
#include "ui/siege/fleet_siege_window.h"
#include "ui/tasks/task_progress_tip_view.h"
#include "ui/tasks/task_red_points.h"
#include "ui/tasks/task_window.h"
#include "ui/tournaments/tournaments_button_view.h"

namespace {

// Returns the state of all activities. When it changes, the lobby refreshes its buttons.
std::vector<std::tuple<int, uint32_t, bool, bool>> WhatIsOn() {
    // The lobby watches this list and reacts when it differs from the previous one, so each field
    // is there to make a change visible. An activity that starts or ends keeps its id but can flip
    // one of the two flags, and one that is run again under the same id still differs by its start
    // time. The order of the activities counts too, since vectors are compared element by element.
    std::vector<std::tuple<int, uint32_t, bool, bool>> all;
    for (const ActivityInfo& activity : Service<ActivityService>().ActivityInfos())
        all.emplace_back(activity.Id(), activity.record.activity_head().start_time(), activity.IsValid(),
                         activity.IsActive());
    return all;
}

// Shows a tag on the button for tasks while there are tasks for new players.
void TagFirstTasks(UILobbyWindow& lobby, lobby::UI_LobbyMainUiBottomBTN& item) {
    // Missing welfare data and data without an activity both end as a null activity: the tag goes
    // to page 0 and no timer is set. SetUpTasks calls this at each show of the lobby, so an
    // activity that arrives later is found then.
    const WelfareActivityData* welfare = Service<WelfareService>().ActivityData();
    const ActivityInfo* activity = welfare ? static_cast<ActivityInfo*>(welfare->ActivityInfo) : nullptr;
    item.m_Tag->SetSelectedIndex(activity && activity->IsValid());
    if (!activity) return;
    const int64_t now = ServerNow();
    const auto& head = activity->record.activity_head();
    // The next moment at which the tag can change. With a start of 1000, an end of 5000 and the
    // time at 400, next is 1000 and the timer waits 600 * 1000 = 600000 ms. The function then runs
    // again with next at 5000 and waits 4000000 ms. At 5000 the test now < next fails, which ends
    // the chain.
    const int64_t next = now < head.start_time() ? head.start_time() : head.end_time();
    // The callback holds references to the lobby and the button, so both must still exist when it
    // fires. That is why the timer is started on the lobby itself.
    if (now < next) lobby.After((next - now) * 1000, [&lobby, &item] { TagFirstTasks(lobby, item); });
}

}  // namespace

// The calls mostly wire things up: they create views, register click actions and fill mUnlocks,
// mRedPoints and the callback lists. State that changes is read later, in those callbacks. All of
// them must have run before the lobby is first shown, because ShowWhatIsOn uses the event views
// from SetUpEvents as well as the tournament view from SetUpTournaments.
void UILobbyWindow::SetUpFeatures() {
    SetUpProfile();
    SetUpBattle();
    SetUpTasks();
    SetUpFleet();
    SetUpShips();
    mUnlocks.emplace_back(protocol::SysForge, &MenuItem(LobbyWays::kForge));
    SetUpShop();
    SetUpMail();
    SetUpCheckIn();
    SetUpLevelRewards();
    SetUpPanelBadge();
    SetUpChat();
    SetUpEvents();
    SetUpTournaments();
    SetUpCommunity();
}

void UILobbyWindow::SetUpProfile() { AddView<UIPlayerInfoView>(mMain->m_Character); }

void UILobbyWindow::SetUpBattle() {
    mMain->m_Component_Menu->m_Button_Campaign->onClick.Add(this, [] { LobbyWays::Open(LobbyWays::kBattleModes); });
    mOnShow.Add(this, &UILobbyWindow::UpdateBattleButtonRedPoint);
}

// This dot is set by hand and has no controller in mRedPoints, so mRedPoints.Refresh() does not
// reach it. Whatever can change one of its sources has to call this method, as the handlers in
// SetUpFleet do for joining, leaving, boss and siege news. A siege reward counts only if it exists
// and can also be taken now.
void UILobbyWindow::UpdateBattleButtonRedPoint() {
    const bool hasReward = Service<PvpService>().SeasonEndScore > 0 || Service<FleetService>().HasReward() ||
                           (FleetSiegeHelper::HasReward() && FleetSiegeHelper::CanTakeReward());
    mMain->m_Component_Menu->m_Button_Campaign->m_ShowRedPoint->SetSelectedIndex(hasReward);
}

void UILobbyWindow::SetUpTasks() {
    mUnlocks.emplace_back(protocol::SysTaskButton, &MenuItem(LobbyWays::kTasks));
    RegisterFunctionButtonAction(LobbyWays::kTasks, Guard(this, &UILobbyWindow::OnTaskButtonClick));
    mRedPoints.Add<TaskButtonRedPointController>(MenuItem(LobbyWays::kTasks).m_RedPoint);
    mRedPoints.Add<TaskChallengeRedPointController>(MenuItem(LobbyWays::kChallenges).m_RedPoint);
    mOnShow.Add(this, [] { UIAppRateWindow::CheckAppRate(); });
    mOnShow.Add(this, [this] { TagFirstTasks(*this, MenuItem(LobbyWays::kTasks)); });

    auto& tip = AddView<UITaskProgressTipView>(mMain->m_TaskProgressTips);
    // TryShow decides whether there is progress to tell of, and its result sets the visibility, so
    // an empty tip does not stay on screen.
    mOnShow.Add(this, [&tip] { tip.SetVisible(tip.TryShow()); });
    // Guarded by the tip instead of the lobby, because the callback works on the tip through a
    // reference. The tip is sent away before the task opens, so it is not left over when the
    // player returns.
    RegisterFunctionButtonAction(LobbyWays::kTaskProgress, Guard(&tip, [&tip] {
                                     tip.TransitionHide();
                                     LobbyWays::Open(LobbyWays::kTaskProgress);
                                 }));
}

// The lock is tested at the moment of the click, so the button works as soon as the feature is
// unlocked, without registering the action again. While it is locked, the click has no effect
// here.
void UILobbyWindow::OnTaskButtonClick() {
    if (!Service<SystemUnlockService>().IsSystemUnlocked(protocol::SysTaskButton)) return;
    UITaskWindow::Open();
}

void UILobbyWindow::SetUpFleet() {
    mUnlocks.emplace_back(protocol::SysFleet, &MenuItem(LobbyWays::kFleet));
    mRedPoints.Add<FleetRedPointController>(MenuItem(LobbyWays::kFleet).m_RedPoint);
    RegisterFunctionButtonAction(LobbyWays::kFleet, Unguarded([] { UIFleetWindow::Show(); }));
    // These handlers are added once, during set-up. The Listen and Watch calls further down are
    // made anew at each show.
    Service<FleetService>().OnJoinFleetRsp.Add(this, &UILobbyWindow::UpdateBattleButtonRedPoint);
    Service<FleetService>().OnPlayerLeaveFleetNtfMsgRsp.Add(this, &UILobbyWindow::UpdateBattleButtonRedPoint);
    mOnShow.Add(this, [this] {
        Listen(Service<FleetService>().OnFleetBossInfoUpdatedListener, &UILobbyWindow::UpdateBattleButtonRedPoint);
        Service<FleetService>().TryNotifyServerToCheckOnlineTime();
        // Some fleet red points depend on the day. Watching the fleet's own day refreshes them
        // when it changes while the lobby stays open, even if no message comes from the server.
        Watch([] { return FleetService::Today(); }, [this] { mRedPoints.Refresh(); });
    });

    auto& siege = Service<FleetSiegeService>();
    siege.onFleetBattleTimeInfoNtfMsg.Add(this, &UILobbyWindow::UpdateBattleButtonRedPoint);
    siege.onLoadFBFinishStageFleetInfoAckMsg.Add(this, &UILobbyWindow::UpdateBattleButtonRedPoint);
    mOnShow.Add(this, &UIFleetSiegeWindow::GiveMusicBackToPort);
    // Asks for the data of the finished stage at each show, but only for a player in a fleet whose
    // siege has reached that stage. Data() can be null before the siege is loaded, so it must be
    // tested before Battle is read.
    mOnShow.Add(this, [&siege] {
        if (Service<FleetService>().IsPlayerJoinFleet() && siege.Data() &&
            siege.Data()->Battle->Stage() == protocol::FbstFinish)
            siege.RequestDataByStage(protocol::FbstFinish);
    });
}

void UILobbyWindow::SetUpShips() {
    mRedPoints.Add<ShipIndexRedPointController>(MenuItem(LobbyWays::kShipIndex).m_RedPoint);
    mRedPoints.Add<ShipMasteryRedPointController>(MenuItem(LobbyWays::kShips).m_RedPoint);
}

void UILobbyWindow::SetUpShop() {
    mMain->m_Component_Menu->m_Button_Shop_Main->onClick.Add(this, &UILobbyWindow::OnShopButtonClick);
    mMain->m_Button_GoldCard->onClick.Add(this, &UILobbyWindow::ShowGoldCard);
    auto& button = *mMain->m_Component_Menu->m_Button_Shop_Main;
    // One controller serves two marks on the button, the red point and the tip for free items, so
    // both are updated together.
    mRedPoints.Add<ShopButtonRedPointController>(button.m_RedPoint, button.m_ShopFree_Tips);
    mOnShow.Add(this, [] {
        Service<RechargeService>().CheckRechargeBundleShopActivityTrigger(protocol::PctEnterLobby);
        Service<RechargeService>().CheckRechargeBundleShopActivityTrigger(protocol::PctLoginDays);
    });
    auto& offers = AddView<UISpecialBundleButtonListView>(mMain->m_SpecialBundleButtonList);
    // The offers are shown and hidden with the lobby through these two callbacks. They are
    // registered with the view as owner, since it is the view's methods that run.
    mOnShow.Add(&offers, &UISpecialBundleButtonListView::OnParentShow);
    mOnHide.Add(&offers, &UISpecialBundleButtonListView::OnParentHide);
    AddView<UIActivityJumpButtonView>(mMain->m_JumpButton);
}

void UILobbyWindow::OnShopButtonClick() {
    UIWindowManager::Instance().ShowWindow<UIShoppingCenterWindow>(
        [](UIShoppingCenterWindow* shop) { shop->ShowFirstTab(); });
}

void UILobbyWindow::ShowGoldCard() { UIShoppingCenterWindow::Open(protocol::RstGoldCard); }

// Does nothing unless mIsLobbyEnterShop is set. The visit is recorded before the bundles are
// checked, so a condition that counts visits already includes this one.
void UILobbyWindow::OnLobbyMainEnterShop() {
    if (!mIsLobbyEnterShop) return;
    ConditionService::RecordEnterLobbyTimes();
    Service<RechargeService>().CheckRechargeBundleShopActivityTrigger(protocol::PctEnterLobby);
}

void UILobbyWindow::SetUpMail() {
    mMain->m_Button_Mail->onClick.Add(this, [] { UIMailWindow::Open(); });
    mRedPoints.Add<MailAndTempBagRedPointController>(mMain->m_Button_Mail->m_Component_CanMakeTips);
}

void UILobbyWindow::SetUpCheckIn() {
    RegisterFunctionButtonAction(LobbyWays::kSevenDays, Guard(this, [this] { ShowLoginRewards(protocol::AtLogin); }));
    mMain->m_Button_LoginReward->onClick.Add(this, &UILobbyWindow::OnLoginRewardClick);
    // The panel's entries are looked up each time the panel opens and are not kept, because the
    // list hands its items back to a pool. PanelEntry gives null when the panel has no such
    // button, hence the test.
    mOnPanelOpens.Add(this, [this] {
        if (lobby::UI_ButtonItem* entry = PanelEntry(LobbyWays::kCheckIn))
            entry->m_c1->SetSelectedIndex(Service<CheckInService>().IsHasAvaReceiveReward().isHasAvaReceiveReward);
    });
    mOnPanelOpens.Add(this, [this] {
        lobby::UI_ButtonItem* entry = PanelEntry(LobbyWays::kSevenDays);
        if (!entry) return;
        auto& activities = Service<ActivityService>();
        entry->m_c1->SetSelectedIndex(activities.IsHasNewPlayerLoginRewardReceive());
        // Removing the entry must stay the last step: afterwards it belongs to the list's pool and
        // may be reused for another button. It is taken out here once the seven-day activity is no
        // longer offered.
        if (!IsStillOffered(activities.GetLoginDay7CheckInActivity()))
            mMain->m_ButtonPanel_Main->m_list->RemoveChildToPool(entry);
    });
}

void UILobbyWindow::OnLoginRewardClick() { ShowLoginRewards(protocol::AtNewLogin); }

// Two activities share one window. The side panel's button passes AtLogin and the lobby's own
// button passes AtNewLogin; the type travels in the window's data and tells it which gifts to
// show.
void UILobbyWindow::ShowLoginRewards(protocol::ActivityType type) {
    LobbyWays::Open(LobbyWays::kSevenDays,
                    Unguarded([type](UIWindow* gifts) { gifts->SetData(Day7RewardWindowData{type}); }));
}

void UILobbyWindow::SetUpLevelRewards() {
    // The task is not awaited, so the rest of the set-up does not wait for the answer about seen
    // tips.
    QueueMissedTips();
    mOnPanelOpens.Add(this, [this] {
        if (auto* entry = PanelEntry(UIWindowManager::Instance().GetUrl<UILevelRewardWindow>()))
            entry->m_c1->SetSelectedIndex(Service<LevelRewardService>().IsHasReward());
    });
}

// Shows a badge on the side panel's button if there is a gift behind any of the panel's buttons.
void UILobbyWindow::SetUpPanelBadge() {
    auto& badge = mRedPoints.Add<RedPointBaseController>(mMain->m_Button_ButtonPanel->m_Component_CanMakeTips);
    badge.AddChild(std::make_unique<CheckInRewardRedPointController>());
    badge.AddChild(std::make_unique<Day7RewardRedPointController>());
    badge.AddChild(std::make_unique<LevelRewardRedPointController>());
    mOnShow.Add(this, [this] {
        const auto daysGone = [] { return TimeManager::Instance().ElapsedDays(0, 0); };
        Watch(daysGone, [this] { mRedPoints.Refresh(); });  // a new day brings gifts
    });
}

void UILobbyWindow::SetUpChat() {
    AddView<UIChatBoxView>(mMain->m_ChatMsgBox);
    // The unlock entry covers the message box, while the red point and the click below belong to
    // the separate chat button.
    mUnlocks.emplace_back(protocol::SysChat, mMain->m_ChatMsgBox);
    mRedPoints.Add<ChatButtonRedPoint>(mMain->m_Button_Chat->m_redPoint);
    mMain->m_Button_Chat->onClick.Add(this, [] { UIWindowManager::Instance().ShowWindow<UIChatMainWindow>(); });
}

// Takes the first valid month, by the same rule as RefreshNationMonthButtonState, so the event
// that opens matches the icon on the button. The search is repeated at the click because the month
// may have ended since the button was drawn; then nothing opens.
void UILobbyWindow::OnNationMonthButtonClick() {
    const auto months = Service<ActivityService>().GetNationMonthActivityInfos();
    const auto month = std::ranges::find_if(months, &ActivityInfo::IsValid);
    if (month != months.end()) OpenEvent(**month);
}

// Runs when WhatIsOn changes and after the activities are reloaded. The reload matters even if the
// list looks the same, because SetLoginRewardButton has to fetch its activity again.
void UILobbyWindow::ShowWhatIsOn() {
    RefreshSysEventsFunctionUnlock();
    RefreshSysTournamentFunctionUnlock();
    SetLoginRewardButton();
    RefreshNationMonthButtonState();
    RefreshGoldCardBtnState();
}

void UILobbyWindow::SetUpEvents() {
    mRedPoints.Add<NationMonthRedPointController>(mMain->m_Button_NM->m_RedPoint);
    mMain->m_Button_NM->onClick.Add(this, &UILobbyWindow::OnNationMonthButtonClick);
    mEventsButton = &AddView<UIActivityEventsButtonView>(mMain->m_Button_Events);
    mRechargeEventButton = &AddView<UIAccumulatedRechargeEventButtonView>(mMain->m_Button_RechargeEvent);
    mBattlePassButton = &AddView<UIBattlePassEventButtonView>(mMain->m_n95);
    mRedPoints.Add<BattlePassTabRedPointController>(mMain->m_n95->m_RedPoint);
    mOnShow.Add(this, [this] {
        RefreshSysEventsFunctionUnlock();
        Watch(WhatIsOn, &UILobbyWindow::ShowWhatIsOn);
        Listen(Service<ActivityService>().OnReloadActivityDataAckMsgRsp, &UILobbyWindow::ShowWhatIsOn);
    });
    // Events can be unlocked while the lobby is already open, so the buttons are updated at once.
    // Other features are ignored here.
    Service<SystemUnlockService>().OnSystemFunctionUnlock.Add(this, [this](protocol::SystemFunctionType function) {
        if (function == protocol::SysEvents) RefreshSysEventsFunctionUnlock();
    });
    mUnlocks.emplace_back(protocol::SysMiniGameMap, mMain->m_Button_MiniGame);
    mMain->m_Button_MiniGame->onClick.Add(this, [] {
        if (Service<SystemUnlockService>().IsSystemUnlocked(protocol::SysMiniGameMap))
            UIWindowManager::Instance().NavToShowWindow<UIMiniGameMapWindow>();
    });
    // Clicks the lobby's button, which tells the player how to unlock the mini-games if they are locked.
    RegisterFunctionButtonAction("minigame", Guard(this, [this] { mMain->m_Button_MiniGame->FireClick(); }));
}

void UILobbyWindow::SetUpTournaments() {
    mTournamentsButtonView = &AddView<UITournamentsButtonView>(mMain->m_Button_Tournaments);
    mUnlocks.emplace_back(protocol::SysTournament, mMain->m_Button_Tournaments);
    mOnShow.Add(this, [this] {
        RefreshSysTournamentFunctionUnlock();
        Listen(Service<SystemUnlockService>().OnSystemFunctionUnlock,
               &UILobbyWindow::RefreshSysTournamentFunctionUnlock);
    });
}

void UILobbyWindow::RefreshSysTournamentFunctionUnlock() {
    // Needs both the unlocked feature and at least one tournament: a player who has unlocked
    // tournaments sees no button while the list is empty.
    mTournamentsButtonView->SetVisible(Service<SystemUnlockService>().IsSystemUnlocked(protocol::SysTournament) &&
                                       !Service<ActivityService>().GetTournamentsActivityInfos().empty());
}

void UILobbyWindow::RefreshSysEventsFunctionUnlock() {
    auto& activities = Service<ActivityService>();
    auto& passes = Service<BattlePassService>();
    // The list of battle passes must be rebuilt before GetValidBattlePassActivities is read below,
    // or the button would follow the old list.
    passes.RefreshBattlePassModelList();
    mEventsButton->SetVisible(Service<SystemUnlockService>().IsSystemUnlocked(protocol::SysEvents) &&
                              !activities.GetEventsActivityInfos().empty());
    // Unlike the events button, this one and the battle pass button do not ask for an unlocked
    // feature; a current activity is enough.
    mRechargeEventButton->SetVisible(activities.GetCurAccumulatedRechargeActivityInfo().activity);
    mBattlePassButton->SetVisible(!passes.GetValidBattlePassActivities().empty());
}

void UILobbyWindow::SetUpCommunity() {
    lobby::UI_ButtonPanel_Main& panel = *mMain->m_ButtonPanel_Main;
    // The addresses are read from the settings at the click and not during set-up, so a later
    // change of the settings takes effect.
    panel.m_Button_Discord->onClick.Add(this,
                                        [] { WebViewManager::ShowWebView(ProductSetting::Instance().DiscordGlobal); });
    panel.m_Button_Facebook->onClick.Add(
        this, [] { WebViewManager::ShowWebView(ProductSetting::Instance().FacebookGlobal); });
}
