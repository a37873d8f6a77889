/*
 * Shows resources as a row of counters and reacts to taps on them. The proxy holds the models and
 * drives the list by events: one empties it for a new page, others create or update a single
 * counter, and another reloads the page. A counter is named after its item's config ID, and the
 * tap handlers look the model up again by that ID, so they work with current data. Extra resources
 * explain themselves on a tap, while others can lead to a place that supplies more.
 */
#include "ui/lobby/lobby_window_res_list.h"

#include "config/localized_units.h"
#include "config/shop_raw.h"
#include "engine/ui/animations.h"
#include "engine/ui/button.h"
#include "engine/ui/list.h"
#include "engine/ui/text.h"
#include "engine/ui/transition.h"
#include "items/item_kinds.h"
#include "protocol/item/item_types.pb.h"
#include "ui/bag/supply_tips_window.h"
#include "ui/common/item_tips/des_tips_window.h"
#include "ui/common/items/component_res.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/great_hall/medal_shortage_window.h"
#include "ui/lobby/lobby_window_res_list_proxy.h"
#include "ui/shop/shopping_center_window.h"

namespace {

constexpr char kRankUpPage[] = "ui://jazmt9m8dc6wfzah";
constexpr float kCountingTime = 0.25f;

void ShowAmount(common::UI_Component_Res& counter, const ResItemModel& model) {
    // A count still running from an earlier update would overwrite the new amount. SetTarget below
    // ties the animation to the counter so that it can be found here.
    Tweens::Instance().KillAllOf(&counter);
    // These models bring their own finished text, so they are neither formatted as an amount nor
    // animated.
    if (model.IsOperationPoint || model.IsNewAdd || model.IsDoomTower) return counter.m_title->SetText(model.TitleText);
    if (!model.PlayChangedAnim) return counter.SetAmount(model.CurrentAmount);
    const auto step = [&counter, from = model.LastAmount, to = model.CurrentAmount](float progress) {
        // Going from 100 to 200, a progress of 0.25 gives 125; from 200 to 100 it gives 175. The
        // calculation uses double because float would round large amounts visibly.
        counter.SetAmount(from + static_cast<int64_t>(static_cast<double>(to - from) * progress));
    };
    // Sets the old amount at once, so that the new one does not flash up before the first
    // animation step.
    step(0);
    ui::Animate(0.f, 1.f, kCountingTime, Guard(&counter, step)).SetTarget(&counter);
}

bool IsShellOfColourPool(const CommonItemData& item) {
    return item.ItemType() == protocol::ITEM_TYPE_ActivityColorGacha;
}

bool IsEnergyForSale(const CommonItemData& item) {
    // Both are required: a point item without a shop entry under its own config ID gets no buy
    // button on this ground.
    return UISupplyTipsWindow::IsPointItem(item.ItemSubType()) && shop_raw::GetData(item.CfgId());
}

// Keep this in step with OnBuyButtonClick, which has a branch for each kind accepted here. Gold
// and silver take its last branch.
bool HasBuyButton(const ResItemModel& model) {
    const int kind = model.Item->ItemSubType();
    return !model.IsExtraResourceDisplay &&
           (IsEnergyForSale(*model.Item) || kind == protocol::ItemSubGold || kind == protocol::ItemSubSilver ||
            IsShellOfColourPool(*model.Item) || UIGreatHallUpgradeFaildWindow::IsAvailableItem(*model.Item));
}

}  // namespace

void UILobbyWindowResList::Init() {
    mMain = GetComponent<ui::List>();
    mProxy = CreateProxy<LobbyWindowResListProxy>();
    // The counters go back to a pool and may return for another item, so SetResourceItem has to
    // set each page and text, including the empty ones.
    mProxy->onResourceItemsInit.Add(this, [this](const std::list<ResItemModel>&) { mMain->RemoveChildrenToPool(); });
    mProxy->onResourceItemUpdate.Add(this, &UILobbyWindowResList::SetResourceItem);
    mProxy->onOperationPointUpdate.Add(this, &UILobbyWindowResList::SetResourceItem);
    // Reloads the page in the mode of the last load, which is why LoadResourceItems stores it.
    mProxy->onRefreshItemList.Add(this, [this] { LoadResourceItems(mProxy->PageUrl(), mIsExtra); });
}

void UILobbyWindowResList::OnDestroy() {
    // There is no proxy, and nothing to unsubscribe from, if Init has not run.
    if (!mProxy) return;
    mProxy->ClearOperationPointTimers();
    mProxy->onResourceItemsInit.Remove(this);
    mProxy->onResourceItemUpdate.Remove(this);
    mProxy->onOperationPointUpdate.Remove(this);
    mProxy->onRefreshItemList.Remove(this);
}

void UILobbyWindowResList::LoadResourceItems(const std::string& url, bool isExtraResourceDisplay) {
    mIsExtra = isExtraResourceDisplay;
    mProxy->LoadResourceItems(url, isExtraResourceDisplay);
    // CounterOf resizes the list just when it adds a counter, so a page that leaves the list empty
    // needs this call.
    mMain->ResizeToFit();
}

void UILobbyWindowResList::RefreshItemList() { LoadResourceItems(mProxy->PageUrl(), false); }

void UILobbyWindowResList::AddResourceItem(int cfg, int64_t currentAmount, int limit, bool isExtraResourceDisplay) {
    mProxy->AddResourceItem(cfg, currentAmount, limit, isExtraResourceDisplay);
}

common::UI_Component_Res& UILobbyWindowResList::CounterOf(const ResItemModel& model) {
    const std::string name = std::to_string(model.Item->CfgId());
    // One config ID has at most one counter in the list. Another event for the same ID updates it
    // in place, without moving it.
    if (ui::Object* shown = mMain->GetChild(name)) return dynamic_cast<common::UI_Component_Res&>(*shown);
    // A newly added item goes to the front, the others to the end in the order of their events.
    auto& counter = dynamic_cast<common::UI_Component_Res&>(
        *mMain->AddItemFromPoolAt(model.IsNewAdd ? 0 : mMain->ChildCount(), common::UI_Component_Res::kUrl));
    counter.SetName(name);
    counter.m_Tips->Play();
    counter.m_Tips->Stop();
    // Applied when the counter is created, so IsShipMasteryResourceDisplay must be set before the
    // first item is added.
    counter.m_Size->SetSelectedIndex(IsShipMasteryResourceDisplay);
    mMain->ResizeToFit();
    return counter;
}

void UILobbyWindowResList::SetResourceItem(const ResItemModel& model) {
    const item_raw* item = model.Item->ItemBaseData();
    // An item without base data, or an event that comes before the list is loaded, is ignored.
    if (!item || !IsLoaded()) return;
    common::UI_Component_Res& counter = CounterOf(model);
    counter.SetCommonItemData(model.Item);
    counter.SetCommonItemTipsType(CommonItemTipsType::None);
    counter.m_c3->SetSelectedIndex(model.IsExtraResourceDisplay);
    counter.m_c4->SetSelectedIndex(model.IsExtraResourceDisplay && model.PageUrl == kRankUpPage);
    counter.m_Buy->SetSelectedIndex(HasBuyButton(model));
    counter.m_StarNum->SetText(std::to_string(item->star));
    ShowAmount(counter, model);

    // The recovery time is shown for an operation point whose controller value is Limit. In other
    // cases the text is cleared, since the counter may still hold an old time.
    const bool isRefilling = model.IsOperationPoint && model.ControllerValue == ResItemModel::Limit;
    counter.SetRefillPage(model.ControllerValue);
    counter.m_Text_Limit_Recover->SetText(
        isRefilling ? HotfixUtils::TimeToLocString(model.OperationPointRecoveryLeftTime) : "");

    // The handlers capture the ID and not the model, because the proxy may replace or remove the
    // model before the tap.
    counter.m_Button_ResBuy->onClick.Add(this, [this, id = item->id] { OnBuyButtonClick(id); });
    counter.onClick.Add(this,
                        [this, id = item->id, &counter](ui::EventContext& tap) { OnItemClick(id, counter, tap); });
}

// A tap on the buy button is also seen by the counter around it. The position check leaves that
// tap to OnBuyButtonClick, so the tips do not play as well.
void UILobbyWindowResList::OnItemClick(int cfgId, common::UI_Component_Res& counter, const ui::EventContext& context) {
    const ResItemModel* model = mProxy->GetResItemModel(cfgId);
    if (!model) return;
    // The description is copied into the callback, so it does not depend on the model when the
    // window appears. Guard ties the callback to the counter, which is needed for the position.
    if (model->IsExtraResourceDisplay)
        UIWindowManager::Instance().ShowWindow<UIDesTipsWindow>(
            Guard(&counter, [&counter, desc = model->Item->GetLocalizationDesc()](UIDesTipsWindow* tip) {
                tip->SetDesc(desc);
                tip->SetPosition(counter, {0, 0}, {1, 0});
            }));
    else if (!counter.m_Button_ResBuy->Contains(context.position)) counter.m_Tips->Play();
}

// Leads the player to the source of the resource, and the first matching kind wins. The medal
// window's callback holds its own copy of the item and uses nothing of this list, so it can run
// unguarded. What remains, such as gold and silver, opens the bank page of the shop unless
// TryShowLockTips returns true.
void UILobbyWindowResList::OnBuyButtonClick(int cfgId) {
    const ResItemModel* model = mProxy->GetResItemModel(cfgId);
    if (!model || model->IsExtraResourceDisplay) return;
    if (UISupplyTipsWindow::IsPointItem(model->Item->ItemSubType()))
        UISupplyTipsWindow::ShowFor(*model->Item->ItemBaseData());
    else if (UIGreatHallUpgradeFaildWindow::IsAvailableItem(*model->Item))
        UIWindowManager::Instance().ShowWindow<UIGreatHallUpgradeFaildWindow>(Unguarded(
            [medal = model->Item](UIGreatHallUpgradeFaildWindow* source) { source->SetConsumeIcon(medal, true); }));
    else if (IsShellOfColourPool(*model->Item)) UIShoppingCenterWindow::OpenFor(protocol::ItemSubColorfulShard);
    else if (!UIShoppingCenterWindow::TryShowLockTips()) UIShoppingCenterWindow::Open(protocol::RstBank);
}
