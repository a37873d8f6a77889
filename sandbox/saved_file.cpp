#include "sandbox/saved_file.h"

#include <zlib.h>

#include <utility>

#include "base/post.h"
#include "engine/files.h"

namespace sandbox {

namespace {

constexpr auto kPauseAfterFailure = std::chrono::milliseconds(200);

std::string FirstLineFor(std::string_view rest) {
    return fmt::format("sandbox 1 {:08x}\n", crc32_z(0, reinterpret_cast<const Bytef*>(rest.data()), rest.size()));
}

SavedGame ReadSavedGame(const std::filesystem::path& file) {
    const auto bytes = ReadFile(file);
    if (!bytes) throw std::runtime_error("it cannot be read");
    const std::string_view rest = std::string_view(*bytes).substr(bytes->find('\n') + 1);
    if (!bytes->starts_with(FirstLineFor(rest))) throw std::runtime_error("its checksum is wrong");
    return Decode<SavedGame>(rest);
}

std::filesystem::path SetAside(const std::filesystem::path& file) {
    for (int number = 1;; ++number)
        if (const auto name = fmt::format("{}.damaged-{}", file.string(), number); !std::filesystem::exists(name)) {
            std::filesystem::rename(file, name);
            return name;
        }
}

}  // namespace

SavedFile::SavedFile(const std::filesystem::path& folder, Callback<void()> onWritten)
    : mFile(folder.empty() ? "" : folder / kName), mOnWritten(std::move(onWritten)) {}

SavedGame SavedFile::Load() const {
    if (mFile.empty() || !std::filesystem::exists(mFile)) return {};
    try {
        return ReadSavedGame(mFile);
    } catch (const std::runtime_error& error) {
        LogWarning("The saved game is damaged ({}). It is now {}.", error.what(), SetAside(mFile).string());
        return {};
    }
}

void SavedFile::Write(SavedGame game) {
    if (mFile.empty()) return;
    const std::lock_guard guard(mLock);
    mWaiting = std::move(game);
    ++mGiven;
    mChanged.notify_all();
}

int64_t SavedFile::Written() const {
    const std::lock_guard guard(mLock);
    return mWritten;
}

bool SavedFile::IsFailing() const {
    const std::lock_guard guard(mLock);
    return mIsFailing;
}

void SavedFile::Run(const std::stop_token& token) {
    std::unique_lock guard(mLock);
    while (mChanged.wait(guard, token, [this] { return mWaiting.has_value(); })) {
        const bool isLastChance = token.stop_requested();
        SavedGame game = *std::exchange(mWaiting, {});
        const int64_t number = mGiven;
        guard.unlock();
        const bool isWritten = TryToWrite(game);
        guard.lock();
        mIsFailing = !isWritten;
        if (isWritten) {
            mWritten = number;
            Post(mOnWritten);
        } else {
            if (isLastChance) return;
            if (!mWaiting) mWaiting = std::move(game);
            mChanged.wait_for(guard, token, kPauseAfterFailure, [] { return false; });
        }
    }
}

bool SavedFile::TryToWrite(const SavedGame& game) const {
    try {
        const std::string bytes = Encode(game);
        WriteFile(mFile, FirstLineFor(bytes) + bytes);
        return true;
    } catch (const std::exception& error) {
        if (!mIsFailing) LogError("The sandbox cannot save, and answers nothing until it can: {}", error.what());
        return false;
    }
}

}  // namespace sandbox
