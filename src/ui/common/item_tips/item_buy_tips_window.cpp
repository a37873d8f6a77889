/*
 * Fills one window that serves three purposes: describing an item, selling it, or offering a ship
 * road reward. The public setters fill the icon or reward and then go through Show, which picks
 * the page for the mode and sets the texts from a callback that returns Words. ShowItem is the
 * shared path for plain items, and ShowRoadCost fills the price button of a reward. The two
 * listeners belong to a single showing: they are called when a button is clicked and dropped when
 * the window hides.
 */
#include "ui/common/item_tips/item_buy_tips_window.h"

#include <algorithm>

#include "config/crew_enchant_info_raw.h"
#include "config/l_items_raw.h"
#include "config/loc.h"
#include "config/localized_units.h"
#include "config/ship_info_raw.h"
#include "items/item_kinds.h"
#include "protocol/activity/activity_data.pb.h"
#include "protocol/item/item_types.pb.h"
#include "protocol/operator_data/road_and_pass_config.pb.h"
#include "services/activities/activity_service.h"
#include "services/service_manager.h"
#include "ui/common/UI_ItemBuyTips_Main_Transition.h"
#include "ui/common/items/button_item_s.h"
#include "ui/common/items/item_texts.h"
#include "ui/common/prices/price_buttons.h"
#include "ui/framework/ui_window_manager.h"

namespace {

// Uses the exclusive text with the ship's name when the item belongs to a blessed ship, and the
// item's own description otherwise.
std::string ShipRoadDesc(const CommonItemData& item) {
    const ship_info_raw* ship = BlessedShip(item);
    if (!ship) return item.LocalizationDesc();
    return Loc<l_items_raw>("LOC_DESC_BLESSING_FRAGMENT_EXCLUSIVE", ship->LocalizationName());
}

// Returns the effect of an enchantment; empty for other items.
std::string ExpertiseOf(const CommonItemData& item) {
    // The cast gives null for other kinds of item, and an enchantment may lack its config row;
    // both cases end in an empty string.
    const auto* enchantment = dynamic_cast<const CrewEnchantItemData*>(&item);
    return enchantment && enchantment->CrewEnchantInfoRaw ? enchantment->CrewEnchantInfoRaw->GetAttrDesc() : "";
}

}  // namespace

// The callback shares ownership of the item, so the item outlives this call until the window is
// ready.
void UIItemBuyTipsWindow::ShowFor(const std::shared_ptr<CommonItemData>& item) {
    UIWindowManager::Instance().ShowWindow<UIItemBuyTipsWindow>(
        Unguarded([item](UIItemBuyTipsWindow* tips) { tips->SetItemInfo(item); }));
}

void UIItemBuyTipsWindow::Init() {
    UIWindow::Init();
    mPanel = mMain->m_ItemBuyTips_Main;
    HideOnClick({mMain->m_Bg, mPanel->m_Bg->m_Button_Close, mPanel->m_Button_Cancel});
    // The handlers read the listener members at the time of the click, so a caller can assign them
    // after Init. They don't hide the window themselves.
    mPanel->m_Button_Buy->AddClickListener(Guard(this, [this] { OnClickBuyListener(); }));
    mPanel->m_Button_ShipRoad->onClick.Add(this, [this] { OnClickShipRoadListener(); });
    // The window already describes this item, so its icon must not open tips of its own.
    mPanel->m_Button_Item_S->SetCommonItemTipsType(CommonItemTipsType::None);
}

// Dropping the listeners keeps a later showing from running the action of an earlier caller. They
// therefore have to be set again for each showing.
void UIItemBuyTipsWindow::OnHide() {
    UIWindow::OnHide();
    OnClickBuyListener = nullptr;
    OnClickShipRoadListener = nullptr;
}

// The mode is used directly as the page index of m_c1: Purchase is 0, Information 1 and ShipRoad
// 2. Reordering the enum would select the wrong pages. The words come as a callback rather than as
// strings, so that every run of the filler fetches them afresh.
void UIItemBuyTipsWindow::Show(Mode mode, Callback<Words()> words) {
    mPanel->m_c1->SetSelectedIndex(mode);
    FillTexts(Guard(this, [this, words] {
        const Words now = words();
        mPanel->m_Bg->m_title->SetText(now.name);
        mPanel->m_ItemDesc->SetText(now.desc);
        mPanel->m_ExpertiseTips->SetText(now.expertise);
        // Page 1 shows the expertise text and page 0 is for items without one.
        mPanel->m_c2->SetSelectedIndex(!now.expertise.empty());
    }));
}

// The item must not be null. An amount of 1 hides the number on the icon, while 2 or more shows
// it.
void UIItemBuyTipsWindow::ShowItem(Mode mode, const std::shared_ptr<CommonItemData>& item) {
    mPanel->m_Button_Item_S->SetCommonItemData(item);
    mPanel->m_Button_Item_S->SetStyleType(item->Amount < 2 ? ItemStyleType::NoNum : ItemStyleType::Normal);
    Show(mode, Unguarded([item]() -> Words {
             if (item->ItemType() != protocol::ITEM_TYPE_ExpGoldItem)
                 return {item->LocalizationName(), item->LocalizationDesc(), ExpertiseOf(*item)};
             // An ExpGoldItem uses the same text as name and description. Its base data is
             // dereferenced here, so such an item must have it.
             const std::string text = ExpCoinText(*item->ItemBaseData());
             return {text, text, ""};
         }));
}

void UIItemBuyTipsWindow::SetItemInfo(const std::shared_ptr<CommonItemData>& item) { ShowItem(Information, item); }

// An enchantment range has no item behind it, so it bypasses ShowItem. The description is copied
// into the callback and the caller's object needn't stay alive.
void UIItemBuyTipsWindow::SetItemInfo(const crew_enchant_min_max_desc& enchantDesc) {
    mPanel->m_Button_Item_S->SetEnchantDescData(enchantDesc);
    mPanel->m_Button_Item_S->SetStyleType(ItemStyleType::Normal);
    Show(Information, Unguarded([enchantDesc]() -> Words {
             return {enchantDesc.LocalizationTitle(), enchantDesc.LocalizationDesc(),
                     enchantDesc.LocalizationAttrChange()};
         }));
}

// The style and number must be set after ShowItem, which hides the number for amounts below 2.
// Limits 5 and 5 give "5", while 1000 and 2500 give "1000-2500", without separators.
void UIItemBuyTipsWindow::SetScroll(const std::shared_ptr<CommonItemData>& item, int minNum, int maxNum) {
    ShowItem(Information, item);
    mPanel->m_Button_Item_S->SetStyleType(ItemStyleType::Normal);
    mPanel->m_Button_Item_S->m_text_num->SetText(minNum == maxNum ? Utils::ToThousand(minNum)
                                                                  : fmt::format("{}-{}", minNum, maxNum));
}

// Selects the Purchase page, which is why it comes before SetBuyItemButton when both are used.
void UIItemBuyTipsWindow::SetBuyItemInfo(const std::shared_ptr<CommonItemData>& item,
                                         const std::shared_ptr<UniversalItemData>& price) {
    ShowItem(Purchase, item);
    mPanel->m_Button_Buy->SetUniversalItem(price, true);
}

void UIItemBuyTipsWindow::SetBuyItemButton(const std::string& icon, int amount, int holdAmount) {
    mPanel->m_Button_Buy->SetDisableCheckEnough(true);  // the button can only check currencies that are in the bag
    mPanel->m_Button_Buy->m_currencyIcon->SetVisible(true);
    mPanel->m_Button_Buy->m_currencyIcon->SetUrl(icon);
    mPanel->m_Button_Buy->m_Text_Amount->SetText(ShortAmount(amount));
    // Page 1 marks a price the player can't pay: holding 50 of 80 gives 1, holding exactly 80
    // gives 0.
    mPanel->m_Button_Buy->m_cost_state->SetSelectedIndex(holdAmount < amount);
}

// Fills the reward and its texts once, then keeps the cost up to date while points change.
void UIItemBuyTipsWindow::SetShipRoad(const protocol::ActivityShipRoadDetail& detail,
                                      const protocol::ShipRoadActivityInfoConfig& config,
                                      const protocol::ShipRoadActivityInfoRewardRaw& configReward,
                                      const std::shared_ptr<CommonItemData>& item) {
    mPanel->m_Reward->SetUrl(item->CommonItemViewUrl());
    if (auto* view = dynamic_cast<ICommonItemView*>(mPanel->m_Reward->Content())) {
        view->SetCommonItemData(item);
        view->SetCommonItemTipsType(CommonItemTipsType::None);
        // The amount has its own text field next to the reward, so the icon leaves it out.
        view->SetStyleType(ItemStyleType::NoNum);
    }
    mPanel->m_RewardAmount->SetText(ItemAmountText(*item));
    Show(ShipRoad, Unguarded([item]() -> Words { return {ItemTitle(*item), ShipRoadDesc(*item), ""}; }));

    ShowRoadCost(detail, config, configReward);
    // Both config messages are copied into the handler because the caller's references may end
    // before the next update. The detail isn't kept: it is fetched again on each update, and if
    // the activity is no longer found, the button keeps its last cost.
    Listen(Service<ActivityService>().UpdateShipRoadActivityPointsNtfMsgRsp, [this, config, configReward] {
        const int activityId = static_cast<int>(config.activity_id());
        if (const ActivityInfo* road = Service<ActivityService>().GetActivityInfo(activityId))
            ShowRoadCost(road->Body().ship_road_detail(), config, configReward);
    });
}

void UIItemBuyTipsWindow::ShowRoadCost(const protocol::ActivityShipRoadDetail& detail,
                                       const protocol::ShipRoadActivityInfoConfig& config,
                                       const protocol::ShipRoadActivityInfoRewardRaw& configReward) {
    // A reward with position type 1 is paid in keys and others in points. This choice has to be
    // the same for the needed amount, the owned amount and the currency, or the button would
    // compare keys with points.
    const bool isKeyPosition = configReward.position_type() == 1;
    const auto needed =
        static_cast<int>(isKeyPosition ? configReward.unlock_key_num() : configReward.need_points_num());
    const auto owned = static_cast<int>(isKeyPosition ? detail.left_key_num() : detail.left_points());
    const item_raw* currency =
        item_raw::GetData(static_cast<int>(isKeyPosition ? config.need_key_id() : config.need_point_id()));
    common::UI_Button_CommonWithValue& button = *mPanel->m_Button_ShipRoad;
    if (currency) button.m_currencyIcon->SetUrl(currency->IconPath());
    button.m_Text_Amount->SetText(isKeyPosition ? std::to_string(needed) : LongAmount(needed));
    // Needing 500 points with 320 left marks the price as short and grays the button; having
    // exactly 500 is enough.
    button.m_cost_state->SetSelectedIndex(owned < needed);
    button.SetGrayed(owned < needed);
}

WINDOW(UIItemBuyTipsWindow, .layer = UILayerOrder::POP)
