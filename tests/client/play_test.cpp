// The whole client against the sandbox, played by a script.
#include <gtest/gtest.h>

#include "client/script.h"
#include "engine/folders.h"
#include "engine/scene/scene_loop.h"
#include "engine/test_folder.h"
#include "platform/platform_manager.h"
#include "sandbox/sandbox.h"
#include "services/account_web_api.h"
#include "services/service_manager.h"
#include "services/user_service.h"
#include "startup/first_scene.h"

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

    TestFolder folder;
    sandbox::Sandbox sandbox;
};

TEST_F(Play, APlayerLogsInAndReachesThePort) {
    sandbox.Do([&] { sandbox.accounts.allowsTypedNames = true; });
    Do("type Component_ID/input admiral \n tap Button_Login \n scene Port \n drag 900,700 600,650");
    EXPECT_EQ(ServiceManager::Instance().GetService<UserService>()->Data().UserInfo.role().name(), "Admiral Hartwood");
}

}  // namespace
