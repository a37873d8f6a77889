/*
 * Logs in twice with one client info record and checks that the session, account and channel are
 * renewed while the rest of the record is kept.
 */
#include "services/account/client_info.h"

#include "game_fixture.h"
#include "platform/outside_platform.h"
#include "platform/platform_manager.h"
#include "protocol/player/client_info_data.pb.h"

using ClientInfoTest = GameTest;

TEST_F(ClientInfoTest, EachLoginHasANewSessionAndItsChannel) {
    protocol::ClientInfo info;
    info.set_key("kept");
    InitializeClientInfo(info, "anna");
    EXPECT_EQ(info.dev_info().channel(), "Local");
    const std::string session = info.session();
    // The address shows later that the second login fills the same object instead of replacing it.
    const protocol::DevInfo* device = &info.dev_info();

    auto& platforms = PlatformManager::Instance();
    platforms.AddBindPlatform(std::make_unique<OutsidePlatform>(protocol::ChannelType_TaptapInt));
    platforms.SetLoginPlatform(protocol::ChannelType_TaptapInt);
    InitializeClientInfo(info, "bert");
    EXPECT_NE(info.session(), session);
    EXPECT_EQ(info.session(), SocketSession::CurrentSessionId());
    // The key was set before the first login and survives both.
    EXPECT_EQ(info.key() + info.acct(), "keptbert");
    EXPECT_EQ(&info.dev_info(), device);
    EXPECT_EQ(device->channel(), "TAPTAP_INT");
    EXPECT_EQ(device->download_channel(), "GooglePlay");
}
