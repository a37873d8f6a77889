// Tests the campaign's map and its list of levels, also with irregular tables.
#include "config/campaign_dropshow_raw.h"
#include "config/campaign_star_reward_raw.h"
#include "config/item_raw.h"
#include "engine/render/camera.h"
#include "framework/storage/storage_keys.h"
#include "protocol/battle/campaign_battle.pb.h"
#include "scenes/battle_mode_map.h"
#include "services/account/custom_data_service.h"
#include "services/owner_test.h"
#include "ui/bag/get_item_window.h"
#include "ui/campaign/campaign_window_proxy.h"
#include "ui/campaign/level_select_window.h"
#include "ui/tasks/task_guide_controller.h"

using CampaignWindows = OwnerTest;

// Reward n needs n stars.
TEST_F(CampaignWindows, StarRewardsAreShownInGroupsOfThree) {
    const struct {
        int rewards, taken;
        std::string shown;  // the separate reward in brackets, then the target
    } cases[] = {{0, 0, "to 0"},       {1, 0, "(1) to 1"},         {2, 0, "1 (2) to 1"},
                 {9, 2, "1 2 3 to 3"}, {10, 3, "4 5 6 (10) to 6"}, {5, 3, "4 (5) to 4"},
                 {9, 9, "7 8 9 to 9"}, {10, 10, "7 8 9 (10) to 9"}};
    Enter();
    CampaignWindowProxy proxy("campaign");
    proxy.Init();
    std::string shown;
    proxy.OnUpdateCampaignStarRewardItems.Add(this, [&](const CampaignStarRewardModel& model) {
        shown.clear();
        for (const CampaignStarRewardItemModel& each : model.RewardItemModels) {
            const std::string stars = std::to_string(each.CampaignStarRewardRaw->need_stars);
            if (each.CanShow) shown += each.IsLastReward ? "(" + stars + ") " : stars + " ";
        }
        shown += "to " + std::to_string(model.Target);
    });
    for (const auto& each : cases) {
        for (int stars = 0; campaign_star_reward_raw * row : campaign_star_reward_raw::GetDataList()) {
            row->need_stars = ++stars;
            row->hard = stars <= each.rewards ? 1 : 2;
        }
        for (int stars = 1; stars <= each.taken; ++stars) {
            protocol::TakeCampaignStarAwardAckMsg taken;
            taken.set_hard_lv(1);
            taken.set_star(stars);
            Tell(taken);
        }
        proxy.InitCampaigns();
        EXPECT_EQ(shown, each.shown) << each.rewards << " rewards, " << each.taken << " taken";
    }
}

TEST_F(CampaignWindows, AChapterWithoutARowOfDropsStillListsItsLevels) {
    Enter();
    for (campaign_dropshow_raw* row : campaign_dropshow_raw::GetDataList())
        if (row->campaign_id == 2) row->campaign_id = 0;
    UICampaignLevelSelectWindow::Show(1, 1);
    Do("see Crew_Title");
    UICampaignLevelSelectWindow::Show(2, 1);
    Do("see no Crew_Title \n expect Drop_List has 0 rows \n see Level_List/1/\"2-1\"");
}

TEST_F(CampaignWindows, TheSourceOfAnItemOpensItsChapter) {
    Enter();
    item_raw wanted = *item_raw::GetData(2203);
    wanted.get_item = {2};
    Show<UIGetItemWindow>()->SetItemDatas({&wanted}, OPType::Material, false);
    Do("tap List/1 \n see Level_List/1/\"1-1\" \n expect no GetItem_Main");
}

using CampaignMap = ClientTest;

// In the lobby and the results, windows only receive one finger, but the map must receive both.
TEST_F(CampaignMap, FollowsADragAndAPinch) {
    Do("player admiral \n call steps/port \n tap Button_Campaign \n tap List_Item/LOC_MODE_CAMPAIGN \n see "
       "Campaigns/1");
    const Camera& camera = *Need(BattleModeCameraController::GetCameraController("Campaign"), "map").MainCamera();
    const float usual = camera.fieldOfView, x = camera.Owner().Position().x;
    Do("pinch 960,720 by 2");
    EXPECT_LT(camera.fieldOfView, usual);
    Do("drag 960,720 by -200,0");
    const float dragged = camera.Owner().Position().x;
    EXPECT_GT(dragged, x);
    Do("drag Campaigns/2/Campaign_Name by 200,0 \n expect no LOC_CAMPAIGN_LOCKED_TIPS");
    EXPECT_LT(camera.Owner().Position().x, dragged);
}

TEST_F(CampaignMap, OpensInTheDifficultyThatATaskAsksFor) {
    Do("player collector \n call steps/port");
    const auto last = std::make_shared<protocol::CampaignRecordSerialization>();
    last->set_level_id(1101);
    Service<CustomDataService>().Set(GlobalDefine::CAMPAIGN_RECORD_CONFIG, last);
    TaskGuideController::JumpCampaign(2);
    Do("see Campaigns/1 \n wait 1 \n expect ChooseHard reads LOC_CAMPAIGN_HARD_2");
}
