#include "game_fixture.h"
#include "protocol/operator_data/activity_config.pb.h"
#include "sandbox/data_host.h"
#include "sandbox/sandbox.h"
#include "sandbox/world.h"
#include "services/operator_data/activity_backstage_data.h"
#include "services/operator_data/backstage_data_manager.h"

using ActivityTest = GameTest;

TEST_F(ActivityTest, WhatAPlayerHasBegunIsLoadedWithTheLogin) {
    protocol::ActivityConfigData begun;
    begun.add_activity_infos()->set_id(30);
    sandbox.dataHost.PublishFile("progress_activity_30_a.data", begun.SerializeAsString());
    protocol::ActivityConfigData all;
    all.add_progress_activity_digests()->set_activity_id(30);
    all.mutable_progress_activity_digests(0)->set_md5("a");
    sandbox.dataHost.Publish("activity_ver", "activity_list_{}.data", "2", all);
    sandbox.Do([&] {
        auto& activities = *sandbox.FindPlayer("admiral")->data.mutable_player_assets()->mutable_activity_infos();
        activities.add_activity_infos()->mutable_activity_head()->set_activity_id(30);
    });

    auto& manager = BackstageDataManager::Instance();
    const auto check = manager.CheckVersion({.DataHost = sandbox.dataHost.Url(), .ServerId = 1});
    EXPECT_TRUE(RunUntil([&] { return check.IsDone(); }));
    EnterGame("admiral");
    EXPECT_TRUE(RunUntil([&] { return manager.GetData<ActivityBackstageData>().GetActivityInfo(30); }));
}
