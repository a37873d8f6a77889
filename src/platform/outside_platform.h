// Sign-in with an external account of the player.
#pragma once

#include <memory>
#include <unordered_map>
#include <vector>

#include "base/singleton.h"
#include "platform/third_platform.h"
#include "protocol/player/player_types.pb.h"

// Implementations are registered in OutsideSignIns. SignIn must call back exactly once, on the main thread.
class OutsideSignIn {
public:
    struct Account {
        std::string userId, token;
        std::string nickName = {}, email = {};  // some services only provide them at the first sign-in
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
    OutsideSignIn* Service() const;  // null if this device has no such service
    void Forget();

    std::vector<OnResult> mWaiting;  // callbacks for the running sign-in
};
