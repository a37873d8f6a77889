/*
 * Turns a tournament's ranking into rows and draws them. Callers build the entries with
 * MakeRankList, add rewards with SetReward, set the claim flags themselves, and pass the result to
 * ShowRanks, which draws each entry through SetItem. SetItem also draws the player's separate row,
 * without rewards or claim state.
 */
#include "ui/tournaments/rank_list_item.h"

#include "framework/text/number_text.h"
#include "items/activity_goods.h"
#include "services/profile/user_service.h"
#include "services/service_manager.h"
#include "ui/common/items/fill_items.h"
#include "ui/lobby/UI_Tournament_GroupReward.h"

std::vector<RankListItemInfo> MakeRankList(const protocol::TourRankInfo& ranking) {
    const auto& own = Service<UserService>().Data().UserInfo;
    std::vector<RankListItemInfo> places;
    for (const auto& entry : ranking.rank()) {
        RankListItemInfo& place = places.emplace_back();
        place.RankInfo = entry;
        // The rank is the position in the received order: the size after adding the first entry is
        // 1.
        place.Rank = static_cast<int>(places.size());
        place.IsPlayer = entry.id() == own.player_id();
        if (place.IsPlayer) place.RankInfo.set_name(own.role().name());
    }
    return places;
}

// Without a reward, RewardId stays 0 and Rewards stays empty, which leaves nothing to claim.
void SetReward(RankListItemInfo& place, const protocol::TournamentActivityInfoRankRewardRaw* reward) {
    if (!reward) return;
    place.RewardId = static_cast<int>(reward->rank_reward_item_id());
    place.Rewards = GoodsRewards(reward->rewards());
}

void ShowRanks(ui::List& list, const std::vector<RankListItemInfo>& places, const Callback<void(int)>& claim) {
    list.Fill<lobby::UI_TournamentRank_ListItem>(
        places, Unguarded([claim](lobby::UI_TournamentRank_ListItem& row, const RankListItemInfo& place) {
            row.SetItem(place, false);
            // The id is fixed when the row is filled; 0 marks a row whose tap claims nothing.
            row.m_GroupReward->onClick.Add(&row, [claim, id = place.IsAvaClaim ? place.RewardId : 0] {
                if (id != 0) claim(id);
            });
        }));
}

namespace lobby {

void UI_TournamentRank_ListItem::SetItem(const RankListItemInfo& itemInfo, bool isForPlayer) {
    using State = UI_Tournament_GroupReward::Page_c1;
    m_RankBadge->SetRank(itemInfo.Rank);
    // In the list, ranks 1 to 3 get the top page and rank 4 the plain one, even for the player's
    // own entry.
    m_c2->SetSelectedPage(isForPlayer && itemInfo.IsPlayer ? Page_c2::own
                          : itemInfo.Rank <= 3             ? Page_c2::top
                                                           : Page_c2::plain);
    m_Points->SetText(Utils::ToThousand(itemInfo.RankInfo.score()));
    m_GroupReward->m_PlayerName->SetText(itemInfo.RankInfo.name());
    m_GroupReward->m_c1->SetSelectedPage(isForPlayer           ? State::plain
                                         : itemInfo.IsAvaClaim ? State::claimable
                                         : itemInfo.IsClaimed  ? State::claimed
                                                               : State::plain);
    // A claimed row also gets no item tips, although its tap claims nothing.
    const bool tapClaims = itemInfo.IsAvaClaim || itemInfo.IsClaimed;
    FillItems(*m_GroupReward->m_Rewards, isForPlayer ? CommonItemList() : itemInfo.Rewards, ItemStyleType::Tournament,
              tapClaims ? CommonItemTipsType::None : CommonItemTipsType::Default);
}

}  // namespace lobby
