// The data of one battle: its level, its teams and its result. Each mode has a derived class.
#pragma once

#include <memory>
#include <optional>
#include <set>

#include "battle/records/battle_level_raw.h"
#include "battle/records/battle_result.h"
#include "items/battle_team.h"
#include "items/ship_item_data.h"

class BattleStatistics;
class ShipObject;
struct fleet_pvp_aura_raw;
struct raid_rank_info_raw;

// The ships of a side by slot; null for an empty slot.
using TeamShips = std::vector<std::shared_ptr<ShipItemData>>;

// The enemy team of a raid, a siege or a maze's cell, whose ships the server sends.
struct OpponentTeam {
    TeamShips ships;
    bool isOfPlayer = true;  // if true, the ships get bonuses from a player's great hall and raid rank
    int cupNum = -1;         // the opponent's raid score; negative: use the local player's bonuses
    std::string name = {};
};

struct MazeProgress {
    struct Module {
        int id = 0;
        int winBattleTimes = 0;  // number of battles that were won in the maze before this module was found
    };
    std::vector<Module> modules;
    int floor = 0, totalWinBattleTimes = 0;
};

struct BattleSettings {
    int battleSpeedIndex = 0;
    bool autoPlayEnabled = false;
};

namespace BattleModeTypeExtension {
inline bool IsCampaignOrSpecialAction(protocol::BattleModeType mode) {
    return mode == protocol::BattleModeSpecialAction || mode == protocol::BattleModeCampaign;
}
}  // namespace BattleModeTypeExtension

class BattleInfoBase {
public:
    virtual ~BattleInfoBase() = default;

    protocol::BattleModeType ModeType = protocol::BattleModeCampaign;
    std::shared_ptr<BattleLevelRaw> Level;
    TeamShips PlayerShips;
    const raid_rank_info_raw* PlayerRaidRank = nullptr;  // its bonuses apply to PlayerShips; may be null
    std::optional<OpponentTeam> Opponent;
    MazeProgress Maze;
    std::vector<fleet_pvp_aura_raw*> FleetAuras;  // only in a siege
    bool IsLimitTimeAction = false;               // true for special actions that are open for a limited time
    std::unique_ptr<BattleResultBase> BattleResult = std::make_unique<BattleResultBase>();
    std::shared_ptr<BattleStatistics> Statistics;  // null if this battle collects none

    BattleTeam PlayerTeam;  // the team as confirmed by the server
    int PlayerShipCountInBattle = 0;
    int ReviveTimes = 0;
    bool IsBattleFinished = false;  // true once the result was reported

    // Adds the ships to PlayerTeam, and copies of them to PlayerShips.
    void InitPlayerTeam(const BattleTeam& teamInfos);
    int InBattlePlayerShipCount() const;

    bool IsPveMode() const {
        return ModeType >= protocol::BattleModeSpecialAction && ModeType <= protocol::BattleModeDoomTower;
    }
    bool IsTutorialMode() const { return ModeType == protocol::BattleModeTutorial; }
    bool IsInMultiBattle() const;
    const char* BattleConfigKey() const { return IsPveMode() ? "pve_battle_config" : "pvp_battle_config"; }

    static bool CanPlayerSwitchAutoPlay();  // returns false until the player has unlocked auto-play

    // Returns the speed and auto-play setting saved for BattleConfigKey(), if any.
    virtual std::optional<BattleSettings> LoadSettings() const;
    virtual void SaveSettings(const BattleSettings& settings);

    virtual void OnShipObjectDead(ShipObject&) {}
    virtual void OnBattleEnd(bool isPlayerVictory, float battleTime, int battleTurnCount, bool isPlayerSurrendered,
                             int playerShipSurvivalCount);

    // The ship types whose assets must be on the device before the scene loads.
    virtual std::set<int> GetParticipateShipCfgIds() const { return {}; }

protected:
    static std::set<int> KindsOf(const TeamShips& ships);
    std::set<int> KindsOfBothSides() const;
};
