#include "client/play.h"
#include "net/network_manager.h"
#include "services/user_service.h"

TEST_F(Play, OnePlayerLogsOutAndNothingIsLeftForTheNext) {
    sandbox.Do([&] { sandbox.accounts.allowsTypedNames = true; });
    const auto player = [] { return Get<UserService>().Data().UserInfo.role().name(); };
    Do("type Component_ID/input admiral \n tap Button_Login \n scene Port \n drag 900,700 600,650");
    EXPECT_EQ(player(), "Admiral Hartwood");
    NetworkManager::Instance().StartLogout(true);
    Do("scene Login \n see Component_ID/input");
    EXPECT_EQ(FindText("Component_ID/input"), "admiral");  // the device remembers who played here last
    Do("type Component_ID/input 2 \n tap Button_Login \n scene Port");
    EXPECT_NE(player(), "Admiral Hartwood");
}
