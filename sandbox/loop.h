// The thread of the sandbox's sockets. It only reads and writes bytes, independently of the game.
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

    void Stop();

    // Queue and Do can be called on any other thread. They run functions on the loop's thread, in order.
    void Queue(std::function<void()> call);
    void Do(const std::function<void()>& call);  // waits until the function has run

    // Watch and Unwatch may only be called on the loop's thread.
    void Watch(int socket, short events, std::function<void()> onEvent);  // replaces the socket's earlier watch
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
    std::vector<std::function<void()>> mCalls;  // guarded by mLock
    std::map<int, Watched> mWatched;
    bool mStopped = false;
    std::thread mThread;
};

}  // namespace sandbox
