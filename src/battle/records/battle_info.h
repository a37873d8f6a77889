// One battle, from the server's answer to its result. The code that starts a battle
// fills it, and each mode derives a class from it. The rules also call a few services: crews, Great Hall, tasks and
// analytics.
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

// The ships of a side by their slots; null for an empty slot. A ship has the crews that it carries, else its owner's.
using TeamShips = std::vector<std::shared_ptr<ShipItemData>>;

// A side that no table holds: the defence of a raid or a siege, the ships of a maze's cell.
struct OpponentTeam {
    TeamShips ships;
    bool isOfPlayer = true;  // so it has the bonuses of a hall and a raid rank
    int cupNum = -1;         // below 0 they are those of the local player
    std::string name = {};
};

struct MazeProgress {
    struct Module {
        int id = 0;
        int winBattleTimes = 0;  // when it was gained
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
    std::shared_ptr<BattleLevelRaw> Level;  // of the kind that the mode has
    TeamShips PlayerShips;
    const raid_rank_info_raw* PlayerRaidRank = nullptr;  // it raises them
    std::optional<OpponentTeam> Opponent;
    MazeProgress Maze;
    std::vector<fleet_pvp_aura_raw*> FleetAuras;  // of a siege
    bool IsLimitTimeAction = false;               // auras have other rules there
    std::unique_ptr<BattleResultBase> BattleResult = std::make_unique<BattleResultBase>();
    std::shared_ptr<BattleStatistics> Statistics;  // null when nobody collects them

    BattleTeam PlayerTeam;  // as the server has confirmed it
    int PlayerShipCountInBattle = 0;
    int ReviveTimes = 0;
    bool IsBattleFinished = false;  // it has been reported

    void InitPlayerTeam(const BattleTeam& teamInfos);  // appends them, and copies their ships from the hangar
    int InBattlePlayerShipCount() const;

    bool IsPveMode() const {
        return ModeType >= protocol::BattleModeSpecialAction && ModeType <= protocol::BattleModeDoomTower;
    }
    bool IsTutorialMode() const { return ModeType == protocol::BattleModeTutorial; }
    bool IsInMultiBattle() const;
    const char* BattleConfigKey() const { return IsPveMode() ? "pve_battle_config" : "pvp_battle_config"; }

    static bool CanPlayerSwitchAutoPlay();  // or it stays off, for he could not end it

    // How the player left the last battle with this key. A battle outside the game has none.
    virtual std::optional<BattleSettings> LoadSettings() const;
    virtual void SaveSettings(const BattleSettings& settings);

    virtual void OnShipObjectDead(ShipObject&) {}
    virtual void OnBattleEnd(bool isPlayerVictory, float battleTime, int battleTurnCount, bool isPlayerSurrendered,
                             int playerShipSurvivalCount);

    // The kinds of ship whose assets must be on the device before the scene loads.
    virtual std::set<int> GetParticipateShipCfgIds() const { return {}; }

protected:
    static std::set<int> KindsOf(const TeamShips& ships);
    std::set<int> KindsOfBothSides() const;
};
