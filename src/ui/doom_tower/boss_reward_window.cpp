/*
 * Lists the boss floors of the current rotation and difficulty, with the loot and best time of
 * those already beaten. RefreshPanel gathers and sorts the floors, works out how many bosses are
 * beaten and gives each row to ShowBoss, which calls ShowLoot for a beaten one. Init only connects
 * the clicks that close the window, so the code that opens it must call RefreshPanel to fill it.
 */
#include "ui/doom_tower/boss_reward_window.h"

#include "config/battle_npc_raw.h"
#include "config/doomtower_level_raw.h"
#include "config/l_levels_raw.h"
#include "config/l_ships_raw.h"
#include "config/loc.h"
#include "config/localized_units.h"
#include "config/ship_info_raw.h"
#include "items/common_item_data.h"
#include "services/doom_tower/doom_tower_service.h"
#include "services/service_manager.h"
#include "ui/common/items/button_item_s.h"
#include "ui/doom_tower/floor_name.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_ExpeditionBossReward_Item.h"
#include "ui/lobby/UI_ExpeditionBossReward_Main_Transition.h"

namespace {

// The index of the highest cleared floor is divided by this to count beaten bosses, which fits
// only a tower with one boss in every ten floors.
constexpr int kFloorsForEachBoss = 10;

using BossRow = lobby::UI_ExpeditionBossReward_Item;

// The reward ids and the two lists of counts are parallel, so k must index all three even after an
// id without an item is skipped. A list of counts shorter than the ids makes at() throw.
void ShowLoot(ui::List& list, const doomtower_level_raw& level) {
    list.RemoveChildrenToPool();
    for (size_t k = 0; k < level.boss_reward.size(); ++k) {
        const auto item = CommonItemData::CreateCommonItemData(level.boss_reward[k], 1);
        if (!item) continue;
        ui::Object& button = *list.AddItemFromPool(item->CommonItemViewUrl());
        dynamic_cast<ICommonItemView&>(button).SetCommonItemData(item);
        // Only this kind of button gets a range: a minimum of 2 and a maximum of 5 show "2-5".
        // Other views keep what SetCommonItemData gave them.
        if (auto* plain = dynamic_cast<common::UI_Button_Item_S*>(&button))
            plain->m_text_num->SetText(
                fmt::format("{}-{}", level.boss_reward_count_min.at(k), level.boss_reward_count_max.at(k)));
    }
}

void ShowBoss(BossRow& row, const doomtower_level_raw& level, bool isBeaten) {
    const ship_info_raw& ship = BossShipOf(level);
    row.m_c1->SetSelectedPage(isBeaten ? BossRow::Page_c1::beaten : BossRow::Page_c1::waiting);
    row.m_Level->SetText(NameOfFloor(level));
    row.m_BossIcon->SetUrl(ship.IconPath());
    // A boss still to be beaten gets no name, level, best time or loot.
    if (!isBeaten) return;
    const float best = Service<DoomTowerService>().DoomTowerData().GetBestTimeSecWithLevelId(level.id);
    row.m_BossName->SetText(Loc<l_ships_raw>(ship.ship_name));
    // BossShipOf has already looked up this same row through Need, so the result is used here
    // without another check.
    row.m_LvNumber->SetText(std::to_string(battle_npc_raw::GetData(level.show_boss_ship)->ship_lv));
    // The cast drops the fraction, so 83.9 seconds are shown as 83.
    row.m_BestTime->SetText(Loc("LOC_BEST_PASS_TIME") + " " + HotfixUtils::TimeToLocString(static_cast<int>(best)));
    ShowLoot(*row.m_n27, level);
}

}  // namespace

void UIDoomTowerBossRewardWindow::Init() {
    UIWindow::Init();
    HideOnClick({mMain->m_Bg, mMain->m_FleetBossReward_Panel->m_Panel->m_Button_Close});
}

void UIDoomTowerBossRewardWindow::RefreshPanel() {
    const DoomTowerData& tower = Service<DoomTowerService>().DoomTowerData();
    Watch([&tower] { return tower.IsExpired(); }, &UIWindow::Hide);  // the next tower has other bosses
    const int rotation = tower.GetRotationOrder(), difficulty = static_cast<int>(tower.CurDoomTowerDifficulty);
    mBossLevelList.clear();
    for (const doomtower_level_raw* level : doomtower_level_raw::GetDataList())
        if (EDoomTowerLevelType(level->level_type) == EDoomTowerLevelType::Boss && level->difficulty == difficulty &&
            level->rotation == rotation)
            mBossLevelList.push_back(level);
    // The comparison of i with beaten below relies on this order, because it takes the first
    // entries as the beaten ones.
    std::ranges::sort(mBossLevelList, {}, &doomtower_level_raw::id);

    // Integer division ignores a part of ten floors: an index of 37 gives 3, so rows 0, 1 and 2
    // are shown as beaten.
    const int beaten =
        doomtower_level_raw::GetDoomTowerLevelIndex(rotation, difficulty, tower.GetMaxClearIdByDifficulty(difficulty)) /
        kFloorsForEachBoss;
    ui::List& list = *mMain->m_FleetBossReward_Panel->m_list;
    // Old rows go back first, or a second refresh would append to them.
    list.RemoveChildrenToPool();
    for (int i = 0; i < std::ssize(mBossLevelList); ++i)
        ShowBoss(dynamic_cast<BossRow&>(*list.AddItemFromPool()), *mBossLevelList[i], i < beaten);
}

WINDOW(UIDoomTowerBossRewardWindow, .layer = UILayerOrder::POP, .blurred = true)
