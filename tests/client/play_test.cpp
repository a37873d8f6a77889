#include <cstdlib>

#include "client/play.h"
#include "engine/ui/component.h"
#include "net/network_manager.h"
#include "services/user_service.h"
#include "ui/framework/ui_layers.h"

TEST_F(Play, OnePlayerLogsOutAndNothingIsLeftForTheNext) {
    sandbox.Do([&] { sandbox.accounts.allowsTypedNames = true; });
    const auto player = [] { return Get<UserService>().Data().UserInfo.role().name(); };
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
