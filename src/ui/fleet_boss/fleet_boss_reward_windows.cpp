/*
 * Fills the list of boxes for one boss difficulty and the list of things that a box may contain.
 * SetBossDifficulty makes one entry for each configured box and marks those that the held awards
 * let the player claim. A click then goes one of two ways: a claimable box hides the list and
 * hands over to UIFleetBossWindow, which does the claiming, while another box opens the window of
 * its contents. That window gets the box's configuration row by pointer and draws the items of the
 * row's pool.
 */
#include "ui/fleet_boss/fleet_boss_reward_windows.h"

#include "config/fleet_boss_difficulty_data.h"
#include "config/fleet_boss_reward_raw.h"
#include "config/item_pool_raw.h"
#include "config/loc.h"
#include "config/localized_units.h"
#include "framework/assets/asset_paths.h"
#include "items/common_item_data.h"
#include "items/item_packages.h"
#include "protocol/item/item_types.pb.h"
#include "services/fleet/fleet_service.h"
#include "services/service_manager.h"
#include "ui/common/items/button_crew_item_s.h"
#include "ui/fleet_boss/fleet_boss_reward_item.h"
#include "ui/fleet_boss/fleet_boss_window.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_FleetBossReward_Panel_Transition.h"
#include "ui/lobby/UI_FleetBoss_Desc_Panel.h"
#include "ui/lobby/UI_FleetBoss_RewardInfo_Panel_Transition.h"

// --- A box

namespace lobby {

void UI_FleetBoss_RewardItem::SetData(const fleet_boss_reward_raw& row, const std::vector<HeldFleetBossAward>& awards) {
    m_BoxIcon->SetUrl(GlobalDefine::UI_FLEET_BOSS_REWARD_ICON_PATH + row.box_icon);
    m_BoxName->SetText(Loc(row.box_name));
    // A lower bound under 1000 is shown as "0" instead of a fraction of a thousand, so 999 gives
    // "0" and 1000 is the first value to go through ToKilo.
    const std::string least = row.damage_min >= 1000 ? HotfixUtils::ToKilo(row.damage_min) : "0";
    // A maximum below 1 means that the range has no upper end, and the text then names only the
    // lower bound.
    const bool isBounded = row.damage_max >= 1;
    m_c1->SetSelectedPage(isBounded ? Page_c1::bounded : Page_c1::open);
    m_DamageRange->SetText(
        isBounded ? Loc("LOC_FLEET_BOSS_DMG_REQUIREMENT1", least + " - " + HotfixUtils::ToKilo(row.damage_max))
                  : Loc("LOC_FLEET_BOSS_DMG_REQUIREMENT2", least));
    UpdateCanClaim(row, awards);
}

// Redoes just the parts that depend on the held awards, so it can run again without setting the
// icon, name and range. The page of m_c2 set here is also what CanClaim reads later.
void UI_FleetBoss_RewardItem::UpdateCanClaim(const fleet_boss_reward_raw& row,
                                             const std::vector<HeldFleetBossAward>& awards) {
    const bool canClaim = fleet_boss_reward_raw::CanClaim(row, awards);
    m_c2->SetSelectedPage(canClaim ? Page_c2::claimable : Page_c2::plain);
    // The count matters only for a claimable box with more than one award. With three awards the
    // text is "x3", and it is set even when the page stays at "one".
    m_c3->SetSelectedPage(canClaim && awards.size() > 1 ? Page_c3::several : Page_c3::one);
    m_BoxCount->SetText(fmt::format("x{}", awards.size()));
}

}  // namespace lobby

// --- All boxes of a difficulty

void UIFleetBossRewardListWindow::Init() {
    UIWindow::Init();
    HideOnClick({mMain->m_Bg, mMain->m_FleetBossReward_Panel->m_Bg->m_Button_Close});
}

void UIFleetBossRewardListWindow::SetBossDifficulty(const FleetBossDifficultyData& boss) {
    ui::List& list = *mMain->m_FleetBossReward_Panel->m_list;
    // Emptied before the lookup, so a difficulty without boxes leaves an empty list and not the
    // boxes of the previous one.
    list.RemoveChildrenToPool();
    const auto* boxes = fleet_boss_reward_raw::GetFleetBossRewardList(boss.Difficulty());
    if (!boxes) return;
    for (const fleet_boss_reward_raw* row : *boxes) {
        auto& item = dynamic_cast<lobby::UI_FleetBoss_RewardItem&>(*list.AddItemFromPool());
        item.SetData(*row, boss.LastBossRewards);
        // The handler keeps the row's pointer, so the configuration must outlive the list. It
        // keeps the item too, because whether the box can be claimed is read at the time of the
        // click.
        item.m_Button_DropInfo->onClick.Add(this, [this, &item, row] { OnBoxClick(item, *row); });
    }
}

void UIFleetBossRewardListWindow::OnBoxClick(const lobby::UI_FleetBoss_RewardItem& item,
                                             const fleet_boss_reward_raw& row) {
    // The argument has the type const fleet_boss_reward_raw*, which is exactly what SetData of the
    // info window unpacks.
    if (!item.CanClaim()) return UIWindowManager::Instance().ShowWindow<UIFleetBossRewardInfoWindow>(&row);
    const auto* boss = Service<FleetService>().FleetBossDataManager().GetFleetBossDifficultyData(row.difficulty);
    auto* bosses = UIWindowManager::Instance().GetWindow<UIFleetBossWindow>();
    // The boss is looked up again because the awards may have changed since the list was filled.
    // Claiming also needs the boss's window, as ClaimRewards runs there; without it the click does
    // nothing.
    if (!bosses || !boss || !boss->CanClaimReward()) return;
    Hide();
    bosses->ClaimRewards(row.difficulty);
}

// --- Possible contents of a box

void UIFleetBossRewardInfoWindow::Init() {
    UIWindow::Init();
    HideOnClick({mMain->m_Bg, mMain->m_RewardList->m_Bg->m_Button_Close});
}

void UIFleetBossRewardInfoWindow::SetData(std::any data) {
    // std::any_cast needs the exact pointer type and throws for another one, even for a pointer to
    // a non-const row.
    const fleet_boss_reward_raw& row = *std::any_cast<const fleet_boss_reward_raw*>(data);
    const int least = row.item_num_min, most = row.item_num_max;
    // Equal limits are shown as one number: 3 and 3 give "3", while 2 and 5 give "2 - 5".
    mMain->m_RewardList->m_BoxTips->SetText(
        Loc("LOC_FLEET_BOSS_DROP_TIPS", least == most ? std::to_string(least) : fmt::format("{} - {}", least, most)));
    mMain->m_RewardList->m_title->SetText(Loc(row.box_reward_name));
    ShowItems(row.item_pool_id);
}

void UIFleetBossRewardInfoWindow::ShowItems(int itemPoolId) {
    ui::List& list = *mMain->m_RewardList->m_list;
    list.RemoveChildrenToPool();
    CommonItemList items;
    for (const item_pool_raw* row : item_pool_raw::GetItemPoolItems(itemPoolId)) CollectCommonItemsFromPool(row, items);
    for (const auto& item : items) {
        // Each item names its own kind of view, so one list can mix several. A view that does not
        // implement ICommonItemView makes the cast below throw.
        ui::Object& view = *list.AddItemFromPool(item->CommonItemViewUrl());
        dynamic_cast<ICommonItemView&>(view).SetCommonItemData(item);
        // The pointer cast gives null for other kinds of view, so only crew items that are still
        // to be generated get the "drop" page.
        if (auto* crew = dynamic_cast<common::UI_Button_CrewItem_S*>(&view);
            crew && item->ItemType() == protocol::ITEM_TYPE_CrewGeneration)
            crew->m_c4->SetSelectedPage(common::UI_Button_CrewItem_S::Page_c4::drop);
    }
}

// --- Description of the boss

void UIFleetBossDescriptionWindow::Init() {
    UIWindow::Init();
    HideOnClick({mMain->m_Bg, mMain->m_Window_Bg->m_Button_Close});
}

WINDOW(UIFleetBossRewardListWindow, .layer = UILayerOrder::POP, .blurred = true)
WINDOW(UIFleetBossRewardInfoWindow, .layer = UILayerOrder::POP, .blurred = true)
WINDOW(UIFleetBossDescriptionWindow, .layer = UILayerOrder::POP, .blurred = true)
