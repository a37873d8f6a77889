// The thread on which a web server answers, at a free port of this machine.
#pragma once

#include <httplib.h>

#include <thread>

namespace sandbox {

class WebThread {
public:
    ~WebThread() { Stop(); }

    // Returns the port.
    int Start(httplib::Server& server) {
        mServer = &server;
        server.set_keep_alive_max_count(1);  // a waiting connection would hold one of the few threads
        const int port = server.bind_to_any_port("127.0.0.1");
        mThread = std::thread([&server] { server.listen_after_bind(); });
        while (!server.is_running()) std::this_thread::yield();  // until then a stop would be lost
        return port;
    }
    void Stop() {
        if (!mThread.joinable()) return;
        mServer->stop();
        mThread.join();
    }

private:
    httplib::Server* mServer = nullptr;
    std::thread mThread;
};

}  // namespace sandbox
