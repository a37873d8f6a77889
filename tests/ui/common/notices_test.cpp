/*
 * Brings up the notices that appear over the game without the player asking: maintenance, weak
 * network, the light under a finger and the loading tips. Mostly the timing is checked, by
 * stepping the clock to just before and just after a change. Some of them live in singletons,
 * which have to be initialised before they show anything, and are observed through the visible
 * children of their layer.
 */
#include <gtest/gtest.h>

#include "engine/ui/rich_text.h"
#include "engine/ui/touches.h"
#include "framework/time_manager.h"
#include "game_fixture.h"
#include "protocol/player/client_info_data.pb.h"
#include "ui/common/UI_Server_Maintenance_Notify.h"
#include "ui/common/loading/loading_tips_component.h"
#include "ui/common/notices/server_maintenance_ntf_window.h"
#include "ui/common/notices/top_finger_click_effect.h"
#include "ui/common/notices/wifi_warning_effect.h"
#include "ui/framework/tween_manager_interface.h"
#include "ui/framework/ui_ab_package.h"
#include "ui/framework/ui_layers.h"

namespace {

struct Notices : GameTest {
    void SetUp() override {
        // The notices are built from this package, so it is added, and given a Step, before each
        // test body runs.
        UIABPackage::Instance().AddPackage("Common", {});
        Step();
    }
    static bool IsShown(UILayerOrder layer) {
        const auto& children = UILayerManager::Instance().GetLayer(layer)->Children();
        return std::ranges::any_of(children, [](const ui::Object* child) { return child->Visible(); });
    }
};

TEST_F(Notices, AMaintenanceNoticeCountsDown) {
    protocol::MaintenanceInfo info;
    // 3,690 s ahead is 1 h 1 min 30 s. The countdown drops the seconds, and the spare 30 keep "1h
    // 1min" true while the test runs.
    info.set_start_time(static_cast<uint32_t>(TimeManager::Instance().ServerSecondUtcTimestamp()) + 3'600 + 90);
    info.set_show_time(1);
    info.set_during(7'200);
    auto* window = Show<UIServerMaintenanceNtfWindow>(&info);
    ASSERT_TRUE(window);
    // The window writes to the caller's message: showing the notice uses up its show_time.
    EXPECT_EQ(info.show_time(), 0u);
    const auto* main = window->GetComponent<common::UI_Server_Maintenance_Notify>();
    EXPECT_EQ(main->m_Countdown->GetText(), "1h 1min");
    EXPECT_NE(main->m_Text_Message->GetText().find("2h"), std::string::npos) << main->m_Text_Message->GetText();
    Shot("maintenance");
}

TEST_F(Notices, TheWeakNetworkWarningStaysForSomeSeconds) {
    // Before Initialize a warning is ignored, and it is not made up for afterwards either.
    UIWifiWarningEffect::ShowWifiWarning();
    UIWifiWarningEffect::Instance().Initialize();
    EXPECT_FALSE(IsShown(UILayerOrder::MESSAGE_BOX));
    UIWifiWarningEffect::ShowWifiWarning();
    Step(0.5);
    Shot("weak_network");
    Step(1.5);
    UIWifiWarningEffect::ShowWifiWarning();
    // The second warning came 2 s after the first. The notice is still there 2.9 s after that
    // second one and gone after 4.1 s.
    Step(2.9);
    EXPECT_TRUE(IsShown(UILayerOrder::MESSAGE_BOX));
    Step(1.2);
    EXPECT_FALSE(IsShown(UILayerOrder::MESSAGE_BOX));

    UIWifiWarningEffect::ShowWifiWarning();
    UIWifiWarningEffect::Instance().StopWarning();
    Step(1.5);
    EXPECT_FALSE(IsShown(UILayerOrder::MESSAGE_BOX));
}

TEST_F(Notices, ATouchShowsALightEffect) {
    UITopFingerClickEffect::Instance().Initialize();
    ui::Touches& touches = ui::Touches::Instance();
    const auto touch = [&] {
        touches.Begin(0, {960, 540});
        // The frame between Begin and End lets the game see the finger down.
        Step(0.1);
        touches.End(0, {960, 540});
    };
    touch();
    EXPECT_TRUE(IsShown(UILayerOrder::TOP_FINGER_EFFECT));
    Shot("tap_effect");
    Step(1);
    EXPECT_FALSE(IsShown(UILayerOrder::TOP_FINGER_EFFECT));
    // With all tweens paused a touch must show nothing, since the effect could not play to its
    // end.
    TweenManagerInterface::PauseAll();
    touch();
    EXPECT_FALSE(IsShown(UILayerOrder::TOP_FINGER_EFFECT));
}

TEST_F(Notices, LoadingTipsComeOnlyWhenTheWaitIsLong) {
    auto* area = ui::Make<ui::Component>();
    area->SetSize(600, 400);
    area->SetPosition(660, 340);
    Board().AddChild(area);
    auto& tips = UILoadingTipsComponent::Instance();
    tips.ShowLoadingTips(*area, 0.5f);
    Step(0.2);
    // Hidden after 0.2 s of a 0.5 s delay, the tips must never come. The following second runs
    // past the delay to prove it.
    tips.HideLoadingTips();
    Step(1);
    EXPECT_EQ(area->ChildCount(), 0);
    tips.ShowLoadingTips(*area, 0.5f);
    Step(0.6);
    EXPECT_EQ(area->ChildCount(), 1);
    Shot("loading_tips");
    tips.HideLoadingTips();
    // No Step comes before this check: hiding removes the tips at once.
    EXPECT_EQ(area->ChildCount(), 0);
}

}  // namespace
