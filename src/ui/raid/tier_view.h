// The raid ranks with their bonuses and rewards. The season's reward is claimed here.
#pragma once

#include "base/task.h"
#include "items/item_list.h"
#include "ui/framework/ui_view.h"

struct raid_rank_info_raw;

namespace lobby {
class UI_Raid_Tier_Main;
class UI_Tier_Item;
}  // namespace lobby
namespace ui {
class Object;
}

class UIPvpHonorView : public ViewOf<lobby::UI_Raid_Tier_Main> {
public:
    UIPvpHonorView();

    void RefreshItems();

    static const raid_rank_info_raw* GetRewarRankInfo();  // returns the rank of the unclaimed season reward, or null
    static bool IsPlatinumRank(const raid_rank_info_raw& row);
    static int GetSelfRank();
    // Returns the possible rewards of a raid rank, or, if row is null, of the first places on the leaderboard.
    CommonItemList GetRewardItems(const raid_rank_info_raw* row) const;

protected:
    static void AddItemsOfPools(std::initializer_list<int> pools, CommonItemList& items);

private:
    void OnShow() override;
    void RenderRank(lobby::UI_Tier_Item& item, const raid_rank_info_raw* row);
    void RenderRewards(lobby::UI_Tier_Item& item, const raid_rank_info_raw* row);
    virtual void RenderExtraReward(lobby::UI_Tier_Item& item, const raid_rank_info_raw* row);
    virtual CommonItemList RewardsOfPlaces() const;
    void OnHonorRewardItemClick(const raid_rank_info_raw& row);
    void OnExtraRewardItemClick(const raid_rank_info_raw& row, const ui::Object& button);
    Task<> ClaimSeasonReward();
};
