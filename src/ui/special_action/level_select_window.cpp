/*
 * Shows a special action's levels and possible rewards in two lists, both rebuilt from events of
 * the proxy. Show and BackShow reach the window and hand the action to SetData, which passes it to
 * the proxy; the proxy answers with the level event and then the reward event. OnShow and the end
 * of an offer's countdown go through the proxy's Refresh and so take the same path. Between
 * rebuilds, a timer only checks again whether the battle prices can be paid. A click on a battle
 * button leads on to the formation window.
 */
#include "ui/special_action/level_select_window.h"

#include "config/crew_generation_raw.h"
#include "config/l_levels_raw.h"
#include "config/special_action_info_raw.h"
#include "config/special_action_level_raw.h"
#include "config/system_config.h"
#include "engine/ui/scroll_pane.h"
#include "items/item_kinds.h"
#include "items/ship_item_data.h"
#include "protocol/item/item_types.pb.h"
#include "services/service_manager.h"
#include "ui/common/item_tips/item_buy_tips_window.h"
#include "ui/common/items/fill_items.h"
#include "ui/common/items/item_button_wrappers.h"
#include "ui/common/sea_picture.h"
#include "ui/common/toast.h"
#include "ui/crews/crew_set_detail_window.h"
#include "ui/crews/crew_texts.h"
#include "ui/crews/drop_tips_window.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_SpecialAction_DropActive.h"
#include "ui/lobby/UI_SpecialAction_DropItem_Common.h"
#include "ui/lobby/UI_SpecialAction_DropItem_Special.h"
#include "ui/lobby/UI_SpecialAction_DropItem_Special_Item.h"
#include "ui/lobby/UI_SpecialAction_Level_item_Transition.h"
#include "ui/lobby/UI_SpecialAction_SelectLevel_Main.h"
#include "ui/modes/end_of_mode.h"
#include "ui/modes/first_win_rewards.h"
#include "ui/special_action/end_of_action.h"
#include "ui/special_action/entrance_keys.h"
#include "ui/special_action/formation_window.h"
#include "ui/special_action/level_select_proxy.h"
#include "ui/special_action/operator_offers.h"
#include "ui/special_action/special_action_window.h"
#include "ui/special_action/unlock_tips_window.h"

namespace {

using Levels = std::vector<SpecialActionLevelItemModel>;

// Null for everything but a generated accessory, so callers use the result both as the test and as
// the item.
std::shared_ptr<GenerationCrewItemData> AsAccessory(const std::shared_ptr<CommonItemData>& item) {
    const auto random = std::dynamic_pointer_cast<GenerationCrewItemData>(item);
    return random && random->IsAccessory() ? random : nullptr;
}

bool IsScroll(const CommonItemData& item) { return item.ItemType() == protocol::ITEM_TYPE_Scroll; }

// The level is null when the accessory is shown as a drop of the whole action.
void ShowAccessories(const special_action_level_raw* level, const std::shared_ptr<GenerationCrewItemData>& accessory) {
    UIWindowManager::Instance().ShowWindow<UIDropTipsMainWindow>(
        Unguarded([=](UIDropTipsMainWindow* tips) { tips->SetAccessoryGenerate(level, *accessory); }));
}

// --- What a level drops

void ShowScrollDrop(ui::Object& button, const std::shared_ptr<CommonItemData>& scroll, int least, int most) {
    // Equal bounds give one number: 3 and 3 show "3", while 2 and 5 show "2-5".
    dynamic_cast<common::UI_Button_Item_S&>(button).m_text_num->SetText(
        least == most ? std::to_string(least) : fmt::format("{}-{}", least, most));
    button.onClick.Add(&button, [=] {
        UIWindowManager::Instance().ShowWindow<UIItemBuyTipsWindow>(
            Unguarded([=](UIItemBuyTipsWindow* tips) { tips->SetScroll(scroll, least, most); }));
    });
}

void ShowLevelDrop(ui::Object& button, const special_action_level_raw& level,
                   const std::shared_ptr<CommonItemData>& item) {
    auto& view = dynamic_cast<ICommonItemView&>(button);
    // In limited-time mode an accessory is treated like an ordinary item: it keeps the standard
    // tips and gets no click handler of its own.
    const bool isLimitTime = Service<SpecialActionService>().SubType() == SpecialActionSubType::LimitTime;
    const auto accessory = isLimitTime ? nullptr : AsAccessory(item);
    const bool isScroll = IsScroll(*item);
    // The button comes from a pool and may still carry the handler of the item it showed before.
    // Clear it before the handlers below are added, or one click could open tips for two items.
    button.onClick.Clear();
    view.SetCommonItemData(item);
    view.SetStyleType(isScroll ? ItemStyleType::Normal : ItemStyleType::NoNum);
    // Accessories and scrolls open their own window on click, so the standard tips are turned off
    // for them.
    view.SetCommonItemTipsType(accessory || isScroll ? CommonItemTipsType::None : CommonItemTipsType::SpecialAction);
    // The level is a config row, not part of the view model, so the handler can hold it by
    // reference after this call.
    if (accessory) button.onClick.Add(&button, [&level, accessory] { ShowAccessories(&level, accessory); });
    // Looks the item up by id, because items that could not be created are missing from the
    // model's list. With drop_item {7, 8, 9} and no item for 8, item 9 is second in the list, but
    // its bounds are at index 2. An id listed twice gets the bounds of its first place.
    // drop_item_min and drop_item_max must run parallel to drop_item.
    const auto place = std::ranges::find(level.drop_item, item->CfgId()) - level.drop_item.begin();
    if (isScroll) ShowScrollDrop(button, item, level.drop_item_min.at(place), level.drop_item_max.at(place));
}

void ShowDrops(ui::List& list, const SpecialActionLevelItemModel& model) {
    list.RemoveChildrenToPool();
    for (const auto& item : model.LevelItemDrop)
        ShowLevelDrop(*list.AddItemFromPool(item->CommonItemViewUrl()), *model.LevelRaw, item);
}

// The check has to match the setter: two prices go with the multi-item check, one price with the
// single one. OnTimeUpdate makes the same choice from the action's id, so change both together.
// Only the first price includes the super raid rate.
void ShowCosts(common::UI_Button_Combat& button, const SpecialActionLevelItemModel& model) {
    if (const auto extra = model.ExtraCost()) {
        button.SetMultiUniversalItem(model.CostAtRate(), extra);
        button.CheckMultiUniversalItemEnough();
    } else {
        button.SetUniversalItem(model.CostAtRate());
        button.CheckUniversalItemEnough();
    }
}

// Requires only the price of a normal battle. A super raid costs more, but the player can cancel it in the next window.
void OnBattleClick(const SpecialActionLevelItemModel& model) {
    using Proxy = SpecialActionLevelSelectWindowProxy;
    // A click on a locked level is ignored without a message.
    if (!model.IsUnlock) return;
    // Checked before the normal price, so a player who is short of both sees only this message.
    if (!Proxy::IsSpecialCostItemEnough(model)) return Toast::ShowLocId("LOC_IRONTWINS_CANNOT_ENTER_TIP");
    if (Proxy::IsCostItemEnough(model)) UISpecialActionFormationWindow::Show(*model.LevelRaw);
    else CommonWithValueButtonController::ShowResNotEnoughTips(model.NeedRes.get());
}

// --- What the action drops

lobby::UI_SpecialAction_DropItem_Special_Item& AddSpecialDrop(ui::List& list, const std::string& name) {
    auto& entry = dynamic_cast<lobby::UI_SpecialAction_DropItem_Special_Item&>(*list.AddItemFromPool());
    // Entries are reused. Handlers from an earlier use must go before the caller adds its own.
    entry.onClick.Clear();
    entry.m_Name->SetText(name);
    return entry;
}

// The click belongs to the whole entry, not just to the icon, for accessories and scrolls; other
// items rely on the icon's standard tips.
void ShowSpecialDropItem(ui::List& list, const std::shared_ptr<CommonItemData>& item) {
    auto& entry = AddSpecialDrop(list, item->LocalizationName());
    // The URL has to be set first, because the view used below is the content loaded for it.
    entry.m_icon->SetUrl(item->CommonItemViewUrl());
    const auto accessory = AsAccessory(item);
    auto& view = dynamic_cast<ICommonItemView&>(*entry.m_icon->Content());
    view.SetCommonItemData(item);
    view.SetStyleType(ItemStyleType::SpecialDrop);
    view.SetCommonItemTipsType(accessory || IsScroll(*item) ? CommonItemTipsType::None
                                                            : CommonItemTipsType::SpecialAction);
    if (accessory) {
        // An accessory is named after its first slot. If no slot is configured, the item's own
        // name set above stays.
        if (const auto& slots = accessory->CrewGenerationRaw()->slot; !slots.empty())
            entry.m_Name->SetText(CrewSlotName(slots.front()));
        // There is no level to pass here, since the drop belongs to the action as a whole.
        entry.onClick.Add(&entry, [accessory] { ShowAccessories(nullptr, accessory); });
    } else if (IsScroll(*item)) {
        entry.onClick.Add(&entry, [item] { UIItemBuyTipsWindow::ShowFor(item); });
    }
}

void ShowSpecialDropSet(ui::List& list, int setType) {
    auto& entry = AddSpecialDrop(list, CrewSetName(setType));
    entry.m_icon->SetUrl(LargeCrewSetIconUrl(setType));
    // The entry is captured along with the set type because the detail window is placed by the
    // entry's icon.
    entry.onClick.Add(&entry, [&entry, setType] {
        UIWindowManager::Instance().ShowWindow<UICrewSetDetailWindow>(
            Guard(&entry, [&entry, setType](UICrewSetDetailWindow* detail) {
                detail->SetSetType(setType, false);
                detail->SetPosition(*entry.m_icon);
            }));
    });
}

}  // namespace

// The action is held by reference and later compared by address, so pass the config row itself,
// not a copy.
void UISpecialActionLevelSelectWindow::Show(const special_action_info_raw& action) {
    UIWindowManager::Instance().NavToShowWindow<UISpecialActionLevelSelectWindow>(
        Unguarded([&action](UISpecialActionLevelSelectWindow* window) {
            if (window) window->SetData(action);
        }));
}

// If going back does not reach such a window, the callback gets null and a new one is opened, so
// the caller ends up at the levels either way.
void UISpecialActionLevelSelectWindow::BackShow(const special_action_info_raw& action) {
    UIWindowManager::Instance().NavBackToShowWindow<UISpecialActionLevelSelectWindow>(
        Unguarded([&action](UISpecialActionLevelSelectWindow* reached) {
            if (reached) reached->SetData(action);
            else Show(action);
        }));
}

// Both paths use the same callback: for an open action it runs at once, for a closed one it is
// handed to the unlock window. onShown runs right after the call to Show.
void UISpecialActionLevelSelectWindow::ShowOrOffer(const special_action_info_raw& action, Callback<void()> onShown) {
    // The callback may outlive this call when it goes to the unlock window. It refers to the
    // action but copies onShown, so the action must be a lasting config row while onShown may be a
    // temporary.
    const Callback<void()> show = Unguarded([&action, onShown] {
        Show(action);
        onShown();
    });
    if (Service<SpecialActionService>().IsSpecialActionOpen(action).isOpen) show();
    else UISpecialActionUnlockTipsWindow::ShowFor(action, show);
}

std::string UISpecialActionLevelSelectWindow::BackPageUrl() const {
    return UIWindowManager::Instance().GetUrl<UISpecialActionWindow>();
}

void UISpecialActionLevelSelectWindow::Init() {
    UINavigationWindow::Init();
    mTopBar.SetLocId(Guard(this, &UISpecialActionLevelSelectWindow::Back));
    // Needs the list of the main view, so it is built here and not with the window object.
    mListTransitionController.emplace(*mMain->m_Level_List);
    mProxy = CreateProxy<SpecialActionLevelSelectWindowProxy>();
    // Both listeners are attached before an action is given to the proxy, since its events are the
    // only way the lists get filled.
    mProxy->OnUpdateLevelItems.Add(this, &UISpecialActionLevelSelectWindow::OnUpdateLevelItems);
    mProxy->OnUpdateRewardItems.Add(this, &UISpecialActionLevelSelectWindow::OnUpdateRewardItems);
}

void UISpecialActionLevelSelectWindow::OnShow() {
    UINavigationWindow::OnShow();
    // Each time the window is shown, both lists start from the beginning again.
    mMain->m_Level_List->GetScrollPane()->SetShareY(0);
    mMain->m_ItemList->GetScrollPane()->SetShareY(0);
    WatchEnd();
    Every(1000, &UISpecialActionLevelSelectWindow::OnTimeUpdate);
    // Needed when the window is shown again for the same action: SetData returns early then, and
    // progress or offers may have changed in the meantime. Without an action it does nothing.
    mProxy->Refresh();
}

void UISpecialActionLevelSelectWindow::SetData(const special_action_info_raw& action) {
    if (!ChooseAction(action)) {
        Toast::ShowLocId("LOC_SPECIAL_ACTION_LIMITED_CLOSED");
        Back();
    }
    ShowEntranceKeys(action.id);
    // Compares addresses, which works because an action is one config row. The entrance keys are
    // updated before this, so they are refreshed even for an unchanged action.
    if (&action == mProxy->SpecialActionInfoRaw()) return;
    mTopBar.SetTitle(Loc<l_levels_raw>(action.name));
    mProxy->SetAction(action);
    // Has to follow SetAction, since the watch reads the action from the proxy.
    WatchEnd();
}

// Called from OnShow and again when SetData changes the action, because a watch is set up for the
// action the proxy holds at that moment. The pointer passed is null as long as no action has been
// set.
void UISpecialActionLevelSelectWindow::WatchEnd() {
    WatchEndOfAction(*this, mProxy->SpecialActionInfoRaw(), Guard(this, &UISpecialActionLevelSelectWindow::Back));
}

// Updates only the state of the price on each battle button. The rows stay as they are, so
// scrolling and click handlers are not disturbed every second.
void UISpecialActionLevelSelectWindow::OnTimeUpdate() {
    for (int i = 0; i < mMain->m_Level_List->ItemCount(); ++i) {
        common::UI_Button_Combat& button =
            *dynamic_cast<lobby::UI_SpecialAction_Level_item_Transition&>(*mMain->m_Level_List->ItemAt(i))
                 .m_Level_item->m_Btn_Battle;
        // The timer starts in OnShow, when the proxy may have no action yet, hence the null check.
        // Otherwise the choice must agree with ShowCosts, which decides between one and two
        // prices.
        if (mProxy->SpecialActionInfoRaw() && SpecialActionService::IsIronTwins(mProxy->SpecialActionInfoRaw()->id))
            button.CheckMultiUniversalItemEnough();
        else button.CheckUniversalItemEnough();
    }
}

// --- The levels

void UISpecialActionLevelSelectWindow::OnUpdateLevelItems(const Levels& levels) {
    // Rows are removed and added through the controller, not directly on the list, so that it
    // handles both sides of the exchange.
    mListTransitionController->RemoveChildrenToPool();
    for (const SpecialActionLevelItemModel& model : levels) {
        auto& entry =
            dynamic_cast<lobby::UI_SpecialAction_Level_item_Transition&>(*mListTransitionController->AddItemFromPool());
        entry.SetName(std::to_string(model.LevelRaw->id));
        FillLevel(*entry.m_Level_item, model);
    }
}

void UISpecialActionLevelSelectWindow::FillLevel(lobby::UI_SpecialAction_Level_item& row,
                                                 const SpecialActionLevelItemModel& model) {
    using State = lobby::UI_SpecialAction_Level_item::Page_c1;
    row.m_Name->SetText(model.LocName);
    row.m_Sea->SetUrl(SeaPicture(model.LevelRaw->battle_scene, model.LevelRaw->day_time));
    // Minutes are not carried over into hours: 125 seconds show "02:05" and 3725 show "62:05". A
    // level without a record shows "00:00".
    row.m_BestTime->SetText(fmt::format("{:02}:{:02}", model.BestTime() / 60, model.BestTime() % 60));
    // Locked is tested first. After that a best time of 0 means the level has not been won,
    // because the statistics stay empty until then.
    row.m_c1->SetSelectedPage(!model.IsUnlock ? State::locked : model.BestTime() == 0 ? State::open : State::won);
    if (model.BossShip) {
        row.m_ActionIcon->SetUrl(model.BossShip->IconPath());
        row.m_ShipColorIcon->SetUrl(model.BossShip->ShipInfoRaw()->ShipColorIconPath());
        row.m_BossLv->SetText(Loc("LOC_LVL", model.BossShip->LevelRankAttribute().Level()));
    }
    ShowCosts(*row.m_Btn_Battle, model);
    row.m_Btn_Battle->SetUseCustomButtonClick(true);
    // The model is copied into the handler: the vector it comes from is local to the proxy's
    // SetAction and is gone by the time of a click.
    row.m_Btn_Battle->onClick.Add(row.m_Btn_Battle, [model] { OnBattleClick(model); });
    ShowDrops(*row.m_DropList, model);
    // The returned number is used directly as a page index, so the results of ShowFirstWinRewards
    // and the pages of m_c2 must stay in step.
    row.m_c2->SetSelectedIndex(ShowFirstWinRewards(
        *row.m_FirstWinList, {model.LevelRaw->first_win_reward, model.HasReceivedFirstWinReward(), model.IsUnlock}));
}

// --- What can be won

void UISpecialActionLevelSelectWindow::OnUpdateRewardItems() {
    mMain->m_ItemList->RemoveChildrenToPool();
    AddOffers();
    AddSpecialDrops(*mProxy->SpecialActionInfoRaw());
    AddCommonDrops();
}

void UISpecialActionLevelSelectWindow::AddOffers() {
    using Offer = lobby::UI_SpecialAction_DropActive;
    const auto add = [this](Offer::Page_c1 kind, const ActivityInfo& activity) -> Offer& {
        auto& entry = dynamic_cast<Offer&>(*mMain->m_ItemList->AddItemFromPool(Offer::kUrl));
        entry.m_c1->SetSelectedPage(kind);
        // When the countdown ends, the proxy's refresh rebuilds both lists, and the time check
        // below then leaves the expired offer out.
        CountDown(*entry.m_ActiveCountDown, {.until = activity.record.activity_head().end_time(),
                                             .onOver = Guard(mProxy, &SpecialActionLevelSelectWindowProxy::Refresh)});
        return entry;
    };
    // An offer needs at least one second left. If one with no time left were added, its countdown
    // could end at once and ask for a refresh, which would lead straight back here.
    if (const auto fever = mProxy->DropFever(); fever.config && fever.activity->EndLeftTime() >= 1) {
        Offer& entry = add(Offer::Page_c1::drop_fever, *fever.activity);
        entry.m_DropRate->SetText(Loc("LOC_DROP_FEVER_RATE", fever.config->value()));
        entry.m_SetIconLoader->SetUrl(IconOfDropFever(*fever.config));
        entry.m_SetName->SetText(NameOfDropFever(*fever.config));
    }
    // An offer is shown only if both the raid's settings and its activity are known, as the entry
    // takes the rate from one and the end time from the other.
    if (const auto raid = mProxy->SuperRaid(); raid.config && raid.activity && raid.activity->EndLeftTime() >= 1) {
        Offer& entry = add(Offer::Page_c1::super_raid, *raid.activity);
        entry.m_SuperRaidTimes->SetText(Loc("LOC_SUPER_RAID_TIMES", raid.config->rate()));
        entry.m_SuperRaidDesc->SetText(Loc("LOC_SUPER_RAID_DESC", raid.config->rate()));
    }
}

void UISpecialActionLevelSelectWindow::AddSpecialDrops(const special_action_info_raw& action) {
    using Drops = lobby::UI_SpecialAction_DropItem_Special;
    // Either kind of drop is enough to show the section; it is left out only if the action has
    // neither.
    if (action.drop_item.empty() && action.drop_crew_set_type.empty()) return;
    auto& drops = dynamic_cast<Drops&>(*mMain->m_ItemList->AddItemFromPool(Drops::kUrl));
    ui::List& list = *drops.m_Drop_List;
    // The space the entry takes up around its list, measured before the list is resized. If the
    // entry is 300 high and its list 220, this is 80; when the list grows to 340, the entry
    // becomes 420.
    const float around = drops.Height() - list.Height();
    const CommonItemList& items = mProxy->SpecialDropItems();
    drops.m_title->SetText(Loc(action.drop_title));
    // The truth value serves as the page index: 1 if at least one item is an accessory, otherwise
    // 0.
    drops.m_c1->SetSelectedIndex(
        std::ranges::any_of(items, [](const auto& item) { return AsAccessory(item) != nullptr; }));
    // The section itself comes from a pool, so its inner list can still hold the drops of an
    // earlier use.
    list.RemoveChildrenToPool();
    for (const auto& item : items) ShowSpecialDropItem(list, item);
    for (const int setType : action.drop_crew_set_type) ShowSpecialDropSet(list, setType);
    // The list must be fitted to its new entries first, because the section's height below is
    // derived from it.
    list.ResizeToFit();
    drops.SetHeight(around + list.Height());
}

void UISpecialActionLevelSelectWindow::AddCommonDrops() {
    using Drops = lobby::UI_SpecialAction_DropItem_Common;
    // Without common drops the section is left out, so no empty frame appears.
    if (mProxy->DropItems().empty()) return;
    auto& drops = dynamic_cast<Drops&>(*mMain->m_ItemList->AddItemFromPool(Drops::kUrl));
    FillItems(*drops.m_Drop_List, mProxy->DropItems(), ItemStyleType::CommonDrop);
}

WINDOW(UISpecialActionLevelSelectWindow, .fullScreen = true)
