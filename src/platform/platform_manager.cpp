/*
 * Chooses between the local account, external accounts and a developer login, and signs in or out
 * with the chosen one. mLoginPlatform is a plain pointer into the platforms that the other members
 * own, so it must be redirected before its target is destroyed. Sign-ins go through LogIn and
 * WhenInited, which initialise a platform at its first use and pass the outcome to the caller's
 * callback.
 */
#include "platform/platform_manager.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "base/log.h"
#include "framework/web/json_fields.h"
#include "platform/login_platforms.h"
#include "platform/outside_platform.h"

namespace {

using OnResult = ThirdPlatform::OnResult;

// The operation runs only once Init reports Ok; any other code goes straight to the caller. A null
// platform, as returned for an unknown channel, gives Error.
void WhenInited(ThirdPlatform* platform, OnResult onResult, void (ThirdPlatform::*operation)(OnResult)) {
    if (!platform) return onResult(PlatformCode::Error);
    if (platform->IsInited) return (platform->*operation)(onResult);
    platform->Init(Guard(platform, [platform, onResult, operation](PlatformCode code) {
        if (code == PlatformCode::Ok) (platform->*operation)(onResult);
        else onResult(code);
    }));
}

void LogIn(ThirdPlatform* platform, OnResult onResult) {
    // An existing login counts as success without calling Login again. A null platform falls
    // through to WhenInited, which answers Error.
    if (platform && platform->IsInited && platform->IsLoggined) onResult(PlatformCode::Ok);
    else WhenInited(platform, onResult, &ThirdPlatform::Login);
}

}  // namespace

// mLocalPlatform is declared before mLoginPlatform and therefore initialised first; the pointer
// taken here depends on that order.
PlatformManager::PlatformManager()
    : mLocalPlatform(std::make_unique<::LocalPlatform>()), mLoginPlatform(mLocalPlatform.get()) {}

void PlatformManager::Init(OnResult onResult) {
    for (const auto channel : {protocol::ChannelType_GooglePlay, protocol::ChannelType_FaceBook})
        AddBindPlatform(std::make_unique<OutsidePlatform>(channel));
    // Only the login platform is initialised here. The external ones wait until WhenInited needs
    // them.
    mLoginPlatform->Init(onResult);
}

void PlatformManager::AddBindPlatform(std::unique_ptr<ThirdPlatform> platform) {
    // The info comes first because the move below leaves `platform` null.
    mBindPlatformInfos.push_back({platform->ChannelType, "", false});
    mBindPlatforms.push_back(std::move(platform));
}

const BindPlatformInfo* PlatformManager::GetBindPlatformInfo(protocol::ChannelType channel) const {
    for (const auto& info : mBindPlatformInfos)
        if (info.ChannelType == channel) return &info;
    LogWarning("bind platform info={} is null", protocol::ChannelType_Name(channel));
    return nullptr;
}

ThirdPlatform* PlatformManager::GetBindPlatform(protocol::ChannelType channel) const {
    for (const auto& platform : mBindPlatforms)
        if (platform->ChannelType == channel) return platform.get();
    LogWarning("bind platform={} is null", protocol::ChannelType_Name(channel));
    return nullptr;
}

void PlatformManager::UpdateBindingList(const nlohmann::json& bindings) {
    // Everything starts as unbound, so an account missing from the new list loses its old nickname
    // and mark.
    for (auto& info : mBindPlatformInfos) info = {info.ChannelType, "", false};
    for (const auto& binding : bindings) {
        const auto channel = static_cast<protocol::ChannelType>(NumberOf(binding, "channel_type"));
        // Channels without an entry are skipped, so the search below can't fail. If a channel
        // occurs twice, its last binding wins.
        if (!GetBindPlatformInfo(channel)) continue;
        *std::ranges::find(mBindPlatformInfos, channel, &BindPlatformInfo::ChannelType) = {
            channel, TextOf(binding, "nickname"), true};
    }
    onBindingListUpdated.Raise();
}

void PlatformManager::SetLoginPlatform(protocol::ChannelType channel) {
    // An unknown channel makes mLoginPlatform null, and a later Login then reports Error.
    mLoginPlatform = channel == mLocalPlatform->ChannelType ? mLocalPlatform.get() : GetBindPlatform(channel);
}

void PlatformManager::OpenDefaultPlatformLogin() {
    if (mLoginPlatform && mLoginPlatform->ChannelType == protocol::ChannelType_Test) return;
    mDefaultPlatform = std::make_unique<DefaultPlatform>();
    // The pointer must move to the new platform before the list is cleared, as it may point to one
    // of the external platforms destroyed there.
    mLoginPlatform = mDefaultPlatform.get();
    mBindPlatforms.clear();
    mBindPlatformInfos.clear();
    mLoginPlatform->Init({});
}

void PlatformManager::Login(bool needLogout, OnResult onResult) {
    if (!needLogout) return LogIn(mLoginPlatform, onResult);
    const auto logInAgain = [this, onResult](PlatformCode code) {
        // mLoginPlatform is read when the logout ends, so a platform selected meanwhile is the one
        // logged in. If the logout gives UserCancel, no login starts and the caller gets
        // UserCancel.
        if (code == PlatformCode::Ok) LogIn(mLoginPlatform, onResult);
        else onResult(code);
    };
    WhenInited(mLoginPlatform, Unguarded(logInAgain), &ThirdPlatform::Logout);
}

void PlatformManager::Logout(bool includeBindPlatforms) {
    mLocalPlatform->Logout({});
    if (mLoginPlatform && mLoginPlatform->IsLoggined) mLoginPlatform->Logout({});
    if (!includeBindPlatforms) return;
    for (const auto& platform : mBindPlatforms)
        if (platform->IsLoggined) platform->Logout({});
}

void PlatformManager::LoginBindPlatform(protocol::ChannelType channel, OnResult onResult) {
    LogIn(GetBindPlatform(channel), onResult);
}

void PlatformManager::LogoutBindPlatform(protocol::ChannelType channel, OnResult onResult) {
    // Unlike Logout(), this initialises the platform if necessary and reports the result.
    WhenInited(GetBindPlatform(channel), onResult, &ThirdPlatform::Logout);
}
