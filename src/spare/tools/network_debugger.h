#pragma once

#include <string>
#include <vector>

#include "base/worker_thread.h"

namespace NetworkDebugger {

struct WorkerThreadBean {
    std::string GUID, Type;  // Type: class name of the worker thread
    ThreadState State;
    std::string RemoteAddress;  // including the port
};

std::vector<WorkerThreadBean> WorkerThreadList();

}  // namespace NetworkDebugger
