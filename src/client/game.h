// One run of the client, with the servers that it plays against.
#pragma once

#include <memory>
#include <string>

#include "base/tracked.h"

namespace sandbox {
class Sandbox;
}

class Game : public Tracked {
public:
    struct Options {
        std::string server;     // the account server's address; without one, the sandbox stands in
        bool headless = false;  // the sandbox keeps step with the frames
    };

    explicit Game(const Options& options);
    ~Game();  // before the singletons
    static Game* Current() { return sCurrent; }

    void Launch();               // the first scene comes with the next frames
    void TellTheServer() const;  // its address to the client; the launch does so
    bool IsLaunching() const;    // tables and managers are not there yet

    bool HasSandbox() const { return mSandbox != nullptr; }
    sandbox::Sandbox& Sandbox() const;  // throws where real servers are played

private:
    void WatchDisk();

    static inline Game* sCurrent = nullptr;

    std::string mServer;
    std::unique_ptr<sandbox::Sandbox> mSandbox;
    bool mIsLaunched = false, mIsDiskFull = false;
};
