// An entry in the ranking of a tournament.
#pragma once

#include "items/item_list.h"
#include "protocol/activity/tournament.pb.h"
#include "protocol/operator_data/tournament_config.pb.h"
#include "ui/lobby/UI_TournamentRank_ListItem_Layout.h"

struct RankListItemInfo {
    protocol::TourRankInfo::Rank RankInfo;
    int Rank = 0;      // starts at 1
    int RewardId = 0;  // 0 without a reward
    CommonItemList Rewards;
    bool IsPlayer = false, IsAvaClaim = false, IsClaimed = false;
};

// Returns the entries of the ranking. The player's own entry shows their current name.
std::vector<RankListItemInfo> MakeRankList(const protocol::TourRankInfo& ranking);
void SetReward(RankListItemInfo& place, const protocol::TournamentActivityInfoRankRewardRaw* reward);
// Tapping a claimable reward calls `claim` with its id.
void ShowRanks(ui::List& list, const std::vector<RankListItemInfo>& places, const Callback<void(int)>& claim);

namespace lobby {

class UI_TournamentRank_ListItem : public UI_TournamentRank_ListItem_Layout {
public:
    // isForPlayer is true for the player's own row above the list.
    void SetItem(const RankListItemInfo& itemInfo, bool isForPlayer);
};

}  // namespace lobby
