#include "platform/login_platforms.h"

#include "engine/preferences.h"

namespace {
constexpr const char* kLocalUserIdKey = "LOCAL_USER_ID_KEY";
}

void LocalPlatform::Init(OnResult onResult) {
    ThirdPlatform::SetUserId(Preferences::Instance().GetString(kLocalUserIdKey));
    IsInited = true;
    onResult(PlatformCode::Ok);
}

void LocalPlatform::Login(OnResult onResult) {
    ThirdPlatform::SetUserId(Preferences::Instance().GetString(kLocalUserIdKey));
    IsLoggined = true;
    onResult(PlatformCode::Ok);
}

void LocalPlatform::Logout(OnResult onResult) {
    IsLoggined = false;
    onResult(PlatformCode::Ok);
}

void LocalPlatform::SetUserId(std::string userId) {
    Preferences::Instance().SetString(kLocalUserIdKey, userId);
    Preferences::Instance().Save();
    ThirdPlatform::SetUserId(std::move(userId));
}

void DefaultPlatform::Init(OnResult onResult) {
    IsInited = true;
    onResult(PlatformCode::Ok);
}

void DefaultPlatform::Login(OnResult onResult) {
    IsLoggined = true;
    onResult(PlatformCode::Ok);
}

void DefaultPlatform::Logout(OnResult onResult) {
    IsLoggined = false;
    onResult(PlatformCode::Ok);
}
