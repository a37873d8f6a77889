/*
 * Checks that the sender and receiver threads of a connection are listed with their state and
 * remote address, and vanish after it ends.
 */
#include "spare/tools/network_debugger.h"

#include "net/network_test.h"

using NetworkDebuggerTest = NetworkTest;

TEST_F(NetworkDebuggerTest, ListsTheThreadsOfAConnection) {
    Connect();
    const std::string server = "127.0.0.1:" + std::to_string(sandbox.Port());
    const auto threads = NetworkDebugger::WorkerThreadList();
    ASSERT_EQ(threads.size(), 2);  // the thread that connected has ended
    EXPECT_TRUE(threads[0].Type.ends_with("Sender"));
    EXPECT_TRUE(threads[1].Type.ends_with("Receiver"));
    for (const auto& thread : threads) {
        EXPECT_EQ(thread.State, ThreadState::Running);
        EXPECT_EQ(thread.RemoteAddress, server);
    }
    network.DisconnectSession(ServerType::LOBBY);
    // The threads end in their own time after the disconnection, so the test waits for the empty
    // list.
    EXPECT_TRUE(RunUntil([] { return NetworkDebugger::WorkerThreadList().empty(); }));
}
