// The thread of the sandbox's sockets. It reads and writes bytes, and knows nothing of the game.
#pragma once

#include <functional>
#include <map>
#include <mutex>
#include <thread>
#include <vector>

namespace sandbox {

class Loop {
public:
    Loop();
    ~Loop();

    void Stop();  // waits for its end

    // From other threads: calls run within the loop, in their order.
    void Queue(std::function<void()> call);
    void Do(const std::function<void()>& call);  // and waits for it

    // Within the loop.
    void Watch(int socket, short events, std::function<void()> onEvent);  // in place of an earlier watch
    void Unwatch(int socket);

private:
    struct Watched {
        short events;
        std::function<void()> onEvent;
    };

    void Run();
    void Wait();
    void RunQueued();

    int mWakePipe[2];
    std::mutex mLock;
    std::vector<std::function<void()>> mCalls;  // under the lock
    std::map<int, Watched> mWatched;
    bool mStopped = false;
    std::thread mThread;
};

}  // namespace sandbox
