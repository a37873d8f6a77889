// The one file in which the sandbox keeps all. It is replaced whole, by a thread of its own.
#pragma once

#include <condition_variable>
#include <filesystem>
#include <mutex>
#include <optional>
#include <thread>
#include <vector>

#include "base/tracked.h"
#include "sandbox/records.h"

namespace sandbox {

struct SavedPlayer {
    std::string account;
    uint32_t accountId = 0;
    std::string data;
    Records::Bytes records;
    FIELDS(account, accountId, data, records)
};

struct SavedGame {
    int64_t date = 0;  // 0: there is none yet
    Records::Bytes records;
    std::vector<SavedPlayer> players;
    FIELDS(date, records, players)
};

class SavedFile {
public:
    static constexpr char kName[] = "sandbox.save";

    // Without a folder all counts as written at once. The callback is posted after each writing.
    SavedFile(const std::filesystem::path& folder, Callback<void()> onWritten);

    SavedGame Load() const;  // a damaged file gets another name, and the game begins anew

    // What is given is counted from 1. A newer game takes the place of one that still waits.
    void Write(SavedGame game);
    int64_t Given() const { return mGiven; }
    int64_t Written() const;
    bool IsFailing() const;  // it has been logged, and is tried again and again

private:
    void Run(const std::stop_token& token);
    bool TryToWrite(const SavedGame& game) const;

    const std::filesystem::path mFile;
    const Callback<void()> mOnWritten;
    mutable std::mutex mLock;
    std::condition_variable_any mChanged;
    std::optional<SavedGame> mWaiting;
    int64_t mGiven = 0, mWritten = 0;
    bool mIsFailing = false;
    std::jthread mThread{[this](const std::stop_token& token) { Run(token); }};  // ends when all is written
};

}  // namespace sandbox
