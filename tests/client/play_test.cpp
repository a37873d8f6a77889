#include <gmock/gmock.h>

#include <cstdlib>

#include "client/game.h"
#include "engine/ui/component.h"
#include "game_fixture.h"
#include "net/network_manager.h"
#include "sandbox/account_server.h"
#include "sandbox/data_host.h"
#include "sandbox/sandbox.h"
#include "sandbox/world.h"
#include "scenes/scene_load_manager.h"
#include "services/bag/universal_bag_service.h"
#include "services/lobby/system_unlock_service.h"
#include "services/profile/user_service.h"
#include "ui/account/login_window.h"
#include "ui/framework/ui_layers.h"

using Play = ClientTest;

TEST_F(Play, OnePlayerLogsOutAndNothingIsLeftForTheNext) {
    sandbox.Do([&] { sandbox.accounts.allowsTypedNames = true; });
    const auto describe = [] {
        const auto& user = Service<UserService>();
        return fmt::format("{}, card of {}, {} silver, market {}", user.Data().UserInfo.role().name(),
                           user.PlayerCardInfo()->CardInfo.brief().role_info().name(),
                           Service<UniversalBagService>().Data().GetItemAmount(2),
                           Service<SystemUnlockService>().IsSystemUnlocked(protocol::SysMarket));
    };
    Do("type Component_ID/InputText admiral \n tap Button_Login \n scene Port \n drag 900,700 to 600,650");
    EXPECT_EQ(describe(), "Admiral Hartwood, card of Admiral Hartwood, 420000 silver, market true");
    NetworkManager::Instance().StartLogout(true);
    Do("scene Login \n see Component_ID/InputText");
    EXPECT_EQ(FindText("Component_ID/InputText"), "admiral");                      // the device stores the last player
    Do("type Component_ID/InputText admiral2 \n tap Button_Login \n scene Port");  // a new player
    const std::string other = describe();
    EXPECT_EQ(other.find("Admiral"), other.npos) << other;
    EXPECT_TRUE(other.ends_with(", 5000 silver, market false")) << other;
}

TEST_F(Play, ANewPlayerSeesTheLoginEffectAndGetsAName) {
    Do("see LoginStart");
    const auto& login = *UIWindowManager::Instance().GetWindow<UILoginWindow>()->GetComponent<ui::Component>();
    EXPECT_TRUE(login.GetChild("Holder")->Visible());  // only visible when it contains the effect
    Do("tap LoginStart \n scene Port");
    EXPECT_THAT(Service<UserService>().Data().UserInfo.role().name(), testing::MatchesRegex("Captain[0-9]{8}"));
}

TEST_F(Play, TheLoginWorksAfterALogoutFromTheLockedPort) {
    Do("quickly tap LoginStart");
    const auto isLocked = [] {
        return SceneLoadManager::Instance().CurrentScene() == "Port" &&
               UILayerManager::Instance().GetLayer(UILayerOrder::TUTORIAL_MASK)->CatchesTouches();
    };
    ASSERT_TRUE(RunUntil(isLocked));
    NetworkManager::Instance().StartLogout(true);
    Do("tap LoginStart \n scene Port");
}

TEST(PlayAfterARestart, PublishedDataIsNotDownloadedAgain) {
    const TestFolder folder;
    const auto downloadsOf = [&](const std::string& script) {
        DestroySingletons();
        folder.Use();
        Folders::Instance().readOnly = Folders().readOnly;
        Game game({.headless = true});
        game.Launch();
        GameTest::Do(script);
        return game.Sandbox().dataHost.TakeRequests();
    };
    EXPECT_GT(downloadsOf("skip the tutorials \n tap LoginStart \n scene Port").size(), 5u);
    EXPECT_EQ(downloadsOf("scene Port"), std::vector<std::string>{"ver.json"});
}

TEST_F(Play, TheGameSpeaksTheLanguageOfTheDevice) {
    setenv("LC_ALL", "zh_CN.UTF-8", 1);
    EXPECT_NO_THROW(Do("quickly tap LoginStart"));
    unsetenv("LC_ALL");
    EXPECT_EQ(FindText("LoginStart"), "启航");
    EXPECT_EQ(UILayerManager::Instance().GetLayer(UILayerOrder::TOP_FINGER_EFFECT)->ChildCount(),
              1);  // at the touched point
}
