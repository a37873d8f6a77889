/*
 * Builds the level of each mode from its config row and answers questions about stars, energy, the
 * next level and the player's best results. The constructors pass their source to MakeLevel(),
 * which sets Level and ModeType, so the other methods can rely on both. Progress is read from the
 * services at each call, so an answer may change once a victory has been recorded there. Where
 * there is no next level or no saved result, the costs and best values fall back to 0.
 */
#include "battle/records/pve_battle_infos.h"

#include "battle/data/local_level_configs.h"
#include "config/battle_npc_raw.h"
#include "config/campaign_level_raw.h"
#include "config/doomtower_level_raw.h"
#include "config/nation_war_level_raw.h"
#include "config/novice_expedition_raw.h"
#include "config/special_action_level_raw.h"
#include "services/battle/super_raid_service.h"
#include "services/campaign/campaign_service.h"
#include "services/doom_tower/doom_tower_service.h"
#include "services/expedition/expedition_service.h"
#include "services/nation_war/nation_war_service.h"
#include "services/service_manager.h"
#include "services/special_action/special_action_service.h"

namespace {

const CampaignData& CampaignProgress() { return Service<CampaignService>().CampaignData(); }

// Accepts null for a missing level, so that callers can pass the result of NextLevelData()
// unchecked.
template <class Row>
int EnergyOfRow(const Row* level) {
    return level ? level->energy_cost : 0;
}

// Returns the first row in table order with the same series and a higher level, not the closest
// one. From level 1, rows ordered 1, 2, 3 give level 2, but 1, 3, 2 would give level 3, so the
// table must be sorted by level within a series.
template <class Row, class Series>
const Row* LaterLevel(const Row& level, Series series) {
    for (const Row* row : Row::GetDataList())
        if (row->*series == level.*series && row->level > level.level) return row;
    return nullptr;
}

}  // namespace

// --- Campaign

CampaignPveBattleInfo::CampaignPveBattleInfo(const campaign_level_raw& level) : CampaignLevelData(&level) {
    MakeLevel(level);
}

const campaign_level_raw* CampaignPveBattleInfo::NextLevelData() const { return CampaignLevelData->GetNextLevelRaw(); }
int CampaignPveBattleInfo::GetNextLevelEnergyCost() const { return EnergyOfRow(NextLevelData()); }
int CampaignPveBattleInfo::CalculateStars() const { return StarsOf(*CampaignLevelData); }

// The order of the checks matters. A victory on hard 1 to 3 opens the next level at once; a
// victory on a boss level of hard 4 does not lead on, even if a next row exists. A victory on
// another level of hard 4, or a defeat, leaves the decision to the saved progress.
bool CampaignPveBattleInfo::IsCanPlayNextLevel() const {
    constexpr int kHardest = 4;
    if (!HasNextLevel()) return false;
    if (BattleResult->IsPlayerVictory && CampaignLevelData->hard != kHardest) return true;
    if (BattleResult->IsPlayerVictory && Level->is_boss_level) return false;
    // NextLevelData() can be dereferenced because HasNextLevel() was checked first.
    return CampaignProgress().IsCampaignLevelUnlock(*NextLevelData());
}

float CampaignPveBattleInfo::GetBestTimeSec() const {
    // Null if there is no saved entry for the level; the best time is then 0.
    const CampaignLevel* played = CampaignProgress().GetCampaignLevel(CampaignLevelData->id);
    return played ? static_cast<float>(played->StatisticsInfo.best_time_sec()) : 0;
}

// --- Doom tower

DoomTowerPveBattleInfo::DoomTowerPveBattleInfo(const doomtower_level_raw& level) : DoomTowerLevelData(&level) {
    // Whether the level is done is looked up before the battle, so the level is initialised with
    // the state from before a first victory.
    MakeLevel(level, IsDone(level.id));
}

const doomtower_level_raw* DoomTowerPveBattleInfo::NextLevelData() const {
    return DoomTowerLevelData->GetNextLevelRaw();
}

float DoomTowerPveBattleInfo::GetBestTimeSecWithLevelId(int levelId) {
    return Service<DoomTowerService>().DoomTowerData().GetBestTimeSecWithLevelId(levelId);
}

int DoomTowerPveBattleInfo::GetBestTurnCount() const {
    return static_cast<int>(Service<DoomTowerService>().DoomTowerData().GetBestTurnCount());
}

int DoomTowerPveBattleInfo::EnergyCostOf(const doomtower_level_raw* level) {
    if (!level) return 0;
    // A level with a best time of 42.5 costs repeat_energy_cost; one with a best time of 0 costs
    // first_energy_cost.
    return IsDone(level->id) ? level->repeat_energy_cost : level->first_energy_cost;
}

bool DoomTowerPveBattleInfo::IsCanPlayNextLevel() const {
    const doomtower_level_raw* next = NextLevelData();
    // A victory is enough by itself, so the answer doesn't depend on the service having recorded
    // it yet. After a defeat the next level must already be unlocked. Testing next first keeps
    // null from being dereferenced.
    return next &&
           (BattleResult->IsPlayerVictory || Service<DoomTowerService>().DoomTowerData().IsDoomTowerLevelUnlock(*next));
}

// --- Nation war

NationWarPveBattleInfo::NationWarPveBattleInfo(const nation_war_level_raw& level) : NationWarLevelData(&level) {
    MakeLevel(level);
}

const nation_war_level_raw* NationWarPveBattleInfo::GetNextLevel() const {
    // The member pointer names the column that forms the series, so the search stays within the
    // same nation_war value.
    return LaterLevel(*NationWarLevelData, &nation_war_level_raw::nation_war);
}

int NationWarPveBattleInfo::GetNextLevelEnergyCost() const { return EnergyOfRow(NextLevelData()); }
int NationWarPveBattleInfo::CalculateStars() const { return StarsOf(*NationWarLevelData); }

bool NationWarPveBattleInfo::IsCanPlayNextLevel() const {
    const nation_war_level_raw* next = NextLevelData();
    return next && (BattleResult->IsPlayerVictory || Service<NationWarService>().IsLevelUnlock(*next));
}

float NationWarPveBattleInfo::GetBestTimeSec() const {
    const auto* best = Service<NationWarService>().GetLevelStatisticsInfo(*NationWarLevelData);
    return best ? static_cast<float>(best->best_time_sec()) : 0;
}

// --- Special action

SpecialActionPveBattleInfo::SpecialActionPveBattleInfo(const special_action_level_raw& level)
    : SpecialActionLevelData(&level) {
    MakeLevel(level);
    const auto& actions = Service<SpecialActionService>();
    // KilledEnemyRate() returns 0 for a special action when this flag is set, so it has to be
    // known before the result is shown.
    IsLimitTimeAction = actions.SubType() != SpecialActionSubType::Normal;
    // Read once for this battle; a later change in the service doesn't update the rate here.
    SuperRaidRate = Service<SuperRaidService>().GetActualRate(actions.GetStatisticsInfo(level));
}

const special_action_level_raw* SpecialActionPveBattleInfo::GetNextLevel() const {
    // Here the campaign column forms the series, so the last level of one campaign doesn't lead to
    // the next campaign.
    return LaterLevel(*SpecialActionLevelData, &special_action_level_raw::campaign);
}

int SpecialActionPveBattleInfo::GetNextLevelEnergyCost() const { return EnergyOfRow(NextLevelData()); }

int SpecialActionPveBattleInfo::GetNextLevelExtraCost() const {
    const special_action_level_raw* next = NextLevelData();
    return next ? next->special_cost_amount : 0;
}

bool SpecialActionPveBattleInfo::IsCanPlayNextLevel() const {
    const special_action_level_raw* next = NextLevelData();
    return next && (BattleResult->IsPlayerVictory || Service<SpecialActionService>().IsLevelUnlock(*next));
}

float SpecialActionPveBattleInfo::GetBestTimeSec() const {
    const auto* best = Service<SpecialActionService>().GetStatisticsInfo(*SpecialActionLevelData);
    return best ? static_cast<float>(best->best_time_sec()) : 0;
}

int SpecialActionPveBattleInfo::GetBestTurnCount() const {
    const auto* best = Service<SpecialActionService>().GetStatisticsInfo(*SpecialActionLevelData);
    return best ? static_cast<int>(best->best_round()) : 0;
}

// --- Expedition

const novice_expedition_raw* ExpeditionPveBattleInfo::NextLevelData() {
    const ExpeditionData& expedition = Service<ExpeditionService>().ExpeditionData();
    // The completion flag takes precedence over whatever NextExpeditionLevel holds, so callers
    // only need to test for null.
    return expedition.IsAllMissionsComplete ? nullptr : expedition.NextExpeditionLevel;
}

// Takes the level from the service's progress, not from ExpeditionRawData, so the cost follows the
// current level there. Without a current level it is 0.
int ExpeditionPveBattleInfo::GetEnergyCost() const {
    return EnergyOfRow(Service<ExpeditionService>().ExpeditionData().CurrentExpeditionLevel);
}

int ExpeditionPveBattleInfo::GetNextLevelEnergyCost() const { return EnergyOfRow(NextLevelData()); }

float ExpeditionPveBattleInfo::GetBestTimeSec() const {
    const ExpeditionData& expedition = Service<ExpeditionService>().ExpeditionData();
    const auto* current = expedition.CurrentExpeditionLevel;
    // Both steps can give null: there may be no current level, or no saved entry for it. Either
    // way the time is 0.
    const ExpeditionLevel* played = current ? expedition.GetExpeditionLevel(current->id) : nullptr;
    return played ? static_cast<float>(played->StatisticsInfo.best_time_sec()) : 0;
}

int ExpeditionPveBattleInfo::GetBestTurnCount() const {
    return Service<ExpeditionService>().ExpeditionData().GetBestTurnCount();
}

// --- Fleet boss

FleetBossBattleInfo::FleetBossBattleInfo(const FleetBossDifficultyData& difficulty, int64_t bossBeginHp) {
    // Replaces the result made by the base constructor. The new type derives from PveBattleResult,
    // which keeps the cast in PveBattleResult() valid.
    BattleResult = std::make_unique<FleetBossPveBattleResult>();
    // MakeLevel() returns the concrete level type, so the boss's starting HP can be set directly.
    // FleetBossLevelData() depends on the level having this type.
    MakeLevel<FleetBossBattleLevelRaw>(difficulty).BossBeginHp = bossBeginHp;
}

// Adds the damage to both totals: 300 and 50 become 320 and 70 after a hit of 20. Neither is reset
// here; the fields are public, so the one for the turn can be cleared from outside.
void FleetBossBattleInfo::UpdateTotalDamage(float damage) {
    TotalDamageInBattle += damage;
    TotalDamageThisTurn += damage;
}

std::set<int> FleetBossBattleInfo::GetParticipateShipCfgIds() const {
    std::set<int> kinds = KindsOf(PlayerShips);
    // The boss comes from the level itself, not from a search by level id as in
    // KindsOfTeamAndLevel(). A boss of the same kind as a player's ship adds nothing to the set.
    if (const battle_npc_raw* boss = FleetBossLevelData().BossNpc) kinds.insert(boss->ship);
    return kinds;
}

// --- Tutorial

TutorialBattleInfo::TutorialBattleInfo(const std::shared_ptr<const TutorialModeConfigAsset>& config) {
    // Must come before the loop, because PlayerShipConfigs() reads the configs through Level.
    MakeLevel<TutorialBattleLevelRaw>(config);
    for (const LocalPlayerShipConfig& ship : PlayerShipConfigs()) {
        // An id of 0 or less marks an empty slot. It is stored as null instead of being left out,
        // so positions match the configs: ids 12, 0, 30 give a ship, null and a ship, provided
        // both rows exist.
        ship_info_raw* row = ship.ShipInfoId > 0 ? ship_info_raw::GetData(ship.ShipInfoId) : nullptr;
        const ShipDevelopment development{.level = ship.ShipLevel, .rank = ship.ShipRank};
        PlayerShips.push_back(row ? std::make_shared<ShipItemData>(0, development, row, nullptr, true, false)
                                  : nullptr);
    }
}

const std::vector<LocalPlayerShipConfig>& TutorialBattleInfo::PlayerShipConfigs() const {
    // The cast relies on the constructor having made a TutorialBattleLevelRaw; replacing Level
    // with another type would break it.
    return static_cast<const TutorialBattleLevelRaw&>(*Level).TutorialConfig->LevelConfig.PlayerShipConfigs;
}
