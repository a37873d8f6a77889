/*
 * Advertises bundles in pop-ups, from choosing which ones to queue to running the window that
 * shows one. A lobby login, a level change or a triggered bundle leads to AddByRechargeBundle,
 * which gives the queue a window address, a repeat rule and the config as data. The window
 * receives that config in SetData, picks a view for the bundle's type and feeds it. The view
 * reports payments back through onPaid, and the close reason and the time on screen go to
 * analytics.
 */
#include "ui/shop/bundles/bundle_advertise_window.h"

#include "engine/ui/packages.h"
#include "framework/time_manager.h"
#include "protocol/shop/recharge_orders.pb.h"
#include "services/account/lobby_login_service.h"
#include "services/analytics/lobby_events.h"
#include "services/profile/user_service.h"
#include "services/service_manager.h"
#include "services/shop/recharge_service.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_BundleAdvertise_Main.h"
#include "ui/shop/bundles/bundle_shop_main_view.h"
#include "ui/shop/bundles/first_pay_bundle_window.h"
#include "ui/shop/shopping_center_window.h"

namespace {

using BundleConfig = protocol::RechargeBundleShopActivityConfig;
using ShowTimes = NotiPopWindowShowTimesType;

// Numbers without a case, such as 0 or 3, give None.
ShowTimes ShowTimesOf(uint32_t dialogType) {
    switch (dialogType) {
        case 1: return ShowTimes::EveryLogin;
        case 2: return ShowTimes::EveryDayLogin;
        case 4: return ShowTimes::OnlyFirstLogin;
        default: return ShowTimes::None;
    }
}

// Serves both the immediate and the queued way of showing a bundle, so both open the same window
// for the same config.
std::string AddressFor(const BundleConfig& config) {
    const bool isPlain =
        config.if_specialpack() == kPackOnTheLobby && config.bundle_type() != protocol::BundleTypeChianRoot;
    const UIWindowManager& windows = UIWindowManager::Instance();
    return isPlain ? windows.GetUrl<UIFirstPayBundleWindow>() : windows.GetUrl<UIBundleAdvertiseMainWindow>();
}

}  // namespace

void ShowBundleWindow(const ActivityService::BundleConfig& config) {
    UIWindowManager::Instance().ShowWindow(AddressFor(*config), config);
}

// --- The queue

void AddByRechargeBundle(NotiPopWindowTriggerType trigger, const ActivityService::BundleConfig& config) {
    // The extra condition is a function and not a value computed here, so a purchase made while
    // the entry waits still counts when the queue asks.
    NotificationPopWindowManager::Instance().Add(
        {.TriggerType = trigger,
         .OrderType = NotiPopWindowOrderType::Ad,
         .SubOrder = static_cast<int>(config->dialog_sort()),
         .Id = static_cast<int>(config->activity_id()),
         .ShowTimesType = ShowTimesOf(config->dialog_type()),
         .Url = AddressFor(*config),
         .Data = config,
         .ExtraCondition = Unguarded([config] { return !BundleView::IsSoldOut(*config); })},
        true);
}

namespace {

void CheckRechargeBundleShopActivityPopWindows() {
    for (const auto& config : ActivityService::GetRechargeShopActivityConfigList()) {
        const ActivityInfo* activity =
            Service<ActivityService>().GetActivityInfo(static_cast<int>(config->activity_id()));
        // The null check on the activity must come before the next statement, which dereferences
        // it.
        if (config->show_dialog() == 0 || !activity || BundleView::IsSoldOut(*config)) continue;
        // A config with a trigger event needs an active activity, while one with trigger_event 0
        // only needs a valid one.
        if (config->trigger_event() != 0 ? activity->IsActive() : activity->IsValid())
            AddByRechargeBundle(NotiPopWindowTriggerType::ShowLobbyWindow, config);
    }
}

void OfferLevelBundle(uint32_t oldLevel, uint32_t newLevel) {
    const auto bundle = Service<RechargeService>().IsHasLevelBundleProgressReward(oldLevel, newLevel);
    // One earlier purchase is enough to withhold this offer. A bundle with a limit of 3 that was
    // bought once is not sold out, but it is not offered again here.
    if (bundle && BundleView::TimesBought(static_cast<int>(bundle->activity_id())) == 0)
        AddByRechargeBundle(NotiPopWindowTriggerType::ShowLobbyWindow, bundle);
}

}  // namespace

GATHERED(ServiceManager&) {
    auto& login = Service<LobbyLoginService>();
    login.onLoginLobbyRsp.Add(&login, CheckRechargeBundleShopActivityPopWindows);
    auto& user = Service<UserService>();
    user.OnLevelChanged.Add(&user, OfferLevelBundle);
    auto& activities = Service<ActivityService>();
    // Triggered bundles go straight to the queue without the show_dialog test of the login path.
    // Only the sold-out condition can still hold them back.
    activities.OnBundleTriggered.Add(&activities, [](const ActivityService::BundleConfig& bundle) {
        AddByRechargeBundle(NotiPopWindowTriggerType::ShowLobbyWindow, bundle);
    });
}

// --- The window

UIBundleAdvertiseMainWindow::UIBundleAdvertiseMainWindow() = default;

void UIBundleAdvertiseMainWindow::Init() {
    UIWindow::Init();
    for (ui::Object* object : {static_cast<ui::Object*>(mMain->m_Bg), static_cast<ui::Object*>(mMain->m_Button_Close)})
        object->onClick.Add(this, [this] { Close(ClosedByPlayer); });
}

void UIBundleAdvertiseMainWindow::OnShow() {
    UIWindow::OnShow();
    mShowTime = ServerNow();
}

void UIBundleAdvertiseMainWindow::SetData(std::any data) {
    // The cast throws if the data holds another type, so whoever opens this window must pass
    // exactly an ActivityService::BundleConfig.
    mActivityConfig = std::any_cast<ActivityService::BundleConfig>(data);
    const SubViewInfo* info = UIRechargeBundleShopMainView::GetSubViewInfo(mActivityConfig);
    ActivityInfo* activity =
        Service<ActivityService>().GetActivityInfo(static_cast<int>(mActivityConfig->activity_id()));
    if (!info || !activity) return;
    // GetSubViewInfo returns addresses of static entries, so an equal pointer means that the
    // existing view fits and can be fed the new bundle. A different one forces a rebuild.
    if (mBundleView && info != mViewInfo) {
        mBundleView->DestroyImmediately();
        mBundleView = nullptr;
    }
    mViewInfo = info;
    if (!mBundleView) {
        auto& component = Need(ui::CreateAs<ui::Component>(info->ViewUrl), "view of the bundle");
        mMain->m_loader->AddChild(&component);
        // Fits the width only: a loader 600 wide and a component 750 wide give a scale of 0.8.
        component.SetScale(mMain->m_loader->Width() / component.Width());
        mBundleView = &info->wrap(component);
        AddChild(*mBundleView, true);
        // Subscribes only when a view is created. Doing it for a reused view as well would handle
        // each payment more than once.
        mBundleView->onPaid.Add(this, &UIBundleAdvertiseMainWindow::OnPaid);
    }
    // The first argument tells the view that it is in a pop-up, which makes GoToShop work and
    // ReturnToShop do nothing.
    mBundleView->SetRechargeBundleShopData(true, activity, mActivityConfig);
    HotfixThinkingAnalyticsHelper::TrackClientPopBundleShow(*mActivityConfig);
}

void UIBundleAdvertiseMainWindow::TrackClose(CloseReason reason) const {
    // Without a config there is no bundle to report, for example when SetData has not run yet.
    if (mActivityConfig)
        HotfixThinkingAnalyticsHelper::TrackClientPopBundleClose(*mActivityConfig, ServerNow() - mShowTime, reason);
}

void UIBundleAdvertiseMainWindow::Close(CloseReason reason) {
    TrackClose(reason);
    Hide();
}

// Also stops the queue of pop-ups, because they would cover the shop.
void UIBundleAdvertiseMainWindow::RechargeBundleShopSubViewGoButtonClick() {
    NotificationPopWindowManager::Instance().Stop();
    Close(GoneToShop);
}

// Daily and level rewards are claimed in the shop, so the shop opens after the purchase of such a bundle.
void UIBundleAdvertiseMainWindow::OnPaid(const protocol::RechargeBundleItemInfo& record) {
    // A local copy, so the rest of the method keeps using the same config even if the member is
    // replaced meanwhile.
    const auto config = mActivityConfig;
    const auto& parts = config->sub_bundle();
    // In a bundle with parts, the last part stands for the whole. With parts 11, 12 and 13, buying
    // 11 or 12 leaves the window as it is and only 13 goes on. Without parts, the activity's own
    // id is compared.
    const uint32_t whole = parts.empty() ? config->activity_id() : parts.rbegin()->id();
    if (record.bundle_item_id() != whole) return;
    if (config->bundle_type() == protocol::BundleTypeSacredDaily ||
        config->bundle_type() == protocol::BundleTypeSacredLevel) {
        NotificationPopWindowManager::Instance().Stop();
        Close(Bought);
        UIShoppingCenterWindow::Open(static_cast<protocol::RechargeShopType>(config->shop_type()),
                                     static_cast<int>(config->activity_id()));
    } else if (BundleView::IsSoldOut(*config)) {
        Close(Bought);
    } else {
        // The bundle can be bought again, so the purchase is reported but the window stays open. A
        // later Close reports once more, with the time still counted from OnShow.
        TrackClose(Bought);
    }
}

WINDOW(UIBundleAdvertiseMainWindow, .layer = UILayerOrder::POP, .blurred = true)
