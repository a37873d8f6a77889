#include "base/parallel_job.h"

#include <algorithm>
#include <condition_variable>
#include <mutex>
#include <thread>
#include <vector>

#include "base/singleton.h"

struct ParallelJob::Run {
    std::function<void(int)> execute;
    std::mutex mutex;
    std::condition_variable finished;
    int count = 0, perUnit = 1, next = 0, busy = 0;

    void Work() {
        std::unique_lock lock(mutex);
        while (next < count) {
            const int first = next, end = next = std::min(next + perUnit, count);
            ++busy;
            lock.unlock();
            for (int index = first; index < end; ++index) execute(index);
            lock.lock();
            --busy;
        }
        if (busy == 0) finished.notify_all();
    }
};

class JobThreads : public Singleton<JobThreads> {
public:
    JobThreads() {
        for (unsigned i = 0; i < std::clamp(std::thread::hardware_concurrency() / 2, 1u, 3u); ++i)
            mThreads.emplace_back([this](const std::stop_token& token) { Serve(token); });
    }

    void Offer(const std::shared_ptr<ParallelJob::Run>& run, int units) {
        const std::lock_guard lock(mMutex);
        const int helpers = std::min(units, static_cast<int>(mThreads.size()));
        for (auto offers = std::ranges::count(mOffers, run); offers < helpers; ++offers) {
            mOffers.push_back(run);
            mOffered.notify_one();
        }
    }

private:
    void Serve(const std::stop_token& token) {
        std::unique_lock lock(mMutex);
        while (mOffered.wait(lock, token, [this] { return !mOffers.empty(); })) {
            const auto run = std::move(mOffers.back());
            mOffers.pop_back();
            lock.unlock();
            run->Work();
            lock.lock();
        }
    }

    std::mutex mMutex;
    std::condition_variable_any mOffered;
    std::vector<std::shared_ptr<ParallelJob::Run>> mOffers;
    // Last member: ends the threads before the members that they use are destroyed.
    std::vector<std::jthread> mThreads;
};

ParallelJob::ParallelJob(std::function<void(int)> execute) : mRun(std::make_shared<Run>()) {
    mRun->execute = std::move(execute);
}

void ParallelJob::Schedule(int count, int perUnit) {
    Complete();
    {
        const std::lock_guard lock(mRun->mutex);
        mRun->count = count, mRun->perUnit = perUnit, mRun->next = 0;
    }
    if (count > 0) JobThreads::Instance().Offer(mRun, (count + perUnit - 1) / perUnit);
}

void ParallelJob::Complete() {
    mRun->Work();
    std::unique_lock lock(mRun->mutex);
    mRun->finished.wait(lock, [this] { return mRun->busy == 0; });
}
