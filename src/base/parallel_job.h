// A loop with independent iterations, divided among threads that all jobs share.
#pragma once

#include <functional>
#include <memory>

class ParallelJob {
public:
    // The function may run on any thread and must not throw. Its input must not change between Schedule and Complete.
    explicit ParallelJob(std::function<void(int index)> execute);
    ~ParallelJob() { Complete(); }
    ParallelJob(const ParallelJob&) = delete;

    // Starts calling the function for the indices 0 to count - 1. A thread takes perUnit indices at a time. Completes
    // the previous run first.
    void Schedule(int count, int perUnit);
    void Complete();  // handles the indices that no thread has taken, and waits for the others

private:
    friend class JobThreads;
    struct Run;
    const std::shared_ptr<Run> mRun;
};
