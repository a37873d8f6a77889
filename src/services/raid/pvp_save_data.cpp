/*
 * Converts the server's raid data into the state that PvpService keeps: cups with their rank, win
 * rate, available opponents and defence records. Init fills it on each load, and later battle
 * results and notices change single parts through the setters. Opponents are shared objects, so
 * the selected one can be the same object as its entry in the list.
 */
#include "services/raid/pvp_save_data.h"

#include <algorithm>

#include "config/raid_rank_info_raw.h"
#include "config/system_config_raw.h"
#include "framework/time_manager.h"
#include "services/profile/local_cache_service.h"
#include "services/service_manager.h"

namespace {

constexpr int kRowOfFreeRefresh = 706;

}  // namespace

OpponentPlayerInfo::OpponentPlayerInfo(const protocol::OpponentData::Info& record)
    : Record(record), BeatedTime(record.beated()) {
    DefenceTeamData.Init(record.team(), IsNpc(), record.cup());
}

// The opponent must not be null, and its values are read before the move empties the pointer. Both
// cup numbers start as the score; the answer to the start of the raid replaces them.
void PvpOpponentInfoData::Init(std::shared_ptr<::OpponentPlayerInfo> opponent) {
    PlayerId = opponent->PlayerId();
    WinCup = LoseCup = opponent->Score();
    OpponentPlayerInfo = std::move(opponent);
}

// If no opponent is set, the callback is not called at all, so a caller must not wait for it.
void PvpOpponentInfoData::GetPlayerCardInfo(OnCard callback) const {
    if (PlayerId != 0) Service<LocalCacheService>().SendLoadPlayerCardReqMsg(PlayerId, std::move(callback));
}

void PvpOpponentInfoData::GetNewestPlayerCardInfo(OnCard callback) const {
    if (PlayerId != 0) Service<LocalCacheService>().SendLoadNewestPlayerCardReqMsg(PlayerId, std::move(callback));
}

void PvpRecordData::Init(const protocol::Pvp_Record& record) {
    // Comes before the team is set up, because IsNpc reads it to decide whether the ships' power
    // is calculated here.
    OpponentId = record.op_id();
    Win = record.win();
    Timestamp = record.ts();
    DefenceTeamData.Init(record.team(), IsNpc(), record.cup());
    // Splits the stored number: 20,030 becomes 30 cups and 2 materials, while 30 or -15 is taken
    // as cups alone.
    const bool hasMaterials = record.cup_change() > kCupsOfMaterial;
    CupChanged = hasMaterials ? record.cup_change() % kCupsOfMaterial : record.cup_change();
    DropMaterialNum = hasMaterials ? record.cup_change() / kCupsOfMaterial : 0;
}

void PvpSaveDataInfoData::Init(const protocol::PvpSaveDataInfo& info) {
    SetCupNum(info.cup());
    PvpDefenseRecords.clear();
    for (const protocol::Pvp_Record& record : info.pvp_records().records())
        PvpDefenseRecords.emplace_back().Init(record);
    TopCup = info.top_cup();
    SeasonBattleTimes = info.season_battle_times();
    if (info.has_opponent()) SetOpponentData(info.opponent());
    SetWinRate(info.win_times(), info.lost_times());
}

// The rank follows from the cups, so both are set together; writing Cup directly would leave an
// old rank.
void PvpSaveDataInfoData::SetCupNum(int cup) {
    Cup = cup;
    RaidRankInfoRaw = raid_rank_info_raw::GetDataByCupScore(cup);
}

void PvpSaveDataInfoData::SetWinRate(int winTimes, int lostTimes) {
    WinTimes = std::max(WinTimes, winTimes);
    LostTimes = std::max(LostTimes, lostTimes);
    SetWinRate();
}

void PvpSaveDataInfoData::SetWinRate() {
    // Without wins the rate is 0, which also avoids dividing 0 by 0. The text is cut, not rounded:
    // 2 wins and 1 loss give "66%".
    WinRate = WinTimes < 1 ? 0 : static_cast<float>(WinTimes) / static_cast<float>(WinTimes + LostTimes);
    WinRateStr = fmt::format("{}%", static_cast<int>(WinRate * 100));
}

// Counts the result even if the opponent is no longer in the list; only a victory over a listed
// one sets BeatedTime.
void PvpSaveDataInfoData::SetBattleResult(uint64_t oppnentId, bool isWin) {
    ++(isWin ? WinTimes : LostTimes);
    if (const Opponent opponent = GetOpponentPlayerInfo(oppnentId); opponent && isWin)
        opponent->BeatedTime = ServerNow();
    SetWinRate();
}

void PvpSaveDataInfoData::SetOpponentData(const protocol::OpponentData& opponents) {
    LastOpponentRefreshTime = opponents.last_refresh_time();
    LastOppRefreshCup = opponents.last_refresh_cup();
    LastOppRefreshSeason = opponents.last_refresh_session_id();
    // Makes new objects, so an opponent selected earlier keeps its old object, apart from this
    // list.
    OpponentPlayerInfoList.clear();
    for (const auto& record : opponents.ops())
        OpponentPlayerInfoList.push_back(std::make_shared<OpponentPlayerInfo>(record));
}

PvpSaveDataInfoData::Opponent PvpSaveDataInfoData::GetOpponentPlayerInfo(uint64_t playerId) const {
    const auto found = std::ranges::find(OpponentPlayerInfoList, playerId, &OpponentPlayerInfo::PlayerId);
    return found == OpponentPlayerInfoList.end() ? nullptr : *found;
}

// Zero or less when the refresh is free: with a last refresh at 1000 and an interval of 600, 400
// seconds are left at 1200.
int64_t PvpSaveDataInfoData::LeftOpponentRefreshTime() const {
    const auto interval = Need(system_config_raw::GetData(kRowOfFreeRefresh), "the time between free refreshes").value;
    return LastOpponentRefreshTime + static_cast<int64_t>(interval) - ServerNow();
}
