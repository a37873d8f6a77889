// The card that players see of each other: name, icon, fleet, cups and raid rank.
#pragma once

#include <memory>

#include "config/raid_rank_info_raw.h"
#include "protocol/player/player.pb.h"
#include "services/raid/pvp_defence_team_data.h"

struct PlayerCardInfoData {
    PlayerCardInfoData() = default;
    explicit PlayerCardInfoData(const protocol::PlayerCardInfo& card);
    PlayerCardInfoData(const PlayerCardInfoData&) = delete;
    ~PlayerCardInfoData() { GiveBackProfile(); }

    // CardInfo then points to the role and icon of `profile`. Call StopSharingProfile before replacing `profile` or
    // CardInfo.
    void ShareProfile(protocol::PlayerBaseInfo& profile);
    void StopSharingProfile();

    void SetCupNum(int cupNum, int topCupNum);
    // Call it after a raid. top500Score: cups required for the top rank.
    void SetBattleResultCupNum(int cupNum, int top500Score);

    uint32_t PlayerPower() const;

    protocol::PlayerCardInfo CardInfo;
    PvpDefenceTeamData DefenceTeamData;
    raid_rank_info_raw* RaidRankInfoRaw = nullptr;
    raid_rank_info_raw* NextRaidRankInfoRaw = nullptr;  // the next higher rank, or the same one if there is none

private:
    void GiveBackProfile();

    bool mSharesProfile = false;
};
