/*
 * Turns a level's table rows or asset into waves keyed by round number, and tells the round
 * controller which round is the last. InitLevelData stores the level first and then calls the
 * virtual LoadLevelData, through which each kind of PvE battle fills the shared wave map in its
 * own way. After that the map is only read: a wave's entry yields its ships, its summoned ships,
 * its cut-scene and its music.
 */
#include "battle/rules/battle_level_controller.h"

#include "base/trimmed.h"
#include "battle/battle.h"
#include "battle/records/battle_info.h"
#include "config/battle_npc_raw.h"
#include "config/enemy_formation_raw.h"

FleetData PveSingleRoundInfo::GetNpcShipDataList() const {
    // Ships that skills summon are left out here and come from GetSummonShipData, unless the wave
    // stands in list order, which takes every row.
    const auto rows = Where(NpcDataList, [&](auto* npc) { return standsInListOrder || !npc->IsSummonShip(); });
    TeamShips items;
    for (battle_npc_raw* npc : rows) items.push_back(std::make_shared<ShipItemData>(*npc, nullptr));
    FleetData list = ShipGroup::MakeShipData(items, false, -1);
    for (int i = 0; i < std::ssize(rows); ++i)
        list[i]->SetPveEnemyShipInfo({rows[i], standsInListOrder ? std::optional(i) : std::nullopt});
    return list;
}

std::unique_ptr<BattleShipData> PveSingleRoundInfo::GetSummonShipData(int summonGroupId) const {
    battle_npc_raw* npc =
        FirstOf(NpcDataList, [=](auto* each) { return each->IsSummonShip() && each->summmon_group == summonGroupId; });
    if (!npc) return nullptr;
    auto data = std::make_unique<BattleShipData>(std::make_shared<ShipItemData>(*npc, nullptr), BattleShipData::Auras(),
                                                 false, -1);
    if (!standsInListOrder) data->SetPveEnemyShipInfo({npc});
    return data;
}

void PveSingleRoundInfo::TryGetNpcCutSceneAndSpecialBgm(std::string& cutSceneName, std::string& specialBgmName) const {
    cutSceneName = specialBgmName = "";
    // Later ships override earlier ones, but blanks do not: the cut-scenes "a", "" and "b" give
    // "b".
    for (const battle_npc_raw* npc : NpcDataList) {
        if (!IsBlank(npc->cutscene)) cutSceneName = npc->cutscene;
        if (!IsBlank(npc->special_bgm)) specialBgmName = npc->special_bgm;
    }
}

void BattleLevelController::SetLevel(BattleLevelRaw& level, int lastRoundIndex) {
    mLevelRaw = &level;
    mRoundController.LastRoundIndex = lastRoundIndex;
    mRoundController.IsBossLevel = level.is_boss_level;
}

Task<> BattleLevelController::LoadLevelScene() {
    const BattleLevelRaw& level = *mLevelRaw;
    co_await WaitFor([&](auto done) { Stage().LoadLevelScene(level, done); });
    // The positions are requested only once the scene has loaded, and the weather is set before
    // waiting for them.
    Batch points;
    Stage().LoadRoundPoint(level.round_points, points.Join());
    Battle().WeatherController().SetCurrentDayTimeType(level.day_time);
    Battle().WeatherController().LoadDefaultWeather(level.weather);
    co_await points.Ended();
    Stage().LoadCurrentAttackCameraClipList();
}

void PveBattleLevelController::InitLevelData(PveBattleLevelRaw& level) {
    // A replay reuses this controller, and LoadFromBattleNpc appends to the waves, so entries left
    // from before would double the enemies.
    mSingleRoundInfoList.clear();
    // LevelId and FormationOfRound read the stored level, so this must precede LoadLevelData. The
    // 1 is provisional, as the next line replaces it.
    SetLevel(level, 1);
    RoundController().LastRoundIndex = LoadLevelData(level);
}

PveBattleLevelRaw& PveBattleLevelController::LevelData() const {
    return static_cast<PveBattleLevelRaw&>(BattleLevelRawInfo());
}

int PveBattleLevelController::LevelId() const { return std::max(0, LevelData().id); }

int PveBattleLevelController::LoadLevelData(PveBattleLevelRaw& level) {
    GamePlay().BattleTurnLimit = level.battle_turn_limit;
    // Without enemies from the table, the wave map stays empty and the battle has one round.
    return level.load_battle_npc ? LoadFromBattleNpc(level) : 1;
}

int PveBattleLevelController::LoadFromBattleNpc(PveBattleLevelRaw& level) {
    const auto* rows = battle_npc_raw::GetNPCListByLevelId(LevelId(), level.BattleModeType);
    level.total_enemy_count = rows ? static_cast<int>(rows->size()) : 0;
    int lastRoundIndex = 1;
    if (rows)
        for (battle_npc_raw* npc : *rows) {
            // The highest round number counts, not the number of waves: rows for rounds 1, 1 and 3
            // give 3, and this loop makes no entry for 2.
            lastRoundIndex = std::max(lastRoundIndex, npc->round_index);
            PveSingleRoundInfo& round = mSingleRoundInfoList[npc->round_index];
            round.NpcDataList.push_back(npc);
            round.hasBoss |= EnemyClass(npc->enemy_type) == EnemyClass::Boss;
        }
    // The names belong to rounds 1, 2 and so on. A name beyond the last enemy round creates an
    // entry without ships, but does not raise the returned index.
    if (const auto* formations = enemy_formation_raw::GetData(level.enemy_formation))
        for (int round = 1; const std::string& name : formations->formation_prefab)
            mSingleRoundInfoList[round++].FormationPrefabName = name;
    return lastRoundIndex;
}

std::string PveBattleLevelController::FormationOfRound(int roundIndex) const {
    const auto* formations = enemy_formation_raw::GetData(LevelData().enemy_formation);
    if (!formations || roundIndex < 1 || roundIndex > std::ssize(formations->formation_prefab)) return "";
    return formations->formation_prefab[roundIndex - 1];
}

const PveSingleRoundInfo* PveBattleLevelController::GetRoundInfo(int roundIndex) const {
    const auto found = mSingleRoundInfoList.find(roundIndex);
    // The pointer stays valid until InitLevelData clears the map.
    return found == mSingleRoundInfoList.end() ? nullptr : &found->second;
}

bool PveBattleLevelController::IsBossRound(int roundIndex) const {
    const PveSingleRoundInfo* round = GetRoundInfo(roundIndex);
    return round && round->hasBoss;
}

int PveTutorialBattleLevelController::LoadLevelData(PveBattleLevelRaw& level) {
    int count = 0;
    for (const auto& round : level.given_rounds)
        mSingleRoundInfoList[++count] = {round.npcs, round.formation, true, round.hasBoss};
    return count;
}

int FleetBossBattleLevelController::LoadLevelData(PveBattleLevelRaw& level) {
    GamePlay().BattleTurnLimit = level.battle_turn_limit;
    // A level of another type makes the cast throw std::bad_cast.
    battle_npc_raw& boss = Need(dynamic_cast<FleetBossBattleLevelRaw&>(level).BossNpc, "ship of the fleet boss");
    mSingleRoundInfoList[1] = {.NpcDataList = {&boss}, .FormationPrefabName = FormationOfRound(1), .hasBoss = true};
    return 1;
}
