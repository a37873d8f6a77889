// Ways to sign in without an external account.
#pragma once

#include "platform/third_platform.h"
#include "protocol/player/player_types.pb.h"

// The device's own account, with an id assigned by the server.
class LocalPlatform : public ThirdPlatform {
public:
    LocalPlatform() : ThirdPlatform(protocol::ChannelType_Local) {}
    void Init(OnResult onResult) override;
    void Login(OnResult onResult) override;
    void Logout(OnResult onResult) override;
    void SetUserId(std::string userId) override;
};

// For developers: the account is just the typed name.
class DefaultPlatform : public ThirdPlatform {
public:
    explicit DefaultPlatform(protocol::ChannelType channel = protocol::ChannelType_Test) : ThirdPlatform(channel) {}
    void Init(OnResult onResult) override;
    void Login(OnResult onResult) override;
    void Logout(OnResult onResult) override;
};
