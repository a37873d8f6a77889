// The Great Hall, the days of the nation wars, the fleet siege, and languages.
#include "config/fleet_pvp_attribute_pool_raw.h"
#include "config/fleet_pvp_info_raw.h"
#include "config/fleet_pvp_point_reward_raw.h"
#include "config/fleet_pvp_task_reward_raw.h"
#include "config/function_list_raw.h"
#include "config/hall_upgrade_raw.h"
#include "config/language_raw.h"
#include "config/localization_manager.h"
#include "config/nation_war_opentime_raw.h"
#include "config/nation_war_star_reward_raw.h"
#include "config/system_config.h"
#include "config/test_database.h"
#include "framework/time_manager.h"
#include "items/common_item_data.h"
#include "items/rewards.h"
#include "protocol/battle/nation_war_data.pb.h"

namespace {

TEST(HallUpgrade, IsFoundByUpgradeAndLevel) {
    OpenTestDatabase(R"(insert into hall_upgrade_raw (id, upgrade_id, upgrade_level, change_attr) values
        (1001, 1, 1, 7), (1002, 1, 2, 8), (2001, 2, 1, 0), (2003, 2, 3, 0), (4001, 4, 1, 0);
        insert into change_attributes_raw (id) values (7))");
    hall_upgrade_raw::ForceInit();
    hall_upgrade_raw::ForceInit();
    EXPECT_EQ(hall_upgrade_raw::GetData(1, 2)->id, 1002);
    EXPECT_EQ(hall_upgrade_raw::GetData(1, 1)->ChangeAttrInfo()->id, 7);
    EXPECT_EQ(hall_upgrade_raw::GetData(1, 2)->ChangeAttrInfo(), nullptr);
    const std::pair<int, int> missing[] = {{0, 1}, {1, 0}, {2, 2}, {2, 3}, {3, 1}, {4, 1}};
    for (const auto& [upgrade, level] : missing) EXPECT_EQ(hall_upgrade_raw::GetData(upgrade, level), nullptr);
}

// A week that started an hour ago, today being its first day
struct NationWar : testing::Test {
    NationWar() {
        const int64_t now = TimeManager::Instance().ServerSecondUtcTimestamp();
        SystemConfig::NationWarRefreshTimeSecond = static_cast<int>((now - 3600) % 86'400);
        const int64_t today = nation_war_opentime_raw::GetCurrentServerDays() % 7 + 1;
        std::string rows;
        for (int i = 0; i < 7; ++i)
            rows += fmt::format("{}({}, '[{}]')", i ? "," : "", (today + i - 1) % 7 + 1,
                                i == 0   ? "1,2"
                                : i == 2 ? "3"
                                : i == 5 ? "1"
                                         : "");
        OpenTestDatabase("insert into nation_war_opentime_raw (id, open_id) select column1, column2 from (values " +
                         rows + ") order by 1");
        nation_war_opentime_raw::ForceInit();
        nation_war_opentime_raw::ForceInit();
    }
    ~NationWar() override { DestroySingletons(); }
};

TEST_F(NationWar, OpensForADayAtATime) {
    int64_t seconds = 0;
    EXPECT_TRUE(nation_war_opentime_raw::CheckIsOpened(1, nullptr, seconds));
    EXPECT_NEAR(seconds, 82'800, 5);
    EXPECT_FALSE(nation_war_opentime_raw::CheckIsOpened(3, nullptr, seconds));
    EXPECT_NEAR(seconds, 169'200, 5);
    EXPECT_FALSE(nation_war_opentime_raw::CheckIsOpened(4, nullptr, seconds));
    EXPECT_EQ(seconds, 0);
}

TEST_F(NationWar, IsOpenForNewPlayers) {
    SystemConfig::NationWarRookieDuration = 86'400;
    protocol::PlayerNationAssetsInfo::RookieFreeNation free;
    free.set_nation_id(3);
    free.set_begin_ts(static_cast<uint32_t>(TimeManager::Instance().ServerSecondUtcTimestamp() - 1000));
    int64_t seconds = 0;
    EXPECT_TRUE(nation_war_opentime_raw::CheckIsOpened(3, &free, seconds));
    EXPECT_NEAR(seconds, 85'400, 5);
    EXPECT_FALSE(nation_war_opentime_raw::CheckIsOpened(4, &free, seconds));
    free.set_begin_ts(free.begin_ts() - 86'400);
    EXPECT_FALSE(nation_war_opentime_raw::CheckIsOpened(3, &free, seconds));

    OpenTestDatabase("");
    nation_war_opentime_raw::ForceInit();
    EXPECT_FALSE(nation_war_opentime_raw::CheckIsOpened(3, &free, seconds));
    EXPECT_EQ(seconds, 0);
}

TEST(NationWarStarReward, CanBeClaimedOnce) {
    nation_war_star_reward_raw reward;
    reward.need_stars = 50;
    reward.UpdateCanClaim(50);
    EXPECT_TRUE(reward.CanClaim);
    reward.UpdateClaimed(true);
    reward.UpdateCanClaim(80);
    EXPECT_FALSE(reward.CanClaim);
    reward.UpdateClaimed(false);
    EXPECT_FALSE(reward.CanClaim);
}

TEST(FleetSiege, LinksTowersAttributesAndTasks) {
    OpenTestDatabase(R"(insert into fleet_pvp_info_raw (id) values (3), (4);
        insert into fleet_pvp_route_raw (id, rotation_id, building_id, building_index) values (31, 3, 1, 2), (32, 3, 1, 3), (41, 4, 1, 1);
        insert into fleet_pvp_building_info_raw (id, name) values (1, 'LOC_TOWER');
        insert into l_common_raw (id, en) values ('LOC_TOWER', 'Tower {0}');
        insert into fleet_pvp_attribute_pool_raw (id, aura_id, limitation_id) values (1, 0, 5), (2, 9, 0);
        insert into fleet_pvp_ship_limitation_raw (id) values (0), (5);
        insert into fleet_pvp_task_target_raw (id, pre_task) values (5, 6), (1, 0), (2, 1), (3, 1), (4, 2), (6, 0))");
    EXPECT_EQ(fleet_pvp_info_raw::GetData(3)->RouteConfigDictionary().size(), 2u);
    EXPECT_EQ(fleet_pvp_info_raw::GetData(3)->RouteConfigDictionary().at(31)->BuildingName(), "Tower 2");
    EXPECT_EQ(fleet_pvp_attribute_pool_raw::GetData(1)->Aura_Ref(), nullptr);
    EXPECT_EQ(fleet_pvp_attribute_pool_raw::GetData(1)->Limit_Ref()->id, 5);
    EXPECT_EQ(fleet_pvp_attribute_pool_raw::GetData(2)->Limit_Ref(), nullptr);

    const auto task = [](int id) { return fleet_pvp_task_target_raw::GetData(id); };
    EXPECT_EQ(Ids(task(1)->BehindTaskList()), (std::vector{2, 3}));
    EXPECT_EQ(Ids(task(6)->BehindTaskList()), std::vector{5});
    EXPECT_TRUE(task(3)->BehindTaskList().empty());
    EXPECT_EQ(task(4)->PreTask(), task(2));
    EXPECT_EQ(task(1)->PreTask(), nullptr);
    DestroySingletons();
}

TEST(FleetSiege, ReadsRewardsFromTheirTexts) {
    OpenTestDatabase(
        "insert into item_raw (id, type) values (1001, 2), (1002, 2); insert into fleet_pvp_task_target_raw (id) "
        "values (7)");
    fleet_pvp_task_reward_raw published;  // as published by the operators
    published.fleet_task_target = 7;
    published.reward = " 1001,5| 1002 , 1||999,1| ";
    const CommonItemList& rewards = RewardList(published);
    ASSERT_EQ(rewards.size(), 3u);
    EXPECT_EQ(rewards[0]->Amount, 5);
    EXPECT_EQ(rewards[1]->CfgId(), 1002);
    EXPECT_EQ(rewards[2], nullptr);
    EXPECT_EQ(published.TaskTarget()->id, 7);

    fleet_pvp_point_reward_raw reward;
    EXPECT_TRUE(RewardList(reward).empty());
    for (const char* wrong : {"1001", "x,1", "1001;5"}) EXPECT_THROW(ParseItemList(wrong), std::runtime_error) << wrong;
}

TEST(Language, TheDevicesLanguageIsListedFirst) {
    const auto sorted = [](const char* device) {
        setenv("LC_ALL", device, 1);
        OpenTestDatabase(
            "insert into language_raw (id, language_id, enabled) values (4, 15, 1), (3, 41, 1), (2, 40, 0), (1, 10, "
            "1)");
        return Ids(language_raw::GetSortedDataList());
    };
    EXPECT_EQ(sorted("en_GB.UTF-8"), (std::vector{1, 2, 3, 4}));
    EXPECT_EQ(sorted("de_DE"), (std::vector{4, 1, 2, 3}));
    EXPECT_EQ(sorted("zh_TW.UTF-8"), (std::vector{3, 2, 1, 4}));
    EXPECT_EQ(sorted("zh_CN.UTF-8"), (std::vector{2, 3, 1, 4}));
    EXPECT_EQ(sorted("C"), (std::vector{1, 2, 3, 4}));
    unsetenv("LC_ALL");
    EXPECT_EQ(language_raw::FindWithLangId(41)->id, 3);
    EXPECT_EQ(language_raw::FindWithIndex(0)->id, 1);
    EXPECT_EQ(language_raw::FindWithLangId(11), nullptr);
    EXPECT_FALSE(language_raw::FindWithId(2)->Enabled());
}

TEST(FunctionList, SkipsUnknownFunctions) {
    OpenTestDatabase("insert into function_list_raw (id, button_icon) values (1, 'ok'), (3, 'turn')");
    EXPECT_EQ(Ids(function_list_raw::GetFunctionList(function_list_raw::MoveRotateCancelFunctionList())),
              (std::vector{1, 3}));
    EXPECT_EQ(function_list_raw::GetData(1)->IconPath(), "Assets/InnerResources/Textures/ButtonIcon/ok");
}

}  // namespace
