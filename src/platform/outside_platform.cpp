#include "platform/outside_platform.h"

#include "base/log.h"
#include "engine/preferences.h"

namespace {

// Stores the player's name and email address, because the service may only provide them at the first login.
void KeepNames(const OutsideSignIn::Account& account) {
    auto& preferences = Preferences::Instance();
    if (!account.nickName.empty()) preferences.SetString("AppleNickName", account.nickName);
    if (!account.email.empty()) preferences.SetString("AppleEmail", account.email);
    preferences.Save();
}

}  // namespace

OutsideSignIn* OutsidePlatform::Service() const {
    const auto& services = OutsideSignIns::Instance().byChannel;
    const auto found = services.find(ChannelType);
    return found == services.end() ? nullptr : found->second.get();
}

void OutsidePlatform::Init(OnResult onResult) {
    IsInited = Service() != nullptr;
    if (!IsInited) LogWarning("{}: this device cannot sign in there", protocol::ChannelType_Name(ChannelType));
    onResult(IsInited ? PlatformCode::Ok : PlatformCode::Error);
}

// Requests during a running sign-in share its result.
void OutsidePlatform::Login(OnResult onResult) {
    mWaiting.push_back(std::move(onResult));
    if (mWaiting.size() > 1) return;
    Forget();
    Service()->SignIn(Guard(this, [this](PlatformCode code, const OutsideSignIn::Account& account) {
        if (code == PlatformCode::Ok && account.token.empty()) code = PlatformCode::Error;
        IsLoggined = code == PlatformCode::Ok;
        if (IsLoggined) {
            SetUserId(account.userId);
            SetUserToken(account.token);
            if (ChannelType == protocol::ChannelType_AppleStore) KeepNames(account);
        }
        for (const OnResult& waiting : std::exchange(mWaiting, {})) waiting(code);
    }));
}

void OutsidePlatform::Logout(OnResult onResult) {
    Forget();
    if (OutsideSignIn* service = Service()) service->SignOut();
    onResult(PlatformCode::Ok);
}

void OutsidePlatform::Forget() {
    IsLoggined = false;
    SetUserId("");
    SetUserToken("");
}
