/*
 * Shows a price on a button and decides what a tap does. SetComponents must come first, since the
 * setters use its button and parts. A setter stores one or two costs, draws them and connects the
 * tap; the Check methods then compare the costs with the bag and mark what is missing. A tap
 * passes the extra checks, then the price, and only then reaches the listener. The flags for two
 * costs and for plain text choose between the paths.
 */
#include "ui/common/prices/common_with_value_button_controller.h"

#include "config/loc.h"
#include "engine/ui/controller.h"
#include "engine/ui/loader.h"
#include "engine/ui/text.h"
#include "framework/text/number_text.h"
#include "items/item_kinds.h"
#include "protocol/item/item_bag.pb.h"
#include "protocol/item/item_types.pb.h"
#include "services/bag/universal_bag_service.h"
#include "services/service_manager.h"
#include "ui/bag/supply_tips_window.h"
#include "ui/common/item_tips/lack_item_window.h"
#include "ui/common/toast.h"
#include "ui/shop/shopping_center_window.h"

namespace {

// SetGray uses this to keep a button tappable when only such an item is missing.
bool IsCurrency(const UniversalItemData& item) {
    const int type = item.ItemType();
    return type == protocol::ITEM_TYPE_Money || type == protocol::ITEM_TYPE_Res || type == protocol::ITEM_TYPE_Refill;
}

// Hides empty parts, so that the visible ones are centred.
void ShowParts(const PriceParts& parts, const std::string& icon, const std::string& amount) {
    // Parts that were never set are skipped, so a button with a single price needs no multi-item
    // components.
    if (!parts.icon) return;
    parts.icon->SetVisible(!icon.empty());
    parts.icon->SetUrl(icon);
    parts.text->SetVisible(!amount.empty());
    parts.text->SetText(amount);
}

}  // namespace

void CommonWithValueButtonController::SetComponents(ui::Button& button, const PriceParts& single) {
    mButton = &button;
    mSingle = single;
}

void CommonWithValueButtonController::SetMultiItemComponents(const PriceParts& first, const PriceParts& second) {
    mMulti1 = first;
    mMulti2 = second;
}

// --- Content

void CommonWithValueButtonController::ShowIcon(const std::string& url) {
    mSingle.icon->SetVisible(!url.empty());
    mSingle.icon->SetUrl(url);
}

void CommonWithValueButtonController::ShowSmallIconAndAmount(int itemId, int amount) {
    const item_raw* row = item_raw::GetData(itemId);
    // An unknown item id hides the icon but still shows the amount.
    ShowParts(mSingle, row ? row->SmallIconPath() : "", Utils::ToThousand(amount));
}

void CommonWithValueButtonController::LeaveCostToListener() {
    // Without a cost, CheckUniversalItemEnough returns mItemEnough, so the listener decides
    // through SetItemEnough. The costs and flags are cleared before SetItemEnough below, because
    // the greying depends on them.
    mUniversalItemData = mMultiUniversalItemData1 = mMultiUniversalItemData2 = nullptr;
    mIsMultiRes = mIsTextButton = false;
    Show(mMulti1, nullptr);
    Show(mMulti2, nullptr);
    SetItemEnough(true);
    SetUseCustomButtonClick(false);
}

void CommonWithValueButtonController::Show(const PriceParts& parts, const UniversalItemData* cost) {
    ShowParts(parts, cost ? cost->IconPath() : "", cost ? Utils::ToThousand(cost->Amount) : "");
}

void CommonWithValueButtonController::SetUniversalItem(const Cost& cost, bool useFreeLoc) {
    mUniversalItemData = cost;
    mIsMultiRes = mIsTextButton = false;
    // Only an assumption: the setter does not look into the bag. The price is checked by
    // CheckUniversalItemEnough, at the latest on a tap.
    mItemEnough = true;
    // The cost must not be null when useFreeLoc is set, because its amount is read here.
    const bool isFree = useFreeLoc && cost->Amount == 0;
    if (isFree) ShowParts(mSingle, "", Loc("LOC_FREE"));
    else Show(mSingle, cost.get());
    Show(mMulti1, nullptr);
    Show(mMulti2, nullptr);
    FollowBag();
}

void CommonWithValueButtonController::SetMultiUniversalItem(const Cost& first, const Cost& second) {
    mMultiUniversalItemData1 = first;
    mMultiUniversalItemData2 = second;
    mIsMultiRes = true;
    mIsTextButton = false;
    // Also the answer for a cost that is null: its parts are hidden and it counts as affordable.
    mItemEnough = true;
    Show(mSingle, nullptr);
    Show(mMulti1, first.get());
    Show(mMulti2, second.get());
    FollowBag();
}

void CommonWithValueButtonController::SetAmountText(const std::string& text) {
    mIsTextButton = true;
    // With mIsTextButton set, the enough checks no longer change the greying.
    mItemEnough = true;
    ShowParts(mSingle, "", text);
    SetUseCustomButtonClick(false);
}

// Updates the price when the bag changes, while the button is on the stage.
void CommonWithValueButtonController::FollowBag() {
    SetUseCustomButtonClick(false);
    Service<UniversalBagService>().onChangedItemRsp.Add(
        mButton, [this](const protocol::ItemChgNtfMsg& notice) { OnChangedItemRsp(notice); });
    // The button is the key of the bag subscription, so leaving the stage can remove it.
    mButton->onRemovedFromStage.Add(mButton,
                                    [this] { Service<UniversalBagService>().onChangedItemRsp.Remove(mButton); });
}

void CommonWithValueButtonController::OnChangedItemRsp(const protocol::ItemChgNtfMsg& notice) {
    if (!mButton->IsActiveInHierarchy()) return;
    for (const auto& change : notice.count_change()) {
        const auto is = [id = static_cast<int>(change.cfg_id())](const Cost& cost) {
            return cost && cost->CfgId() == id;
        };
        if (is(mUniversalItemData)) {
            // Runs before the callback, so that the callback finds mItemEnough and the greying up
            // to date.
            CheckUniversalItemEnough();
            mItemRefreshCallback0();
        }
        if (is(mMultiUniversalItemData1) || is(mMultiUniversalItemData2)) {
            CheckMultiUniversalItemEnough();
            mItemRefreshCallback0();
        }
    }
}

// --- Checking the price

bool CommonWithValueButtonController::CheckUniversalItemEnough() {
    // Skips the bag and leaves the button's look as it is.
    if (mDisableCheckEnough) return true;
    if (!mUniversalItemData) return mItemEnough;
    mItemEnough = Service<UniversalBagService>().Data().IsItemCostEnough(*mUniversalItemData);
    if (!mIsTextButton) SetGray(!mItemEnough || !mExtraEnough);
    return mItemEnough;
}

bool CommonWithValueButtonController::CheckMultiUniversalItemEnough() {
    const auto check = [this](const Cost& cost, const PriceParts& parts) {
        const bool enough = cost ? Service<UniversalBagService>().Data().IsItemCostEnough(*cost) : mItemEnough;
        // Page 1 means that the cost is lacking. TryShowResNotEnoughTips reads this page back to
        // find out which one to explain.
        parts.state->SetSelectedIndex(!enough);
        return enough;
    };
    // Both checks must run, as each sets its own page. Joined directly with &&, a lacking first
    // cost would leave the second page out of date.
    const bool first = check(mMultiUniversalItemData1, mMulti1);
    return check(mMultiUniversalItemData2, mMulti2) && first;
}

void CommonWithValueButtonController::SetItemEnough(bool enough) {
    mItemEnough = enough;
    if (!mIsTextButton) SetGray(!mItemEnough || !mExtraEnough);
}

void CommonWithValueButtonController::SetExtraEnough(bool enough) {
    mExtraEnough = enough;
    if (!mIsTextButton) SetGray(!mItemEnough || !mExtraEnough);
}

// Does not grey the button if only currency is missing, because a tap then shows how to get more.
void CommonWithValueButtonController::SetGray(bool gray) {
    // If gold is missing and mExtraEnough is true, the button stays coloured and only the price is
    // marked. For other items the caller's value applies.
    mButton->SetGrayed(mUniversalItemData && IsCurrency(*mUniversalItemData) ? !mExtraEnough : gray);
    mSingle.state->SetSelectedIndex(!mItemEnough);
}

// --- Taps

void CommonWithValueButtonController::SetUseCustomButtonClick(bool isCustom) {
    const auto click = [this](ui::EventContext& context) { OnButtonClick(context); };
    // The setters call this again for each new price, so the old handler is taken off first;
    // otherwise one tap could run OnButtonClick more than once.
    mButton->onClick.Remove(mButton, click);
    if (!isCustom) mButton->onClick.Add(mButton, click);
}

void CommonWithValueButtonController::OnButtonClick(ui::EventContext& context) {
    // The checks run in order, and the first that returns true uses up the tap: neither the price
    // nor the listener is reached.
    for (const auto& tookTap : mExtraCheckMsgBox)
        if (tookTap()) return;
    if (!TryShowResNotEnoughTips()) mOnClick(context);
}

// Returns true if the price stops the tap, even when the tips are disabled, so the listener runs
// only for an affordable price.
bool CommonWithValueButtonController::TryShowResNotEnoughTips() {
    const bool isEnough = CheckUniversalItemEnough();
    if (mIsMultiRes ? CheckMultiUniversalItemEnough() : isEnough) return false;
    if (mDisableShowNotEnoughTips) return true;
    if (!mIsMultiRes) {
        ShowResNotEnoughTips(mUniversalItemData.get(), mItemSupplementCallback0);
        return true;
    }
    // CheckMultiUniversalItemEnough has just set both pages. The tips explain a single cost: if
    // only the second is lacking, they open for that one. If both are lacking, none open, but the
    // tap is still used up.
    const bool lacksFirst = mMulti1.state->SelectedIndex() == 1, lacksSecond = mMulti2.state->SelectedIndex() == 1;
    if (lacksFirst != lacksSecond)
        ShowResNotEnoughTips((lacksFirst ? mMultiUniversalItemData1 : mMultiUniversalItemData2).get(),
                             mItemSupplementCallback0);
    return true;
}

// Checks a cost that the caller supplies, which must not be null, and leaves the button and its
// stored costs alone.
bool CommonWithValueButtonController::TryShowResNotEnoughTips(const Cost& cost) {
    if (Service<UniversalBagService>().Data().IsItemCostEnough(*cost)) return false;
    ShowResNotEnoughTips(cost.get());
    return true;
}

void CommonWithValueButtonController::ShowResNotEnoughTips(const UniversalItemData* cost, Callback<void()> onSupplied) {
    if (!cost) return Toast::ShowLocId("LOC_RES_NOT_ENOUGH");
    const int kind = cost->ItemSubType();
    // Only this window receives onSupplied; the other branches drop it.
    if (UISupplyTipsWindow::IsPointItem(kind))
        return UISupplyTipsWindow::ShowFor(*cost->ItemBaseData(), std::move(onSupplied));
    const bool hasBox =
        kind == protocol::ItemSubGold || kind == protocol::ItemSubSilver || kind == protocol::ItemSubVoidShard;
    const bool isMoney = cost->ItemType() == protocol::ITEM_TYPE_Money;
    // When the shop shows its lock tips, they replace the windows below.
    if ((hasBox || isMoney) && UIShoppingCenterWindow::TryShowLockTips()) return;
    // An item can be money and also have a box. ItemSubGold of type Money skips this line and gets
    // the lack-item window; money of another subtype opens the shop.
    if (isMoney && !hasBox) return UIShoppingCenterWindow::Open(protocol::RstBank);
    if (hasBox) return UILackItemWindow::ShowFor(*cost);
    Toast().Set(Loc("LOC_NOT_ENOUGH", cost->LocalizationName())).Show();
}
