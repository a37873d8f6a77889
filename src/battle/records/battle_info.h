// One battle, from the server's answer to its result. It is all that the rules know of the game around them: whoever
// starts a battle fills it, and a class for each mode derives from it.
#pragma once

#include <memory>
#include <optional>

#include "battle/records/battle_level_raw.h"
#include "items/ship_item_data.h"

class ShipObject;
struct fleet_pvp_aura_raw;
struct raid_rank_info_raw;

struct BattleResultBase {
    virtual ~BattleResultBase() = default;

    bool IsBattleEnd = false;
    bool IsPlayerVictory = false, IsPlayerSurrendered = false, IsTimeout = false;
    float BattleTime = 0;  // real seconds
    int BattleTurnCount = 0;
    int PlayerSurvivalShipCount = 0;
};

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

    bool IsPveMode() const {
        return ModeType >= protocol::BattleModeSpecialAction && ModeType <= protocol::BattleModeDoomTower;
    }
    bool IsTutorialMode() const { return ModeType == protocol::BattleModeTutorial; }
    const char* BattleConfigKey() const { return IsPveMode() ? "pve_battle_config" : "pvp_battle_config"; }

    // How the player left the last battle with this key. A battle outside the game has none.
    virtual std::optional<BattleSettings> LoadSettings() const { return std::nullopt; }
    virtual void SaveSettings(const BattleSettings&) {}

    virtual void OnShipObjectDead(ShipObject&) {}
    virtual void OnBattleEnd(bool isPlayerVictory, float battleTime, int battleTurnCount, bool isPlayerSurrendered,
                             int playerShipSurvivalCount) {
        BattleResult->IsBattleEnd = true;
        BattleResult->IsPlayerVictory = isPlayerVictory;
        BattleResult->IsPlayerSurrendered = isPlayerSurrendered;
        BattleResult->BattleTime = std::max(battleTime, 2.0f);
        BattleResult->BattleTurnCount = battleTurnCount;
        BattleResult->PlayerSurvivalShipCount = playerShipSurvivalCount;
    }
};
