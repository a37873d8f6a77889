/*
 * Keeps one record per ship for each side, keyed by the ship's index in the battle, and sums a
 * side's records into the message for the server. Each collection appends an entry for the round,
 * then refreshes the ships that are on the battlefield at that moment. A ship that has left the
 * field keeps its last record, so it still counts in the sums. The message builders only read what
 * was collected, so the last wave must be collected before they are called.
 */
#include "battle/records/battle_statistics.h"

#include "battle/battle.h"
#include "battle/records/battle_info.h"
#include "protocol/battle/battle_statistics.pb.h"

BattleStatisticsShipInfo::BattleStatisticsShipInfo(const ShipObject& ship)
    : IsPveEnemy(ship.Data().IsPveEnemy()),
      InBattleId(ship.ShipInBattleIndex()),
      SlotIndex(ship.SlotIndexOnBattleField),
      ShipId(ship.Row().id),
      ShipLevel(ship.Data().ShipLevel),
      ShipRank(ship.Data().ShipRank),
      IsShipLevelMax(ship.Data().IsShipLevelMax),
      IsShipRankMax(ship.Data().IsShipRankMax) {
    for (const auto& skill : ship.Data().SkillDataList) {
        if (!skill) continue;
        const int id = skill->SkillRawData()->id;
        // The first level found for a skill id is kept: ids 7, 7, 9 give two entries.
        if (std::ranges::none_of(SkillInfoList, [=](const auto& known) { return known.SkillInfoId == id; }))
            SkillInfoList.push_back({id, skill->Level()});
    }
}

int BattleStatisticsInfo::TotalTurnCount() const {
    // Adds up all entries, giving 0 before the first round. Entries aren't matched by RoundIndex,
    // so a round collected twice counts twice.
    int sum = 0;
    for (const RoundInfo& round : RoundInfoList) sum += round.TotalTurnCount;
    return sum;
}

void BattleStatisticsInfo::UpdateBattleRound(int roundIndex, int totalTurnCount, float totalBattleTime) {
    RoundInfoList.push_back({roundIndex, totalTurnCount});
    BattleTime = totalBattleTime;
}

void BattleStatisticsInfo::UpdateShipStatistics(ShipObject& ship) {
    TeamRecords& records = ship.IsPlayerSide() ? PlayerTeamRecords : EnemyTeamRecords;
    const int index = ship.ShipInBattleIndex();
    // The check avoids building the ship info, with its skill list, for a ship that is already
    // known.
    if (!records.contains(index)) records.insert({index, {BattleStatisticsShipInfo(ship), {}}});
    // Replaces the record instead of adding to it: a ship whose statistics show 100 after one wave
    // and 250 after the next ends with 250, not 350.
    records.at(index).ShipDamageInfo = ship.StatisticsInfo();
}

BattleStatisticsShipDamageRecord BattleStatisticsInfo::SumOf(const TeamRecords& records) {
    BattleStatisticsShipDamageRecord sum;
    for (const auto& [index, record] : records) sum.Combine(record.ShipDamageInfo);
    return sum;
}

void BattleStatistics::CollectShipStatisticsForThisRound() {
    mBattleStatisticsInfo.UpdateBattleRound(Battle().CurrentRoundIndex(), Battle().CurrentTurnCount(),
                                            Battle().Timer().RealTimeSinceBattleStart());
    for (ShipObject* ship : GamePlay().AllShipsOnBattleField()) mBattleStatisticsInfo.UpdateShipStatistics(*ship);
}

protocol::BattleStatisticsNtfMsg BattleStatistics::GetPlayerBattleStatisticsMsg(
    const BattleInfoBase& lastBattleInfo) const {
    // BattleResult must be set in lastBattleInfo, as it is read below without a check.
    auto notice = mBattleStatisticsInfo.GetPlayerShipBattleStatistics().GenerateBattleStatisticsNtfMsg();
    notice.set_total_player_ships(lastBattleInfo.InBattlePlayerShipCount());
    notice.set_survival_player_ships(lastBattleInfo.BattleResult->PlayerSurvivalShipCount);
    // The field takes 1 for a battle played on auto throughout and 2 otherwise, not 0 and 1.
    notice.set_is_auto_battle(mBattleStatisticsInfo.IsAlwaysAutoPlay ? 1 : 2);
    return notice;
}

protocol::BattleStatisticsNtfMsg BattleStatistics::GetEnemyBattleStatisticsMsg() const {
    auto notice = mBattleStatisticsInfo.GetEnemyShipBattleStatistics().GenerateBattleStatisticsNtfMsg();
    notice.clear_killed_ships_info();
    return notice;
}
