// The file with the sandbox's whole state, written on its own thread.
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
    int64_t date = 0;  // 0 if there is no saved game
    Records::Bytes records;
    std::vector<SavedPlayer> players;
    std::string accounts;
    FIELDS(date, records, players, accounts)
};

class SavedFile {
public:
    static constexpr char kName[] = "sandbox.save";

    // An empty folder path turns saving off. onWritten runs after each change of the file.
    SavedFile(const std::filesystem::path& folder, Callback<void()> onWritten);

    // If the file is damaged, renames it and loads the copy from the last start.
    SavedGame Load();

    // Given() is the number of the last change passed to this object, Written() that of the last one on disk.
    void Write(SavedGame game);  // ignores game.accounts
    int64_t Given() const;
    int64_t Written() const;
    bool IsFailing() const;  // writing has failed, and is retried

    // Accounts and WriteAccounts may be called from any thread.
    std::string Accounts() const;
    void WriteAccounts(std::string accounts);  // replaces the accounts in the file
    bool WaitUntilWritten();                   // returns false if the disk fails

private:
    void Run(const std::stop_token& token);
    bool TryToWrite(const SavedGame& game) const;

    const std::filesystem::path mFile;
    const Callback<void()> mOnWritten;
    mutable std::mutex mLock;
    std::condition_variable_any mChanged;
    std::shared_ptr<const SavedGame> mGame = std::make_shared<SavedGame>();
    std::string mAccounts;
    int64_t mGiven = 0, mWritten = 0;
    bool mIsFailing = false;
    // When stopped, first writes what is left.
    std::jthread mThread{[this](const std::stop_token& token) { Run(token); }};
};

}  // namespace sandbox
