// The battles against the computer, with a class for each mode. Each battle is created from its level; the team is set
// later.
#pragma once

#include "battle/records/pve_battle_level_info.h"

// A declaration is enough here, as the header only names the type in a returned reference.
struct LocalPlayerShipConfig;

// Campaign and nation war are the two modes here that override CalculateStars(); the others keep
// the base's 0 stars.
class CampaignPveBattleInfo : public PveBattleLevelInfo {
public:
    explicit CampaignPveBattleInfo(const campaign_level_raw& level);

    // Not owned: the row must outlive the battle. It is set before the constructor's body runs,
    // and being const it stays on the same level for the object's life.
    const campaign_level_raw* const CampaignLevelData;
    const campaign_level_raw* NextLevelData() const;  // null if this is the last level

    int CalculateStars() const override;
    std::set<int> GetParticipateShipCfgIds() const override { return KindsOfTeamAndLevel(); }
    bool IsCanPlayNextLevel() const override;
    // The row type differs between modes, so code that holds only a PveBattleLevelInfo learns
    // through this virtual method whether a next level exists.
    bool HasNextLevel() const override { return NextLevelData(); }
    // Reads the level built by MakeLevel(), so it is valid as soon as the constructor has
    // finished.
    int GetEnergyCost() const override { return Level->energy_cost; }
    int GetNextLevelEnergyCost() const override;
    float GetBestTimeSec() const override;
};

// The energy cost depends on whether a level was done before, so both cost methods go through
// EnergyCostOf() instead of reading Level->energy_cost as other modes do.
class DoomTowerPveBattleInfo : public PveBattleLevelInfo {
public:
    explicit DoomTowerPveBattleInfo(const doomtower_level_raw& level);

    const doomtower_level_raw* const DoomTowerLevelData;
    const doomtower_level_raw* NextLevelData() const;
    static float GetBestTimeSecWithLevelId(int levelId);  // 0 if the level was not completed

    std::set<int> GetParticipateShipCfgIds() const override { return KindsOfTeamAndLevel(); }
    bool IsCanPlayNextLevel() const override;
    float GetBestTimeSec() const override { return GetBestTimeSecWithLevelId(LevelData().id); }
    bool HasNextLevel() const override { return NextLevelData(); }
    int GetEnergyCost() const override { return EnergyCostOf(DoomTowerLevelData); }
    int GetNextLevelEnergyCost() const override { return EnergyCostOf(NextLevelData()); }
    int GetBestTurnCount() const override;

private:
    // Completion is derived from the best time, so it relies on 0 meaning that no result exists.
    // It is static because it is also asked about the next level, which has no battle object.
    static bool IsDone(int levelId) { return GetBestTimeSecWithLevelId(levelId) > 0; }
    // Returns 0 for null, which lets GetNextLevelEnergyCost() pass a missing next level straight
    // on.
    static int EnergyCostOf(const doomtower_level_raw* level);
};

// The next level is found by searching the config table, and stars come from the row's condition
// lists, as in the campaign.
class NationWarPveBattleInfo : public PveBattleLevelInfo {
public:
    explicit NationWarPveBattleInfo(const nation_war_level_raw& level);

    const nation_war_level_raw* const NationWarLevelData;
    const nation_war_level_raw* GetNextLevel() const;
    // Same result as GetNextLevel(), under the name that the other modes use.
    const nation_war_level_raw* NextLevelData() const { return GetNextLevel(); }

    int CalculateStars() const override;
    std::set<int> GetParticipateShipCfgIds() const override { return KindsOfTeamAndLevel(); }
    bool IsCanPlayNextLevel() const override;
    bool HasNextLevel() const override { return NextLevelData(); }
    int GetEnergyCost() const override { return Level->energy_cost; }
    int GetNextLevelEnergyCost() const override;
    float GetBestTimeSec() const override;
};

// Besides energy, a level can have an extra cost. The constructor also reads the kind of action
// and the raid rate from services, so those must be up to date when the battle is created.
class SpecialActionPveBattleInfo : public PveBattleLevelInfo {
public:
    explicit SpecialActionPveBattleInfo(const special_action_level_raw& level);

    const special_action_level_raw* const SpecialActionLevelData;
    const special_action_level_raw* GetNextLevel() const;
    const special_action_level_raw* NextLevelData() const { return GetNextLevel(); }
    // The special_cost_amount of the next level, separate from its energy; 0 if there is no next
    // level.
    int GetNextLevelExtraCost() const;

    std::set<int> GetParticipateShipCfgIds() const override { return KindsOfTeamAndLevel(); }
    bool IsCanPlayNextLevel() const override;
    bool HasNextLevel() const override { return NextLevelData(); }
    int GetEnergyCost() const override { return Level->energy_cost; }
    int GetNextLevelEnergyCost() const override;
    float GetBestTimeSec() const override;
    int GetBestTurnCount() const override;
};

// Costs and best results come from the service's current progress, not from ExpeditionRawData.
// Once that progress moves on, they may describe a different level from the one fought here.
class ExpeditionPveBattleInfo : public PveBattleLevelInfo {
public:
    explicit ExpeditionPveBattleInfo(const novice_expedition_raw& level) : ExpeditionRawData(&level) {
        MakeLevel(level);
    }

    const novice_expedition_raw* const ExpeditionRawData;
    // Returns the highest unlocked level, or null if all are completed. Call after the victory is reported.
    static const novice_expedition_raw* NextLevelData();

    // Unlike in the other modes, a defeat always gives false. The highest unlocked level may be
    // the one just lost, so its existence doesn't mean that the player can move on.
    bool IsCanPlayNextLevel() const override { return BattleResult->IsPlayerVictory && HasNextLevel(); }
    bool HasNextLevel() const override { return NextLevelData(); }
    int GetEnergyCost() const override;
    int GetNextLevelEnergyCost() const override;
    float GetBestTimeSec() const override;
    int GetBestTurnCount() const override;
};

// Adds running damage totals to the usual results, and its result object is a
// FleetBossPveBattleResult.
class FleetBossBattleInfo : public PveBattleLevelInfo {
public:
    FleetBossBattleInfo(const FleetBossDifficultyData& difficulty, int64_t bossBeginHp);

    float TotalDamageInBattle = 0, TotalDamageThisTurn = 0;
    // The cast is valid because the constructor makes exactly this kind of level.
    FleetBossBattleLevelRaw& FleetBossLevelData() const { return static_cast<FleetBossBattleLevelRaw&>(*Level); }
    void UpdateTotalDamage(float damage);

    std::set<int> GetParticipateShipCfgIds() const override;
};

// Overrides nothing, so it reports no next level, no stars, and 0 for energy and best results.
class MazeBattleInfo : public PveBattleLevelInfo {
public:
    // Both rows go straight to the level's Init(); this class keeps no pointer to them.
    MazeBattleInfo(const maze_info_raw& cell, const maze_event_info_raw& event) {
        MakeLevel<MazeBattleLevelRaw>(cell, event);
    }
};

// Takes its level from an asset instead of a config row and, like the maze, keeps all of the
// base's default answers.
class PveTestBattleInfo : public PveBattleLevelInfo {
public:
    explicit PveTestBattleInfo(const std::shared_ptr<const TestModeConfigAsset>& config) {
        MakeLevel<PveBattleTestLevelRaw>(config);
    }
};

// The tutorial's battle. The player's ships come from the level's asset, not from the player's hangar.
class TutorialBattleInfo : public PveBattleLevelInfo {
public:
    explicit TutorialBattleInfo(const std::shared_ptr<const TutorialModeConfigAsset>& config);

    // The reference points into the level's asset, so it must not be used after this battle and
    // its Level are gone. Its indexes match those of PlayerShips, including empty slots.
    const std::vector<LocalPlayerShipConfig>& PlayerShipConfigs() const;
};
