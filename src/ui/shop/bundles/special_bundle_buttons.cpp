/*
 * Shows a row of buttons with countdowns, one for each special offer that still has something to
 * claim, and opens the offer's window on a click. OnParentShow builds the buttons, starts a timer
 * and listens for purchases; OnParentHide ends both, so the two calls belong in pairs. Each second
 * the timer compares mOffers with a new result of FindOffers. If they differ it rebuilds the
 * buttons, otherwise it only rewrites the countdowns.
 */
#include "ui/shop/bundles/special_bundle_buttons.h"

#include <algorithm>

#include "config/localized_units.h"
#include "framework/time_manager.h"
#include "protocol/operator_data/bundle_shop_config.pb.h"
#include "protocol/shop/recharge_orders.pb.h"
#include "services/operator_data/lang_backstage_data.h"
#include "services/service_manager.h"
#include "services/shop/recharge_service.h"
#include "ui/lobby/UI_Lobby_StatusButton.h"
#include "ui/lobby/UI_SpecialBundleButtonList.h"
#include "ui/shop/bundles/bundle_advertise_window.h"
#include "ui/shop/bundles/bundle_view.h"

namespace {

// A chain is matched by the ids of its parts and not by its own id. A chain 10 with the parts 11
// and 12 matches a purchase of 11 or 12, but not of 10.
bool Sells(const protocol::RechargeBundleShopActivityConfig& config, uint32_t bundleId) {
    if (config.bundle_type() != protocol::BundleTypeChianRoot) return config.activity_id() == bundleId;
    return std::ranges::any_of(config.sub_bundle(), [=](const auto& part) { return part.id() == bundleId; });
}

}  // namespace

UISpecialBundleButtonListView::UISpecialBundleButtonListView() = default;

void UISpecialBundleButtonListView::OnParentShow() {
    BuildButtons();
    mTimerId = TimeManager::Instance().DoLoop(1000, 1000, Guard(this, &UISpecialBundleButtonListView::OnTimerUpdate));
    Service<RechargeService>().OnRechargeSuccessNtfMsgRsp.Add(this, &UISpecialBundleButtonListView::OnRechargeSuccess);
}

void UISpecialBundleButtonListView::OnParentHide() {
    TimeManager::Instance().ClearTimer(mTimerId);
    Service<RechargeService>().OnRechargeSuccessNtfMsgRsp.Remove(this);
}

std::vector<UISpecialBundleButtonListView::Offer> UISpecialBundleButtonListView::FindOffers() {
    std::vector<Offer> offers;
    const auto configs = ActivityService::GetRechargeShopActivityConfigList();
    for (ActivityInfo* activity : Service<ActivityService>().GetRechargeShopActivityInfos()) {
        const auto config = std::ranges::find_if(configs, [&](const auto& one) {
            return one->if_specialpack() == kPackOnTheLobby && static_cast<int>(one->activity_id()) == activity->Id();
        });
        // An activity without a matching config gets no button. Neither does one with all rewards
        // claimed, so its button goes away at the next tick after the last claim.
        if (config != configs.end() && !Service<RechargeService>().IsRechargeBundleShopRewardAllClaim(**config))
            offers.push_back({activity, *config, activity->record.activity_head().start_time()});
    }
    // Offers with the same start time keep the service's order. If they could change places
    // between two calls, OnTimerUpdate would take that for a change and rebuild the buttons.
    std::ranges::stable_sort(offers, std::ranges::greater(), &Offer::start);
    return offers;
}

void UISpecialBundleButtonListView::BuildButtons() {
    mOffers = FindOffers();
    mMain->m_list->Fill<lobby::UI_Lobby_StatusButton>(
        mOffers, Guard(this, [this](lobby::UI_Lobby_StatusButton& button, const Offer& offer) {
            button.SetName(std::to_string(offer.config->activity_id()));
            button.m_c1->SetSelectedPage(lobby::UI_Lobby_StatusButton::Page_c1::timed);
            button.SetText(FindPublishedText(offer.config->title()));
            button.SetIcon(BundleView::ButtonPicture(*offer.config));
            button.m_CountDown->SetText(HotfixUtils::TimeToLocString(offer.activity->CloseLeftTime()));
            // The click keeps its own copy of config, because offer refers to an entry of mOffers,
            // which the next BuildButtons replaces.
            button.onClick.Add(this, [config = offer.config] { ShowBundleWindow(config); });
        }));
    // The list is made just as wide as its buttons, so 3 offers give 420, and the component takes
    // the same width.
    constexpr float kButton = 140;
    mMain->m_list->SetWidth(kButton * static_cast<float>(mOffers.size()));
    mMain->SetWidth(mMain->m_list->Width());
    SetVisible(!mOffers.empty());
}

void UISpecialBundleButtonListView::OnTimerUpdate() {
    // The start time is compared too, so an activity that starts again counts as a new offer.
    const auto isSame = [](const Offer& a, const Offer& b) { return a.activity == b.activity && a.start == b.start; };
    if (!std::ranges::equal(mOffers, FindOffers(), isSame)) return BuildButtons();
    for (int i = 0; i < std::ssize(mOffers); ++i)
        dynamic_cast<lobby::UI_Lobby_StatusButton&>(*mMain->m_list->GetChildAt(i))
            .m_CountDown->SetText(HotfixUtils::TimeToLocString(mOffers[i].activity->CloseLeftTime()));
}

// Rebuilds at once if a listed offer was bought, because the purchase may have left it with
// nothing to claim.
void UISpecialBundleButtonListView::OnRechargeSuccess(const protocol::RechargeSuccessNtfMsg& notice) {
    const uint32_t id = notice.bundle_item().bundle_item_id();
    const bool isListed = std::ranges::any_of(mOffers, [=](const Offer& offer) { return Sells(*offer.config, id); });
    if (isListed && notice.recharge().entrance() == protocol::ReBundle) BuildButtons();
}
