/*
 * Checks that commands sent before login do nothing and run once it is done, and that a second
 * login gives a session whose clock is followed.
 */
#include "startup/flow_commands.h"

#include "framework/time_manager.h"
#include "game_fixture.h"
#include "net/network_manager.h"
#include "protocol/player/login.pb.h"
#include "ui/common/rewards/show_receive_items_command.h"

namespace {

using FlowCommands = GameTest;

TEST_F(FlowCommands, ExistOnlyOnceTheirStageIsReached) {
    MyFacade& facade = MyFacade::GetInstance();
    // The payload has the wrong type on purpose, so an exception reveals that the command exists.
    const auto showNonsense = [&] { facade.SendCommand<ShowReceiveItemsWindowCommand>(5); };  // throws if it runs
    EXPECT_NO_THROW(facade.SendCommand<LobbyInitCommand>());  // there is no session that it could send to
    EXPECT_NO_THROW(showNonsense());

    EXPECT_EQ(EnterGame("admiral").code(), protocol::RcOk);
    EXPECT_THROW(showNonsense(), std::bad_any_cast);

    NetworkManager::Instance().DisconnectAll(true, true);
    EXPECT_EQ(EnterGame("admiral").code(), protocol::RcOk);
    NetworkManager::Instance().LobbyServer()->ServerTime()->InitTimeOnLogin(1'000'000'000,
                                                                            7);  // the new session tells the time
    EXPECT_EQ(TimeManager::Instance().TimeZone(), 7 * 3600);
    // Whole minutes are compared: 1,025,200 / 60 gives 17086 with 40 seconds over, leaving 20 for
    // the test to run.
    EXPECT_EQ(TimeManager::Instance().ServerSecondTimestamp() / 60, (1'000'000 + 7 * 3600) / 60);
}

}  // namespace
