#include "services/raid/pvp_service.h"

#include "base/log_watch.h"
#include "game_fixture.h"
#include "sandbox/sandbox.h"
#include "ui/common/ui_loading.h"

using PvpServiceTest = GameTest;

TEST_F(PvpServiceTest, AsksOnceForAllWhoWaitAndForNobodyAfterTheLogout) {
    EnterGame("admiral");
    auto& pvp = Get<PvpService>();
    std::string told;
    const auto load = [&](const char* name) {
        pvp.SendLoadPvpInfoReqMsgWithCallback(20002, Guard(this, [&told, name] { told += name; }));
    };
    int answers = 0;
    pvp.OnLoadPvpInfoAckMsgRsp.Add(this, [&] { ++answers; });
    load("a");
    load("b");
    EXPECT_TRUE(RunUntil([&] { return answers == 1; }));
    EXPECT_EQ(told, "ab");
    EXPECT_TRUE(pvp.PlayerSaveDataInfo);

    sandbox.Do([&] { sandbox.trouble.silent = true; });
    load("c");
    EXPECT_TRUE(UILoading::IsShown());
    ServiceManager::Instance().ClearOnLogout();
    EXPECT_FALSE(UILoading::IsShown());
    EXPECT_FALSE(pvp.PlayerSaveDataInfo);
}

TEST_F(PvpServiceTest, GivesUpALoadThatKeepsFailing) {
    EnterGame("admiral");
    auto& pvp = Get<PvpService>();
    for (int i = 0; i < 4; ++i) sandbox.RefuseNext("LoadPvpInfo");
    pvp.PlayerSaveDataInfo.reset();
    pvp.SendLoadPvpInfoReqMsg(20002);
    EXPECT_TRUE(RunUntil([&] { return !pvp.IsWaitingPvpInfo(); }));
    EXPECT_FALSE(pvp.PlayerSaveDataInfo);
}
