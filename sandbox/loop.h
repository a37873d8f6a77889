// The sandbox's one thread. It waits for sockets, for times and for calls from other threads, so nothing else in here
// needs a lock.
#pragma once

#include <chrono>
#include <cstdint>
#include <functional>
#include <map>
#include <mutex>
#include <thread>
#include <vector>

namespace sandbox {

// Milliseconds since 1970.
int64_t Now();

class Loop {
public:
    Loop();
    ~Loop();

    void Stop();  // waits for its end

    // From other threads: runs the call in the loop and waits for it.
    void Do(const std::function<void()>& call);

    // The rest is for calls within the loop.
    void After(std::chrono::milliseconds delay, std::function<void()> call);
    void Watch(int socket, short events, std::function<void()> onEvent);  // in place of an earlier watch
    void Unwatch(int socket);

private:
    using Clock = std::chrono::steady_clock;
    struct Watched {
        short events;
        std::function<void()> onEvent;
    };

    void Run();
    void Wait();
    void RunDue();

    int mWakePipe[2];
    std::mutex mLock;
    std::vector<std::function<void()>> mCalls;  // under the lock
    std::multimap<Clock::time_point, std::function<void()>> mTimers;
    std::map<int, Watched> mWatched;
    bool mStopped = false;
    std::thread mThread;
};

}  // namespace sandbox
