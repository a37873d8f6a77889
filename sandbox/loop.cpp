/*
 * Runs a thread that alternates between waiting in poll and running queued functions. Other
 * threads pass functions through mCalls and wake the poll with a byte in a pipe. mWatched and
 * mStopped have no lock because they belong to the loop's thread.
 */
#include "sandbox/loop.h"

#include <fcntl.h>
#include <poll.h>
#include <unistd.h>

#include <future>

#include "base/log.h"

namespace sandbox {

Loop::Loop() {
    if (pipe2(mWakePipe, O_CLOEXEC) != 0) throw std::runtime_error("the sandbox gets no pipe");
    mThread = std::thread([this] { Run(); });
}

Loop::~Loop() {
    Stop();
    close(mWakePipe[0]);
    close(mWakePipe[1]);
}

void Loop::Stop() {
    if (!mThread.joinable()) return;
    Do([this] { mStopped = true; });
    mThread.join();
}

void Loop::Queue(std::function<void()> call) {
    const std::lock_guard guard(mLock);
    mCalls.push_back(std::move(call));
    // One byte per batch is enough, because RunQueued takes all waiting calls at once.
    if (mCalls.size() == 1) std::ignore = write(mWakePipe[1], "", 1);
}

void Loop::Do(const std::function<void()>& call) {
    // std::function needs a copyable target and packaged_task is not one, hence the shared_ptr.
    // The future passes exceptions to the caller. On the loop's own thread, get would wait
    // forever.
    const auto task = std::make_shared<std::packaged_task<void()>>(call);
    auto result = task->get_future();
    Queue([task] { (*task)(); });
    result.get();
}

void Loop::Watch(int socket, short events, std::function<void()> onEvent) {
    mWatched[socket] = {events, std::move(onEvent)};
}

void Loop::Unwatch(int socket) { mWatched.erase(socket); }

void Loop::Run() {
    while (!mStopped) {
        Wait();
        RunQueued();
    }
}

void Loop::Wait() {
    std::vector<pollfd> sockets{{mWakePipe[0], POLLIN, 0}};
    for (const auto& [socket, watched] : mWatched) sockets.push_back({socket, watched.events, 0});
    poll(sockets.data(), sockets.size(), -1);
    if (char bytes[64]; sockets[0].revents != 0) std::ignore = read(mWakePipe[0], bytes, sizeof bytes);
    // Looks each socket up again, because an earlier function in this pass may have unwatched it.
    for (const pollfd& socket : sockets)
        if (const auto found = mWatched.find(socket.fd); socket.revents != 0 && found != mWatched.end())
            RunAndLogErrors(std::function(found->second.onEvent));  // a copy, because the function may call Unwatch
}

void Loop::RunQueued() {
    std::vector<std::function<void()>> calls;
    {
        // The calls run after the lock is released, so they may use Queue themselves.
        const std::lock_guard guard(mLock);
        calls.swap(mCalls);
    }
    for (const auto& call : calls) RunAndLogErrors(call);
}

}  // namespace sandbox
