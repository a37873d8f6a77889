/*
 * Sells a chain of sub-bundles by displaying one part at a time next to a row of numbered links.
 * Refresh picks the first part that is not sold out, and ShowSubBundle draws it and keeps its
 * index in mShown. CurrentOffer builds the offer from mShown, so the base class prices and sells
 * whichever part is displayed. After a purchase, OnBought shows the goods and refreshes, which
 * moves the page on to the next open part, or leaves for the shop when none remains.
 */
#include "ui/shop/bundles/chain_bundle_view.h"

#include "protocol/shop/recharge.pb.h"
#include "services/operator_data/lang_backstage_data.h"
#include "services/service_manager.h"
#include "services/shop/recharge_service.h"
#include "ui/common/items/fill_items.h"
#include "ui/lobby/UI_ButtonChain.h"
#include "ui/lobby/UI_ChainBundle_Main.h"

namespace {

constexpr uint32_t kSaleTag = 3;

bool IsPartSoldOut(const protocol::RechargeBundleShopActivityConfigSubBundle& part) {
    return BundleView::TimesBought(static_cast<int>(part.id())) >= static_cast<int>(part.limit_times());
}

}  // namespace

UIChainBundleShopSubView::UIChainBundleShopSubView() = default;

void UIChainBundleShopSubView::Init() { SellThrough(*mMain->m_Offer); }

int UIChainBundleShopSubView::FirstOpen() const {
    const auto& parts = mConfig->sub_bundle();
    return static_cast<int>(std::ranges::find_if_not(parts, IsPartSoldOut) - parts.begin());
}

void UIChainBundleShopSubView::Refresh() {
    mMain->m_title->SetText(FindPublishedText(mConfig->title()));
    // When all parts are sold out, FirstOpen returns the number of parts, so the minimum keeps the
    // last one on display: with 3 parts, min(3, 2) gives 2. An empty chain gives min(0, -1), and
    // ShowSubBundle hides the offer for -1.
    ShowSubBundle(std::min(FirstOpen(), mConfig->sub_bundle_size() - 1));
}

void UIChainBundleShopSubView::ShowSubBundle(int index) {
    using Link = lobby::UI_ButtonChain;
    // Must be set before the list is filled, because the link callback and CurrentOffer both read
    // it.
    mShown = index;
    std::vector<int> indices(mConfig->sub_bundle_size());
    for (int i = 0; i < std::ssize(indices); ++i) indices[i] = i;
    mMain->m_BundleButtonList->Fill<Link>(
        indices, Guard(this, [this](Link& link, int i) {
            const auto& part = mConfig->sub_bundle(i);
            link.SetText(std::to_string(i + 1));
            // Sold out takes precedence over shown, so in a finished chain the last part is
            // displayed while its link is marked as sold out.
            link.m_state->SetSelectedPage(IsPartSoldOut(part) ? Link::Page_state::sold_out
                                          : i == mShown       ? Link::Page_state::shown
                                                              : Link::Page_state::open);
            link.m_c1->SetSelectedPage(part.tag() == kSaleTag ? Link::Page_c1::sale : Link::Page_c1::normal);
            link.SetTouchable(!IsPartSoldOut(part));
            link.onClick.Add(this, [this, i] { ShowSubBundle(i); });
        }));
    mMain->m_Offer->SetVisible(index >= 0);
    if (index < 0) return;
    const auto& part = mConfig->sub_bundle(index);
    mMain->m_BgLoader->SetUrl(part.bg());
    mMain->m_ShopItemTag->m_c1->SetSelectedIndex(static_cast<int>(part.tag()));
    mMain->m_Desc1->SetText(FindPublishedText(part.desc()));
    FillItems(*mMain->m_list, CurrentOffer().goods);
    const bool isUnlocked = Service<RechargeService>().IsSubBundleUnlock(*mConfig, index);
    // A sale part is presented as unlocked even while it is locked. The two buttons follow the
    // real lock state, and are set after ShowOffer so that this state is the one that stands.
    ShowOffer(isUnlocked || part.tag() == kSaleTag);
    mMain->m_Offer->m_Button_Buy->SetEnabled(isUnlocked);
    mMain->m_Offer->m_Button_Claim->SetEnabled(isUnlocked);
}

BundleOffer UIChainBundleShopSubView::CurrentOffer() const {
    if (mShown < 0) return {};
    const auto& part = mConfig->sub_bundle(mShown);
    return {.id = static_cast<int>(part.id()),
            .iapId = static_cast<int>(part.iap_id()),
            .limitTimes = static_cast<int>(part.limit_times()),
            .goods = GoodsRewards(part.goods(), part.goods_in_temp_bag()),
            .hasDeliveries = !part.goods_in_temp_bag().empty()};
}

void UIChainBundleShopSubView::OnBought(const protocol::RechargeBundleItemInfo& record) {
    // Taken before Refresh, which can move mShown to another part. A record for a part other than
    // the displayed one is ignored.
    const BundleOffer offer = CurrentOffer();
    if (static_cast<int>(record.bundle_item_id()) != offer.id) return;
    ShowRewards(offer.goods, false);
    Refresh();
    if (FirstOpen() == mConfig->sub_bundle_size()) ReturnToShop();
}
