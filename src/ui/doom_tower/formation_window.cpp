/*
 * Prepares the formation screen for one floor and starts its battle. Show hands the level to
 * SetData, which records it as the current level in DoomTowerData and fills the formation model
 * with the floor's terms. The start click sends that recorded level to the server, and the
 * listener set in OnShow begins the battle when the answer arrives. The same record tells the boss
 * guide which page to open.
 */
#include "ui/doom_tower/formation_window.h"

#include "config/doomtower_level_raw.h"
#include "config/l_levels_raw.h"
#include "framework/storage/storage_keys.h"
#include "items/item_kinds.h"
#include "services/doom_tower/doom_tower_service.h"
#include "services/service_manager.h"
#include "ui/doom_tower/doom_tower_window.h"
#include "ui/doom_tower/floor_energy.h"
#include "ui/doom_tower/floor_name.h"
#include "ui/doom_tower/rank_windows.h"
#include "ui/formation/boss_guide.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_Expedition_Formation_Main.h"
#include "ui/modes/battle_mode_window.h"
#include "ui/modes/end_of_mode.h"

namespace {

// Needs CurrDoomTowerLevel to be set, which SetData does.
std::string PageOfGuide() {
    const DoomTowerData& tower = Service<DoomTowerService>().DoomTowerData();
    const int rotation = tower.GetRotationOrder(), difficulty = static_cast<int>(tower.CurDoomTowerDifficulty);
    // The rotation goes in as a number but the difficulty as the name of its enum value.
    return fmt::format("DoomTower/index.html?rot={}&d={}&idx={}", rotation, EnumName(tower.CurDoomTowerDifficulty),
                       doomtower_level_raw::GetDoomTowerLevelIndex(rotation, difficulty, tower.CurrDoomTowerLevel->id));
}

}  // namespace

std::string KeyOfTowerTeam(const doomtower_level_raw& level) {
    const bool isPlain = EDoomTowerLevelType(level.level_type) == EDoomTowerLevelType::Normal;
    // Plain floors without a ship limitation share one saved team through id 0, as long as their
    // formation_num is equal. A boss, special or limited floor puts its own id in the key, so a
    // team made for it does not replace the shared one.
    const bool isShared = isPlain && !battle_level_ship_limitation_raw::GetData(level.ship_limit);
    return Format(GlobalDefine::EXPEDITION_FORMATION_KEY_FORMAT, isShared ? 0 : level.id, level.formation_num);
}

// Passes only the address, so the level must outlive the window's use of it.
void UIDoomTowerFormationWindow::Show(const doomtower_level_raw& level) {
    UIWindowManager::Instance().NavToShowWindow<UIDoomTowerFormationWindow>(&level);
}

std::string UIDoomTowerFormationWindow::BackPageUrl() const {
    return UIWindowManager::Instance().GetUrl<UIDoomTowerWindow>();
}

void UIDoomTowerFormationWindow::Init() {
    using Layout = lobby::UI_Formation_Main;
    UIFormationWindow::Init();
    Layout& formation = *mMain->m_Formation;
    formation.m_c2->SetSelectedPage(Layout::Page_c2::doom_tower);
    EmbedFormationView(&formation);
    formation.m_Button_BestTeam->onClick.Add(
        this, [] { UIWindowManager::Instance().ShowWindow<UIDoomTowerBestTeamWindow>(); });
    // Passes the function and not its result, because no floor has been set yet when Init runs.
    BindBossGuide(*formation.m_Button_BossGuide, PageOfGuide);
}

void UIDoomTowerFormationWindow::OnShow() {
    UIFormationWindow::OnShow();
    BeginBattlesOf(Service<DoomTowerService>().OnChallengeDoomTowerStartAckMsg,
                   &BattleInfoManager::StartDoomTowerBattle);
    // The condition is true while the tower is still running. Leaving goes to the choice of battle
    // modes and not to the map, which belongs to the ended tower.
    LeaveWhenOver(
        *this, [] { return !Service<DoomTowerService>().DoomTowerData().IsExpired(); }, "LOC_DOOM_TOWER_FINISHED",
        [] { UIWindowManager::Instance().NavBackToShowWindow<UIBattleModeWindow>(); });
}

void UIDoomTowerFormationWindow::SetData(std::any data) {
    // The cast needs exactly the pointer type that Show passes; any other type, even a pointer
    // without const, makes any_cast throw.
    const doomtower_level_raw& level = *std::any_cast<const doomtower_level_raw*>(data);
    DoomTowerData& tower = Service<DoomTowerService>().DoomTowerData();
    // Recorded for code that gets no level of its own, such as PageOfGuide and OnStartBattleClick.
    tower.CurrDoomTowerLevel = &level;
    const bool isDone = tower.CheckIsLevelDone(level.id);
    ShowFloorTerms(level, isDone);

    SetTerms(protocol::BattleModeDoomTower, level, KeyOfTowerTeam(level));
    BattleFormationViewModel& model = Model();
    model.LevelRawData = &level;
    // Null for a free battle.
    model.NeedRes = EnergyOfFloor(level);
    model.OnStartBattleClick = Guard(this, &UIDoomTowerFormationWindow::OnStartBattleClick);
    // Several battles in a row are offered only for a boss that has been beaten before.
    model.CanUseMultiBattle = isDone && EDoomTowerLevelType(level.level_type) == EDoomTowerLevelType::Boss;
    // Cleared first, so that a floor without a limitation does not inherit one from the floor
    // shown earlier.
    model.ShipLimitation.reset();
    if (const auto* limit = battle_level_ship_limitation_raw::GetData(level.ship_limit))
        model.SetShipLimitation(*limit);
    ShowLevel(NameOfFloor(level));
}

void UIDoomTowerFormationWindow::ShowFloorTerms(const doomtower_level_raw& level, bool isDone) {
    using Layout = lobby::UI_Formation_Main;
    Layout& formation = *mMain->m_Formation;
    const auto kind = static_cast<EDoomTowerLevelType>(level.level_type);
    const bool isSpecial = kind == EDoomTowerLevelType::Special, isBoss = kind == EDoomTowerLevelType::Boss;
    const std::string limit = level.ship_limit_desc.empty() ? "" : Loc<l_levels_raw>(level.ship_limit_desc);
    formation.m_IsBoss->SetSelectedIndex(isBoss);
    // With several rounds, the title says that the enemy shown is the last wave.
    formation.m_EnemyTitle->SetText(Loc(level.rounds_count > 1 ? "LOC_FORMATION_LAST_WAVE" : "LOC_FORMATION_ENEMY"));
    formation.m_Limit->SetText(limit);
    formation.m_Limit->SetVisible(!limit.empty());
    // Combines two choices in one index: 0 for a new floor, 1 for a beaten one, 2 for a new
    // special floor and 3 for a beaten special one.
    formation.m_c1->SetSelectedIndex((isSpecial ? 2 : 0) + isDone);
    if (isDone)
        formation.m_Expedition_rounds->SetText(
            Loc("LOC_ROUND_NUM", Service<DoomTowerService>().DoomTowerData().GetBestTurnCount()));
    // A special floor repeats its limitation text as the rules for clearance.
    if (isSpecial) formation.m_Rules_for_clearance->SetText(limit);
    // Special is tested first. The series page needs a beaten boss, the same condition that allows
    // multiple battles in SetData; a new boss gets the single page like a plain floor.
    formation.m_c3->SetSelectedPage(isSpecial          ? Layout::Page_c3::special
                                    : isBoss && isDone ? Layout::Page_c3::series
                                                       : Layout::Page_c3::single);
}

// Sends the request to start the battle. The listener in OnShow handles the answer.
void UIDoomTowerFormationWindow::OnStartBattleClick(const BattleFormationViewModel& model) {
    // The level comes from the recorded current one, while the team comes from the model as it is
    // at the click.
    auto& service = Service<DoomTowerService>();
    AskServer(
        service.SendDoomTowerBattleStart(*service.DoomTowerData().CurrDoomTowerLevel, model.GetTeamInfo(), false, 0),
        OnRefusal::Ignore);
}

WINDOW(UIDoomTowerFormationWindow, .fullScreen = true, .needsPreload = true)
