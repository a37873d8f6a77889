/*
 * Checks that after a reconnection the clock of the game follows the server time of the new lobby
 * connection.
 */
#include "framework/time_manager.h"
#include "game_fixture.h"
#include "net/network_manager.h"
#include "protocol/player/login.pb.h"

namespace {

using ServerConnections = GameTest;

TEST_F(ServerConnections, TheLatestLobbyConnectionSetsTheClock) {
    EXPECT_EQ(EnterGame("admiral").code(), protocol::RcOk);
    NetworkManager::Instance().DisconnectAll(true, true);
    EXPECT_EQ(EnterGame("admiral").code(), protocol::RcOk);
    // The time is in milliseconds and the zone in hours. The expected 1,025,200 seconds are 40
    // seconds into a minute, so comparing minutes tolerates almost 20 seconds of delay.
    NetworkManager::Instance().LobbyServer()->ServerTime()->InitTimeOnLogin(1'000'000'000, 7);
    EXPECT_EQ(TimeManager::Instance().TimeZone(), 7 * 3600);
    EXPECT_EQ(TimeManager::Instance().ServerSecondTimestamp() / 60, (1'000'000 + 7 * 3600) / 60);
}

}  // namespace
