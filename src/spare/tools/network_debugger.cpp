#include "spare/tools/network_debugger.h"

#include "base/class_name.h"
#include "net/socket.h"

namespace {

std::string AddressOf(const WorkerThread& worker) {
    if (const auto* connecting = dynamic_cast<const SocketConnector*>(&worker)) return connecting->RemoteAddress();
    if (const auto* connected = dynamic_cast<const SocketThread*>(&worker)) return connected->RemoteAddress();
    return "";
}

}  // namespace

std::vector<NetworkDebugger::WorkerThreadBean> NetworkDebugger::WorkerThreadList() {
    std::vector<WorkerThreadBean> list;
    for (const auto& each : WorkerThread::All()) {
        const WorkerThread& worker = *each;
        list.push_back({worker.GUID(), ClassName(typeid(worker)), worker.State(), AddressOf(worker)});
    }
    return list;
}
