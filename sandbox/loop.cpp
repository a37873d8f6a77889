#include "sandbox/loop.h"

#include <poll.h>
#include <unistd.h>

#include <future>

#include "base/log.h"

namespace sandbox {

int64_t Now() {
    const auto time = std::chrono::system_clock::now().time_since_epoch();
    return std::chrono::duration_cast<std::chrono::milliseconds>(time).count();
}

Loop::Loop() {
    if (pipe(mWakePipe) != 0) throw std::runtime_error("the sandbox gets no pipe");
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

void Loop::Do(const std::function<void()>& call) {
    std::packaged_task<void()> task(call);
    {
        const std::lock_guard guard(mLock);
        mCalls.emplace_back([&task] { task(); });
    }
    [[maybe_unused]] const auto written = write(mWakePipe[1], "", 1);
    task.get_future().get();
}

void Loop::After(std::chrono::milliseconds delay, std::function<void()> call) {
    mTimers.emplace(Clock::now() + delay, std::move(call));
}

void Loop::Watch(int socket, short events, std::function<void()> onEvent) {
    mWatched[socket] = {events, std::move(onEvent)};
}

void Loop::Unwatch(int socket) { mWatched.erase(socket); }

void Loop::Run() {
    while (!mStopped) {
        Wait();
        RunDue();
    }
}

void Loop::Wait() {
    std::vector<pollfd> sockets{{mWakePipe[0], POLLIN, 0}};
    for (const auto& [socket, watched] : mWatched) sockets.push_back({socket, watched.events, 0});
    int timeout = -1;
    if (!mTimers.empty()) {
        const auto wait = std::chrono::ceil<std::chrono::milliseconds>(mTimers.begin()->first - Clock::now());
        timeout = std::max(0, static_cast<int>(wait.count()));
    }
    poll(sockets.data(), sockets.size(), timeout);
    if (char bytes[64]; sockets[0].revents != 0) [[maybe_unused]]
        const auto count = read(mWakePipe[0], bytes, sizeof bytes);
    for (const pollfd& socket : sockets)
        if (const auto found = mWatched.find(socket.fd); socket.revents != 0 && found != mWatched.end())
            RunAndLogErrors(std::function(found->second.onEvent));  // a copy: the call may end the watch
}

void Loop::RunDue() {
    std::vector<std::function<void()>> calls;
    {
        const std::lock_guard guard(mLock);
        calls.swap(mCalls);
    }
    for (; !mTimers.empty() && mTimers.begin()->first <= Clock::now(); mTimers.erase(mTimers.begin()))
        calls.push_back(std::move(mTimers.begin()->second));
    for (const auto& call : calls) RunAndLogErrors(call);
}

}  // namespace sandbox
