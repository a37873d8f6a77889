// The one file in which the sandbox keeps all. It is replaced whole, by a thread of its own.
#pragma once

#include <condition_variable>
#include <filesystem>
#include <memory>
#include <mutex>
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
    std::string accounts;  // the account server's own
    FIELDS(date, records, players, accounts)
};

class SavedFile {
public:
    static constexpr char kName[] = "sandbox.save";

    // Without a folder all counts as written at once. The callback is posted after each writing.
    SavedFile(const std::filesystem::path& folder, Callback<void()> onWritten);

    // A damaged file gets another name, and the game goes on as it was when it last started.
    SavedGame Load();

    // What is given is counted from 1. A newer game takes the place of one that still waits.
    void Write(SavedGame game);  // the accounts stay as they are
    int64_t Given() const;
    int64_t Written() const;
    bool IsFailing() const;  // it has been logged, and is tried again and again

    // For the account server's threads, which wait for no frame.
    std::string Accounts() const;
    void WriteAccounts(std::string accounts);  // with the last game
    bool WaitUntilWritten();                   // all that was given; false when the disk fails

private:
    void Run(const std::stop_token& token);
    bool TryToWrite(const SavedGame& game) const;

    const std::filesystem::path mFile;
    const Callback<void()> mOnWritten;
    mutable std::mutex mLock;
    std::condition_variable_any mChanged;
    std::shared_ptr<const SavedGame> mGame = std::make_shared<SavedGame>();  // the last one
    std::string mAccounts;
    int64_t mGiven = 0, mWritten = 0;
    bool mIsFailing = false;
    std::jthread mThread{[this](const std::stop_token& token) { Run(token); }};  // ends when all is written
};

}  // namespace sandbox
