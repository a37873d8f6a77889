// A client whose services talk to the sandbox: it logs in as the game does, step by step.
#pragma once

#include "config/system_config.h"
#include "config/test_database.h"
#include "engine/assets/assets.h"
#include "engine/scene/prefab.h"
#include "engine/test_folder.h"
#include "framework/assets/game_setting.h"
#include "net/network_test.h"
#include "platform/platform_manager.h"
#include "sandbox/account_server.h"
#include "sandbox/data_host.h"
#include "services/account/account_web_api.h"
#include "services/account/lobby_login_service.h"
#include "services/account/login_service.h"
#include "services/service_manager.h"

struct LoggedInTest : NetworkTest {
    TestFolder folder;

    // Goes from data to services: tables, asset loaders and configuration are ready, and the
    // account address points to the sandbox, before the services are initialised.
    void SetUp() override {
        NetworkTest::SetUp();
        OpenGameDatabase();
        AddTextAssetLoaders();
        TextTypes::Instance().AddRecord<GameSettingAsset>("GameSettingAsset");
        Assets::Instance().Open(std::make_shared<FolderSource>("content/resources/", "Resources/"));
        SystemConfig::Initialize();
        AccountServer::Instance().HttpUrlBase = sandbox.accounts.Url();
        AccountServer::Instance().AccessToken = "123";
        ServiceManager::Instance().Init();
    }

    template <class Service>
    static Service& Get() {
        return *ServiceManager::Instance().GetService<Service>();
    }

    // The event's argument once it has been raised.
    template <class Answer, class Start>
    std::optional<Answer> Await(Event<const Answer&>& event, Start start) {
        // The listener is added before start runs, so an answer raised at once is not missed. The
        // result stays empty if the event has not come by the time RunUntil returns.
        Tracked listener;
        std::optional<Answer> answer;
        event.Add(&listener, [&](const Answer& got) { answer = got; });
        start();
        RunUntil([&] { return answer.has_value(); });
        return answer;
    }

    // Developers log in with a name; without one it is the device's own account.
    ServerLoginResponse SignIn(const std::string& name, bool createUser = true) {
        auto& login = Get<LoginService>();
        if (!name.empty()) PlatformManager::Instance().OpenDefaultPlatformLogin();
        const auto servers = Await(login.onServerListRsp, [&] { login.SendServersRequest(); });
        EXPECT_TRUE(servers && servers->IsSuccess());
        // Takes the first server of the list, so the sandbox has to offer at least one.
        ServerLoginRequest request{.Server = servers->ServerList.at(0), .UserName = name, .autoCreateUser = createUser};
        return *Await(login.onServerLoginRsp, [&] { login.SendServerLoginRequest(request); });
    }

    // Runs the whole chain and waits for each answer before the next step, because every step
    // builds on the one before: account, login server, then lobby.
    protocol::PlayerLoginAckMsg EnterGame(const std::string& name) {
        auto& login = Get<LoginService>();
        EXPECT_TRUE(SignIn(name).IsSuccess());
        auto auth = Await(login.onLoginAuthRsp, [&] { login.SendAuthLoginRequest(); });
        // A new account has no role yet. One is created, and the authorisation is asked for again,
        // since the first answer did not let the player in. A stored player skips this.
        if (auth->result() == protocol::RcNoChar) {
            EXPECT_EQ(Await(login.onCreatePlayerRsp, [&] { login.SendCreateRole("Newborn"); })->code(), protocol::RcOk);
            auth = Await(login.onLoginAuthRsp, [&] { login.SendAuthLoginRequest(); });
        }
        EXPECT_EQ(auth->result(), protocol::RcOk);
        // Connects to the lobby last and returns its answer, which carries the player's data.
        return *Await(Get<LobbyLoginService>().onPlayerLoginRsp, [&] { login.SendConnectLobbyReq(); });
    }
};
