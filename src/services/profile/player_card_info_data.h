// What players see of each other: a card with name, icon, fleet and cups, and the raid rank that follows from these.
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

    // The player's own card: its role and icon are those of the profile themselves, which stays their owner. Meanwhile
    // neither the profile nor the card's message may be replaced as a whole.
    void ShareProfile(protocol::PlayerBaseInfo& profile);
    void StopSharingProfile();  // it keeps copies

    void SetCupNum(int cupNum, int topCupNum);
    // After a raid. The top rank needs as many cups as the last of the best 500 players has.
    void SetBattleResultCupNum(int cupNum, int top500Score);

    uint32_t PlayerPower() const;

    protocol::PlayerCardInfo CardInfo;
    PvpDefenceTeamData DefenceTeamData;
    raid_rank_info_raw* RaidRankInfoRaw = nullptr;
    raid_rank_info_raw* NextRaidRankInfoRaw = nullptr;  // the same one when there is no higher

private:
    void GiveBackProfile();

    bool mSharesProfile = false;
};
