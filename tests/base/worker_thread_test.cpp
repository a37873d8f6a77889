/*
 * Checks how a WorkerThread reports its end, how it is disposed or shut down, and how Post brings
 * calls to the main thread. The work runs on a thread of its own, but the hooks for its end run
 * when the main thread calls RunPosted, so the tests have to call that themselves.
 */
#include "base/worker_thread.h"

#include <gtest/gtest.h>

#include "base/log_watch.h"
#include "base/post.h"
#include "base/singleton.h"

namespace {

// Runs the given function as its work and records in end which hook was called.
struct Worker : WorkerThread {
    explicit Worker(std::function<void(const std::stop_token&)> work) : work(std::move(work)) {}

    void ThreadLoopStep(const std::stop_token& token) override { work(token); }
    void OnThreadCompleted() override { OnEnd("completed"); }
    void OnThreadFaulted(const std::exception_ptr&) override { OnEnd("faulted"); }
    void OnThreadCancelled() override { OnEnd("cancelled"); }
    void OnEnd(const char* how) {
        // Stored before the throw, so the tests can read it. The throw shows that a failing hook
        // does not keep the worker from reaching its final state.
        end = how;
        EXPECT_EQ(std::this_thread::get_id(), mainThread);
        throw std::logic_error("hooks may fail");
    }

    // Lets the lambdas of the tests, which are outside the class, call the function of the base.
    static void StopIfAsked(const std::stop_token& token) { WorkerThread::StopIfAsked(token); }

    // Filled by the thread that constructs the worker, which is the one that runs the test.
    const std::thread::id mainThread = std::this_thread::get_id();
    std::function<void(const std::stop_token&)> work;
    std::string end;
};

void Sleep() { std::this_thread::sleep_for(std::chrono::milliseconds(1)); }

// Gives up after 5000 rounds of at least a millisecond each, so a worker that hangs fails the
// expectations that follow instead of blocking the test run.
void RunUntilEnd(const Worker& worker) {
    for (int i = 0; i < 5000 && worker.IsAlive(); ++i) {
        RunPosted();
        Sleep();
    }
}

struct WorkerThreadTest : testing::Test {
    void TearDown() override { DestroySingletons(); }
};

}  // namespace

TEST_F(WorkerThreadTest, ReportsHowItsWorkEnded) {
    // Logged because the hooks throw in all three cases; the second error comes from the work that
    // faults.
    ExpectError("hooks may fail");
    ExpectError("broken");
    struct {
        std::function<void(const std::stop_token&)> work;
        const char* end;
        ThreadState state;
    } const kCases[] = {
        {[](const std::stop_token&) { Sleep(); }, "completed", ThreadState::Completed},
        {[](const std::stop_token& token) {
             while (true) Worker::StopIfAsked(token);
         },
         "cancelled", ThreadState::Cancelled},
        {[](const std::stop_token&) { throw std::runtime_error("broken"); }, "faulted", ThreadState::Faulted},
    };
    for (const auto& test : kCases) {
        std::atomic<bool> begun = false;
        const auto worker = std::make_shared<Worker>([&](const std::stop_token& token) {
            // Tells the test that the work is running. If Dispose came earlier, the work might
            // never run, as the next test shows. The first case ignores the token, so it completes
            // in spite of being disposed.
            begun = true;
            test.work(token);
        });
        worker->Start();
        worker->Start();  // only logs a warning
        while (!begun) Sleep();
        worker->Dispose();
        EXPECT_TRUE(worker->IsAlive());  // until the main thread is notified of the end
        RunUntilEnd(*worker);
        EXPECT_EQ(worker->end, test.end);
        EXPECT_EQ(worker->State(), test.state);
        // Disposing a worker that has ended must not replace its final state by Disposed.
        worker->Dispose();
        EXPECT_EQ(worker->State(), test.state);
    }
}

TEST_F(WorkerThreadTest, DisposedBeforeItStartsNeverRuns) {
    bool ran = false;
    const auto worker = std::make_shared<Worker>([&](const std::stop_token&) { ran = true; });
    // After this, Start must not create a thread, so a plain bool is enough here.
    worker->Dispose();
    worker->Start();
    EXPECT_EQ(worker->State(), ThreadState::Disposed);
    EXPECT_FALSE(ran);
}

TEST_F(WorkerThreadTest, ShutdownStopsRunningThreads) {
    std::atomic<bool> running = false;
    // The only pointer to the worker is a temporary, so a started worker has to stay alive without
    // help from its creator.
    std::make_shared<Worker>([&](const std::stop_token& token) {
        running = true;
        while (!token.stop_requested()) Sleep();
        running = false;
    })->Start();
    while (!running) Sleep();
    DestroySingletons();
    // The flag is cleared after the loop, so false proves that the shutdown has waited for the
    // thread and not merely asked it to stop.
    EXPECT_FALSE(running);
}

TEST(Post, RunsInOrderOnTheMainThreadAndSurvivesErrors) {
    ExpectError("broken");
    std::string order;
    const auto mainThread = std::this_thread::get_id();
    // The thread is joined before the first RunPosted, so its three calls are all queued by then.
    std::thread([&] {
        Post(Unguarded([&] { order += std::this_thread::get_id() == mainThread ? "a" : "wrong thread"; }));
        Post(Unguarded([&] {
            // Posted while the queue is being run, so it has to wait for the next run. The throw
            // after it must not keep the third call from running.
            Post(Unguarded([&] { order += "next frame"; }));
            throw std::runtime_error("broken");
        }));
        Post(Unguarded([&] { order += "b"; }));
    }).join();
    RunPosted();
    EXPECT_EQ(order, "ab");
    RunPosted();
    EXPECT_EQ(order, "abnext frame");
}
