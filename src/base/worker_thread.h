// A thread of its own for work that blocks. Its owner and all its hooks live on the main thread; the work reaches them
// only through Post.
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

// Made with std::make_shared: the running thread and its last post keep the object. It runs once.
class WorkerThread : public std::enable_shared_from_this<WorkerThread> {
public:
    WorkerThread();
    virtual ~WorkerThread() = default;

    static std::vector<std::shared_ptr<WorkerThread>> All();  // those that run, and those whose owner keeps them

    void Start();

    // Asks the thread to stop. Whoever derives ends its blocked calls here.
    virtual void Dispose();

    const std::string& GUID() const { return mGuid; }
    ThreadState State() const { return mState; }
    bool IsAlive() const { return mState == ThreadState::Running || mState == ThreadState::Disposing; }

protected:
    struct Stopped {};  // thrown by the work to end as cancelled
    static void StopIfAsked(const std::stop_token& token) {
        if (token.stop_requested()) throw Stopped();
    }

    // The work, on the new thread: either the whole of it or one step that is repeated until the thread is to stop.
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
    std::atomic<ThreadState> mState = ThreadState::Inactive;  // changed on the main thread only
    std::jthread mThread;
};
