// The ways to sign in that the game offers, and the one that the next login uses.
#pragma once

#include <nlohmann/json_fwd.hpp>

#include <memory>
#include <vector>

#include "base/event.h"
#include "base/singleton.h"
#include "platform/third_platform.h"
#include "protocol/player/player_types.pb.h"

class PlatformManager : public Singleton<PlatformManager> {
public:
    using OnResult = ThirdPlatform::OnResult;

    PlatformManager();
    void Init(OnResult onResult);

    // Outside accounts that can be bound to the game account, each with whether it is.
    void AddBindPlatform(std::unique_ptr<ThirdPlatform> platform);
    bool IsExistBindPlatform() const { return !mBindPlatforms.empty(); }
    const std::vector<BindPlatformInfo>& BindPlatformInfos() const { return mBindPlatformInfos; }
    const BindPlatformInfo* GetBindPlatformInfo(protocol::ChannelType channel) const;
    ThirdPlatform* GetBindPlatform(protocol::ChannelType channel) const;
    void UpdateBindingList(const nlohmann::json& bindings);  // as the account server gives it
    Event<> onBindingListUpdated;

    ThirdPlatform& LocalPlatform() const { return *mLocalPlatform; }
    ThirdPlatform* LoginPlatform() const { return mLoginPlatform; }  // null after a channel that has none was chosen
    void SetLoginPlatform(protocol::ChannelType channel);
    void OpenDefaultPlatformLogin();  // for developers, when the account server allows it

    void Login(bool needLogout, OnResult onResult);
    void Logout(bool includeBindPlatforms);
    void LoginBindPlatform(protocol::ChannelType channel, OnResult onResult);
    void LogoutBindPlatform(protocol::ChannelType channel, OnResult onResult);

private:
    const std::unique_ptr<ThirdPlatform> mLocalPlatform;
    std::unique_ptr<ThirdPlatform> mDefaultPlatform;
    std::vector<std::unique_ptr<ThirdPlatform>> mBindPlatforms;
    std::vector<BindPlatformInfo> mBindPlatformInfos;  // in the same order
    ThirdPlatform* mLoginPlatform;
};
