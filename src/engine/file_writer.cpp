/*
 * Queues contents by path and writes them one at a time on the thread that executes Run. Newer
 * content replaces what still waits for the same path.
 */
#include "engine/file_writer.h"

#include "base/log.h"
#include "engine/files.h"

void FileWriter::Write(const std::filesystem::path& file, std::string content) {
    const std::lock_guard lock(mMutex);
    mWaiting.insert_or_assign(file, std::move(content));
    mChanged.notify_all();
}

void FileWriter::Finish() {
    std::unique_lock lock(mMutex);
    mChanged.wait(lock, [this] { return mWaiting.empty() && !mIsWriting; });
}

void FileWriter::Run(const std::stop_token& token) {
    std::unique_lock lock(mMutex);
    // After a stop request the wait still returns true while files are waiting, so the queue is
    // emptied before the thread ends.
    while (mChanged.wait(lock, token, [this] { return !mWaiting.empty(); })) {
        const auto next = mWaiting.extract(mWaiting.begin());
        mIsWriting = true;
        lock.unlock();
        RunAndLogErrors([&] { WriteFile(next.key(), next.mapped()); });
        lock.lock();
        mIsWriting = false;
        mChanged.notify_all();
    }
}
