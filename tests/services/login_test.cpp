/*
 * Follows the login from the account server over the login server into the lobby, and checks what
 * the client keeps, shows or gives up on the way. Most tests use EnterGame for the whole chain,
 * while those about failures take single steps so that they can disturb the sandbox in between.
 * Others cover the clock, the device's own account, a broken line and the log.
 */
#include "base/log_watch.h"
#include "client/broken_lines.h"
#include "engine/preferences.h"
#include "framework/time_manager.h"
#include "game_fixture.h"
#include "net/network_manager.h"
#include "platform/platform_manager.h"
#include "protocol/player/connection.pb.h"
#include "protocol/player/login.pb.h"
#include "protocol/player/role.pb.h"
#include "sandbox/account_server.h"
#include "sandbox/date.h"
#include "sandbox/sandbox.h"
#include "sandbox/world.h"
#include "services/account/account_web_api.h"
#include "services/account/lobby_login_service.h"
#include "services/account/login_service.h"
#include "services/profile/user_service.h"

using LoginTest = GameTest;

TEST_F(LoginTest, LeadsAStoredPlayerIntoTheLobby) {
    const auto answer = EnterGame("admiral");
    EXPECT_EQ(answer.code(), protocol::RcOk);
    const auto& user = Service<UserService>();
    EXPECT_EQ(user.Data().UserInfo.role().name(), "Admiral Hartwood");
    EXPECT_EQ(answer.player_assets().ships().ships_size(), 9);
    // The card is not part of the login's answer and comes a little later, so the test has to wait
    // for it.
    EXPECT_TRUE(RunUntil([&] { return user.PlayerCardInfo() != nullptr; }));
    EXPECT_TRUE(NetworkManager::Instance().LobbyServer()->IsConnected());
    EXPECT_FALSE(NetworkManager::Instance().LoginServer()->IsConnected());
}

TEST_F(LoginTest, SetsTheGamesClock) {
    // Puts the server two hours ahead and three time zones east. The zone is kept in seconds,
    // 10800, but the local timestamp adds it in milliseconds, 10800000.
    sandbox::SetClock(7'200'000, 3);
    const auto answer = EnterGame("admiral");
    const auto& time = TimeManager::Instance();
    EXPECT_EQ(time.TimeZone(), 3 * 3600);
    EXPECT_NEAR(time.ServerMillisecondUtcTimestamp(), answer.timestamp(), 5000);
    EXPECT_EQ(time.ServerMillisecondTimestamp(), time.ServerMillisecondUtcTimestamp() + 3 * 3'600'000);
    AllowErrorsOfBrokenLines();
    // A broken line alone must not lose the server's time: the two hours still apply. Only the
    // full disconnect below returns to the device's clock.
    sandbox.CutAllLines();
    Step(0.5);
    EXPECT_NEAR(time.ServerMillisecondUtcTimestamp(), time.LocalMillisecondTimestamp() + 7'200'000, 5000);
    NetworkManager::Instance().DisconnectAll(true, true);
    EXPECT_NEAR(time.ServerMillisecondTimestamp(), time.LocalMillisecondTimestamp(), 5000);  // the device's own time
    // The setting is not part of this test's objects, so it is put back for the tests that follow.
    sandbox::SetClock(0, 0);
}

TEST_F(LoginTest, GivesADeviceItsAccountAndItsFirstRole) {
    const auto first = EnterGame("");
    EXPECT_EQ(first.base_info().role().name(), "Newborn");
    const std::string id = PlatformManager::Instance().LocalPlatform().UserId();
    EXPECT_FALSE(id.empty());
    EXPECT_EQ(Preferences::Instance().GetString("LOCAL_USER_ID_KEY"), id);

    // Disconnecting and clearing the services amounts to a logout. Entering again without a name
    // must find the same player through the stored id and not create another.
    NetworkManager::Instance().DisconnectAll(true, true);
    ServiceManager::Instance().ClearOnLogout();
    EXPECT_EQ(EnterGame("").base_info().player_id(), first.base_info().player_id());
    NetworkManager::Instance().DisconnectAll(true, true);
    ServiceManager::Instance().ClearOnLogout();
    // otherwise the game asks whether to replace that account
    PlatformManager::Instance().LocalPlatform().SetUserId("");
    EXPECT_EQ(EnterGame("admiral").base_info().player_id(), 20002u);
    EXPECT_EQ(Service<UserService>().Data().UserInfo.player_id(), 20002u);
}

TEST_F(LoginTest, TellsWhatWentWrong) {
    ExpectError("Cannot connect to 127.0.0.1:1:");
    struct {
        const char* name;
        const char* path;
        sandbox::AccountServer::Trouble trouble;
        // The values expected in the client's response. A body that cannot be read leaves code 0,
        // while a readable one passes its own code on. In the last case the check itself succeeds
        // with 2000, but the login server it names cannot be reached, so IsSuccess is still false.
        int httpStatus, code;
    } const kCases[] = {
        {"answers nonsense", "third_party_login/check", {200, "<html>"}, 200, 0},
        {"fails", "third_party_login/check", {500, ""}, 500, 0},
        {"is closed", "third_party_login/check", {200, R"({"code":"148609","msg":"maintenance"})"}, 200, 148609},
        {"gives a dead login server",
         "third_party_login/check",
         {200, R"({"code":2000,"msg":"","data":{"openid":"a","login_ip":"127.0.0.1","login_port":"1"}})"},
         200,
         2000},
    };
    for (const auto& test : kCases) {
        // Assigns the whole map, so each case has only its own trouble.
        sandbox.Do([&] { sandbox.accounts.trouble = {{test.path, test.trouble}}; });
        const auto response = SignIn("admiral");
        EXPECT_FALSE(response.IsSuccess()) << test.name;
        EXPECT_EQ(response.HttpStatusCode, test.httpStatus) << test.name;
        EXPECT_EQ(static_cast<int>(response.Code), test.code) << test.name;
    }
    sandbox.Do([&] { sandbox.accounts.trouble.clear(); });
    EXPECT_EQ(SignIn("nobody", false).Code, LoginServerCode::USER_NOT_BIND_PF);

    AccountServer::Instance().HttpUrlBase = "http://127.0.0.1:1/";
    const auto servers =
        Await(Service<LoginService>().onServerListRsp, [&] { Service<LoginService>().SendServersRequest(); });
    // The client reports 404 even though no server answered at all.
    EXPECT_EQ(servers->HttpStatusCode, 404);
}

TEST_F(LoginTest, ARefusalByTheLobbyLeavesNoConnection) {
    EXPECT_TRUE(SignIn("admiral").IsSuccess());
    auto& login = Service<LoginService>();
    Await(login.onLoginAuthRsp, [&] { login.SendAuthLoginRequest(); });
    // Changed after the client has been authorised and before it connects, so it comes to the
    // lobby with the old value and is refused.
    sandbox.Do([&] { sandbox.FindPlayer("admiral")->magic = "another"; });
    const auto answer = Await(Service<LobbyLoginService>().onPlayerLoginRsp, [&] { login.SendConnectLobbyReq(); });
    EXPECT_EQ(answer->code(), protocol::RcErr);
    EXPECT_EQ(NetworkManager::Instance().LobbyServer(), nullptr);
}

TEST_F(LoginTest, ComesBackAfterTheLineBroke) {
    AllowErrorsOfBrokenLines();
    EnterGame("admiral");
    sandbox.Do([&] { sandbox.CutAllLines(); });
    // Waits until the client has noticed the break, so that the request below is made while there
    // is no line.
    EXPECT_TRUE(RunUntil([&] { return NetworkManager::Instance().LobbyServer()->IsWaitingReconnect(); }));
    auto& user = Service<UserService>();
    // Starts with an error, so only a real success ends the wait. It shows that the renaming was
    // delivered after the reconnection and not lost.
    protocol::RetCode code = protocol::RcErr;
    user.OnChangeNameRsp.Add(this, [&](protocol::RetCode got) { code = got; });
    user.SendRoleRenameReqMsg("Back again").WithoutWaiting();
    EXPECT_TRUE(RunUntil([&] { return code == protocol::RcOk; }));
    EXPECT_FALSE(NetworkManager::Instance().LobbyServer()->IsWaitingReconnect());
    EXPECT_EQ(user.Data().UserInfo.role().name(), "Back again");
}

TEST_F(LoginTest, NoSecretReachesTheLog) {
    EnterGame("admiral");
    std::string token, magic;
    // Both values are copied out inside Do and compared with the log afterwards.
    sandbox.Do([&] { token = sandbox.accounts.tokens["admiral"], magic = sandbox.FindPlayer("admiral")->magic; });
    EXPECT_FALSE(WasLogged(token));
    EXPECT_FALSE(WasLogged(magic));
}
