// The whole client against the sandbox, played by scripts. Whatever a test does, no secret may reach the log.
#pragma once

#include <gtest/gtest.h>

#include "base/log_watch.h"
#include "client/script.h"
#include "config/localization_manager.h"
#include "engine/device.h"
#include "engine/folders.h"
#include "engine/frame.h"
#include "engine/scene/scene_loop.h"
#include "engine/test_folder.h"
#include "engine/ui/object.h"
#include "sandbox/account_server.h"
#include "sandbox/data_host.h"
#include "sandbox/door.h"
#include "sandbox/sandbox.h"
#include "sandbox/world.h"
#include "services/account/account_web_api.h"
#include "services/service_manager.h"
#include "startup/first_scene.h"

inline void Do(const std::string& script) {
    Script(script).Play([](const std::string&) {});
}

// What stands in the topmost object of this name.
inline std::string FindText(const std::string& path) {
    const ui::Object* object = Script::Find(path);
    return object ? object->GetText() : "";
}

// The player reads this in a message box.
inline void ExpectBox(const std::string& message) {
    Do("see Confirm");
    EXPECT_EQ(FindText("Message"), LocalizationManager::Instance().GetLocalizedStringInCommon(message));
}

struct Play : testing::Test {
    static inline const std::filesystem::path kPacked = Folders().readOnly;

    Play() {
        IsNetworkReachable = [] { return true; };  // the sandbox is, whatever else is
        Start();
    }
    ~Play() override {
        Quit();
        sandbox.Do([this] {
            for (const sandbox::Player* player : sandbox.world.Players())
                for (const std::string& secret : {sandbox.accounts.tokens[player->account], player->magic})
                    EXPECT_TRUE(secret.empty() || !WasLogged(secret)) << secret;
        });
    }

    // A run of the client, of which a test can have several.
    void Start() {
        folder.Use();
        Folders::Instance().readOnly = kPacked;
        LoadFirstScene();
        AccountServer::Instance().HttpUrlBase = sandbox.accounts.Url();
    }
    static void Quit() {
        SceneLoop::Instance().ApplicationQuit();
        DestroySingletons();
    }

    template <class Service>
    static Service& Get() {
        return *ServiceManager::Instance().GetService<Service>();
    }

    // What the account server answers to such a request until it answers as usual again.
    void AccountsAnswer(const std::string& path, int status, const std::string& body) {
        sandbox.Do([&] { sandbox.accounts.trouble = {{path, {status, body}}}; });
    }
    void AccountsAnswerAsUsual() {
        sandbox.Do([&] { sandbox.accounts.trouble.clear(); });
    }

    TestFolder folder;
    sandbox::Sandbox sandbox;
};
