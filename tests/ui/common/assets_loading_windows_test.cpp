#include <gtest/gtest.h>

#include "engine/ui/controller.h"
#include "engine/ui/list.h"
#include "engine/ui/text.h"
#include "framework/assets/versions.h"
#include "protocol/activity/activity_data.pb.h"
#include "protocol/player/login.pb.h"
#include "services/service_manager.h"
#include "ui/common/UI_AssetsLoading_Main_Transition.h"
#include "ui/common/UI_AssetsLoading_Mini.h"
#include "ui/common/UI_AssetsLoading_Window.h"
#include "ui/common/loading/assets_loading_mini_window.h"
#include "ui/common/loading/assets_loading_pop_window.h"
#include "ui/ui_game.h"

namespace {

struct AssetsLoadingWindows : UIGame {
    // With all bundles there, the service is done at once.
    void LogIn(bool isComplete, bool hasClaimed = false) {
        Versions::Instance().EnableFullDownload = isComplete;
        protocol::PlayerLoginAckMsg answer;
        answer.mutable_player_assets()->mutable_activity_infos()->set_has_taked_assets_loading_reward(hasClaimed);
        service.InitOnLogin(answer);
    }

    static AssetsLoadingService& NewService() {
        ServiceManager::Instance().Init();
        return *ServiceManager::Instance().GetService<AssetsLoadingService>();
    }
    AssetsLoadingService& service = NewService();
    const AssetsLoadingService::Progress half{2'500'000, 5'000'000, 12, 30};
};

TEST_F(AssetsLoadingWindows, AShipOnHerWayIsAwaited) {
    LogIn(false);
    auto* window = Show<UIAssetsLoadingMiniWindow>();
    ASSERT_TRUE(window);
    service.OnOnDemandDownloadUpdated.Raise(half);
    const auto* main = window->GetComponent<common::UI_AssetsLoading_Mini>();
    EXPECT_EQ(main->m_Percent->GetText(), "50%");
    EXPECT_EQ(main->m_FileProgress->GetText(), "12/30");
    Shot("ship_download");
    service.OnOnDemandDownloadCompleted.Raise();
    Step();
    EXPECT_FALSE(UIWindowManager::Instance().GetWindow<UIAssetsLoadingMiniWindow>());
    LogIn(true);
    EXPECT_FALSE(Show<UIAssetsLoadingMiniWindow>());
}

TEST_F(AssetsLoadingWindows, TheWholeDownloadEndsWithAReward) {
    LogIn(false);
    auto* window = Show<UIAssetsLoadingPopWindow>();
    ASSERT_TRUE(window);
    auto* main = window->GetComponent<common::UI_AssetsLoading_Main_Transition>()->m_AssetsLoading_Window;
    EXPECT_GT(main->m_Rewards->ChildCount(), 0);
    service.OnDownloadUpdated.Raise(half);
    EXPECT_EQ(main->m_FileNum->GetText(), "12/30");
    Shot("download");
    LogIn(true);
    Step();
    EXPECT_EQ(main->m_c1->SelectedPage(), "completed");
    Shot("download_reward");

    protocol::TakeAssetsLoadingRewardAckMsg answer;
    answer.set_ret(protocol::RcErr);
    service.OnTakeAssetsLoadingRewardAckMsgRsp.Raise(answer);
    Step();
    EXPECT_TRUE(UIWindowManager::Instance().GetWindow<UIAssetsLoadingPopWindow>());
    answer.set_ret(protocol::RcOk);
    service.OnTakeAssetsLoadingRewardAckMsgRsp.Raise(answer);
    Step();
    EXPECT_FALSE(UIWindowManager::Instance().GetWindow<UIAssetsLoadingPopWindow>());
    LogIn(true, true);
    EXPECT_FALSE(Show<UIAssetsLoadingPopWindow>());
}

}  // namespace
