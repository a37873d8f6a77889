/*
 * Lets the player pick one item for each slot, then sells the bundle with that selection. Choose
 * writes to mSelected and calls Refresh, which redraws the slots and the buy buttons from it;
 * CurrentOffer adds the picked items to the fixed goods. Buy sends the selection to the server
 * before it orders the payment, and OnBought shows what was received and empties the slots. While
 * the page is visible in the shopping center, a leave check asks before a selection is lost.
 */
#include "ui/shop/bundles/personal_bundle_view.h"

#include <numeric>

#include "items/common_item_data.h"
#include "protocol/shop/recharge.pb.h"
#include "protocol/shop/recharge_awards.pb.h"
#include "services/operator_data/lang_backstage_data.h"
#include "services/service_manager.h"
#include "services/shop/recharge_service.h"
#include "ui/common/ask_server.h"
#include "ui/common/items/fill_items.h"
#include "ui/common/toast.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_PersonalBundle_Main.h"
#include "ui/lobby/UI_PersonalItem.h"
#include "ui/shop/shopping_center_window.h"

UIRechargeBundlePersonView::UIRechargeBundlePersonView() = default;

void UIRechargeBundlePersonView::Init() { SellThrough(*mMain->m_Offer); }

void UIRechargeBundlePersonView::OnShow() {
    BundleView::OnShow();
    // The view can also appear without the shopping center, in which case there is no window to
    // hook into.
    if (auto* shop = UIWindowManager::Instance().GetWindow<UIShoppingCenterWindow>())
        shop->LeaveCheck = Guard(this, [this](Callback<void()> goOn) { return ShowLeaveTips(std::move(goOn)); });
}

void UIRechargeBundlePersonView::OnHide() {
    // Removes the check set in OnShow, so that the shop does not go on consulting a page that is
    // no longer visible.
    if (auto* shop = UIWindowManager::Instance().GetWindow<UIShoppingCenterWindow>()) shop->LeaveCheck = nullptr;
}

// --- Selection

void UIRechargeBundlePersonView::ClearSelectedRewardItems() { std::ranges::fill(mSelected, -1); }

// A bundle without slots counts as complete.
bool UIRechargeBundlePersonView::IsComplete() const { return std::ranges::count(mSelected, -1) == 0; }

void UIRechargeBundlePersonView::Refresh() {
    const int slots = mConfig->customized_items_size();
    // Refresh also runs after each choice and must keep the selection then. It starts afresh just
    // for another activity or a changed number of slots, which also keeps the indices into
    // mSelected within range.
    if (mActivityId != static_cast<int>(mConfig->activity_id()) || std::ssize(mSelected) != slots) {
        mActivityId = static_cast<int>(mConfig->activity_id());
        mSelected.assign(slots, -1);
    }
    mMain->m_BgLoader->SetUrl(mConfig->bg());
    mMain->m_title->SetText(FindPublishedText(mConfig->title()));
    mMain->m_Desc1->SetText(FindPublishedText(mConfig->desc1()));
    mMain->m_Desc2->SetText(FindPublishedText(mConfig->desc2()));
    std::vector<int> indices(slots);
    std::iota(indices.begin(), indices.end(), 0);
    mMain->m_list->Fill<lobby::UI_PersonalItem>(indices, Guard(this, &UIRechargeBundlePersonView::FillSlot));
    ShowOffer();
    // Set after ShowOffer, so that the gray look reflects the selection. Buy checks completeness
    // again and explains with a message what is missing.
    mMain->m_Offer->m_Button_Buy->SetGrayed(!IsComplete());
    mMain->m_Offer->m_Button_Discount->SetGrayed(!IsComplete());
}

void UIRechargeBundlePersonView::FillSlot(lobby::UI_PersonalItem& slot, int index) {
    using Slot = lobby::UI_PersonalItem;
    const CommonItemList& candidates = mBundle->PersonBundlesConfigs[index].Rewards;
    const int selected = mSelected[index];
    // Marks the slot to fill next. With a selection of {2, -1, -1}, slot 0 is chosen, slot 1 is
    // next and slot 2 is open. When all slots are filled this equals their number and matches
    // none.
    const int firstOpen = static_cast<int>(std::ranges::find(mSelected, -1) - mSelected.begin());
    slot.m_c1->SetSelectedPage(selected >= 0        ? Slot::Page_c1::chosen
                               : index == firstOpen ? Slot::Page_c1::next
                                                    : Slot::Page_c1::open);
    FillItems(*slot.m_ItemList, candidates, ItemStyleType::Normal, CommonItemTipsType::None);
    // Child i shows candidates[i], so the position in the list is also the index that Choose
    // stores. Candidates that were passed over are dimmed, but can still be clicked to change the
    // choice.
    for (int i = 0; i < slot.m_ItemList->ChildCount(); ++i) {
        ui::Object& candidate = *slot.m_ItemList->GetChildAt(i);
        candidate.SetAlpha(selected < 0 || selected == i ? 1 : 0.45f);
        candidate.onClick.Add(this, [this, index, i] { Choose(index, i); });
    }
    slot.m_Name->SetText(selected < 0 ? "" : candidates[selected]->LocalizationName());
}

void UIRechargeBundlePersonView::Choose(int slot, int candidate) {
    mSelected[slot] = candidate;
    Refresh();
}

// --- Purchase

BundleOffer UIRechargeBundlePersonView::CurrentOffer() const {
    BundleOffer offer = BundleView::CurrentOffer();
    // Slots still open are skipped, so the offer is usable for display before the selection is
    // complete.
    for (size_t slot = 0; slot < mSelected.size(); ++slot)
        if (mSelected[slot] >= 0) offer.goods.push_back(mBundle->PersonBundlesConfigs[slot].Rewards[mSelected[slot]]);
    offer.hasDeliveries = false;
    return offer;
}

// Sends the selection to the server before the payment.
Task<> UIRechargeBundlePersonView::Buy(BundleOffer offer) {
    // Comes before MayBuy, so that the player is not asked to confirm a purchase that cannot start
    // yet.
    if (!IsComplete()) {
        Toast::ShowLocId("LOC_PERSONAL_BUNDLE_CANNT_BUT_TIPS");
        co_return;
    }
    if (!co_await MayBuy(offer)) co_return;
    // Kept for OnBought, which falls back on it when the record lists no usable items.
    mClaimRewardItems = offer.goods;
    RechargeService& shop = Service<RechargeService>();
    // The order is placed only if the server accepts the selection, since the order itself carries
    // just the offer's id and not the chosen items.
    if (co_await AskServer(shop.ChooseBundlePersonalItemReqMsg(mActivityId, mSelected)))
        shop.SendRechargeOrderReqMsg(protocol::ReBundle, offer.id);
}

// Shows the items in the record, because the player may have changed the selection before the payment was confirmed.
void UIRechargeBundlePersonView::OnBought(const protocol::RechargeBundleItemInfo& record) {
    if (static_cast<int>(record.bundle_item_id()) != mActivityId) return;
    CommonItemList received;
    for (const auto& item : record.personal_detail_info().item_infos())
        if (auto one = CommonItemData::CreateCommonItemData(static_cast<int>(item.item_id()),
                                                            static_cast<int>(item.item_cnt())))
            received.push_back(std::move(one));
    ShowRewards(received.empty() ? mClaimRewardItems : received, !mConfig->goods_in_temp_bag().empty());
    // Refresh alone would keep the old choices, because the activity and the number of slots are
    // unchanged.
    ClearSelectedRewardItems();
    Refresh();
    // A limit of 0 never sends the player back. With a limit of 2, the first purchase leaves the
    // page open for another selection, and the second returns to the shop.
    if (mConfig->limit_times() != 0 && record.bought_times() >= mConfig->limit_times()) ReturnToShop();
}

// --- Leaving the page

bool UIRechargeBundlePersonView::ShowLeaveTips(Callback<void()> goOn) { return AskToLeave(std::move(goOn), {}); }

void UIRechargeBundlePersonView::ShowLeaveTips() {
    AskToLeave({}, Guard(this, &UIRechargeBundlePersonView::OpenInShop));
}

bool UIRechargeBundlePersonView::AskToLeave(Callback<void()> goOn, Callback<void()> stay) {
    // One filled slot is enough to ask. In the popup, or with nothing chosen, the result is true
    // and the caller can leave at once, without goOn being called.
    const bool hasChosen = std::ranges::any_of(mSelected, [](int item) { return item >= 0; });
    if (mIsBundlePop || !hasChosen) return true;
    CommonMessageBoxData()
        .SetLocId("LOC_TIPS_TITLE", "LOC_PERSONAL_BUNDLE_LEAVE_TIPS", CommonMessageBoxType::ConfirmOkAndCancel,
                  Guard(this,
                        [this, goOn] {
                            // Cleared before going on, so that a further leave check finds nothing
                            // to lose and does not ask again.
                            ClearSelectedRewardItems();
                            goOn();
                        }),
                  std::move(stay))
        .Show();
    // Tells the caller to stay for now. The message box is still open, and its confirmation
    // continues through goOn.
    return false;
}
