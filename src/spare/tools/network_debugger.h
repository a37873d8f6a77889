// What the threads of the connections are doing, for whoever looks for a fault there.
#pragma once

#include <string>
#include <vector>

#include "base/worker_thread.h"

namespace NetworkDebugger {

struct WorkerThreadBean {
    std::string GUID, Type;  // Type is the thread's class
    ThreadState State;
    std::string RemoteAddress;  // with the port
};

// The oldest first.
std::vector<WorkerThreadBean> WorkerThreadList();

}  // namespace NetworkDebugger
