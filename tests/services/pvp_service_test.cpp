#include "services/raid/pvp_service.h"

#include "base/log_watch.h"
#include "game_fixture.h"
#include "sandbox/sandbox.h"
#include "services/hangar/ship_bag_service.h"
#include "services/profile/player_card_info_data.h"
#include "ui/common/ui_loading.h"

using PvpServiceTest = GameTest;

TEST_F(PvpServiceTest, CallersShareOneRequestWhichEndsWithTheLogout) {
    EnterGame("admiral");
    auto& pvp = Service<PvpService>();
    std::string told;
    const auto load = [&](const char* name) {
        pvp.SendLoadPvpInfoReqMsgWithCallback(20002, Guard(this, [&told, name] { told += name; }));
    };
    int answers = 0;
    pvp.OnLoadPvpInfoAckMsgRsp.Add(this, [&] { ++answers; });
    load("a");
    load("b");
    EXPECT_TRUE(RunUntil([&] { return answers == 1 && !UILoading::IsShown(); }));  // it may also load new opponents
    EXPECT_EQ(told, "ab");
    EXPECT_TRUE(pvp.PlayerSaveDataInfo);

    sandbox.Do([&] { sandbox.trouble.silent = true; });
    load("c");
    EXPECT_FALSE(UILoading::IsShown());
    pvp.SendLoadPvpInfoReqMsg(20002);
    EXPECT_TRUE(UILoading::IsShown());
    ServiceManager::Instance().ClearOnLogout();
    EXPECT_FALSE(UILoading::IsShown());
    EXPECT_FALSE(pvp.PlayerSaveDataInfo);
}

TEST_F(PvpServiceTest, AsksForOtherOpponentsWhenSeasonOrRankHasChanged) {
    EnterGame("raider");
    auto& pvp = Service<PvpService>();
    struct Case {
        int seasonsAgo, cupsThen, cups;
        bool asks;
    };
    for (const Case& c : {Case{0, 100, 299, false},
                          {1, 100, 100, true},
                          {0, 100, 99, true},
                          {0, 2700, 2999, false},
                          {0, 2999, 3000, true},
                          {0, 3000, 3300, false}}) {
        PvpSaveDataInfoData& info = pvp.PlayerSaveDataInfo.emplace();
        info.Top500Score = 3000;
        info.LastOppRefreshSeason = pvp.Season() - c.seasonsAgo;
        info.LastOppRefreshCup = c.cupsThen;
        info.SetCupNum(c.cups);
        EXPECT_EQ(pvp.NeedRefreshOppList(), c.asks) << c.cupsThen << " to " << c.cups;
    }
}

TEST_F(PvpServiceTest, ShipPowersFollowTheRaidRank) {
    EnterGame("raider");
    auto& pvp = Service<PvpService>();
    ASSERT_TRUE(RunUntil([] { return OwnCard() != nullptr; }));
    for (const auto& [cups, rank] : {std::pair{103, 2}, {92, 1}}) {
        pvp.SetCupsOfOwnCard(cups);
        EXPECT_EQ(Service<ShipBagService>().PlayerPowerLocalCache().last_raid_rank(), rank);
    }
}

TEST_F(PvpServiceTest, UnconfirmedCupsAreResetByTheNextLoad) {
    EnterGame("raider");
    auto& pvp = Service<PvpService>();
    ASSERT_TRUE(RunUntil([] { return OwnCups() > 0; }));
    const int cups = OwnCups();
    pvp.SetCupsOfOwnCard(cups + 30);
    pvp.SendLoadPvpInfoReqMsg(20002);
    EXPECT_TRUE(RunUntil([&] { return OwnCups() == cups; }));
}
