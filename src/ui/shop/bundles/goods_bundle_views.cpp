/*
 * Draws two kinds of page for bundles with fixed content, both selling the whole bundle through
 * the base class's offer panel. Their Refresh methods fill the page from mConfig and mBundle, then
 * call ShowOffer for the price and limit. They differ in what follows a purchase: each hands some
 * bundle types to BundleView::OnBought and treats the rest itself.
 */
#include "ui/shop/bundles/goods_bundle_views.h"

#include "protocol/shop/recharge.pb.h"
#include "services/operator_data/lang_backstage_data.h"
#include "ui/common/items/fill_items.h"
#include "ui/lobby/UI_ColorGachaBundle.h"
#include "ui/lobby/UI_StarterBundle_Main.h"

// --- The ordinary bundle

UIRechargeBundleShopSubView::UIRechargeBundleShopSubView() = default;

void UIRechargeBundleShopSubView::Init() {
    SellThrough(*mMain->m_Offer);
    mMain->m_Button_BundleInfo->onClick.Add(this, &UIRechargeBundleShopSubView::ShowDays);
}

void UIRechargeBundleShopSubView::Refresh() {
    mMain->m_BgLoader->SetUrl(mConfig->bg());
    mMain->m_ShopItemTag->m_c1->SetSelectedIndex(static_cast<int>(mConfig->tag()));
    mMain->m_title->SetText(FindPublishedText(mConfig->title()));
    mMain->m_Desc1->SetText(FindPublishedText(mConfig->desc1()));
    mMain->m_Desc2->SetText(FindPublishedText(mConfig->desc2()));
    const bool isDaily = mConfig->bundle_type() == protocol::BundleTypeSacredDaily;
    mMain->m_c5->SetSelectedPage(isDaily ? Layout::Page_c5::daily : Layout::Page_c5::plain);
    ShowGoods();
    ShowOffer();
}

void UIRechargeBundleShopSubView::ShowGoods() {
    CommonItemList special, ordinary;
    // Special goods go to the front, and the order within each group is kept. For A, B (special),
    // C, D (special) the list becomes B, D, A, C.
    for (const ActivityGoodsItem& goods : mBundle->GoodsItems)
        (goods.IsSpecial ? special : ordinary).push_back(goods.Item);
    CommonItemList all = special;
    all.insert(all.end(), ordinary.begin(), ordinary.end());
    FillItems(*mMain->m_list1, all);
    // Because the special goods come first, they are exactly the first children of the list:
    // indices 0 and 1 for two of them. The style must be set after FillItems, which creates the
    // content. The cast to a reference throws if a child is not an item view.
    for (int i = 0; i < std::ssize(special); ++i)
        dynamic_cast<ICommonItemView&>(*mMain->m_list1->GetChildAt(i)).SetStyleType(ItemStyleType::Extra);
}

void UIRechargeBundleShopSubView::OnBought(const protocol::RechargeBundleItemInfo& record) {
    // Daily bundles skip the base class's handling and go back to the shop with their own activity
    // id. The id check keeps a purchase of another bundle from moving the player.
    if (mConfig->bundle_type() != protocol::BundleTypeSacredDaily) return BundleView::OnBought(record);
    if (record.bundle_item_id() == mConfig->activity_id()) ReturnToShop(static_cast<int>(mConfig->activity_id()));
}

// --- The bundle for the colourful pool

UIRechargeBundleColorGachaView::UIRechargeBundleColorGachaView() = default;

void UIRechargeBundleColorGachaView::Init() {
    SellThrough(*mMain->m_Offer);
    mMain->m_Button_BundleInfo->onClick.Add(this, &UIRechargeBundleColorGachaView::ShowDays);
}

void UIRechargeBundleColorGachaView::Refresh() {
    mMain->m_loader->SetUrl(mConfig->bg());
    mMain->m_Desc1->SetText(FindPublishedText(mConfig->desc1()));
    mMain->m_Desc2->SetText(FindPublishedText(mConfig->desc2()));
    const bool isDaily = mConfig->bundle_type() == protocol::BundleTypeSacredDaily;
    mMain->m_c5->SetSelectedPage(isDaily ? Layout::Page_c5::daily : Layout::Page_c5::plain);
    FillItems(*mMain->m_list, mBundle->Rewards);
    ShowOffer();
}

void UIRechargeBundleColorGachaView::OnBought(const protocol::RechargeBundleItemInfo& record) {
    // The test is the reverse of the one in the ordinary view: here just the normal type uses the
    // base class, and any other type stays on the page and redraws it.
    if (mConfig->bundle_type() == protocol::BundleTypeNormal) return BundleView::OnBought(record);
    if (record.bundle_item_id() == mConfig->activity_id()) Refresh();
}
