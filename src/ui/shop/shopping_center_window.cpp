/*
 * Decides which tabs the shop has, switches between their pages and keeps the badges on the tabs
 * up to date. A request goes from ShowTab, which rebuilds the tabs and asks LeaveCheck, to
 * ShowTabAt, which lets the old page fade out, and then to SwitchTo, which fills and shows the new
 * one. mTabTypes and the buttons of the tab list share their indices, so both are filled together
 * in BuildTabs. mIsShowingView is true from ShowTabAt until the new page has appeared, and holds
 * back clicks on tabs meanwhile. A timer refreshes the badges every second.
 */
#include "ui/shop/shopping_center_window.h"

#include <algorithm>

#include "config/loc.h"
#include "config/localized_units.h"
#include "engine/ui/packages.h"
#include "engine/ui/tap_rest.h"
#include "framework/assets/asset_paths.h"
#include "protocol/operator_data/bundle_shop_config.pb.h"
#include "services/activities/activity_service.h"
#include "services/activities/unlisted_activities.h"
#include "services/lobby/system_unlock_service.h"
#include "services/operator_data/backstage_data_manager.h"
#include "services/operator_data/download_image_helper.h"
#include "services/operator_data/recharge_backstage_data.h"
#include "services/payments/platform_store_manager.h"
#include "services/service_manager.h"
#include "services/shop/recharge_service.h"
#include "ui/common/common_message_box.h"
#include "ui/common/toast.h"
#include "ui/common/unlock_button_controller.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_Button_ShopTab.h"
#include "ui/lobby/UI_Shop_Main.h"
#include "ui/lobby/lobby_window.h"
#include "ui/lobby/lobby_window_res_list.h"
#include "ui/pop_window/notification_pop_window_manager.h"
#include "ui/shop/bundles/bundle_view.h"

namespace {

PlatformStoreBase& DeviceStore() { return PlatformStoreManager::Instance().Store(); }

// Only these tabs take their marks from the two bundle flags; OnTimerUpdate asks RechargeService
// about the others.
bool IsBundleTab(int type) { return type == protocol::RstLimitTimeScale || type == protocol::RstDailyProgression; }

// Null if no pool is valid now. TabTypes then leaves out the RstColorGacha tab.
const ActivityInfo* ColourPool() {
    const auto pools = Service<ActivityService>().GetValidActivityInfos(protocol::AtColorGacha);
    return pools.empty() ? nullptr : pools[0];
}

// Returns RstNone if the bundle is not on sale.
int TabOfBundle(const ActivityInfo& activity) {
    // A bundle whose rewards are all claimed ends the search, while a config for kPackOnTheLobby
    // is only passed over, so a later config with the same id can still give a tab.
    for (const auto& config : ActivityService::GetRechargeShopActivityConfigList()) {
        if (static_cast<int>(config->activity_id()) != activity.Id()) continue;
        if (Service<RechargeService>().IsRechargeBundleShopRewardAllClaim(*config)) break;
        if (config->if_specialpack() != kPackOnTheLobby) return static_cast<int>(config->shop_type());
    }
    return protocol::RstNone;
}

}  // namespace

// --- Opening the shop

bool UIShoppingCenterWindow::TryShowLockTips() {
    return UnlockButtonController::TellIfLocked(protocol::SysRechargeShopTop);
}

void UIShoppingCenterWindow::Open(protocol::RechargeShopType tab, int activityId) {
    // A visible shop changes its tab in place. Otherwise ShowTab has to wait for the callback of
    // ShowWindow, because there is no shown window to call it on yet.
    auto* shown = UIWindowManager::Instance().GetWindow<UIShoppingCenterWindow>();
    if (shown && shown->Visible()) {
        UIWindowManager::Instance().HideAllPopWindows(UILayerOrder::POP, {shown->Url()});  // they would cover the shop
        return shown->ShowTab(tab, activityId);
    }
    UIWindowManager::Instance().ShowWindow<UIShoppingCenterWindow>(
        Unguarded([=](UIShoppingCenterWindow* window) { window->ShowTab(tab, activityId); }));
}

void UIShoppingCenterWindow::OpenFor(int requireType) {
    const auto [shopType, activityId] = Service<ActivityService>().TryFindMostSuitableActivity(requireType);
    Open(static_cast<protocol::RechargeShopType>(shopType), activityId);
}

// --- The window

void UIShoppingCenterWindow::Init() {
    UIWindow::Init();
    mPlayFadeOutTransication = true;
    // Fills mTabs with the registered pages. TabTypes drops types without an entry there, so this
    // must come before the first BuildTabs.
    RunGathered(mTabs);
    auto& bar = *mMain->m_ResTitle;
    mResList = &UIViewManager::Instance().CreateView<UILobbyWindowResList>(bar.m_List_Res);
    AddChild(*mResList, true);
    bar.m_c5->SetSelectedIndex(1);
    bar.m_title->SetText(Loc("LOC_SHOPPING_CENTER_TITLE"));
    bar.m_Button_ResTitle_Back->onClick.Add(this, &UIShoppingCenterWindow::Hide);
}

void UIShoppingCenterWindow::OnShow() {
    UIWindow::OnShow();
    mResList->LoadResourceItems(Url(), false);
    Every(1000, &UIShoppingCenterWindow::OnTimerUpdate);
    // Only a pool that is there matters here; OnTimerUpdate deals with one that has ended. The
    // rebuilt list can have a new tab before the current one, which moves it from index 2 to 3,
    // for example, so the selection is looked up again by type.
    Watch([] { return ColourPool() != nullptr; },
          [this] {
              if (!ColourPool() || !mCurrentShopView) return;
              BuildTabs();
              MarkSelected(lastSelectedIndex = GetTabIndex(mCurrentShopView->RechargeShopType()));
          });
    Listen(DeviceStore().OnInitializeListener, &UIShoppingCenterWindow::OnStoreInitialized);
    if (auto* lobby = UIWindowManager::Instance().GetWindow<UILobbyWindow>()) lobby->OnLobbyMainEnterShop();
    CheckStore();
}

void UIShoppingCenterWindow::OnHide() {
    UIWindow::OnHide();
    // The pages stay in mTabs for the next time. Without a current page, ShowTabAt switches at
    // once instead of waiting for a page from the last visit to fade out.
    mCurrentShopView = nullptr;
    UIWindowManager& windows = UIWindowManager::Instance();
    auto* lobby = windows.GetWindow<UILobbyWindow>();
    if (lobby && windows.GetCurrentNavigationWindow(lobby->LayerOrder()) == lobby) {
        NotificationPopWindowManager::Instance().TryShow(NotiPopWindowTriggerType::ShowLobbyWindow);
        lobby->NeedRefreshRedPoints();
    }
    DownloadImageHelper::Instance().ClearCache();
}

void UIShoppingCenterWindow::Hide() {
    // The continuation calls UIWindow::Hide and not this method, or LeaveCheck would ask the
    // player a second time.
    if (LeaveCheck && !LeaveCheck(Guard(this, [this] { UIWindow::Hide(); }))) return;
    UIWindow::Hide();
}

void UIShoppingCenterWindow::CheckStore() {
    // A store that is already initialised, or that does not allow purchases, needs no message.
    // Otherwise confirming the message tries to initialise it again, and OnStoreInitialized reacts
    // to the result.
    if (!DeviceStore().PurchaseEnable() || DeviceStore().IsStoreInited()) return;
    CommonMessageBoxData()
        .SetLocId("LOC_ERROR", PlatformStoreBase::GetStoreInitFailedTips(Service<RechargeService>().Channel()),
                  CommonMessageBoxType::Confirm, Unguarded([] { DeviceStore().Initialize(); }))
        .Show();
}

void UIShoppingCenterWindow::OnStoreInitialized(PlatformStoreRet ret) {
    if (ret != PlatformStoreRet::Ok) return;
    // Fills the open page again with its own type and activity, so the player stays at the same
    // place.
    if (const UIShoppingCenterViewBase* page = mCurrentShopView)
        ShowTab(static_cast<protocol::RechargeShopType>(page->RechargeShopType()), page->ActivityId());
    else ShowFirstTab();
}

// --- Tabs

std::vector<int> UIShoppingCenterWindow::TabTypes() const {
    std::vector<int> types = BackstageDataManager::Instance().GetData<RechargeBackstageData>().GetRechargeShopTabList();
    ActivityService& activities = Service<ActivityService>();
    const auto bundles = activities.GetRechargeShopActivityInfos();
    // TabOfBundle can give RstNone, and several bundles can give the same type. Both are sorted
    // out below.
    for (const ActivityInfo* bundle : bundles) types.push_back(TabOfBundle(*bundle));
    if (!bundles.empty()) LoadUnlistedActivities(activities);
    types.insert(types.end(), {protocol::RstRaidCard, protocol::RstGoldCard});
    // The pair puts the gold card first, as false sorts before true, and the rest in ascending
    // order: 7, 3, gold card, 3 becomes gold card, 3, 3, 7. Equal types are now neighbours, which
    // unique needs to remove the second 3.
    std::ranges::sort(types, {}, [](int type) { return std::pair(type != protocol::RstGoldCard, type); });
    types.erase(std::ranges::unique(types).begin(), types.end());
    // A type keeps its tab only if a page is registered for it, its feature is unlocked and, for
    // RstColorGacha, a pool is running. PageOf relies on the first condition.
    std::erase_if(types, [this](int type) {
        const auto tab = mTabs.all.find(type);
        return tab == mTabs.all.end() ||
               !Service<SystemUnlockService>().IsSystemUnlocked(tab->second.SystemFunctionType) ||
               (type == protocol::RstColorGacha && !ColourPool());
    });
    return types;
}

void UIShoppingCenterWindow::BuildTabs() {
    mTabTypes = TabTypes();
    mMain->m_TabList->Fill<lobby::UI_Button_ShopTab>(
        mTabTypes, Guard(this, [this](lobby::UI_Button_ShopTab& button, int type) {
            button.SetName("Tab_" + std::to_string(type));
            button.SetVisible(true);
            button.SetText(Loc("LOC_SHOP_TAB_NAME_" + std::to_string(type)));
            button.SetIcon(GlobalDefine::UI_SHOP_TAB_ICON + std::to_string(type));
            // OnTabClick reads this back with any_cast<int>, which throws for any other type, so
            // it must stay an int.
            button.data = type;
            const bool isForAWhile = type == protocol::RstLimitTimeScale || type == protocol::RstColorGacha;
            button.m_c4->SetSelectedIndex(isForAWhile ? 1 : type == protocol::RstDailyProgression ? 2 : 0);
            button.m_c5->SetSelectedIndex(0);
            button.onClick.Add(this, [this, &button] { OnTabClick(button); });
        }));
    // Sets the badges and the remaining time now, or they would be missing until the next tick of
    // the timer.
    OnTimerUpdate();
}

int UIShoppingCenterWindow::GetTabIndex(int tabType) const {
    const auto found = std::ranges::find(mTabTypes, tabType);
    return found == mTabTypes.end() ? -1 : static_cast<int>(found - mTabTypes.begin());
}

void UIShoppingCenterWindow::OnTabClick(lobby::UI_Button_ShopTab& button) {
    // While pages are changing, a click only puts the highlight back.
    if (mIsShowingView) return MarkSelected(lastSelectedIndex);
    ShowTab(static_cast<protocol::RechargeShopType>(std::any_cast<int>(button.data)), 0);
}

void UIShoppingCenterWindow::ShowTab(protocol::RechargeShopType shopTabType, int activityId) {
    // The tabs may have changed since the last call, so they are rebuilt before the index is
    // looked up.
    BuildTabs();
    const int index = GetTabIndex(shopTabType);
    if (LeaveCheck) {
        // If LeaveCheck returns false, the switch happens only when it calls the continuation.
        // Until then the highlight goes back to the page that is still open.
        const bool mayLeave = LeaveCheck(Guard(this, [=, this] { ShowTabAt(index, activityId); }));
        MarkSelected(lastSelectedIndex);
        if (!mayLeave) return;
    }
    ShowTabAt(index, activityId);
}

void UIShoppingCenterWindow::ShowFirstTab() {
    BuildTabs();
    ShowTabAt(0, 0);
}

void UIShoppingCenterWindow::ShowWhatIsLeft(int tabType) {
    // The offer has ended, so the page must not keep the player there with a question. A type
    // without a tab gives index -1, for which ShowTabAt takes the first tab.
    LeaveCheck = nullptr;
    ShowTab(static_cast<protocol::RechargeShopType>(tabType), 0);
    ui::TapRest::Instance().LetRest(*mMain);
    Toast::ShowLocId("LOC_EVENT_FINISHED_TIPS");
}

void UIShoppingCenterWindow::ShowTabAt(int index, int activityId) {
    if (mTabTypes.empty()) return;
    // The activity belongs to the requested tab, so it is dropped with it: index -1 with activity
    // 12 shows tab 0 with activity 0.
    const bool isThere = index >= 0 && index < std::ssize(mTabTypes);
    const int shown = isThere ? index : 0, shownActivity = isThere ? activityId : 0;
    // Set before the old page fades out, so that clicks are held back during both transitions.
    // SwitchTo clears it when the new page has appeared.
    mIsShowingView = true;
    const Callback<void()> goOn = Guard(this, [=, this] { SwitchTo(shown, shownActivity); });
    // If the requested page is already open, it is filled again without fading out. PageOf may
    // create the new page here, before the old one is gone.
    if (mCurrentShopView && mCurrentShopView != &PageOf(mTabTypes[shown])) mCurrentShopView->TransitionHide(goOn);
    else goOn();
}

void UIShoppingCenterWindow::SwitchTo(int index, int activityId) {
    // The tabs may have been rebuilt while the old page faded out, so the index is limited once
    // more: index 4 with three tabs left takes the type at index 2.
    const int type = mTabTypes[std::min<size_t>(index, mTabTypes.size() - 1)];
    MarkSelected(index);
    lastSelectedIndex = index;
    mMain->m_c2->SetSelectedIndex(type == protocol::RstGoldCard);
    UIShoppingCenterViewBase& page = PageOf(type);
    mCurrentShopView = &page;
    // The page gets its content before it becomes visible.
    page.SetRechargeShopType(type, activityId);
    page.TransitionShow(Guard(this, [this] { mIsShowingView = false; }));
}

UIShoppingCenterViewBase& UIShoppingCenterWindow::PageOf(int tabType) {
    // Throws for a type without a registered page; the types in mTabTypes have one, as TabTypes
    // filters them.
    ShopViewInfo& info = mTabs.all.at(tabType);
    if (UIShoppingCenterViewBase* page = info.ShopView) return *page;
    auto* component = ui::CreateAs<ui::Component>(info.ViewURL);
    // The old page may still be fading out, so the new one stays hidden until SwitchTo shows it.
    component->SetVisible(false);
    UIShoppingCenterViewBase& page = info.wrap(*component);
    info.ShopView = &page;
    AddChild(page, true);
    page.SetParentGComponent(mMain->m_PageParent);
    return page;
}

void UIShoppingCenterWindow::MarkSelected(int index) { mMain->m_TabList->SetSelectedIndex(index); }

// --- Badges for free and new offers

void UIShoppingCenterWindow::RefreshBundleTabFreeFlag() {
    mBundleTabFreeFlag.clear();
    mBundleTabRedPointFlag.clear();
    const auto configs = ActivityService::GetRechargeShopActivityConfigList();
    const RechargeService& recharge = Service<RechargeService>();
    for (const ActivityInfo* activity : Service<ActivityService>().GetRechargeShopActivityInfos()) {
        // Activities without a shop config give no marks.
        const auto config = std::ranges::find(configs, activity->Id(),
                                              [](const auto& one) { return static_cast<int>(one->activity_id()); });
        if (config == configs.end()) continue;
        const int type = static_cast<int>((*config)->shop_type());
        bool hasFree = false;
        const bool isFinished = recharge.IsRechargeBundleShopRewardAllClaim(**config, &hasFree);
        if (const auto* bought = recharge.GetRechargeBundleItemInfo(activity->Id())) {
            // The red dot needs a purchase record, and is set before the limit is checked, so a
            // bundle that is sold out can still show it.
            if (IsBundleTab(type) && !isFinished && hasFree) mBundleTabRedPointFlag[type] = true;
            const uint32_t limit = (*config)->limit_times();
            // With a limit of 3 and 3 purchases, the bundle no longer counts as a free offer. A
            // limit of 0 means that there is no limit.
            if (limit != 0 && bought->bought_times() >= limit) continue;
        }
        if (hasFree) mBundleTabFreeFlag[type] = true;
    }
}

void UIShoppingCenterWindow::OnTimerUpdate() {
    RefreshBundleTabFreeFlag();
    const ActivityInfo* pool = ColourPool();
    for (int i = 0; i < std::ssize(mTabTypes); ++i) {
        const int type = mTabTypes[i];
        // Works only while the buttons match mTabTypes one to one, as BuildTabs leaves them.
        auto& button = dynamic_cast<lobby::UI_Button_ShopTab&>(*mMain->m_TabList->GetChildAt(i));
        if (IsBundleTab(type)) {
            button.m_c3->SetSelectedIndex(mBundleTabFreeFlag[type]);
            // The free mark takes precedence, so the two marks are never shown together. Looking
            // up a type without a flag adds it as false.
            button.m_Component_CanMakeTips->SetVisible(!mBundleTabFreeFlag[type] && mBundleTabRedPointFlag[type]);
            continue;
        }
        button.m_c3->SetSelectedIndex(Service<RechargeService>().IsExistFreeRechargeShopItem(type));
        if (type != protocol::RstColorGacha) continue;
        button.SetVisible(pool != nullptr);
        button.m_c5->SetSelectedIndex(pool != nullptr);
        if (pool) {
            button.m_time->SetText(HotfixUtils::TimeToLocString(pool->EndLeftTime()));
        } else if (lastSelectedIndex == i && !mIsShowingView) {
            // This rebuilds mTabTypes and the buttons, so the loop must not go on afterwards. It
            // waits while pages are changing; a later tick then finds the ended pool again.
            return ShowWhatIsLeft(protocol::RstNone);
        }
    }
}

WINDOW(UIShoppingCenterWindow, .layer = UILayerOrder::POP, .fullScreen = true)
