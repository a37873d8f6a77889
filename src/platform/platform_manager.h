// The available ways to sign in, and the one used for the next login.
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

    // Adds an external account that can be bound to the game account.
    void AddBindPlatform(std::unique_ptr<ThirdPlatform> platform);
    bool IsExistBindPlatform() const { return !mBindPlatforms.empty(); }
    const std::vector<BindPlatformInfo>& BindPlatformInfos() const { return mBindPlatformInfos; }
    const BindPlatformInfo* GetBindPlatformInfo(protocol::ChannelType channel) const;
    ThirdPlatform* GetBindPlatform(protocol::ChannelType channel) const;
    void UpdateBindingList(const nlohmann::json& bindings);  // JSON from the account server
    Event<> onBindingListUpdated;

    ThirdPlatform& LocalPlatform() const { return *mLocalPlatform; }
    ThirdPlatform* LoginPlatform() const { return mLoginPlatform; }  // null if the selected channel has none
    void SetLoginPlatform(protocol::ChannelType channel);
    void OpenDefaultPlatformLogin();  // lets developers log in with just a name

    void Login(bool needLogout, OnResult onResult);
    void Logout(bool includeBindPlatforms);
    void LoginBindPlatform(protocol::ChannelType channel, OnResult onResult);
    void LogoutBindPlatform(protocol::ChannelType channel, OnResult onResult);

private:
    const std::unique_ptr<ThirdPlatform> mLocalPlatform;
    std::unique_ptr<ThirdPlatform> mDefaultPlatform;
    std::vector<std::unique_ptr<ThirdPlatform>> mBindPlatforms;
    std::vector<BindPlatformInfo> mBindPlatformInfos;  // in the order of mBindPlatforms
    ThirdPlatform* mLoginPlatform;
};
