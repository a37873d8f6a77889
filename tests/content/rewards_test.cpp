// Checks that rewards don't get smaller: if two levels of a sequence give the same item, the later one gives no less.
#include <gtest/gtest.h>

#include <map>

#include "config/campaign_level_raw.h"
#include "config/campaign_star_reward_raw.h"
#include "config/doomtower_level_raw.h"
#include "config/nation_war_level_raw.h"
#include "config/nation_war_star_reward_raw.h"
#include "config/novice_expedition_raw.h"
#include "config/role_levelup_raw.h"
#include "config/special_action_level_raw.h"
#include "config/task_challenge_raw.h"
#include "config/task_progress_raw.h"
#include "config/task_progress_stage_reward_raw.h"
#include "config/test_database.h"
#include "items/common_item_data.h"
#include "items/item_packages.h"

namespace {

// A table contains one sequence of levels, or one for each combination of values in some columns.
template <class Row>
void ExpectNoStepBack(int Row::*package, std::vector<int Row::*> columns = {}) {
    std::map<std::vector<int>, std::map<int, int64_t>> given;  // by item
    for (const Row* row : Row::GetDataList()) {
        std::vector<int> way;
        for (const auto column : columns) way.push_back(row->*column);
        for (const auto& item : ItemsOfPackage(row->*package)) {
            int64_t& last = given[way][item->CfgId()];
            EXPECT_GE(item->Amount, last) << Row::kTable.name << " " << row->id << ": item " << item->CfgId();
            last = item->Amount;
        }
    }
}

TEST(Rewards, NeverDecreaseFromStepToStep) {
    OpenGameDatabase();
    ExpectNoStepBack<campaign_level_raw>(&campaign_level_raw::first_win_reward, {&campaign_level_raw::level_type});
    ExpectNoStepBack<campaign_star_reward_raw>(&campaign_star_reward_raw::reward, {&campaign_star_reward_raw::hard});
    ExpectNoStepBack<doomtower_level_raw>(&doomtower_level_raw::first_win_reward,
                                          {&doomtower_level_raw::rotation, &doomtower_level_raw::level_type});
    ExpectNoStepBack<special_action_level_raw>(&special_action_level_raw::first_win_reward,
                                               {&special_action_level_raw::campaign});
    ExpectNoStepBack<nation_war_level_raw>(&nation_war_level_raw::first_win_reward,
                                           {&nation_war_level_raw::nation_war});
    ExpectNoStepBack<nation_war_star_reward_raw>(&nation_war_star_reward_raw::reward);
    ExpectNoStepBack<novice_expedition_raw>(&novice_expedition_raw::first_win_reward);
    ExpectNoStepBack<role_levelup_raw>(&role_levelup_raw::lv_up_reward);
    ExpectNoStepBack<task_progress_raw>(&task_progress_raw::reward);
    ExpectNoStepBack<task_progress_stage_reward_raw>(&task_progress_stage_reward_raw::reward);
    ExpectNoStepBack<task_challenge_raw>(&task_challenge_raw::reward, {&task_challenge_raw::type});
}

}  // namespace
