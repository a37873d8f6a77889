/*
 * Shows the cards of a recharge shop page and opens a confirm window when one is clicked.
 * SetRechargeShopType has the proxy rebuild its models, and RefreshList then fills the cards,
 * first with the texts and pictures that stay put, then with the state that depends on time. A
 * timer repeats only that second part. After a purchase the proxy updates and re-sorts its models
 * and raises OnRechargeSuccess, on which the list is filled again. Handlers registered at the end
 * of the code show payment messages whether or not a page is open.
 */
#include "ui/shop/recharge_shop_view.h"

#include "config/loc.h"
#include "config/localized_units.h"
#include "config/pre_condition_raw.h"
#include "framework/text/number_text.h"
#include "framework/time_manager.h"
#include "items/common_item_data.h"
#include "items/item_kinds.h"
#include "protocol/operator_data/bundle_shop_config.pb.h"
#include "services/operator_data/backstage_data_manager.h"
#include "services/operator_data/lang_backstage_data.h"
#include "services/operator_data/recharge_backstage_data.h"
#include "services/payments/platform_store_manager.h"
#include "services/profile/own_player.h"
#include "services/service_manager.h"
#include "services/shop/recharge_service.h"
#include "ui/bag/temp_bag_warning.h"
#include "ui/common/common_message_box.h"
#include "ui/common/toast.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_RechargeItem.h"
#include "ui/lobby/UI_RechargeShop_Main.h"
#include "ui/lobby/lobby_window.h"
#include "ui/shop/recharge_shop_view_proxy.h"
#include "ui/shop/shop_confirm_windows.h"

namespace {

using GoodsCard = lobby::UI_RechargeItem;
using GoodsState = GoodsCard::Page_c3;

void TellOfPayment(const std::string& textKey) { Toast().SetLocId(textKey, ToastMessageBoxType::Default, 3).Show(); }

Task<> TellOfLateGoods() {
    // Remembered before the wait, because the player may have switched accounts by the time the
    // lobby is on top; the message is then dropped.
    const uint64_t buyer = OwnPlayerId();
    const auto& windows = UIWindowManager::Instance();
    // Requires the lobby to be open with no window above it, and is asked again each frame until
    // that holds.
    const auto isInPort = [&] {
        const UIWindow* lobby = windows.GetWindow<UILobbyWindow>();
        return lobby && windows.GetCurrentTopWindow() == lobby;
    };
    while (!isInPort()) co_await NextFrame();
    if (OwnPlayerId() == buyer) TellOfPayment("LOC_PAID_GOODS_ARE_HERE");
}

std::string LimitText(uint32_t limitType, int times) {
    return Loc("LOC_SHOP_LIMIT_TYPE_TIPS_" + std::to_string(limitType), times);
}

// Bundles have no countdown to a next purchase: their NextAvaBuyTime stays 0, so the card is
// either on sale or locked as sold out. The count is not refreshed here, since it changes only
// when Init reads a new bundleData.
void RefreshBundleState(GoodsCard& item, const RechargeShopItemModel& model) {
    if (model.LimitTimes() != 0)
        item.m_LimitTimes->SetText(fmt::format("{}/{}", model.BoughtTimes, model.LimitTimes()));
    if (model.bundleActivity) item.m_CD->SetText(HotfixUtils::TimeToLocString(model.bundleActivity->EndLeftTime()));
    if (model.IsSoldOut()) item.m_UnlockTips->SetText(Loc("LOC_HAS_TRADE"));
    item.m_c3->SetSelectedPage(model.IsSoldOut() ? GoodsState::locked : GoodsState::buy);
}

// Chooses the card's page from the count and the clock. With a limit of 3, 3 bought and 90 seconds
// to go, wait is 90 and the countdown page shows. Once the time has come, RefreshBoughtTimes may
// have set the count to 0, which puts the offer back on sale; if not, IsSoldOut becomes true and
// the card is locked.
void RefreshRowState(GoodsCard& item, RechargeShopItemModel& model) {
    model.RefreshBoughtTimes();
    const protocol::RechargeShopRaw& row = model.RechargeShopRaw;
    const bool hasLeft = model.LimitTimes() != 0 && model.BoughtTimes < model.LimitTimes();
    item.m_LimitTimes->SetVisible(hasLeft && (row.cd() != 0 || row.limit_type() != 0));
    item.m_LimitTimes->SetText(fmt::format("{}/{}", model.BoughtTimes, model.LimitTimes()));
    const int64_t wait = model.NextAvaBuyTime - ServerNow();
    GoodsState state = GoodsState::buy;
    if (wait >= 1) {
        item.m_CountDown->SetText(Loc("LOC_SHOP_CD_COUNT_DOWN", HotfixUtils::TimeToLocString(wait)));
        state = GoodsState::wait;
    } else if (model.IsFree() && (hasLeft || model.LimitTimes() == 0)) {
        state = GoodsState::claim;
    }
    // Replaces the unlock condition that SetRow may have written in the same text field.
    if (model.IsSoldOut()) item.m_UnlockTips->SetText(Loc("LOC_HAS_TRADE"));
    item.m_c3->SetSelectedPage(model.IsUnlock && !model.IsSoldOut() ? state : GoodsState::locked);
}

void RefreshCdRechargeShopItem(GoodsCard& item, RechargeShopItemModel& model) {
    if (model.IsBundle()) RefreshBundleState(item, model);
    else RefreshRowState(item, model);
}

}  // namespace

void UIRechargeShopView::Init() {
    UIShoppingCenterViewBase::Init();
    mProxy = CreateProxy<RechargeShopViewProxy>();
}

void UIRechargeShopView::OnShow() {
    UIShoppingCenterViewBase::OnShow();
    Every(1000, &UIRechargeShopView::OnTimerUpdate);
    Listen(mProxy->OnRechargeSuccess, &UIRechargeShopView::OnRechargeSuccess);
    mMain->m_list->ScrollToItem(0);
}

void UIRechargeShopView::SetRechargeShopType(int rechargeShopType, int activityId) {
    UIShoppingCenterViewBase::SetRechargeShopType(rechargeShopType, activityId);
    mProxy->SetRechargeShopType(rechargeShopType);
    RefreshList();
}

void UIRechargeShopView::RefreshList() {
    mMain->m_list->Fill<GoodsCard>(mProxy->ShopItemModels(), Guard(this, [this](GoodsCard& item, const auto& model) {
                                       item.SetName("Goods_" + std::to_string(model->Id()));
                                       SetRechargeShopItem(item, *model);
                                       RefreshCdRechargeShopItem(item, *model);
                                       // The click handler copies the shared pointer, so the model
                                       // a card was made for lives on even after the proxy clears
                                       // its list.
                                       item.onClick.Add(this, [this, model] { OnShopItemClick(model); });
                                   }));
}

void UIRechargeShopView::OnTimerUpdate() {
    const auto& models = mProxy->ShopItemModels();
    // Pairs card and model by index, which works because RefreshList fills the cards in the order
    // of the models. The smaller of the two counts keeps both lookups in range.
    for (int i = 0; i < std::min<int>(std::ssize(models), mMain->m_list->ChildCount()); ++i)
        RefreshCdRechargeShopItem(dynamic_cast<GoodsCard&>(*mMain->m_list->GetChildAt(i)), *models[i]);
}

// --- Offers

void UIRechargeShopView::SetRechargeShopItem(GoodsCard& item, const RechargeShopItemModel& model) {
    // A bundle whose activity is gone or no longer valid is hidden rather than left out, so card i
    // still matches model i in OnTimerUpdate.
    const bool isThere = !model.IsBundle() || (model.bundleActivity && model.bundleActivity->IsValid());
    item.SetVisible(isThere);
    if (!isThere) return;
    item.needsRest = !model.IsFree();
    item.m_icon->SetUrl(model.Icon);
    item.m_c9->SetSelectedIndex(model.Tag());
    item.m_Num->SetText(model.Goods.empty() ? "" : Utils::ToThousand(model.Goods[0]->Amount));
    SetPrice(item, model);
    item.m_c7->SetSelectedIndex(model.rechargeEvent);
    if (model.rechargeEvent) {
        const auto* paid =
            BackstageDataManager::Instance().GetData<RechargeBackstageData>().GetRechargeInfoRaw(model.IapId());
        item.m_GetPoints->SetText(paid ? Utils::ToThousand(paid->price()) : "");
    }
    if (model.IsBundle()) SetBundle(item, model);
    else SetRow(item, model);
}

void UIRechargeShopView::SetPrice(GoodsCard& item, const RechargeShopItemModel& model) {
    item.m_c1->SetSelectedIndex(!model.ConsumeItem);
    if (model.ConsumeItem) item.m_ConsumeItemIcon->SetUrl(model.ConsumeItem->SmallIconPath());
    item.m_Price->SetText(model.ConsumeItem
                              ? Utils::ToThousand(model.ConsumeItem->Amount)
                              : PlatformStoreManager::Instance().Store().GetLocalizedPriceString(model.IapId()));
}

// Sets the same controllers as SetRow, m_c2, m_c5, m_c6 and m_c8, so that a card which showed a
// row before would keep none of its pages. Bundles show no extra reward, hence 0 for m_c6.
void UIRechargeShopView::SetBundle(GoodsCard& item, const RechargeShopItemModel& model) {
    const auto& bundle = *model.bundleConfig;
    item.m_title->SetText(FindPublishedText(bundle.title()));
    item.m_c2->SetSelectedIndex(!model.Goods.empty() && model.Goods[0]->Amount > 1);
    item.m_c5->SetSelectedIndex(!bundle.discount_desc().empty());
    item.m_BonusTips->SetText(FindPublishedText(bundle.discount_desc()));
    item.m_c6->SetSelectedIndex(0);
    item.m_LimitType->SetText(model.LimitTimes() != 0 ? LimitText(protocol::RsltActivity, model.LimitTimes()) : "");
    item.m_c8->SetSelectedIndex(1);
}

void UIRechargeShopView::SetRow(GoodsCard& item, const RechargeShopItemModel& model) {
    const protocol::RechargeShopRaw& row = model.RechargeShopRaw;
    item.m_title->SetText(FindPublishedText(row.title()));
    item.m_c2->SetSelectedIndex(row.is_show_num());
    item.m_c5->SetSelectedIndex(!row.bonus_tag().empty());
    item.m_BonusTips->SetText(FindPublishedText(row.bonus_tag()));
    item.m_c6->SetSelectedIndex(model.HasExtraReward());
    if (model.HasExtraReward()) {
        const int times = static_cast<int>(row.added_reward_times());
        item.m_ExtraRewardTips->SetText(FindPublishedText(row.added_reward_desc()));
        item.m_ExtraRewardLimitType->SetText(
            Loc("LOC_SHOP_EXTRA_REWARD_LIMIT_TYPE_TIPS_" + std::to_string(row.added_reward_type()), times));
        item.m_ExtraRewardLimitTimes->SetText(fmt::format("{}/{}", model.ExtraRewardTimes, times));
    }
    // A purchase limit takes precedence over a cooldown: a row with both shows only the limit.
    item.m_LimitType->SetText(
        row.limit_type() != 0 ? LimitText(row.limit_type(), model.LimitTimes())
        : row.cd() != 0
            ? Loc("LOC_SHOP_REFRESH_TIPS", HotfixUtils::TimeToLocString(row.cd(), TimeToStringType::ApproximatelyTime))
            : "");
    item.m_c8->SetSelectedIndex(0);
    if (model.IsUnlock) return;
    const auto* condition = pre_condition_raw::GetData(static_cast<int>(row.pre_condition()));
    item.m_UnlockTips->SetText(condition ? condition->GetDescription() : "");
}

// --- Buying

Task<> UIRechargeShopView::OnShopItemClick(std::shared_ptr<RechargeShopItemModel> model) {
    if (!model->IsUnlock) co_return;
    // The coroutine may suspend here. It holds its own shared pointer, so the model is still alive
    // afterwards even if the page has been rebuilt meanwhile.
    if (!co_await PlayerRisksDeliveries(model->Goods, model->HasDeliveries())) co_return;
    // Only the large window lists the goods one by one; a bundle with a single item gets the small
    // one.
    if (model->Goods.size() > 1) UIWindowManager::Instance().ShowWindow<UIShopConfirmLPopWindow>(model);
    else UIWindowManager::Instance().ShowWindow<UIShopConfirmSPopWindow>(model);
}

void UIRechargeShopView::OnRechargeSuccess(const RechargeShopItemModel& model) {
    // Looks at the row's lists instead of calling HasDeliveries, because the proxy has already run
    // Init with the new record. If this purchase used up the last extra reward, HasExtraReward is
    // false by now although the purchase included it.
    const bool hadDeliveries =
        !model.RechargeShopRaw.goods_in_temp_bag().empty() || !model.RechargeShopRaw.added_goods_in_temp_bag().empty();
    if (!model.IsBundle() && hadDeliveries) Service<RechargeService>().TryShowNoviceBuySuccessTips();
    RefreshList();
}

// Registers on the service with the service itself as the owner, so the messages do not depend on
// a shop page being open.
GATHERED(ServiceManager&) {
    auto& shop = Service<RechargeService>();
    shop.OnStoreMissing.Add(&shop, [](const std::string& reasonKey) {
        CommonMessageBoxData().SetLocId("LOC_ERROR", reasonKey, CommonMessageBoxType::Confirm).Show();
    });
    shop.OnNoviceBought.Add(&shop, [] {
        CommonMessageBoxData()
            .SetLocId("LOC_PACK_INBOX_TITLE", "LOC_PACK_INBOX_TIPS", CommonMessageBoxType::ConfirmOkAndClose)
            .Show();
    });
    shop.OnPayErrorListener.Add(&shop, [](PlatformStoreRet error) {
        if (error == PlatformStoreRet::PaymentDeclined) TellOfPayment("LOC_PAYMENT_DECLINED");
    });
    shop.OnPaymentDeferred.Add(&shop, [] { TellOfPayment("LOC_PAYMENT_DEFERRED"); });
    shop.OnEarlierPaymentDeferred.Add(&shop, [] { TellOfPayment("LOC_PAYMENT_IN_THE_WAY"); });
    shop.OnEarlierPaymentSettled.Add(&shop, [] { TellOfPayment("LOC_PAYMENT_SETTLED"); });
    shop.OnLateGoods.Add(&shop, [] { TellOfLateGoods(); });
}

GATHERED(ShoppingCenterTabs& tabs) {
    // One class serves all four tabs; of these, only RstColorGacha also gets bundles from the
    // proxy.
    tabs.Add<UIRechargeShopView>(protocol::RstBundle, protocol::SysRechargeShopBundle);
    tabs.Add<UIRechargeShopView>(protocol::RstBank, protocol::SysRechargeShopBank);
    tabs.Add<UIRechargeShopView>(protocol::RstGold, protocol::SysRechargeShopGold);
    tabs.Add<UIRechargeShopView>(protocol::RstColorGacha, protocol::SysGacha);
}
