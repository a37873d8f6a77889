/*
 * Lists the siege tiers, one row for each entry of the rank table, with the required cups, the
 * cups gained or lost and the rewards. The rewards come from the published backstage data, not
 * from the rank table. The rows are filled in Init, so the marked tier and the fleet's points are
 * those of that moment.
 */
#include "ui/siege/fleet_rank_window.h"

#include "config/fleet_pvp_rank_info_raw.h"
#include "items/rewards.h"
#include "services/operator_data/backstage_data_manager.h"
#include "services/operator_data/fleet_siege_backstage_data.h"
#include "services/profile/user_service.h"
#include "services/service_manager.h"
#include "services/siege/fleet_siege_helper.h"
#include "ui/common/items/item_in_loader.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/siege/UI_Component_FleetSiege_FleetRank.h"
#include "ui/siege/UI_Component_FleetSiege_FleetRank_Line.h"
#include "ui/siege/UI_Component_FleetSiege_FleetRank_Reward.h"
#include "ui/siege/siege_texts.h"

namespace {

// Returns the first item of each reward that fleets of this tier can get, on any map.
CommonItemList GetRewardsOfRank(int rank) {
    CommonItemList items;
    const auto& published = BackstageDataManager::Instance().GetData<FleetSiegePointBackstageData>();
    // A row counts only if its tier matches and its reward list is not empty, which keeps front()
    // valid. Equal items from different rows are all kept.
    for (const auto& row : published.GetOriginalConfigList())
        if (const CommonItemList rewards = RewardList(*row); row->rank_id == rank && !rewards.empty())
            items.push_back(rewards.front());
    return items;
}

void ShowRankLine(siege::UI_Component_FleetSiege_FleetRank_Line& row, const fleet_pvp_rank_info_raw* rank) {
    using Reward = siege::UI_Component_FleetSiege_FleetRank_Reward;
    ShowSiegeRank(rank->id, *row.m_rank_icon, *row.m_rank);
    row.m_need_point->SetText(ShortNumber(rank->cup_num));
    row.m_num_1->SetText(fmt::format("+{}", rank->win_drop_cup));
    // Zero is handled apart because the format would give "-0"; a loss of 15 gives "-15".
    row.m_num_2->SetText(rank->lose_drop_cup == 0 ? "0" : fmt::format("-{}", rank->lose_drop_cup));
    row.m_rewardList->Fill<Reward>(GetRewardsOfRank(rank->id), [](Reward& reward, const auto& item) {
        ShowRewardIn(*reward.m_loader, item, ItemStateType::Normal);
    });
    const auto& fleet = Service<UserService>().Data().FleetInfo;
    row.m_c_selected->SetSelectedIndex(rank->id == FleetSiegeHelper::GetFleetSiegeRank());
    // Each row gets the fleet's points, not just the selected one; a player without a fleet gets
    // 0.
    row.m_point->SetText(ShortNumber(fleet ? fleet->fleet_battle_cup() : 0));
}

}  // namespace

void UIFleetSiegeFleetRankWindow::Init() {
    using Row = siege::UI_Component_FleetSiege_FleetRank_Line;
    UIWindow::Init();
    HideOnClick({mMain->m_Bg, mMain->m_bg->m_Button_Close});
    mMain->m_list->Fill<Row>(fleet_pvp_rank_info_raw::GetDataList(), ShowRankLine);
}

WINDOW(UIFleetSiegeFleetRankWindow, .layer = UILayerOrder::POP, .blurred = true)
