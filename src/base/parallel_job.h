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

    // Starts to call the function for the indices 0 to count - 1; a thread takes perUnit indices at a time. Completes
    // the previous run first.
    void Schedule(int count, int perUnit);
    void Complete();  // helps with the remaining indices and waits for the other threads

private:
    friend class JobThreads;
    struct Run;
    const std::shared_ptr<Run> mRun;
};
