/*
 * Holds the newest game and accounts in memory under mLock, while the thread in Run writes them to
 * disk. Each change raises mGiven and wakes the thread, and a successful write sets mWritten to
 * the number it covers. Changes that come during a write go together into the next one. Load has
 * to come before the first change, because it replaces what is in memory.
 */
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
    // Without a newline, find returns npos, and npos + 1 is 0. The rest is then the whole file,
    // and the comparison fails because the expected line ends with a newline.
    const std::string_view rest = std::string_view(*bytes).substr(bytes->find('\n') + 1);
    if (!bytes->starts_with(FirstLineFor(rest))) throw std::runtime_error("its checksum is wrong");
    return Decode<SavedGame>(rest);
}

}  // namespace

SavedFile::SavedFile(const std::filesystem::path& folder, Callback<void()> onWritten)
    : mFile(folder.empty() ? "" : folder / kName), mOnWritten(std::move(onWritten)) {}

SavedGame SavedFile::Load() {
    if (mFile.empty()) return {};
    const std::filesystem::path ofLastStart = mFile.string() + ".last";
    // The copy is also tried if the main file does not exist.
    for (const auto& file : {mFile, ofLastStart}) {
        if (!std::filesystem::exists(file)) continue;
        try {
            SavedGame game = ReadSavedGame(file);
            std::error_code ignored;
            // The copy is replaced only after the main file has been read successfully, so a
            // damaged file never overwrites it.
            if (file == mFile)
                std::filesystem::copy_file(file, ofLastStart, std::filesystem::copy_options::overwrite_existing,
                                           ignored);
            const std::lock_guard guard(mLock);
            mGame = std::make_shared<SavedGame>(game);
            mAccounts = game.accounts;
            return game;
        } catch (const std::runtime_error& error) {
            LogWarning("The saved game is damaged ({}). It is now {}.", error.what(), SetAside(file).string());
        }
    }
    return {};
}

void SavedFile::Write(SavedGame game) {
    if (mFile.empty()) return;
    const std::lock_guard guard(mLock);
    // Replaces the pointer and not the game behind it, because Run reads the previous game without
    // the lock.
    mGame = std::make_shared<SavedGame>(std::move(game));
    ++mGiven;
    mChanged.notify_all();
}

std::string SavedFile::Accounts() const {
    const std::lock_guard guard(mLock);
    return mAccounts;
}

void SavedFile::WriteAccounts(std::string accounts) {
    if (mFile.empty()) return;
    const std::lock_guard guard(mLock);
    mAccounts = std::move(accounts);
    ++mGiven;
    mChanged.notify_all();
}

bool SavedFile::WaitUntilWritten() {
    std::unique_lock guard(mLock);
    const int64_t number = mGiven;
    // Waits only for changes given so far: with mGiven at 5, a later change 6 does not prolong the
    // wait. If writing is already failing, this returns at once.
    mChanged.wait(guard, [&] { return mWritten >= number || mIsFailing; });
    return mWritten >= number;
}

int64_t SavedFile::Given() const {
    const std::lock_guard guard(mLock);
    return mGiven;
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
    // After a stop request the wait returns its condition, so the loop goes on while a change is
    // unwritten and then ends.
    while (mChanged.wait(guard, token, [this] { return mWritten < mGiven; })) {
        const bool isLastChance = token.stop_requested();
        const auto last = mGame;
        std::string accounts = mAccounts;
        // If change 8 comes while 7 is being written, mWritten becomes 7 and the loop runs again.
        const int64_t number = mGiven;
        guard.unlock();
        SavedGame game = *last;
        game.accounts = std::move(accounts);
        const bool isWritten = TryToWrite(game);
        guard.lock();
        mIsFailing = !isWritten;
        // Waiting threads need the lock to go on, so they also see mWritten, which is set below.
        mChanged.notify_all();
        if (isWritten) {
            mWritten = number;
            Post(mOnWritten);
        } else {
            if (isLastChance) return;
            // New changes do not shorten the pause, but a stop request does, and one last attempt
            // follows.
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
        // mIsFailing still holds the result of the previous attempt, so a series of failures is
        // logged once.
        if (!mIsFailing) LogError("The sandbox cannot save, and answers nothing until it can: {}", error.what());
        return false;
    }
}

}  // namespace sandbox
