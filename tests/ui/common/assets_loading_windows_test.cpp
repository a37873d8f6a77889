#include <gtest/gtest.h>

#include "base/log_watch.h"
#include "client/broken_lines.h"
#include "engine/ui/controller.h"
#include "framework/assets/versions.h"
#include "game_fixture.h"
#include "net/network_manager.h"
#include "net/tcp_listener.h"
#include "protocol/activity/activity.pb.h"
#include "protocol/player/login.pb.h"
#include "services/service_manager.h"
#include "ui/common/UI_AssetsLoading_Main_Transition.h"
#include "ui/common/UI_AssetsLoading_Mini.h"
#include "ui/common/UI_AssetsLoading_Window.h"
#include "ui/common/UI_ProgressBar.h"
#include "ui/common/assets_loading/assets_loading_mini_window.h"
#include "ui/common/assets_loading/assets_loading_pop_window.h"
#include "ui/common/common_message_box.h"
#include "ui/common/rewards/claim_items_window.h"
#include "ui/common/ui_loading.h"

namespace {

struct AssetsLoadingWindows : GameTest {
    static AssetsLoadingService& StartService() { return Service<AssetsLoadingService>(); }
    template <class Window>
    static bool IsOpen() {
        const auto* window = UIWindowManager::Instance().GetWindow<Window>();
        return window && window->Visible();
    }

    void FindNothingMissing() {
        Versions::Instance().EnableFullDownload = true;
        service.InitOnLogin({});
        Step(1);
    }

    AssetsLoadingService& service = StartService();
};

TEST_F(AssetsLoadingWindows, TheRewardCanBeClaimedAfterAllDownloads) {
    AllowErrorsOfBrokenLines();       // the lobby server ends first
    ExpectError("ResDownload.webp");  // there is no server for pictures
    const auto* window = Show<UIAssetsLoadingPopWindow>();
    ASSERT_TRUE(window);
    const auto& main = *window->GetComponent<common::UI_AssetsLoading_Main_Transition>()->m_AssetsLoading_Window;
    service.OnDownloadUpdated.Raise({512 << 10, 2 << 20, 3, 12});
    EXPECT_EQ(main.m_ByteNum->GetText(), "512 KB/2 MB");
    EXPECT_EQ(main.m_FileNum->GetText(), "3/12");
    EXPECT_EQ(main.m_ProgressBarAll->Value(), 25);
    ASSERT_EQ(main.m_Rewards->ChildCount(), 2);
    Step();
    Shot("assets_loading");
    Tap(*main.m_Rewards->GetChildAt(0));
    EXPECT_FALSE(UILoading::IsShown());

    const TcpListener lobby;
    NetworkManager& network = NetworkManager::Instance();
    network.Connect(ServerType::LOBBY, "127.0.0.1", lobby.port, {});
    service.Init();
    FindNothingMissing();
    Shot("assets_loading_reward");
    Tap(*main.m_Rewards->GetChildAt(0));
    EXPECT_TRUE(UILoading::IsShown());

    const auto respond = [&](protocol::RetCode code) {
        protocol::TakeAssetsLoadingRewardAckMsg answer;
        answer.set_ret(code);
        network.LobbyServer()->received.Receive(kMessageId<decltype(answer)>, answer.SerializeAsString());
        Step();
    };
    respond(protocol::RcErr);
    EXPECT_TRUE(IsOpen<UICommonMessageBox>());
    EXPECT_TRUE(IsOpen<UIAssetsLoadingPopWindow>());
    UIWindowManager::Instance().HideWindow<UICommonMessageBox>();
    Tap(*main.m_Rewards->GetChildAt(0));
    respond(protocol::RcOk);
    EXPECT_TRUE(IsOpen<UIClaimItemsWindow>());
    EXPECT_FALSE(IsOpen<UIAssetsLoadingPopWindow>());
}

TEST_F(AssetsLoadingWindows, TheSmallProgressWindowClosesAfterTheDownload) {
    auto* window = Show<UIAssetsLoadingMiniWindow>();
    ASSERT_TRUE(window);
    window->InitProgress({100, 300, 1, 4});
    const auto& main = *window->GetComponent<common::UI_AssetsLoading_Mini>();
    EXPECT_EQ(main.m_Percent->GetText(), "33%");
    EXPECT_EQ(main.m_FileProgress->GetText(), "1/4");
    Shot("assets_loading_mini");
    service.OnOnDemandDownloadCompleted.Raise();
    Step();
    EXPECT_FALSE(IsOpen<UIAssetsLoadingMiniWindow>());
    FindNothingMissing();
    Show<UIAssetsLoadingMiniWindow>();
    EXPECT_FALSE(IsOpen<UIAssetsLoadingMiniWindow>());
}

}  // namespace
