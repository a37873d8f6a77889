#include <fmt/format.h>
#include <gtest/gtest.h>

#include "base/log_watch.h"
#include "config/item_raw.h"
#include "config/ship_info_raw.h"
#include "config/test_database.h"
#include "items/gacha_shop_item.h"
#include "protocol/operator_data/gacha_pool_config.pb.h"
#include "rules/nation_war_event.h"
#include "rules/tournament_groups.h"

namespace {

std::string Offers(const std::string& text) {
    protocol::GachaInfoRaw gacha;
    gacha.set_shop_items(text);
    std::string offers;
    for (const GachaShopItem& item : GachaShopItems(gacha))
        offers += fmt::format("{} x{} for {};", item.ItemId, item.ItemNum, item.Cost);
    return offers;
}

TEST(PublishedEvents, TheShopOffersOfAGachaAreParsed) {
    EXPECT_EQ(Offers("101,1,500|205,3,1200"), "101 x1 for 500;205 x3 for 1200;");
    EXPECT_EQ(Offers(" 101, 1, 500 | "), "101 x1 for 500;");
    EXPECT_EQ(Offers("abc|101,+1,5,9"), "101 x1 for 5;");
    EXPECT_EQ(Offers(""), "");
    EXPECT_EQ(WatchedLog(), "");
    EXPECT_EQ(Offers("101,1,5|102,2|103,2,99999999999|104,1,x|105,1,6"), "101 x1 for 5;105 x1 for 6;");
    // Each mistake is logged, and the other offers stay available.
    for (const char* slip : {"102,2", "103,2,99999999999", "104,1,x"}) ExpectError(slip);
}

TEST(PublishedEvents, ShopOffersFindTheirShipOrItemRow) {
    OpenTestDatabase(
        "insert into item_raw (id, type, relate_id) values (1, 5, 70), (2, 10, 70);"
        "insert into ship_info_raw (id) values (70)");
    EXPECT_EQ((GachaShopItem{1, 1, 1}.GetShipConfig()), ship_info_raw::GetData(70));
    EXPECT_EQ((GachaShopItem{2, 1, 1}.GetItemConfig()), item_raw::GetData(2));
    EXPECT_EQ((GachaShopItem{2, 1, 1}.GetShipConfig()), nullptr);
    EXPECT_EQ((GachaShopItem{3, 1, 1}.GetShipConfig()), nullptr);
}

TEST(PublishedEvents, TheNationsOfAnEventAreParsed) {
    protocol::NationWarEvent event;
    EXPECT_TRUE(NationIdList(event).empty());
    event.set_nation_list("1, 2,,3,2,x");
    EXPECT_EQ(NationIdList(event), (std::vector<int32_t>{1, 2, 3}));
}

TEST(PublishedEvents, TournamentGroupsAndRewardsAreFound) {
    protocol::TournamentActivityInfoConfig tournament;
    EXPECT_EQ(GetActivityInfoGroupRaw(tournament, 0), nullptr);
    EXPECT_EQ(GetGlobalDurationTime(tournament), 0);

    for (const auto& [id, during] : {std::pair{7, 3600}, {3, 7200}, {3, 5400}}) {
        auto* group = tournament.add_group_infos();
        group->set_group_id(id);
        group->set_during(during);
        group->add_group_rank_rewards()->set_rank(1);
    }
    tournament.add_globle_rank_rewards()->set_rank(2);
    EXPECT_EQ(GetActivityInfoGroupRaw(tournament, 0), &tournament.group_infos(0));
    EXPECT_EQ(GetActivityInfoGroupRaw(tournament, 3), &tournament.group_infos(1));
    EXPECT_EQ(GetActivityInfoGroupRaw(tournament, -1), nullptr);
    EXPECT_EQ(GetGlobalDurationTime(tournament), 7200);
    EXPECT_EQ(GetGlobalRankReward(tournament, 2), &tournament.globle_rank_rewards(0));
    EXPECT_EQ(GetGlobalRankReward(tournament, 1), nullptr);
    EXPECT_NE(GetRankRewardRaw(tournament.group_infos(0), 1), nullptr);
    EXPECT_EQ(GetRankRewardRaw(tournament.group_infos(0), 2), nullptr);
}

}  // namespace
