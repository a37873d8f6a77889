// Asset work over several frames: a load, a download or an update. The caller keeps the pointer to read the progress,
// and is notified at the end:
//     operation->WhenDone(Guard(this, &DownloadVersionView::OnDownloaded));
//     co_await Done(operation);
#pragma once

#include <chrono>
#include <memory>
#include <string>
#include <vector>

#include "base/singleton.h"
#include "base/task.h"
#include "base/tracked.h"

class Operation : public Tracked, public std::enable_shared_from_this<Operation> {
public:
    virtual ~Operation() = default;

    void Start();
    virtual void Cancel() { Finish("User Cancel."); }
    void WhenDone(Callback<void()> call);  // calls back in a later frame at the earliest

    bool IsDone() const { return mDone; }
    bool IsOk() const { return mDone && error.empty(); }

    std::string error;
    float progress = 0;  // 0 to 1

protected:
    virtual void OnStart() {}
    virtual void Update() = 0;  // every frame until it is done
    void Finish(std::string problem = "");

private:
    friend class Updater;

    bool mDone = false;
    bool mListed = false;
    int64_t mStartedIn = 0;
    std::vector<Callback<void()>> mWhenDone;
};

// Updates the operations every frame. Once the time slice is used up, the remaining ones wait for the next frame.
class Updater : public Singleton<Updater>, public Tracked {
public:
    std::chrono::milliseconds timeSlice{10};

    Updater();
    bool IsBusy() const { return std::chrono::steady_clock::now() - mFrameStart >= timeSlice; }

private:
    friend class Operation;

    void Update();
    void Complete(Operation& operation);

    std::vector<std::shared_ptr<Operation>> mOperations;
    std::chrono::steady_clock::time_point mFrameStart;
};

template <class T>
auto Done(const std::shared_ptr<T>& operation) {
    return WaitFor([&operation = *operation](auto done) { operation.WhenDone(done); });
}
