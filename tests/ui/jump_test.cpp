/*
 * Checks the two ways to jump to a window: links, which are parsed into parameters, and guides,
 * which follow a path of children from a configured window and press the last one. The guide test
 * changes the loaded configuration between its jumps, so its steps depend on their order.
 */
#include <gtest/gtest.h>

#include "engine/scene/prefab.h"
#include "game_fixture.h"
#include "services/service_manager.h"
#include "ui/common/item_tips/lack_item_window.h"
#include "ui/common/toast.h"
#include "ui/help/help_windows.h"
#include "ui/jump/jump_guide_controller.h"
#include "ui/jump/jump_ui.h"

namespace {

using Jumps = GameTest;

TEST_F(Jumps, LinksOpenAWindowOnAPage) {
    EnterGame("admiral");
    for (const char* link : {"", "portal", "http://quests", "ui://shop"}) EXPECT_FALSE(JumpUI::Exexute(link)) << link;
    // Scheme, window and page are found in spite of other capitals.
    EXPECT_TRUE(JumpUI::Exexute("UI://Quests?Page=BattlePass, tab"));
    Do("see Task_Main/BattlePass_Menu");

    // A part without "=" has a name but no value, the first of two equal names wins, and names
    // keep their case.
    const JumpUIDataMap data{JumpUI::GetParams("page = battlepass,tab,page=2")};
    ASSERT_EQ(data.data.size(), 3u);
    EXPECT_EQ(data.Get("page")->Value, "battlepass");
    EXPECT_FALSE(data.Get("tab")->Value);
    EXPECT_FALSE(data.Get("Page"));
}

TEST_F(Jumps, AGuideClosesOtherWindowsAndPressesItsButton) {
    auto* guide = ResourcesManager::Instance().GlobalLoadKit.Load<JumpTargetConfigData>(
        "Assets/InnerResources/Prefab/Guide/Jump/Ship_Strengthen.asset");
    ASSERT_TRUE(guide);
    // A reference into the loaded asset, so the changes below apply to the next StartJump.
    CommonJumpData& jump = guide->ConfigDatas.at(0).CommonJuData;
    ASSERT_GT(jump.UnlockId, 0);
    Show<UIHelpForgeWindow>();
    JumpGuideController& controller = JumpGuideController::Instance();
    controller.StartJump("Ship_Strengthen");
    Step();
    EXPECT_FALSE(UIWindowManager::Instance().GetWindow<UIHelpForgeWindow>());
    EXPECT_TRUE(UIWindowManager::Instance().GetWindow<UIToast>());  // it is still locked
    Shot("locked_jump");

    jump.UnlockId = 0;
    jump.Url = UIWindowManager::Instance().GetUrl<UILackItemWindow>();
    int ended = 0;
    const auto onEnd =
        Unguarded([&](UIWindow* window) { ended += dynamic_cast<UILackItemWindow*>(window) != nullptr; });
    // No child is called Nobody, so the guide stops there, but it must still report the window
    // once.
    jump.ChildPath = {{.Name = "LackItem_Main"}, {.Name = "Nobody"}};
    controller.StartJump("Ship_Strengthen", onEnd);
    Step();
    EXPECT_TRUE(UIWindowManager::Instance().GetWindow<UILackItemWindow>());
    EXPECT_EQ(ended, 1);
    jump.ChildPath[1].Name = "Button_Cancel";
    controller.StartJump("Ship_Strengthen", onEnd);
    Step();
    EXPECT_FALSE(UIWindowManager::Instance().GetWindow<UILackItemWindow>());
}

}  // namespace
