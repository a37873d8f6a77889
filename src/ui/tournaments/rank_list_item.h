// A place in the ranking of a tournament: of a group or of all.
#pragma once

#include "items/item_list.h"
#include "protocol/activity/tournament.pb.h"
#include "protocol/operator_data/tournament_config.pb.h"
#include "ui/lobby/UI_TournamentRank_ListItem_Layout.h"

struct RankListItemInfo {
    protocol::TourRankInfo::Rank RankInfo;
    int Rank = 0;      // from 1
    int RewardId = 0;  // 0: the place has no reward
    CommonItemList Rewards;
    bool IsPlayer = false, IsAvaClaim = false, IsClaimed = false;
};

// The player has his present name there.
std::vector<RankListItemInfo> MakeRankList(const protocol::TourRankInfo& ranking);
void SetReward(RankListItemInfo& place, const protocol::TournamentActivityInfoRankRewardRaw* reward);
// A tap on a reward that can be claimed calls with its id.
void ShowRanks(ui::List& list, const std::vector<RankListItemInfo>& places, const Callback<void(int)>& claim);

namespace lobby {

class UI_TournamentRank_ListItem : public UI_TournamentRank_ListItem_Layout {
public:
    void SetItem(const RankListItemInfo& itemInfo, bool isForPlayer);  // the player's own row stands above the list
};

}  // namespace lobby
