#include "platform/login_platforms.h"

#include "base/log.h"
#include "engine/file_writer.h"
#include "engine/files.h"
#include "engine/folders.h"
#include "engine/preferences.h"
#include "framework/assets/checksum.h"

namespace {

constexpr const char* kLocalUserIdKey = "LOCAL_USER_ID_KEY";

// A second copy of the local account's id, because without the id the player would lose their progress.
std::filesystem::path FileOfId() { return Folders::Instance().writable / "local_player"; }

std::string WithChecksum(const std::string& id) { return fmt::format("{:08x} {}", ComputeCRC32OfBytes(id), id); }

std::string LoadId() {
    FileWriter::Instance().Finish();
    if (const auto text = ReadFile(FileOfId()); text && text->size() >= 9)
        if (const std::string id = text->substr(9); *text == WithChecksum(id)) return id;
    return Preferences::Instance().GetString(kLocalUserIdKey);
}

}  // namespace

void LocalPlatform::Init(OnResult onResult) {
    ThirdPlatform::SetUserId(LoadId());
    IsInited = true;
    onResult(PlatformCode::Ok);
}

void LocalPlatform::Login(OnResult onResult) {
    if (!IsInited) ThirdPlatform::SetUserId(LoadId());
    IsLoggined = true;
    onResult(PlatformCode::Ok);
}

void LocalPlatform::Logout(OnResult onResult) {
    IsLoggined = false;
    onResult(PlatformCode::Ok);
}

void LocalPlatform::SetUserId(std::string userId) {
    if (userId != UserId()) {  // delete the old file, so that a failed write doesn't restore the previous account
        FileWriter::Instance().Finish();
        std::error_code missing;
        std::filesystem::remove(FileOfId(), missing);
    }
    FileWriter::Instance().Write(FileOfId(), WithChecksum(userId));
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
