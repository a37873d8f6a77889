// After each failure before the port, the player must see the reason and be able to continue.
#include <random>

#include "base/log_watch.h"
#include "client/broken_lines.h"
#include "config/localization_manager.h"
#include "engine/device.h"
#include "engine/secure_server.h"
#include "game_fixture.h"
#include "net/network_manager.h"
#include "platform/platform_manager.h"
#include "protocol/player/connection.pb.h"
#include "protocol/player/login.pb.h"
#include "protocol/raid/raid.pb.h"
#include "sandbox/account_server.h"
#include "sandbox/data_host.h"
#include "sandbox/listening_port.h"
#include "sandbox/sandbox.h"
#include "sandbox/world.h"
#include "scenes/scene_load_manager.h"
#include "services/account/account_web_api.h"
#include "services/account/login_service.h"
#include "services/fleet/fleet_service.h"
#include "services/service_manager.h"
#include "ui/common/ui_loading.h"

namespace {

struct Trouble : ClientTest {
    static void StepUntil(const std::function<bool()>& isSo) { EXPECT_TRUE(RunUntil(isSo)); }

    // Sets the account server's answer to this request until AccountsAnswerAsUsual.
    void AccountsAnswer(const std::string& path, int status, const std::string& body) {
        sandbox.Do([&] { sandbox.accounts.trouble = {{path, {status, body}}}; });
    }
    void AccountsAnswerAsUsual() {
        sandbox.Do([&] { sandbox.accounts.trouble.clear(); });
    }

    static void StartLoadingThePort() {
        Do("quickly tap LoginStart");
        StepUntil([] { return SceneLoadManager::Instance().CurrentLoadingScene() == "Port"; });
    }
};

}  // namespace

TEST_F(Trouble, AccountServerErrorsAreShownAndCanBeRetried) {
    ExpectError("Cannot connect to 127.0.0.1:1:");
    ExpectError("activity_list_9.data");
    const auto overcome = [&](const std::string& message) {
        ExpectBox(message);
        AccountsAnswerAsUsual();
        Do("tap Confirm");
    };
    AccountsAnswer("login_check/info", 500, "");
    overcome("LOC_CHECK_VERSION_UPDATE_ERROR");
    Do("see LoginStart");

    AccountsAnswer("third_party_login/check", 200, "no JSON at all");
    Do("tap LoginStart");
    overcome("LOC_LOGIN_SERVER_ERROR");
    AccountsAnswer("third_party_login/check", 200, R"({"code": 148609, "msg": "closed", "data": {}})");
    Do("tap LoginStart");
    overcome("LOC_SERVER_MAINTANENCE_TIPS");
    AccountsAnswer("third_party_login/check", 200,
                   R"({"code": 2000, "msg": "", "data": {"openid": "x", "token_str": "y", "account_name": "z",
        "login_ip": "127.0.0.1", "login_port": 1, "is_delete": "False", "delete_time": "0", "bind_channels": []}})");
    Do("tap LoginStart");
    overcome("LOC_LOGIN_SERVER_ERROR");
    sandbox.dataHost.Set("activity_ver", "9");  // before its file exists
    Do("tap LoginStart");
    ExpectBox("LOC_BACKSTAGE_DATA_LOAD_ERROR");
    sandbox.dataHost.PublishFile("activity_list_9.data", "");
    Do("tap Confirm \n scene Port");
}

TEST_F(Trouble, AMissingNetworkIsShownAndCanBeRetried) {
    const std::string server = std::exchange(AccountServer::Instance().HttpUrlBase, "http://127.0.0.1:1/");
    IsNetworkReachable = [] { return false; };
    ExpectBox("LOC_NETWORK_UNSTABLE");
    IsNetworkReachable = [] { return true; };
    Do("tap Confirm");
    ExpectBox("LOC_CHECK_VERSION_UPDATE_ERROR");
    AccountServer::Instance().HttpUrlBase = server;
    Do("tap Confirm \n see LoginStart");
}

TEST_F(Trouble, NoRequestIsSentWithoutAValidCertificate) {
    const SecureServer impostor(Certificate("IP:127.0.0.1"));
    AccountServer::Instance().HttpUrlBase = impostor.url;
    ExpectBox("LOC_CHECK_VERSION_UPDATE_ERROR");
    EXPECT_EQ(impostor.requests, 0);
}

TEST_F(Trouble, AnInvalidVersionCheckIsShownAndCanBeRetried) {
    AccountsAnswer("login_check/info", 200, "<html>");
    const std::string deep = R"({"code": )" + std::string(200'000, '[') + std::string(200'000, ']') + "}";
    for (const char* body : {"[]", deep.c_str(), R"({"code": "x"})", R"({"code": 2000, "data": []})",
                             R"({"code": 2000, "data": {"channel_conf": 7}})", R"({"code": 5000, "msg": "no"})"}) {
        ExpectBox("LOC_VERSION_UPDATE_ERROR");
        AccountsAnswer("login_check/info", 200, body);
        Do("tap Confirm");
    }
    ExpectBox("LOC_VERSION_UPDATE_ERROR");
    AccountsAnswerAsUsual();
    Do("tap Confirm \n see LoginStart");
}

TEST_F(Trouble, WithoutServersThereIsARetry) {
    AccountsAnswer("server_list/info", 500, "");
    for (const char* body :
         {"<html>", R"({"code": 5006, "msg": "none"})", R"({"code": 2000, "msg": "", "data": []})"}) {
        ExpectBox("LOC_REQUEST_SERVER_LIST_ERROR");
        AccountsAnswer("server_list/info", 200, body);
        Do("tap Confirm");
    }
    Do("see LoginStart");  // the last answer was valid, but contained no servers
    AccountsAnswerAsUsual();
    Do("tap LoginStart \n tap LoginStart \n scene Port");  // the first tap requests the servers again
}

TEST_F(Trouble, AGameThatStartsByItselfAndFailsCanBeStartedByHand) {
    PlatformManager::Instance().LocalPlatform().SetUserId("admiral");
    AccountsAnswer("third_party_login/check", 200, R"({"code": 148609, "msg": "closed", "data": {}})");
    ExpectBox("LOC_SERVER_MAINTANENCE_TIPS");
    AccountsAnswer("third_party_login/check", 200, R"({"code": 2000, "msg": "", "data": {}})");
    Do("tap Confirm \n tap LoginStart");
    ExpectBox("LOC_LOGIN_SERVER_ERROR");
    EXPECT_EQ(PlatformManager::Instance().LocalPlatform().UserId(), "admiral");  // the device keeps its player
    AccountsAnswerAsUsual();
    Do("tap Confirm \n tap LoginStart \n scene Port");
}

// Countdowns and badges in the port then refer to dates that are long past, or never come.
TEST_F(Trouble, AnImpossibleServerDateStopsNothing) {
    PlatformManager::Instance().LocalPlatform().SetUserId("admiral");
    Do("call steps/port");
    std::vector<int64_t> dates{0, -1, std::numeric_limits<int64_t>::min(), std::numeric_limits<int64_t>::max()};
    for (const int64_t seconds : {int64_t{INT32_MAX}, int64_t{UINT32_MAX}})
        for (const int64_t around : {-5, 0, 5}) dates.push_back((seconds + around) * 1000);
    std::mt19937_64 random{1};
    for (int bits = 30; bits < 64; ++bits) dates.push_back(static_cast<int64_t>(random() >> (64 - bits)));
    dates.push_back(sandbox::Now());
    for (const int64_t date : dates) {
        SCOPED_TRACE(date);
        NetworkManager::Instance().LobbyServer()->ServerTime()->InitTimeOnLogin(date, static_cast<int>(random()));
        Service<FleetService>().OnJoinFleetRsp.Raise(protocol::FleetInfo());
        for (int i = 0; i < 4; ++i) Step();
    }
    Do("see Button_Mail");
}

TEST_F(Trouble, ARefusedLoginShowsItsReasonAndCanBeRetried) {
    AllowErrorsOfBrokenLines();
    const auto expectRefusal = [&](protocol::RetCode code) {
        ExpectBox(LocalizationManager::GetSystemErrorLoc(code));
        sandbox.Do([&] { sandbox.CutAllLines(); });  // a server may disconnect after a refusal
        Do("wait 1");
        ExpectBox(LocalizationManager::GetSystemErrorLoc(code));
    };
    sandbox.RefuseNext("ChannelLogin", protocol::RcBan);
    Do("tap LoginStart");
    expectRefusal(protocol::RcBan);
    for (int i = 0; i < 2; ++i) sandbox.RefuseNext("CreatePlayer");
    Do("tap Confirm");
    expectRefusal(protocol::RcErr);
    Do("tap Confirm");
    expectRefusal(protocol::RcErr);
    sandbox.RefuseNext("PlayerLogin", protocol::RcBan);
    Do("tap Cancel \n tap Button_Login");
    expectRefusal(protocol::RcBan);
    Do("tap Confirm \n tap Button_Login \n scene Port");
}

TEST_F(Trouble, ALobbyThatCannotBeReachedCanBeTriedAgain) {
    AllowErrorsOfBrokenLines();
    sandbox.Do([&] { sandbox.lobbyPort.Shut(); });
    Do("tap LoginStart");
    ExpectBox("LOC_LOGIN_SERVER_ERROR");
    Do("tap Confirm");
    ExpectBox("LOC_LOGIN_SERVER_ERROR");
    sandbox.Do([&] { sandbox.CutAllLines(); });  // the login server disconnects meanwhile
    StepUntil([] { return !NetworkManager::Instance().LoginServer()->IsConnected(); });
    sandbox.Do([&] { sandbox.lobbyPort.Listen(); });
    Do("tap Confirm \n scene Port");
}

TEST_F(Trouble, ALoginServerThatSaysNothingCanBeTriedAgain) {
    AllowErrorsOfBrokenLines();
    Do("see LoginStart");
    sandbox.Do([&] { sandbox.trouble.silent = true; });
    Do("tap LoginStart");
    StepUntil([] {
        return NetworkManager::Instance().LoginServer() && NetworkManager::Instance().LoginServer()->IsConnected();
    });
    Do("wait 61");  // the busy indicator times out
    sandbox.Do([&] { sandbox.trouble.silent = false; });
    Do("tap LoginStart \n scene Port");
}

TEST_F(Trouble, ADisconnectionByTheLoginServerIsShown) {
    AllowErrorsOfBrokenLines();
    sandbox.Do([&] { sandbox.trouble.silent = true; });
    Do("tap LoginStart");
    StepUntil([] {
        return NetworkManager::Instance().LoginServer() && NetworkManager::Instance().LoginServer()->IsConnected();
    });
    sandbox.Do([&] { sandbox.CutAllLines(); });
    Do("see Confirm");
    EXPECT_EQ(FindText("Confirm"), "Quit");
}

TEST_F(Trouble, UnreadableAnswersAreShownAndCanBeRetried) {
    ExpectError("cannot read a");
    auto& network = NetworkManager::Instance();
    protocol::PlayerLoginAckMsg answer;
    answer.mutable_base_info()->mutable_role()->set_name("ab");
    std::string garbled = answer.SerializeAsString();
    garbled.back() = '\xE4';  // an incomplete character
    Do("see LoginStart");
    Tracked listener;
    Service<LoginService>().onLoginAuthRsp.Add(&listener, [&] {
        if (network.LobbyServer()) network.LobbyServer()->received.Queue(kMessageId<decltype(answer)>, garbled);
    });
    Do("tap LoginStart");
    ExpectBox(LocalizationManager::GetSystemErrorLoc(protocol::RcErr));
    Service<LoginService>().onLoginAuthRsp.Remove(&listener);

    Do("tap Confirm");
    float progress = 0;
    SceneLoadManager::Instance().onSceneLoadingProgress.Add(&listener, [&](const std::string&, float now) {
        if (now < 0.5f) sandbox.Do([&] { sandbox.trouble.silent = true; });
        progress = now;
    });
    Do("quickly tap LoginStart");
    StepUntil([&] { return progress >= 0.75f; });  // only the raids are missing
    network.LobbyServer()->received.Queue(kMessageId<protocol::LoadPvpInfoAckMsg>, "\xFF");
    sandbox.Do([&] { sandbox.trouble.silent = false; });
    ExpectBox("LOC_UNREADABLE_MESSAGE");
    Do("tap Confirm \n scene Port");
}

TEST_F(Trouble, AConnectionLostWhileThePortLoadsIsRestored) {
    AllowErrorsOfBrokenLines();
    StartLoadingThePort();
    sandbox.Do([&] { sandbox.CutAllLines(); });
    Do("scene Port \n wait 1");
    EXPECT_TRUE(NetworkManager::Instance().LobbyServer()->IsConnected());
}

TEST_F(Trouble, ALobbyThatIsAwayWhileThePortLoadsCanBeTriedAgain) {
    AllowErrorsOfBrokenLines();
    StartLoadingThePort();
    sandbox.Do([&] {
        sandbox.lobbyPort.Shut();
        sandbox.CutAllLines();
    });
    ExpectBox("LOC_RECONNECT_FAILED");
    Do("tap Confirm");
    ExpectBox("LOC_RECONNECT_FAILED");
    sandbox.Do([&] { sandbox.lobbyPort.Listen(); });
    Do("tap Confirm \n scene Port \n wait 1");
    EXPECT_TRUE(NetworkManager::Instance().LobbyServer()->IsConnected());
}

TEST_F(Trouble, ARefusedReconnectionShowsAnError) {
    AllowErrorsOfBrokenLines();
    ExpectError("Reconnect failed");
    AllowError("ChatLoginAckMsg error");  // if the chat's login is still in progress
    StartLoadingThePort();
    sandbox.Do([&] {
        for (sandbox::Player* player : sandbox.world.Players()) player->magic = "another";
        sandbox.CutAllLines();
    });
    ExpectBox("LOC_RECONNECT_ERROR");
}

TEST_F(Trouble, NoConnectionErrorAppearsAfterALogout) {
    AllowErrorsOfBrokenLines();
    Do("tap LoginStart \n scene Port");
    sandbox.Do([&] {
        sandbox.lobbyPort.Shut();
        sandbox.CutAllLines();
    });
    StepUntil([] { return NetworkManager::Instance().LobbyServer()->IsConnecting(); });
    NetworkManager::Instance().StartLogout(true);
    Do("see LoginStart \n wait 2 \n expect no Confirm");
}

// For example the indicator of a window whose map was still loading.
TEST_F(Trouble, ALogoutHidesTheBusyIndicator) {
    Do("tap LoginStart \n scene Port");
    auto lost = std::make_unique<BusyIndicator>();
    EXPECT_TRUE(UILoading::IsShown());
    NetworkManager::Instance().StartLogout(true);
    Do("tap LoginStart \n scene Port");
    EXPECT_FALSE(UILoading::IsShown());
    const BusyIndicator next;
    lost = nullptr;
    EXPECT_TRUE(UILoading::IsShown());
}

TEST_F(Trouble, AKickedPlayerSeesTheReason) {
    AllowErrorsOfBrokenLines();
    ExpectError("Player was kicked");
    Do("tap LoginStart \n scene Port");
    sandbox.Do([&] {
        protocol::KickNtfMsg notice;
        notice.set_reason(protocol::KickManagement);
        for (sandbox::Player* player : sandbox.world.Players()) player->Send(notice);
    });
    sandbox.CutAllLines();
    ExpectBox("LOC_KICKED_BY_MGR");
    Do("wait 2");
    ExpectBox("LOC_KICKED_BY_MGR");  // the disconnection shows nothing else
}
