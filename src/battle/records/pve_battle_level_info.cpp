/*
 * Records sunk enemies during the battle and turns the outcome into stars, a kill rate and a list
 * of ship kinds. OnShipObjectDead() fills the list of kills that KilledEnemyRate() later divides
 * by the level's total. On a victory, OnBattleEnd() calls CalculateStars(), which in modes with
 * stars leads through StarsOf() to the condition checks here. Those checks read the stored result,
 * so it must be filled in first.
 */
#include "battle/records/pve_battle_level_info.h"

#include "battle/battle.h"
#include "config/battle_npc_raw.h"
#include "config/campaign_star_condition_raw.h"
#include "config/value_compare.h"
#include "items/orders_item.h"
#include "services/battle/multi_battle_service.h"
#include "services/service_manager.h"

void PveBattleLevelInfo::BattleStarResult::CheckStarCondition(const PveBattleLevelInfo& info,
                                                              const ::PveBattleResult& result,
                                                              const campaign_star_condition_raw& condition) {
    enum { kVictory = 1, kNoLoss = 2, kShipCount = 3, kTime = 6 };
    const auto compare = [&](int value) {
        // The row's p1 selects the kind of comparison and p2 is the value to compare with.
        return ValueCompareUtil::CompareValue(ValueCompareType(condition.p1), value, condition.p2);
    };
    StarConditionId = condition.id;
    switch (condition.type) {
        case kVictory: IsSatisfied = result.IsPlayerVictory; break;
        // Needs the running battle: once the battle manager is gone, the condition counts as not
        // satisfied.
        case kNoLoss: IsSatisfied = BattleManager::sInstance && Battle().PlayerShipGroup()->IsAllShipsAlive(); break;
        case kShipCount: IsSatisfied = compare(info.InBattlePlayerShipCount()); break;
        // Fractions of a second are dropped, so 60.8 seconds still meets a limit of at most 60.
        case kTime: IsSatisfied = compare(Truncate<int>(result.BattleTime)); break;
        default: IsSatisfied = false;
    }
}

bool PveBattleLevelInfo::IsStarConditionsSatisfied(const std::vector<int>& starConditions,
                                                   StarResults& starConditionList) const {
    for (const int id : starConditions) {
        // StarsOf() passes the same map for all its lists, so a condition that appears in several
        // is evaluated once.
        const auto [entry, isNew] = starConditionList.try_emplace(id);
        // An id without a row keeps its default entry, which is not satisfied, so the whole list
        // fails.
        if (const auto* row = campaign_star_condition_raw::GetData(id); row && isNew)
            entry->second.CheckStarCondition(*this, PveBattleResult(), *row);
        // Stops at the first failure; conditions after it get no entry in starConditionList from
        // this call.
        if (!entry->second.IsSatisfied) return false;
    }
    return !starConditions.empty();
}

UniversalItemData PveBattleLevelInfo::BattleNeedRes() const {
    // Type 0 means that the level costs nothing, shown as zero orders.
    if (Level->energy_type == 0) return UniversalItemData(kOrdersItem, 0);
    return UniversalItemData(Level->energy_type, Level->energy_cost);
}

float PveBattleLevelInfo::KilledEnemyRate() const {
    const int total = LevelData().total_enemy_count;
    const bool isCounted = ModeType == protocol::BattleModeRookieCampaign || ModeType == protocol::BattleModeCampaign ||
                           (ModeType == protocol::BattleModeSpecialAction && !IsLimitTimeAction);
    if (!isCounted || total <= 0) return 0;
    // A revived ship can be counted twice, so 11 kills out of 10 would give 1.1 without the cap.
    return std::min(static_cast<float>(PveBattleResult().KilledEnemyCount()) / static_cast<float>(total), 1.0f);
}

void PveBattleLevelInfo::OnBattleEnd(bool isPlayerVictory, float battleTime, int battleTurnCount,
                                     bool isPlayerSurrendered, int playerShipSurvivalCount) {
    // Must stay first, because the star conditions read victory and time from BattleResult, not
    // from these parameters.
    BattleInfoBase::OnBattleEnd(isPlayerVictory, battleTime, battleTurnCount, isPlayerSurrendered,
                                playerShipSurvivalCount);
    if (isPlayerVictory) PveBattleResult().StarCount = CalculateStars();
}

void PveBattleLevelInfo::OnShipObjectDead(ShipObject& ship) {
    const CampaignEnemyShipInfo* enemy = ship.Data().PveEnemyShipInfo();
    // Summoned ships are left out of the kills. The info is copied, so the list doesn't depend on
    // the ship object staying alive.
    if (enemy && enemy->NpcData && !enemy->NpcData->IsSummonShip()) PveBattleResult().KilledNpcList.push_back(*enemy);
}

std::set<int> PveBattleLevelInfo::KindsOfTeamAndLevel() const {
    std::set<int> kinds = KindsOf(PlayerShips);
    if (const auto* enemies = battle_npc_raw::GetNPCListByLevelId(LevelData().id, ModeType))
        for (const battle_npc_raw* enemy : *enemies) kinds.insert(enemy->ship);
    // In a multi-battle the queued ships count as well; kinds already in the set are not added
    // again.
    if (IsInMultiBattle()) kinds.merge(KindsOf(Service<MultiBattleService>().ShipQueue().ShipQueue));
    return kinds;
}
