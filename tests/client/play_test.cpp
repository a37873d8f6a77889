#include <cstdlib>

#include "client/play.h"
#include "engine/ui/component.h"
#include "net/network_manager.h"
#include "services/bag/universal_bag_service.h"
#include "services/lobby/system_unlock_service.h"
#include "services/profile/user_service.h"
#include "ui/framework/ui_layers.h"

TEST_F(Play, OnePlayerLogsOutAndNothingIsLeftForTheNext) {
    sandbox.Do([&] {
        sandbox.accounts.allowsTypedNames = true;
        sandbox.FindPlayer("admiral")->data.add_sys_id(protocol::SysGacha);
    });
    const auto describe = [] {
        const auto& user = Get<UserService>();
        while (!user.PlayerCardInfo()) Frame::Instance().Step(0.01);
        return fmt::format("{}, card of {}, {} gold, gacha {}", user.Data().UserInfo.role().name(),
                           user.PlayerCardInfo()->CardInfo.brief().role_info().name(),
                           Get<UniversalBagService>().Data().GetItemAmount(2),
                           Get<SystemUnlockService>().IsSystemUnlocked(protocol::SysGacha));
    };
    Do("type Component_ID/InputText admiral \n tap Button_Login \n scene Port \n drag 900,700 600,650");
    EXPECT_EQ(describe(), "Admiral Hartwood, card of Admiral Hartwood, 4200 gold, gacha true");
    NetworkManager::Instance().StartLogout(true);
    Do("scene Login \n see Component_ID/InputText");
    EXPECT_EQ(FindText("Component_ID/InputText"), "admiral");               // the device remembers who played here last
    Do("type Component_ID/InputText 2 \n tap Button_Login \n scene Port");  // "admiral2", whom nobody knows yet
    const std::string other = describe();
    EXPECT_EQ(other.find("Admiral"), other.npos) << other;
    EXPECT_TRUE(other.ends_with(", 0 gold, gacha false")) << other;
}

TEST_F(Play, WhatTheOperatorsPublishedIsStillThereInTheNextRun) {
    Do("tap LoginStart \n scene Port");
    EXPECT_GT(sandbox.dataHost.TakeRequests().size(), 5u);
    Quit();
    Start();
    Do("scene Port");  // the device knows its player
    EXPECT_EQ(sandbox.dataHost.TakeRequests(), std::vector<std::string>{"ver.json"});
}

TEST_F(Play, TheGameSpeaksTheLanguageOfTheDevice) {
    setenv("LC_ALL", "zh_CN.UTF-8", 1);
    Do("tap LoginStart");
    unsetenv("LC_ALL");
    EXPECT_EQ(FindText("LoginStart"), "启航");
    EXPECT_EQ(UILayerManager::Instance().GetLayer(UILayerOrder::TOP_FINGER_EFFECT)->ChildCount(),
              1);  // where the finger was
}
