#include "services/battle/multi_battle_settings.h"

#include <gtest/gtest.h>

#include "base/log_watch.h"
#include "engine/test_folder.h"
#include "framework/storage/player_prefs_manager.h"

TEST(MultiBattleSettings, AreThereInTheNextRun) {
    ExpectError("deserialize failed");
    ExpectError("save data load failed");
    const TestFolder folder;
    protocol::MultiBattleSettingSerialization campaign;
    campaign.set_auto_refill_energy(true);
    campaign.add_auto_sell_list(2);
    SaveMultiBattleSettings(5, protocol::BattleModeCampaign, campaign);
    SaveMultiBattleSettings(0, protocol::BattleModeCampaign, {});  // no player
    DestroySingletons();

    folder.Use();
    EXPECT_EQ(LoadMultiBattleSettings(5, protocol::BattleModeCampaign).auto_sell_list_size(), 1);
    EXPECT_TRUE(LoadMultiBattleSettings(5, protocol::BattleModeMaze, campaign).auto_refill_energy());
    EXPECT_FALSE(LoadMultiBattleSettings(6, protocol::BattleModeCampaign).auto_refill_energy());

    auto& group = PlayerPrefsManager::Instance().GetGroup("MULTI_BATTLE_STAMP");
    EXPECT_TRUE(group.HasKey("MULTI_BATTLE_STAMP57.00"));
    group.SetString("MULTI_BATTLE_STAMP57.00", "&&&");
    EXPECT_FALSE(LoadMultiBattleSettings(5, protocol::BattleModeCampaign).auto_refill_energy());
}
