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
        std::string server;     // address of the account server; empty for the sandbox
        bool headless = false;  // without a display; the sandbox then runs in step with the frames
    };

    explicit Game(const Options& options);
    ~Game();  // must run before the singletons are destroyed
    static Game* Current() { return sCurrent; }

    void Launch();
    void TellTheServer() const;
    bool IsLaunching() const;  // if true, tables and managers are not available yet

    bool HasSandbox() const { return mSandbox != nullptr; }
    sandbox::Sandbox& Sandbox() const;  // throws if real servers are used

private:
    void WatchDisk();

    static inline Game* sCurrent = nullptr;

    std::string mServer;
    std::unique_ptr<sandbox::Sandbox> mSandbox;
    bool mIsLaunched = false, mIsDiskFull = false;
};
