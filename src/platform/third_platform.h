// A way to sign in.
#pragma once

#include <string>
#include <utility>

#include "base/names.h"
#include "base/tracked.h"
#include "protocol/player/player_types.pb.h"

// Channel names as used by the servers.
ENUM(EChannelType, None, Test, Debug, Local, GooglePlay = 101, FaceBook, AppleStore, TAPTAP, TAPTAP_INT, QQHall)
inline std::string ChannelName(protocol::ChannelType channel) { return EnumName(static_cast<EChannelType>(channel)); }

enum class PlatformCode {
    None = 0,
    Error = 100,
    UserCancel = 101,
    ExistLocalUser = 102,  // the device has another local account
    Ok = 200,
};

// Each operation calls its callback exactly once.
class ThirdPlatform : public Tracked {
public:
    using OnResult = Callback<void(PlatformCode)>;

    explicit ThirdPlatform(protocol::ChannelType channel) : ChannelType(channel) {}
    virtual ~ThirdPlatform() = default;

    virtual void Init(OnResult onResult) = 0;
    virtual void Login(OnResult onResult) = 0;
    virtual void Logout(OnResult onResult) = 0;

    const std::string& UserId() const { return mUserId; }
    const std::string& UserToken() const { return mUserToken; }  // secret: never log it
    virtual void SetUserId(std::string userId) { mUserId = std::move(userId); }
    void SetUserToken(std::string userToken) { mUserToken = std::move(userToken); }

    const protocol::ChannelType ChannelType;
    bool IsInited = false;
    bool IsLoggined = false;

private:
    std::string mUserId;
    std::string mUserToken;
};

// Whether the player has bound an external account to the game account.
struct BindPlatformInfo {
    protocol::ChannelType ChannelType;
    std::string NickName;
    bool IsBind = false;
};
