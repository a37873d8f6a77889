// The player's state in raids: cups, available opponents, and records.
#pragma once

#include <optional>

#include "base/tracked.h"
#include "protocol/raid/raid_records.pb.h"
#include "rules/raid_rules.h"
#include "services/raid/pvp_defence_team_data.h"

struct PlayerCardInfoData;
struct raid_rank_info_raw;

struct OpponentPlayerInfo {
    explicit OpponentPlayerInfo(const protocol::OpponentData::Info& record);

    uint64_t PlayerId() const { return Record.pid(); }
    int Score() const { return Record.score(); }
    std::string ScoreStr() const { return "+" + std::to_string(Score()); }
    int Cup() const { return Record.cup(); }
    bool IsNpc() const { return PlayerId() < kFirstHumanPlayer; }
    const protocol::HallUpgradeInfo& HallUpgradeInfo() const { return Record.hall_upgrade_info(); }
    const protocol::PvpDefenceTeam& PvpDefenceTeamInfo() const { return Record.team(); }

    const protocol::OpponentData::Info Record;
    int64_t BeatedTime;  // UTC seconds of the victory over this opponent; 0 if there was none
    PvpDefenceTeamData DefenceTeamData;
};

// The opponent selected for the next raid.
struct PvpOpponentInfoData {
    using OnCard = Callback<void(std::shared_ptr<PlayerCardInfoData>)>;

    void Init(std::shared_ptr<::OpponentPlayerInfo> opponent);
    void GetPlayerCardInfo(OnCard callback) const;
    void GetNewestPlayerCardInfo(OnCard callback) const;

    uint64_t PlayerId = 0;
    int WinCup = 0, LoseCup = 0;
    std::shared_ptr<::OpponentPlayerInfo> OpponentPlayerInfo;
};

// An attack by the player, or against them.
struct PvpRecordData {
    // A record stores the won cups and materials as one number: cup_change = cups + materials * kCupsOfMaterial.
    static constexpr int kCupsOfMaterial = 10'000;

    void Init(const protocol::Pvp_Record& record);
    bool IsNpc() const { return OpponentId < kFirstHumanPlayer; }

    uint64_t OpponentId = 0;
    bool Win = false;
    uint32_t Timestamp = 0;
    int CupChanged = 0, DropMaterialNum = 0;
    PvpDefenceTeamData DefenceTeamData;  // the opponent's ships
};

struct PvpSaveDataInfoData {
    using Opponent = std::shared_ptr<OpponentPlayerInfo>;

    void Init(const protocol::PvpSaveDataInfo& info);
    void SetCupNum(int cup);
    void SetWinRate(int winTimes, int lostTimes);  // never lowers WinTimes or LostTimes
    void SetWinRate();
    void SetBattleResult(uint64_t oppnentId, bool isWin);

    void SetOpponentData(const protocol::OpponentData& opponents);
    Opponent GetOpponentPlayerInfo(uint64_t playerId) const;  // null if this player is not an opponent
    void SetOpponentInfoData(Opponent opponent) { OpponentInfoData.emplace().Init(std::move(opponent)); }
    int64_t LeftOpponentRefreshTime() const;  // seconds until the player can get new opponents for free

    std::optional<PvpOpponentInfoData> OpponentInfoData;
    int Cup = 0, TopCup = 0, SeasonBattleTimes = 0;
    const raid_rank_info_raw* RaidRankInfoRaw = nullptr;
    int Top500Score = 0;  // cups of the last player on the leaderboard; required for the top rank
    std::vector<PvpRecordData> PvpDefenseRecords;  // the newest first
    int WinTimes = 0, LostTimes = 0;
    float WinRate = 0;
    std::string WinRateStr;

    std::vector<Opponent> OpponentPlayerInfoList;
    int LastOpponentRefreshTime = 0, LastOppRefreshCup = 0, LastOppRefreshSeason = 0;
};
