// Fights the game's levels in auto battle without a stage, with the teams for which they are balanced.
// Used by the tests and by bench/battle.
#pragma once

#include "battle/battle.h"
#include "battle/records/battle_info.h"
#include "config/battle_npc_raw.h"
#include "config/campaign_level_raw.h"
#include "config/crews_info_raw.h"
#include "config/doomtower_level_raw.h"
#include "config/force_init_tables.h"
#include "config/nation_war_level_raw.h"
#include "config/novice_expedition_raw.h"
#include "config/ship_info_raw.h"
#include "config/special_action_level_raw.h"
#include "config/test_database.h"
#include "engine/asset_types.h"
#include "engine/assets/assets.h"
#include "items/crew_item_data.h"
#include "protocol/ship/ship.pb.h"
#include "services/hangar/ship_power_calculator.h"

namespace level_battles {

using Level = std::shared_ptr<PveBattleLevelRaw>;

// Not drawn, but launches as many planes as a carrier does: an attack only fails if all of them are shot down.
struct ViewWithAirWing : ShipView {
    int GetWeaponCount(AttackWeaponType type) const override { return IsAirPlane(type) ? 3 : 1; }
    int WeaponShoot(WeaponShot shot) override {
        std::erase_if(shot.bullets, [](const BulletInfo& bomb) { return bomb.DestroyRate >= 1; });
        return ShipView::WeaponShoot(std::move(shot));
    }
};

struct StageWithAirWings : BattleStage {
    std::unique_ptr<ShipView> CreateShipView(ShipObject&) override { return std::make_unique<ViewWithAirWing>(); }
};

// Opens the game's tables. Returns the stage for all battles, which caches their assets.
inline std::shared_ptr<BattleStage> PrepareRules() {
    OpenGameDatabase();
    AddAssetTypes();
    Assets::Instance().Open(std::make_shared<FolderSource>("content/assets/", "Assets/InnerResources/"));
    SystemConfig::Initialize();
    ForceInitTables(true);
    return std::make_shared<StageWithAirWings>();
}

template <class Row, class... More>
std::vector<Level> LevelsOf(More... more) {
    std::vector<Level> levels;
    for (const Row* row : Row::GetDataList())
        levels.emplace_back(std::make_shared<PveBattleLevelRaw>())->Init(*row, more...);
    return levels;
}

inline std::vector<Level> LevelsBesideTheCampaign() {
    std::vector<Level> levels;
    for (const auto& ofMode : {LevelsOf<novice_expedition_raw>(), LevelsOf<special_action_level_raw>(),
                               LevelsOf<nation_war_level_raw>(), LevelsOf<doomtower_level_raw>(false)})
        levels.insert(levels.end(), ofMode.begin(), ofMode.end());
    return levels;
}

// --- Teams

inline std::shared_ptr<ShipItemData> MakeShip(int kind, ShipDevelopment development) {
    return std::make_shared<ShipItemData>(kind, development, ship_info_raw::GetData(kind), nullptr, false, false);
}

inline float PowerOf(const TeamShips& team) {
    return SumOf(team, [](const auto& ship) {
        ShipPowerCalculator::GetTempShipPowerCalculator().CalcNpcShipAttrPower(*ship, 0);
        return ship->TotalPower();
    });
}

// Returns a crew of a set for each post. Stars and rarity are equal.
inline CrewList MakeCrews(int set, int stars, int level) {
    CrewList crews;
    for (const crews_info_raw* kind : crews_info_raw::GetDataList()) {
        if (kind->set_type != set || kind->star != stars || kind->rarity != stars) continue;
        protocol::CrewInfo crew;
        crew.set_cfg_id(kind->id);
        crew.set_lv(level);
        crew.add_main_attrs_type(kind->main_attr_type[0]);
        crews.push_back(std::make_shared<CrewItemData>(crew));
    }
    return crews;
}

// Returns the team for which a level is balanced: a ship in every slot, with the level and rank of the first enemy, and
// without upgraded skills. The flagship is one of the first ships of new players; the others are chosen at random from
// those that start at this rank or below. The nation war only admits ships of one nation, so the team has them twice.
// Only the hard campaign needs crews: those that drop there, at the level that players have reached by then.
inline TeamShips RecommendedTeam(const PveBattleLevelRaw& level, uint32_t seed) {
    const battle_npc_raw& enemy =
        *Need(battle_npc_raw::GetNPCListByLevelId(level.id, level.BattleModeType), "enemies")[0];
    const int nation = level.BattleModeType == protocol::BattleModeNationWar ? level.campaign : 0;
    Random::Instance().Seed(seed);
    std::vector<ship_info_raw*> kinds{
        ship_info_raw::GetData(std::array{104, 202, 302}[nation > 0 ? nation - 1 : seed % 3])};
    auto others = Where(ship_info_raw::GetDataList(), [&](const ship_info_raw* row) {
        return row != kinds[0] && !row->not_in_index && row->rank <= std::max(2, enemy.ship_rank) &&
               (nation == 0 || row->nation == nation);
    });
    if (const auto once = others; nation > 0) others.insert(others.end(), once.begin(), once.end());
    while (std::ssize(kinds) < level.formation_num && !others.empty()) kinds.push_back(TakeRandom(others));
    TeamShips team;
    for (const ship_info_raw* kind : kinds)
        team.push_back(MakeShip(kind->id, {.level = enemy.ship_lv, .rank = std::max(kind->rank, enemy.ship_rank)}));
    if (level.BattleModeType == protocol::BattleModeCampaign && level.hard > 1)
        for (const auto& ship : team) ship->SetCrews(MakeCrews(level.campaign, 3 + level.campaign, 7 + level.campaign));
    return team;
}

// Reduces the team to at most 60% of its power: ships lose their crews and ranks, and then leave the team.
inline TeamShips MuchWeaker(TeamShips team) {
    for (const float most = 0.6f * PowerOf(team); PowerOf(team) > most;) {
        auto& best = *std::ranges::max_element(team, {}, &ShipItemData::Star);
        if (best->Star() == 1) team.pop_back();
        else
            best = MakeShip(best->ShipCfgId(), {.level = best->LevelRankAttribute().Level(), .rank = best->Star() - 1});
    }
    return team;
}

// --- Battles

struct Outcome {
    bool hasEnded = false, isWon = false;
    int turns = 0;
    float hullLeft = 0;  // average share of the player's ships
};

inline std::shared_ptr<BattleInfoBase> BattleOf(std::shared_ptr<BattleLevelRaw> level, TeamShips team) {
    const auto info = std::make_shared<BattleInfoBase>();
    info->ModeType = level->BattleModeType;
    info->Level = std::move(level);
    info->PlayerShips = std::move(team);
    return info;
}

// `listen` is called before the first frame.
inline Outcome Fight(
    std::shared_ptr<BattleInfoBase> info, std::shared_ptr<BattleStage> stage, uint32_t seed,
    const std::function<void()>& listen = [] {}) {
    constexpr int kMostFrames = 20'000;
    Random::Instance().Seed(seed);
    BattleManager::Initialize(info, std::move(stage));
    listen();
    Battle().PostInitialize();
    GamePlay().ToggleAutoPlay();
    const BattleResultBase& result = *info->BattleResult;
    for (int frame = 0; frame < kMostFrames && !result.IsBattleEnd; ++frame) {
        Clock::Instance().StepFrame(1);
        Battle().Update();
        Tasks::Instance().StopAllOfDeadObjects();
    }
    const Ships& ships = Battle().PlayerShipGroup()->ShipObjectsOnBattleField();
    const float hulls = SumOf(ships, [](auto* ship) { return ship->GetCurrentHp() / ship->GetRealMaxHp(); });
    const Outcome outcome{result.IsBattleEnd, result.IsPlayerVictory, result.BattleTurnCount, hulls / ships.size()};
    BattleManager::Release();
    return outcome;
}

}  // namespace level_battles
