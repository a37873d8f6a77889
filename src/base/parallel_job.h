// A loop whose rounds do not touch each other, shared out among a few threads that all jobs have in common.
#pragma once

#include <functional>
#include <memory>

class ParallelJob {
public:
    // The function runs on any thread and throws nothing. What it reads stays as it is from Schedule to Complete.
    explicit ParallelJob(std::function<void(int index)> execute);
    ~ParallelJob() { Complete(); }
    ParallelJob(const ParallelJob&) = delete;

    // For the indices from 0 to before the count, so many at a time. The run before is completed first.
    void Schedule(int count, int perUnit);
    void Complete();  // does what no thread has begun yet, and waits for the rest

private:
    friend class JobThreads;
    struct Run;
    const std::shared_ptr<Run> mRun;
};
