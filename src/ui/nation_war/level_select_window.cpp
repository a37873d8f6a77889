/*
 * Shows the levels of one nation at war, with the state, boss, drops and battle button of each,
 * and the drops of the nation as a whole. SetData drives the window: it renews the energy, finds
 * the nation, and fills the top bar, the rows and the drops from it. Small functions each set one
 * part of a row, and FillLevel calls them in turn. The rows are a snapshot, so a click on a battle
 * button looks up the nation and the level again before the formation window opens.
 */
#include "ui/nation_war/level_select_window.h"

#include "config/battle_npc_raw.h"
#include "config/crew_enchant_info_raw.h"
#include "config/l_levels_raw.h"
#include "config/loc.h"
#include "config/localized_units.h"
#include "config/nation_war_info_raw.h"
#include "config/nation_war_level_raw.h"
#include "items/ship_item_data.h"
#include "services/nation_war/nation_war_service.h"
#include "services/service_manager.h"
#include "ui/common/items/fill_items.h"
#include "ui/common/items/item_button_wrappers.h"
#include "ui/common/sea_picture.h"
#include "ui/common/toast.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_NationWar_Level_item_Transition.h"
#include "ui/lobby/UI_NationWar_SelectLevel_Main.h"
#include "ui/modes/first_win_rewards.h"
#include "ui/nation_war/formation_window.h"
#include "ui/nation_war/nation_at_war.h"
#include "ui/nation_war/nation_war_window.h"
#include "ui/nation_war/special_drop_item.h"

namespace {

using LevelRow = lobby::UI_NationWar_Level_item;

// --- A level

void ShowState(LevelRow& row, const NationWarLevelData& level) {
    using State = LevelRow::Page_c1;
    // A level counts as won only if it is unlocked as well, so a passed level that is locked again
    // shows no stars and no best time.
    const bool isWon = level.IsUnlocked() && level.IsPassed();
    row.m_c1->SetSelectedPage(!level.IsUnlocked() ? State::locked : isWon ? State::passed : State::open);
    // Caps the stars at 3, the highest index chosen here, so a value of 5 would still select 3. A
    // level that is not won selects 0.
    row.m_Star->m_c1->SetSelectedIndex(isWon ? std::min(static_cast<int>(level.Star()), 3) : 0);
    if (isWon)
        row.m_BestTime->SetText(
            HotfixUtils::TimeToLocString(level.StatisticsInfo->best_time_sec(), TimeToStringType::HHMMSS_NO_UNIT));
}

void ShowBoss(LevelRow& row, const nation_war_level_raw& level) {
    constexpr int kBoss = 2;
    // Set before the early returns, so that a row reused from the pool does not keep the boss page
    // of another level.
    row.m_c2->SetSelectedIndex(level.isboss);
    const auto* enemies = battle_npc_raw::GetNPCListByLevelId(level.id, protocol::BattleModeNationWar);
    if (!level.isboss || !enemies) return;
    // Takes the first enemy of type 2. If the list has none, the boss's icons and level are left
    // untouched.
    const auto boss = std::ranges::find(*enemies, kBoss, &battle_npc_raw::enemy_type);
    if (boss == enemies->end()) return;
    const auto ship = std::make_shared<ShipItemData>(**boss, item_raw::GetShipItem((*boss)->ship));
    row.m_ActionIcon->SetUrl(ship->IconPath());
    row.m_ShipColorIcon->SetUrl(ship->ShipInfoRaw()->ShipColorIconPath());
    row.m_BossLv->SetText(Loc("LOC_LVL", (*boss)->ship_lv));
}

void ShowSpecialDrop(LevelRow& row, const NationWarLevelData& level) {
    // A special_drop of 0 or less means that the level has none.
    const auto item =
        level.LevelRaw->special_drop > 0
            ? CommonItemData::CreateCommonItemData(level.LevelRaw->special_drop, level.LevelRaw->special_drop_count)
            : nullptr;
    // The drop is advertised only until the level is passed, though the item is filled in either
    // way.
    row.m_c3->SetSelectedIndex(item && !level.IsPassed());
    if (item) row.m_SpecialDrop->SetItemData(item);
}

void ShowFirstWin(LevelRow& row, const NationWarLevelData& level) {
    // The reward counts as taken only if the recorded version has reached the one in the table.
    // With 1 recorded and 2 in the table, a passed level offers its reward again. IsPassed is
    // tested first, so the statistics are not read for other levels, and std::cmp_greater_equal
    // compares correctly even if one side is signed and the other unsigned.
    const bool isTaken = level.IsPassed() && std::cmp_greater_equal(level.StatisticsInfo->first_win_reward_ver(),
                                                                    level.LevelRaw->first_win_reward_ver);
    row.m_c4->SetSelectedIndex(
        ShowFirstWinRewards(*row.m_FirstWinList, {level.LevelRaw->first_win_reward, isTaken, level.IsUnlocked()}));
}

void ShowItems(ui::List& list, const std::vector<int32_t>& ids, ItemStyleType style) {
    CommonItemList items;
    // Ids that yield no item are left out instead of leaving a gap. Each item gets a count of 1,
    // because the list tells what can drop and not how much.
    for (const int id : ids)
        if (auto item = CommonItemData::CreateCommonItemData(id, 1)) items.push_back(std::move(item));
    FillItems(list, items, style);
}

void OnBattleButtonClick(const nation_war_level_raw& row) {
    auto& war = Service<NationWarService>();
    war.TryResetNationWarKeys();  // restores the energy if a new day has begun since the list was shown
    const NationWarData* nation = war.GetNationWarData(row.nation_war);
    const NationWarLevelData* level = war.GetNationWarLevelData(row.id);
    // The row may have been drawn some time ago, so the lock is checked against the current data.
    if (!level || !level->IsUnlocked()) return;
    // Too little energy is explained in a toast, and the player stays on the list.
    if (nation->IsCostItemEnough(level)) UINationWarFormationWindow::Show(row);
    else Toast().Set(nation->GetLackingEnergyStr(level)).Show();
}

void FillLevel(LevelRow& row, const NationWarLevelData& level, int leftEnergy) {
    row.m_LevelName->SetText(Loc<l_levels_raw>(level.LevelRaw->name));
    row.m_Sea->SetUrl(SeaPicture(level.LevelRaw->battle_scene, level.LevelRaw->day_time));
    ShowState(row, level);
    ShowBoss(row, *level.LevelRaw);
    ShowSpecialDrop(row, level);
    ShowFirstWin(row, level);
    ShowItems(*row.m_DropList, level.LevelRaw->drop_item, ItemStyleType::NoNum);
    // Having exactly the cost is enough: 2 energy left covers a cost of 2. The amount dates from
    // when the list was filled, so OnBattleButtonClick tests it again.
    row.m_Btn_Battle->SetNationWarEnergyAmount(level.LevelRaw->energy_cost, leftEnergy >= level.LevelRaw->energy_cost);
    // Captures the table row rather than the level's data, so that the click finds the current
    // data by id.
    row.m_Btn_Battle->AddClickListener(
        Unguarded([raw = level.LevelRaw](ui::EventContext&) { OnBattleButtonClick(*raw); }));
}

}  // namespace

void UINationWarLevelSelectWindow::Show(int nationId) {
    if (Service<NationWarService>().GetNationWarData(nationId))
        UIWindowManager::Instance().NavToShowWindow<UINationWarLevelSelectWindow>(nationId);
}

std::string UINationWarLevelSelectWindow::BackPageUrl() const {
    return UIWindowManager::Instance().GetUrl<UINationWarWindow>();
}

void UINationWarLevelSelectWindow::Init() {
    UINavigationWindow::Init();
    // Only the way back is set here. The title depends on the nation, so SetData adds it.
    mLobbyCommonTopBar.SetLocId(Guard(this, &UINationWarLevelSelectWindow::Back));
    // The controller wraps a list of the layout, so it is created here and not with the window.
    // ShowLevels dereferences it and therefore needs Init to have run.
    mListTransitionController.emplace(*mMain->m_Level_List);
}

void UINationWarLevelSelectWindow::SetData(std::any nationId) {
    auto& war = Service<NationWarService>();
    // The energy in the top bar and on the buttons is read from the nation below, so the daily
    // reset has to come first.
    war.TryResetNationWarKeys();
    const NationWarData& nation = Need(war.GetNationWarData(std::any_cast<int>(nationId)), "nation at war");
    WatchEndOfWar(*this, nation.NationId(), Guard(this, &UINationWarLevelSelectWindow::Back));
    ShowEnergyInTopBar(nation);
    ShowLevels(nation);
    mLobbyCommonTopBar.SetTitle(Loc<l_levels_raw>(nation.NationWarInfo->name));
    ShowDrops(nation);
}

void UINationWarLevelSelectWindow::ShowLevels(const NationWarData& nation) {
    mListTransitionController->RemoveChildrenToPool();
    for (const NationWarLevelData& level : nation.LevelList) {
        auto& entry =
            dynamic_cast<lobby::UI_NationWar_Level_item_Transition&>(*mListTransitionController->AddItemFromPool());
        entry.SetName(std::to_string(level.LevelRaw->id));
        // Energy belongs to the nation, not to a level, so every row is compared with the same
        // amount.
        FillLevel(*entry.m_Level_item, level, nation.LeftEnergy());
    }
}

void UINationWarLevelSelectWindow::ShowDrops(const NationWarData& nation) {
    ui::List& studies = *mMain->m_DropInfo->m_NationWarDropList->m_Drop_List;
    const auto& descriptions = crew_enchant_info_raw::EnchantTypeDesc();
    studies.RemoveChildrenToPool();
    // Types without a description are skipped, so they take no place in the list.
    for (const int type : nation.NationWarInfo->drop_crew_enchant_type)
        if (const auto found = descriptions.find(type); found != descriptions.end())
            dynamic_cast<lobby::UI_NationWar_DropItem_Special_Item&>(*studies.AddItemFromPool())
                .SetItemData(found->second);
    // The whole section is hidden, not just its list, when the nation has no common drops.
    mMain->m_DropInfo->m_CommonDropList->SetVisible(!nation.NationWarInfo->common_drop.empty());
    ShowItems(*mMain->m_DropInfo->m_CommonDropList->m_Drop_List, nation.NationWarInfo->common_drop,
              ItemStyleType::CommonDrop);
}

WINDOW(UINationWarLevelSelectWindow, .fullScreen = true)
