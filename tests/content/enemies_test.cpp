// Enemies get stronger from level to level: ships never have a lower level or rank, and their team never less power.
// The difficulty itself is tested by fighting: tests/battle/levels_test.cpp, bench/battle/levels_bench.cpp.
#include <map>

#include "battle/rules/battle_ship_data.h"
#include "config/battle_npc_raw.h"
#include "config/campaign_level_raw.h"
#include "config/doomtower_level_raw.h"
#include "config/nation_war_level_raw.h"
#include "config/novice_expedition_raw.h"
#include "config/special_action_level_raw.h"
#include "game_fixture.h"
#include "protocol/battle/battle_team.pb.h"
#include "services/battle/team_power.h"
#include "ui/formation/formation_proxy.h"

namespace {

// Each combination of values in these columns is a sequence of levels.
template <class Row>
void ExpectNoStepBack(protocol::BattleModeType mode, std::vector<int Row::*> columns = {}) {
    std::map<std::vector<int>, const battle_npc_raw*> before;
    std::map<std::vector<int>, uint32_t> shownBefore;
    for (const Row* row : Row::GetDataList()) {
        std::vector<int> way;
        for (const auto column : columns) way.push_back(row->*column);
        const auto* enemies = battle_npc_raw::GetNPCListByLevelId(row->id, mode);
        ASSERT_TRUE(enemies) << Row::kTable.name << " " << row->id;
        // Only special actions have a boss in every level. Elsewhere bosses are exceptions.
        if (mode == protocol::BattleModeSpecialAction ||
            std::ranges::count(*enemies, int(EnemyClass::Boss), &battle_npc_raw::enemy_type) == 0) {
            const uint32_t shown = PowerOfSlots(ShownEnemies(row->show_enemy_formation, row->id, mode), mode);
            EXPECT_GE(shown, std::exchange(shownBefore[way], shown)) << Row::kTable.name << " " << row->id;
        }
        const battle_npc_raw* last = std::exchange(before[way], enemies->front());
        if (!last) continue;
        EXPECT_GE(enemies->front()->ship_lv, last->ship_lv) << Row::kTable.name << " " << row->id;
        EXPECT_GE(enemies->front()->ship_rank, last->ship_rank) << Row::kTable.name << " " << row->id;
    }
}

using Enemies = GameTest;

TEST_F(Enemies, NeverGetWeakerFromLevelToLevel) {
    ExpectNoStepBack<campaign_level_raw>(protocol::BattleModeCampaign, {&campaign_level_raw::hard});
    ExpectNoStepBack<doomtower_level_raw>(
        protocol::BattleModeDoomTower,
        {&doomtower_level_raw::rotation, &doomtower_level_raw::difficulty, &doomtower_level_raw::level_type});
    ExpectNoStepBack<special_action_level_raw>(protocol::BattleModeSpecialAction,
                                               {&special_action_level_raw::campaign});
    ExpectNoStepBack<nation_war_level_raw>(protocol::BattleModeNationWar, {&nation_war_level_raw::nation_war});
    ExpectNoStepBack<novice_expedition_raw>(protocol::BattleModeRookieCampaign);
}

// The displayed power ignores factors up to 0.1, so it would be far too high.
TEST_F(Enemies, HaveFactorsThatTheDisplayedPowerIncludes) {
    for (const battle_npc_raw* npc : battle_npc_raw::GetDataList())
        for (const float factor : {npc->npc_factor_hp, npc->npc_factor_attack, npc->npc_factor_defense})
            EXPECT_TRUE(factor == 0 || factor > 0.1f) << "battle_npc " << npc->id;
}

}  // namespace
