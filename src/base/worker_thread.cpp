#include "base/worker_thread.h"

#include "base/guid.h"
#include "base/log.h"
#include "base/post.h"
#include "base/singleton.h"

// The end of the program stops all worker threads and waits for them.
class WorkerThreads : public Singleton<WorkerThreads> {
public:
    ~WorkerThreads() {
        for (const auto& entry : mThreads)
            if (const auto worker = entry.lock()) worker->Dispose();
        for (const auto& entry : mThreads)
            if (const auto worker = entry.lock(); worker && worker->mThread.joinable()) worker->mThread.join();
        DropPosted();
    }

    void Add(const std::shared_ptr<WorkerThread>& worker) {
        std::erase_if(mThreads, [](const auto& entry) { return entry.expired(); });
        mThreads.push_back(worker);
    }

    std::vector<std::shared_ptr<WorkerThread>> All() const {
        std::vector<std::shared_ptr<WorkerThread>> all;
        for (const auto& entry : mThreads)
            if (auto worker = entry.lock()) all.push_back(std::move(worker));
        return all;
    }

private:
    std::vector<std::weak_ptr<WorkerThread>> mThreads;
};

std::vector<std::shared_ptr<WorkerThread>> WorkerThread::All() { return WorkerThreads::Instance().All(); }

WorkerThread::WorkerThread() : mGuid(NewGuid()) {}

void WorkerThread::Start() {
    if (mState != ThreadState::Inactive) {
        LogWarning("Worker thread is already running. [{}]", EnumName(State()));
        return;
    }
    mState = ThreadState::Running;
    WorkerThreads::Instance().Add(shared_from_this());
    try {
        mThread = std::jthread(
            [self = shared_from_this()](const std::stop_token& token) mutable { Run(std::move(self), token); });
    } catch (const std::exception& error) {
        mState = ThreadState::Faulted;
        RunAndLogErrors([this] { OnStartFailed(); });
        LogError("{}", error.what());
        return;
    }
    RunAndLogErrors([this] { OnStartSuccess(); });
}

void WorkerThread::Dispose() {
    if (mState == ThreadState::Inactive) {
        mState = ThreadState::Disposed;
    } else if (mState == ThreadState::Running) {
        mState = ThreadState::Disposing;
        mThread.request_stop();
    }
}

void WorkerThread::ThreadProc(const std::stop_token& token) {
    while (!token.stop_requested()) ThreadLoopStep(token);
}

void WorkerThread::Run(std::shared_ptr<WorkerThread> self, const std::stop_token& token) {
    auto state = ThreadState::Completed;
    std::exception_ptr error;
    try {
        StopIfAsked(token);
        self->ThreadProc(token);
    } catch (const Stopped&) {
        state = ThreadState::Cancelled;
    } catch (const std::exception& exception) {
        state = ThreadState::Faulted;
        error = std::current_exception();
        LogError("{}", exception.what());
    }
    // Moves `self`, so that the last reference is released on the main thread.
    Post(Unguarded([self = std::move(self), state, error = std::move(error)] { self->End(state, error); }));
}

void WorkerThread::End(ThreadState state, const std::exception_ptr& error) {
    mState = state;
    RunAndLogErrors([&] {
        if (state == ThreadState::Completed) OnThreadCompleted();
        else if (state == ThreadState::Cancelled) OnThreadCancelled();
        else OnThreadFaulted(error);
    });
    mThread.join();  // does not block, because the thread's function has finished
}
