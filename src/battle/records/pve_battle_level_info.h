// Shared code of all battles against the computer: sunk enemies, stars and the result window's data.
#pragma once

#include <map>

#include "battle/records/battle_info.h"
#include "items/item_kinds.h"

struct campaign_star_condition_raw;

class PveBattleLevelInfo : public BattleInfoBase {
public:
    struct BattleStarResult {
        int StarConditionId = 0;
        bool IsSatisfied = false;

        void CheckStarCondition(const PveBattleLevelInfo& info, const ::PveBattleResult& result,
                                const campaign_star_condition_raw& condition);
    };
    using StarResults = std::map<int, BattleStarResult>;  // result of each star condition, by its row id

    PveBattleLevelRaw& LevelData() const { return static_cast<PveBattleLevelRaw&>(*Level); }
    ::PveBattleResult& PveBattleResult() const { return static_cast<::PveBattleResult&>(*BattleResult); }
    uint32_t SuperRaidRate = 1;               // multiplies the cost and the rewards of this battle
    UniversalItemData BattleNeedRes() const;  // energy that one battle costs
    float KilledEnemyRate() const;            // share of sunk enemies, from 0 to 1; 0 in modes that don't count them

    // Returns whether all conditions are satisfied; false for an empty list.
    bool IsStarConditionsSatisfied(const std::vector<int>& starConditions, StarResults& starConditionList) const;

    void OnBattleEnd(bool isPlayerVictory, float battleTime, int battleTurnCount, bool isPlayerSurrendered,
                     int playerShipSurvivalCount) override;
    void OnShipObjectDead(ShipObject& ship) override;

    virtual int CalculateStars() const { return 0; }  // stars that the player gets if they win
    virtual bool IsCanPlayNextLevel() const { return false; }
    virtual float GetBestTimeSec() const { return 0; }
    virtual bool HasNextLevel() const { return false; }
    virtual int GetEnergyCost() const { return 0; }
    virtual int GetNextLevelEnergyCost() const { return 0; }
    virtual int GetBestTurnCount() const { return 0; }

protected:
    PveBattleLevelInfo() { BattleResult = std::make_unique<::PveBattleResult>(); }

    template <class Kind = PveBattleLevelRaw, class... Sources>
    Kind& MakeLevel(const Sources&... sources) {
        const auto level = std::make_shared<Kind>();
        level->Init(sources...);
        Level = level;
        ModeType = level->BattleModeType;
        return *level;
    }

    // Returns the stars of a victory. Checks the row's three lists of conditions, starting with the one for 3 stars.
    template <class Row>
    int StarsOf(const Row& row) const {
        StarResults known;
        if (IsStarConditionsSatisfied(row.star3_condition, known)) return 3;
        if (IsStarConditionsSatisfied(row.star2_condition, known)) return 2;
        return IsStarConditionsSatisfied(row.star1_condition, known) ? 1 : 0;
    }

    std::set<int> KindsOfTeamAndLevel() const;
};
