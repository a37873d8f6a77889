/*
 * Runs the shop page that gives each bundle on sale a tab and shows the selected one in a view
 * made for its type. SetRechargeShopType builds the tabs from activities and configs, then
 * ShowSubView hides the old view and gets the new one from ViewFor, which keeps views by activity
 * id. While the page is open, changes in the sale pass through FollowSale, which rebuilds the tabs
 * and tries to stay on the same bundle. The table from bundle type to view is also used by the
 * advertising pop-up.
 */
#include "ui/shop/bundles/bundle_shop_main_view.h"

#include <algorithm>

#include "engine/ui/packages.h"
#include "services/operator_data/lang_backstage_data.h"
#include "services/service_manager.h"
#include "services/shop/recharge_service.h"
#include "ui/common/ui_loading.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_Bundle_Shop_Main.h"
#include "ui/lobby/UI_Button_bundle_Tab.h"
#include "ui/lobby/UI_ChainBundle_Main.h"
#include "ui/lobby/UI_ColorGachaBundle.h"
#include "ui/lobby/UI_ComboBundle_Main.h"
#include "ui/lobby/UI_DailyProgressionBundle_Main.h"
#include "ui/lobby/UI_LevelProgressionBundle_Main.h"
#include "ui/lobby/UI_PersonalBundle_Main.h"
#include "ui/lobby/UI_StarterBundle_Main.h"
#include "ui/shop/bundles/chain_bundle_view.h"
#include "ui/shop/bundles/combo_bundle_view.h"
#include "ui/shop/bundles/goods_bundle_views.h"
#include "ui/shop/bundles/personal_bundle_view.h"
#include "ui/shop/bundles/progression_bundle_views.h"
#include "ui/shop/shopping_center_window.h"

namespace {

constexpr float kWidestTab = 203;

template <class View>
SubViewInfo ViewOfClass() {
    // The lambda captures nothing, so it converts to the plain function pointer in SubViewInfo.
    // This lets one table hold creators for different view classes.
    return {View::Layout::kUrl, [](ui::Component& component) -> BundleView& {
                return UIViewManager::Instance().CreateView<View>(&component);
            }};
}

bool IsBought(const protocol::RechargeBundleShopActivityConfig& config) {
    return BundleView::TimesBought(static_cast<int>(config.activity_id())) > 0;
}

}  // namespace

// The results point into static objects, so they stay valid and callers may compare them by
// address to see whether an existing view still fits.
const SubViewInfo* UIRechargeBundleShopMainView::GetSubViewInfo(const Config& config) {
    static const SubViewInfo plain = ViewOfClass<UIRechargeBundleShopSubView>(),
                             colour = ViewOfClass<UIRechargeBundleColorGachaView>();
    static const std::map<uint32_t, SubViewInfo> byType = {
        {protocol::BundleTypeNormal, plain},
        {protocol::BundleTypeSacredDaily, ViewOfClass<UIDailyProgressionBundleShopSubView>()},
        {protocol::BundleTypeSacredLevel, ViewOfClass<UILevelProgressionBundleShopSubView>()},
        {protocol::BundleTypePersonal, ViewOfClass<UIRechargeBundlePersonView>()},
        {protocol::BundleTypeChianRoot, ViewOfClass<UIChainBundleShopSubView>()},
        {protocol::BundleTypeComboRoot, ViewOfClass<UIComboBundleShopSubView>()},
        {protocol::BundleTypeColorGacha, colour},
    };
    // The order of the tests matters. A daily bundle looks like a plain one until it is bought and
    // then gets its own view, and the colour gacha shop type overrides the bundle type for
    // everything that remains.
    if (config->bundle_type() == protocol::BundleTypeSacredDaily && !IsBought(*config)) return &plain;
    if (config->shop_type() == protocol::RstColorGacha) return &colour;
    const auto found = byType.find(config->bundle_type());
    return found == byType.end() ? nullptr : &found->second;
}

UIRechargeBundleShopMainView::UIRechargeBundleShopMainView() = default;

void UIRechargeBundleShopMainView::Init() {
    mMain->m_tabList->onItemClick.Add(this, [this] { OnTabClick(mMain->m_tabList->SelectedIndex()); });
}

void UIRechargeBundleShopMainView::OnShow() {
    RechargeService& shop = Service<RechargeService>();
    Listen(shop.OnRechargeSuccessNtfMsgRsp, &UIRechargeBundleShopMainView::RefreshTabRedDot);
    Listen(shop.OnBuyRechargeBundleItemAckMsgRsp, &UIRechargeBundleShopMainView::RefreshTabRedDot);
    Listen(shop.OnTakeRechargeBundleSacredDailyAwardAckMsgRsp, &UIRechargeBundleShopMainView::RefreshTabRedDot);
    Listen(shop.OnTakeRechargeBundleSacredLevelAwardAckMsgRsp, &UIRechargeBundleShopMainView::RefreshTabRedDot);
    const auto sale = [] { return RoundsOf(Service<ActivityService>().GetRechargeShopActivityInfos()); };
    Watch(sale, [this, sale] {
        // Wait one second, because a bundle that restarts disappears for a moment.
        After(1000, [this, sale, seen = sale()] {
            // Acts only if the sale still looks as it did a second ago. If it changed again in
            // between, this call gives up and leaves the work to the wait started by the newer
            // change.
            if (sale() == seen) FollowSale();
        });
    });
}

void UIRechargeBundleShopMainView::FollowSale() {
    if (UILoading::IsShown()) return After(1000, &UIRechargeBundleShopMainView::FollowSale);  // a payment is running
    // Guards the index, which is 0 even when there are no tabs. In that case nothing counts as
    // shown.
    const bool isShown = lastSelectedIndex < std::ssize(mTabActivityInfo);
    // Must be read before BuildTabs, which clears the list.
    const Config shown = isShown ? mTabActivityInfo[lastSelectedIndex].config : nullptr;
    BuildTabs();
    // Searches by id, because positions shift: when the first of three bundles ends, the one at
    // index 2 moves to index 1.
    const auto still = std::ranges::find_if(mTabActivityInfo, [&](const TabActivityInfo& tab) {
        return shown && tab.config->activity_id() == shown->activity_id();
    });
    // If the bundle has gone, the shopping centre decides what to show instead.
    if (still != mTabActivityInfo.end()) ShowSubView(static_cast<int>(still - mTabActivityInfo.begin()));
    else if (auto* centre = dynamic_cast<UIShoppingCenterWindow*>(Parent())) centre->ShowWhatIsLeft(RechargeShopType());
}

// --- Tabs

void UIRechargeBundleShopMainView::SetRechargeShopType(int rechargeShopType, int activityId) {
    // Comes first, because BuildTabs filters by RechargeShopType().
    UIShoppingCenterViewBase::SetRechargeShopType(rechargeShopType, activityId);
    BuildTabs();
    if (mTabActivityInfo.empty()) return;
    const auto asked = std::ranges::find_if(
        mTabActivityInfo, [=](const auto& tab) { return static_cast<int>(tab.config->activity_id()) == activityId; });
    // An id that is not among the tabs selects the first one.
    ShowSubView(asked == mTabActivityInfo.end() ? 0 : static_cast<int>(asked - mTabActivityInfo.begin()));
}

void UIRechargeBundleShopMainView::BuildTabs() {
    mTabActivityInfo.clear();
    const auto configs = ActivityService::GetRechargeShopActivityConfigList();
    // A tab needs both an activity on sale and a config of this shop type with the same id.
    // Bundles of the kind kPackOnTheLobby are left out, and so are those whose rewards are all
    // claimed.
    for (ActivityInfo* activity : Service<ActivityService>().GetRechargeShopActivityInfos()) {
        const auto config = std::ranges::find_if(configs, [&](const Config& one) {
            return static_cast<int>(one->shop_type()) == RechargeShopType() &&
                   static_cast<int>(one->activity_id()) == activity->Id() && one->if_specialpack() != kPackOnTheLobby;
        });
        if (config != configs.end() && !Service<RechargeService>().IsRechargeBundleShopRewardAllClaim(**config))
            mTabActivityInfo.push_back({activity, *config});
    }
    // The id breaks ties, so the order is the same on each rebuild. As pairs of order and id, (1,
    // 7) comes before (1, 20), and both come before (2, 5).
    std::ranges::sort(mTabActivityInfo, {}, [](const auto& tab) {
        return std::pair(tab.config->sub_tab_order(), tab.config->activity_id());
    });

    // Shares the list's width among the tabs up to the widest size. In a list 600 wide, two tabs
    // get 203 each and four get 150. The lower bound of 1 avoids a division by zero when there are
    // none.
    const float width = std::min(kWidestTab, mMain->m_tabList->Width() / std::max<float>(1, mTabActivityInfo.size()));
    mMain->m_tabList->Fill<lobby::UI_Button_bundle_Tab>(
        mTabActivityInfo, Unguarded([width](lobby::UI_Button_bundle_Tab& button, const TabActivityInfo& tab) {
            button.SetName(std::to_string(tab.config->activity_id()));
            button.SetWidth(width);
            button.SetText(FindPublishedText(tab.config->title()));
        }));
    RefreshTabRedDot();
}

void UIRechargeBundleShopMainView::RefreshTabRedDot() {
    const RechargeService& shop = Service<RechargeService>();
    // Bounded by both counts, so that neither the tab data nor the list's children are read past
    // the end.
    for (int i = 0; i < std::min<int>(mTabActivityInfo.size(), mMain->m_tabList->ChildCount()); ++i) {
        const auto& config = *mTabActivityInfo[i].config;
        bool hasFree = false;
        // Called for its second result only, which tells whether something free is waiting. The
        // returned value is not needed here.
        shop.IsRechargeBundleShopRewardAllClaim(config, &hasFree);
        if (config.bundle_type() == protocol::BundleTypeComboRoot) hasFree = shop.IsComboBundleExtraAllClaimed(config);
        auto& button = dynamic_cast<lobby::UI_Button_bundle_Tab&>(*mMain->m_tabList->GetChildAt(i));
        button.m_RedPoint->SetVisible(hasFree);
    }
}

void UIRechargeBundleShopMainView::OnTabClick(int index) {
    // The shopping centre may hold a check that has to agree before the player leaves the current
    // bundle. It gets a callback with which it can still make the switch later.
    if (auto* centre = dynamic_cast<UIShoppingCenterWindow*>(Parent()); centre && centre->LeaveCheck) {
        const bool mayLeave = centre->LeaveCheck(Guard(this, [this, index] { ShowSubView(index); }));
        // The click has already moved the selection, so it is put back until the switch really
        // happens. ShowSubView sets it again.
        mMain->m_tabList->SetSelectedIndex(lastSelectedIndex);
        if (!mayLeave) return;
    }
    ShowSubView(index);
}

// --- The selected bundle's view

void UIRechargeBundleShopMainView::ShowSubView(int index) {
    // Also covers a callback from LeaveCheck that arrives after the tabs were rebuilt with fewer
    // entries.
    if (index < 0 || index >= std::ssize(mTabActivityInfo)) return;
    const TabActivityInfo& tab = mTabActivityInfo[index];
    const SubViewInfo* info = GetSubViewInfo(tab.config);
    // Returns before anything has changed, so a bundle type without a view leaves the current tab
    // and view in place.
    if (!info) return;
    mMain->m_tabList->SetSelectedIndex(index);
    lastSelectedIndex = index;
    // Hide the old view first, because its OnHide removes the LeaveCheck that the new view may set.
    if (mCurrentView && mCurrentView != mSubViews[tab.activity->Id()].view) mCurrentView->TransitionHide();
    BundleView& view = ViewFor(tab, *info);
    mCurrentView = &view;
    view.TransitionShow();
    // The first argument is false because the view sits in the shop and not in a pop-up, so
    // ReturnToShop can change tabs.
    view.SetRechargeBundleShopData(false, tab.activity, tab.config);
}

// Returns the bundle's view. Replaces it if the bundle needs a view of another class after a purchase.
BundleView& UIRechargeBundleShopMainView::ViewFor(const TabActivityInfo& tab, const SubViewInfo& info) {
    // Creates an empty entry at the first visit. It is a reference, so the assignment at the end
    // updates the map.
    SubView& kept = mSubViews[static_cast<int>(tab.config->activity_id())];
    if (kept.view && kept.info == &info) return *kept.view;
    if (kept.view) kept.view->DestroyImmediately();
    auto& component = Need(ui::CreateAs<ui::Component>(info.ViewUrl), "view of the bundle");
    mMain->AddChild(&component);
    const ui::Object& place = *mMain->m_loader;
    // Uses the smaller ratio and then stretches the size to fill the rest. A place of 1000 by 600
    // and a component of 500 by 500 give min(2, 1.2) = 1.2, and a size of about 833 by 500 then
    // covers the whole place once scaled.
    const float scale = std::min(place.Width() / component.Width(), place.Height() / component.Height());
    component.SetScale(scale);
    component.SetSize(place.Size() / scale);
    component.SetPosition(place.Position());
    BundleView& view = info.wrap(component);
    AddChild(view, true);
    kept = {&info, &view};
    return view;
}

// One class serves two shop types, and the type passed to SetRechargeShopType decides which
// bundles get a tab.
GATHERED(ShoppingCenterTabs& tabs) {
    tabs.Add<UIRechargeBundleShopMainView>(protocol::RstLimitTimeScale, protocol::SysRechargeShopLimitTimeScale);
    tabs.Add<UIRechargeBundleShopMainView>(protocol::RstDailyProgression, protocol::SysRechargeShopLimitTimeScale);
}
