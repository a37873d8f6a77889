/*
 * Drives a lobby button that takes turns showing the bundles on sale and opens the shop at the one
 * displayed. Purchases, newly published shop data and the end of a bundle lead to Refresh, which
 * rebuilds the list and starts again from its first entry. ShowBundleAt then fills in the button
 * and arms the next change, while a timer of one second updates the countdown. The current index
 * is only meaningful while the list is not empty.
 */
#include "ui/shop/bundles/bundle_jump_button.h"

#include <algorithm>

#include "config/localized_units.h"
#include "engine/ui/outside_pictures.h"
#include "framework/time_manager.h"
#include "protocol/operator_data/bundle_shop_config.pb.h"
#include "protocol/server/management_commands.pb.h"
#include "protocol/shop/recharge_orders.pb.h"
#include "services/operator_data/lang_backstage_data.h"
#include "services/profile/user_service.h"
#include "services/service_manager.h"
#include "services/shop/recharge_service.h"
#include "ui/lobby/UI_JumpButton.h"
#include "ui/shop/bundles/bundle_view.h"
#include "ui/shop/shopping_center_window.h"

namespace {

constexpr int kMillisecondsOfEach = 10000;

bool HasJumpButton(const protocol::RechargeBundleShopActivityConfig& config) {
    return config.is_show_jump_button() != 0 && config.if_specialpack() != kPackOnTheLobby &&
           !BundleView::IsSoldOut(config);
}

}  // namespace

UIActivityJumpButtonView::UIActivityJumpButtonView() = default;

void UIActivityJumpButtonView::Init() {
    mMain->onClick.Add(this, &UIActivityJumpButtonView::OpenShop);
    mUnlockButtonController.emplace(
        protocol::SysBundleJumpButton, GetComponent(),
        UnlockButtonOptions{.customRefreshButtonState = Guard(this, &UIActivityJumpButtonView::Refresh)});
}

void UIActivityJumpButtonView::OnShow() {
    // Dereferences the optional, so Init must have created the controller first. The controller
    // was given Refresh as its way to update the button.
    const auto refresh = [this] { mUnlockButtonController->RefreshUnlockState(); };
    RechargeService& shop = Service<RechargeService>();
    Listen(shop.OnBuyRechargeBundleItemAckMsgRsp, [refresh](const protocol::BuyRechargeBundleItemAckMsg& answer) {
        if (answer.ret() == protocol::RcOk) refresh();
    });
    Listen(shop.OnRechargeSuccessNtfMsgRsp, refresh);
    // Publications of other kinds of data are ignored, because the button depends on the shop's
    // data only.
    Listen(Service<UserService>().OnBackstageVerUpdate, [refresh](protocol::Management_Sys_Cmd_Type published) {
        if (published == protocol::MsctRechargeShop) refresh();
    });
    refresh();
}

// If nothing is on sale, hides the button but not the view, which would otherwise miss new offers.
void UIActivityJumpButtonView::Refresh() {
    const auto onSale = Service<ActivityService>().GetRechargeShopActivityInfos();
    mRechageBundleConfigList = ActivityService::GetRechargeShopActivityConfigList();
    // A bundle stays if it may have a button and an activity on sale with the same id has at least
    // one second left. The ids differ in signedness, hence cmp_equal.
    std::erase_if(mRechageBundleConfigList, [&](const auto& config) {
        return !HasJumpButton(*config) || std::ranges::none_of(onSale, [&](const ActivityInfo* activity) {
            return std::cmp_equal(activity->Id(), config->activity_id()) && activity->CloseLeftTime() >= 1;
        });
    });
    mMain->SetVisible(!mRechageBundleConfigList.empty());
    // Both timers belong to the old list. If ShowNextBundle fired after the list became empty, it
    // would take a remainder by zero.
    StopTimer(&UIActivityJumpButtonView::OnTimerUpdate);
    StopTimer(&UIActivityJumpButtonView::ShowNextBundle);
    if (mRechageBundleConfigList.empty()) return;
    // Preload the pictures, so that they appear together with the names.
    for (const auto& config : mRechageBundleConfigList)
        if (const std::string picture = BundleView::ButtonPicture(*config); !picture.empty())
            ui::OutsidePictures::Instance().Get(picture, Unguarded([](const ImagePart&) {}));
    // Starting at 0 also replaces an index that may lie beyond the end of a shorter list.
    ShowBundleAt(0);
    Every(1000, &UIActivityJumpButtonView::OnTimerUpdate);
}

void UIActivityJumpButtonView::ShowBundleAt(size_t index) {
    mCurrentIndex = index;
    const auto& config = *mRechageBundleConfigList[index];
    const ActivityInfo* activity = Service<ActivityService>().GetActivityInfo(static_cast<int>(config.activity_id()));
    // Without an activity the end is 0, so the next countdown update finds no time left and calls
    // Refresh.
    mEndTime = activity ? activity->record.activity_head().close_time() : 0;
    mMain->m_ButtonLoader->SetUrl(BundleView::ButtonPicture(config));
    mMain->m_BundleName->SetText(FindPublishedText(config.title()));
    // This timer runs once and is armed again by each call, which keeps the rotation going. A
    // single bundle needs none.
    if (mRechageBundleConfigList.size() > 1) After(kMillisecondsOfEach, &UIActivityJumpButtonView::ShowNextBundle);
}

void UIActivityJumpButtonView::ShowNextBundle() {
    // Wraps around: with three bundles, index 2 is followed by (2 + 1) % 3 = 0.
    ShowBundleAt((mCurrentIndex + 1) % mRechageBundleConfigList.size());
    // Updates the countdown at once, or the new name would stand beside the previous bundle's time
    // until the next tick.
    OnTimerUpdate();
}

void UIActivityJumpButtonView::OnTimerUpdate() {
    const int64_t left = mEndTime - ServerNow();
    mMain->m_title->SetText(HotfixUtils::TimeToLocString(left));
    // Matches the limit in Refresh, which drops bundles with less than one second left.
    if (left < 1) Refresh();
}

void UIActivityJumpButtonView::OpenShop() {
    // An empty list has no entry at mCurrentIndex, so a click does nothing then.
    if (mRechageBundleConfigList.empty()) return;
    const auto& config = *mRechageBundleConfigList[mCurrentIndex];
    UIShoppingCenterWindow::Open(static_cast<protocol::RechargeShopType>(config.shop_type()),
                                 static_cast<int>(config.activity_id()));
}
