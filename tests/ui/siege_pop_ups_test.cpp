// The lobby's pop-ups about a siege.
#include "game_fixture.h"
#include "ui/pop_window/notification_pop_window_manager.h"
#include "ui/siege/lobby_pop_ups.h"

using SiegePopUpsTest = GameTest;

TEST_F(SiegePopUpsTest, TheSiegeResultOpensWithoutAnOpponent) {
    EnterGame("castellan");  // the fleet's siege is in preparation, so there is neither an opponent nor a result
    const auto isQueued = [] {
        return std::ranges::count(NotificationPopWindowManager::Instance().PopWindowInfos(),
                                  NotiPopWindowOrderType::FleetSiege, &NotiWindowInfo::OrderType) > 0;
    };
    EXPECT_TRUE(RunUntil(isQueued));
    Show<UIFleetSiegeCloseWindow>();
    Do(R"(expect allyPoint reads "0"
        expect oppPoint reads "0"
        see LOC_SIEGE_CLOSE_OVER
        tap FleetSiege_Close_Transition
        see no FleetSiege_Close_Transition)");
    EXPECT_FALSE(isQueued());
}
