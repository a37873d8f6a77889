// The whole client against the sandbox, played by a script.
#include <gtest/gtest.h>

#include <cstdlib>

#include "client/script.h"
#include "config/localization_manager.h"
#include "engine/folders.h"
#include "engine/frame.h"
#include "engine/scene/scene_loop.h"
#include "engine/test_folder.h"
#include "engine/ui/component.h"
#include "net/network_manager.h"
#include "platform/platform_manager.h"
#include "sandbox/sandbox.h"
#include "scenes/scene_load_manager.h"
#include "services/account_web_api.h"
#include "services/service_manager.h"
#include "services/user_service.h"
#include "startup/first_scene.h"
#include "ui/framework/ui_layers.h"

namespace {

struct Play : testing::Test {
    static inline const std::filesystem::path kPacked = Folders().readOnly;

    Play() {
        Folders::Instance().readOnly = kPacked;
        LoadFirstScene();
        AccountServer::Instance().HttpUrlBase = sandbox.accounts.Url();
    }
    ~Play() override {
        SceneLoop::Instance().ApplicationQuit();
        DestroySingletons();
    }

    static void Do(const std::string& script) {
        Script(script).Play([](const std::string&) {});
    }

    // What stands in the topmost object of this name.
    static std::string FindText(const std::string& path) {
        const ui::Object* object = Script::Find(path);
        return object ? object->GetText() : "";
    }

    TestFolder folder;
    sandbox::Sandbox sandbox;
};

TEST_F(Play, OnePlayerLogsOutAndNothingIsLeftForTheNext) {
    sandbox.Do([&] { sandbox.accounts.allowsTypedNames = true; });
    const auto player = [] { return ServiceManager::Instance().GetService<UserService>()->Data().UserInfo.role().name(); };
    Do("type Component_ID/InputText admiral \n tap Button_Login \n scene Port \n drag 900,700 600,650");
    EXPECT_EQ(player(), "Admiral Hartwood");
    NetworkManager::Instance().StartLogout(true);
    Do("scene Login \n see Component_ID/InputText");
    EXPECT_EQ(FindText("Component_ID/InputText"), "admiral");  // the device remembers who played here last
    Do("type Component_ID/InputText 2 \n tap Button_Login \n scene Port");
    EXPECT_NE(player(), "Admiral Hartwood");
}

TEST_F(Play, TheGameSpeaksTheLanguageOfTheDevice) {
    setenv("LC_ALL", "zh_CN.UTF-8", 1);
    Do("tap LoginStart");
    unsetenv("LC_ALL");
    EXPECT_EQ(FindText("LoginStart"), "启航");
    EXPECT_EQ(UILayerManager::Instance().GetLayer(UILayerOrder::TOP_FINGER_EFFECT)->ChildCount(), 1);  // where the finger was
}

// Whatever goes wrong, the player reads what it is, and gets on from there.
TEST_F(Play, TroubleWithTheAccountServerIsToldAndOvercome) {
    const auto trouble = [&](const std::string& path, int status, const std::string& body) {
        sandbox.Do([&] { sandbox.accounts.trouble = {{path, {status, body}}}; });
    };
    const auto noTrouble = [&] { sandbox.Do([&] { sandbox.accounts.trouble.clear(); }); };
    const auto overcome = [&](const std::string& message) {
        Do("see Confirm");
        EXPECT_EQ(FindText("Message"), LocalizationManager::Instance().GetLocalizedStringInCommon(message));
        noTrouble();
        Do("tap Confirm");
    };

    trouble("login_check/info", 500, "");
    overcome("LOC_CHECK_VERSION_UPDATE_ERROR");
    Do("see LoginStart");

    trouble("third_party_login/check", 200, "no JSON at all");
    Do("tap LoginStart");
    overcome("LOC_LOGIN_SERVER_ERROR");
    trouble("third_party_login/check", 200, R"({"code": 148609, "msg": "closed", "data": {}})");
    Do("tap LoginStart");
    overcome("LOC_SERVER_MAINTANENCE_TIPS");
    trouble("third_party_login/check", 200, R"({"code": 2000, "msg": "", "data": {"openid": "x", "token_str": "y", "account_name": "z",
        "login_ip": "127.0.0.1", "login_port": 1, "is_delete": "False", "delete_time": "0", "bind_channels": []}})");
    Do("tap LoginStart");
    overcome("LOC_LOGIN_SERVER_ERROR");
    Do("tap LoginStart \n scene Port");
}

TEST_F(Play, ALineThatBreaksWhileThePortLoadsIsMended) {
    Do("tap LoginStart");
    const auto& loading = SceneLoadManager::Instance().CurrentLoadingScene();
    while (loading != "Port") Frame::Instance().Step(0.01);
    sandbox.Do([&] { sandbox.CutAllLines(); });
    Do("scene Port \n wait 1");
    EXPECT_TRUE(NetworkManager::Instance().LobbyServer()->IsConnected());
}

}  // namespace
