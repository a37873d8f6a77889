#include "battle/rules/battle_level_controller.h"

#include "battle/battle.h"
#include "battle/records/battle_info.h"
#include "config/battle_npc_raw.h"
#include "config/enemy_formation_raw.h"

FleetData PveSingleRoundInfo::GetNpcShipDataList() const {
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
    const auto isBlank = [](const std::string& text) { return text.find_first_not_of(" \t\r\n") == text.npos; };
    cutSceneName = specialBgmName = "";
    for (const battle_npc_raw* npc : NpcDataList) {
        if (!isBlank(npc->cutscene)) cutSceneName = npc->cutscene;
        if (!isBlank(npc->special_bgm)) specialBgmName = npc->special_bgm;
    }
}

void BattleLevelController::InitLevelData(BattleLevelRaw& level) {
    *this = {};
    auto* pve = dynamic_cast<PveBattleLevelRaw*>(&level);
    if (!pve) return;
    mLevelId = std::max(0, pve->id);
    GamePlay().BattleTurnLimit = level.battle_turn_limit;
    if (const auto* boss = dynamic_cast<FleetBossBattleLevelRaw*>(pve)) {
        mIsFleetBoss = true;
        mSingleRoundInfoList[1].NpcDataList = {&Need(boss->BossNpc, "ship of the fleet boss")};
    } else if (!pve->given_rounds.empty()) {
        mLastRoundIndex = 0;
        for (const auto& round : pve->given_rounds)
            mSingleRoundInfoList[++mLastRoundIndex] = {round.npcs, round.formation, true};
        return;
    } else if (pve->load_battle_npc) {
        LoadFromBattleNpc(*pve);
    }
    NameFormations(*pve);
}

void BattleLevelController::LoadFromBattleNpc(PveBattleLevelRaw& level) {
    const auto* rows = battle_npc_raw::GetNPCListByLevelId(mLevelId, level.BattleModeType);
    level.total_enemy_count = rows ? static_cast<int>(rows->size()) : 0;
    if (!rows) return;
    for (battle_npc_raw* npc : *rows) {
        mLastRoundIndex = std::max(mLastRoundIndex, npc->round_index);
        mSingleRoundInfoList[npc->round_index].NpcDataList.push_back(npc);
    }
}

void BattleLevelController::NameFormations(const PveBattleLevelRaw& level) {
    const enemy_formation_raw* formations = enemy_formation_raw::GetData(level.enemy_formation);
    if (!formations) return;
    for (int round = 1; const std::string& name : formations->formation_prefab)
        mSingleRoundInfoList[round++].FormationPrefabName = name;
}

const PveSingleRoundInfo* BattleLevelController::GetRoundInfo(int roundIndex) const {
    const auto found = mSingleRoundInfoList.find(roundIndex);
    return found == mSingleRoundInfoList.end() ? nullptr : &found->second;
}

bool BattleLevelController::IsBossRound(int roundIndex) const {
    const PveSingleRoundInfo* round = GetRoundInfo(roundIndex);
    return mIsFleetBoss || (round && FirstOf(round->NpcDataList, [](auto* npc) {
                                return EnemyClass(npc->enemy_type) == EnemyClass::Boss;
                            }));
}
