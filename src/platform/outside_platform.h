// Signing in with an account that the player has somewhere else.
#pragma once

#include <memory>
#include <unordered_map>
#include <vector>

#include "base/singleton.h"
#include "platform/third_platform.h"
#include "protocol/player/player_types.pb.h"

// The other service's own sign-in. A build for a device that has one puts it in OutsideSignIns; answers may come from
// anywhere on the main thread, once for each call.
class OutsideSignIn {
public:
    struct Account {
        std::string userId, token;
        std::string nickName = {}, email = {};  // where the service tells them, some only with the first sign-in
    };

    virtual ~OutsideSignIn() = default;
    virtual void SignIn(Callback<void(PlatformCode, const Account&)> onResult) = 0;
    virtual void SignOut() = 0;
};

struct OutsideSignIns : Singleton<OutsideSignIns> {
    std::unordered_map<protocol::ChannelType, std::unique_ptr<OutsideSignIn>> byChannel;
};

class OutsidePlatform : public ThirdPlatform {
public:
    using ThirdPlatform::ThirdPlatform;
    void Init(OnResult onResult) override;
    void Login(OnResult onResult) override;
    void Logout(OnResult onResult) override;

private:
    OutsideSignIn* Service() const;  // null where this device has none
    void Forget();

    std::vector<OnResult> mWaiting;  // for the sign-in that is under way
};
