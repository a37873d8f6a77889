/*
 * Clicks a button before and after its function is unlocked and counts the clicks that get
 * through.
 */
#include "spare/features/lobby_button_controller_base.h"

#include "sandbox/books/level.h"
#include "services/owner_test.h"

using LobbyButtonControllerBaseTest = OwnerTest;

TEST_F(LobbyButtonControllerBaseTest, ALockedButtonIgnoresClicks) {
    struct Counter : LobbyButtonControllerBase {
        using LobbyButtonControllerBase::LobbyButtonControllerBase;
        void OnButtonClick() override { ++clicks; }
        int clicks = 0;
    };
    Enter();
    Counter button(protocol::SysChat, &Board());
    Board().FireClick();
    // The experience is added on the server while the button exists, so the button must follow the
    // change without being created anew.
    Server([](sandbox::Player& player) { sandbox::AddExperience(player, 400); });
    Board().FireClick();
    EXPECT_EQ(button.clicks, 1);
}
