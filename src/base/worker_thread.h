// A thread for blocking work. Its owner and the On… functions run on the main thread; the work may call them only
// through Post.
#pragma once

#include <atomic>
#include <exception>
#include <memory>
#include <stop_token>
#include <string>
#include <thread>
#include <vector>

#include "base/names.h"

ENUM(ThreadState, Inactive, Running, Completed, Faulted, Cancelled, Disposing, Disposed)

// Create it with std::make_shared: the running thread keeps a reference. It runs only once.
class WorkerThread : public std::enable_shared_from_this<WorkerThread> {
public:
    WorkerThread();
    virtual ~WorkerThread() = default;

    // Includes finished threads that their owners still reference.
    static std::vector<std::shared_ptr<WorkerThread>> All();

    void Start();

    // Asks the thread to stop. Derived classes also abort their blocking calls here.
    virtual void Dispose();

    const std::string& GUID() const { return mGuid; }
    ThreadState State() const { return mState; }
    bool IsAlive() const { return mState == ThreadState::Running || mState == ThreadState::Disposing; }

protected:
    struct Stopped {};  // the work throws it to end in the state Cancelled
    static void StopIfAsked(const std::stop_token& token) {
        if (token.stop_requested()) throw Stopped();
    }

    // Runs on the new thread. Override it, or only ThreadLoopStep, which it repeats until the thread is asked to stop.
    virtual void ThreadProc(const std::stop_token& token);
    virtual void ThreadLoopStep(const std::stop_token&) {}

    virtual void OnStartSuccess() {}
    virtual void OnStartFailed() {}
    virtual void OnThreadCompleted() {}
    virtual void OnThreadFaulted(const std::exception_ptr&) {}
    virtual void OnThreadCancelled() {}

private:
    friend class WorkerThreads;

    static void Run(std::shared_ptr<WorkerThread> self, const std::stop_token& token);
    void End(ThreadState state, const std::exception_ptr& error);

    const std::string mGuid;
    std::atomic<ThreadState> mState = ThreadState::Inactive;  // changed only on the main thread
    std::jthread mThread;
};
