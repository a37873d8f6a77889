#pragma once

#include <httplib.h>

#include <thread>

namespace sandbox {

class WebThread {
public:
    ~WebThread() { Stop(); }

    // Returns the port: the desired one if it is free.
    int Start(httplib::Server& server, int wish = 0) {
        mServer = &server;
        server.set_keep_alive_max_count(1);              // an idle connection would block one of the few threads
        server.set_socket_options([](socket_t socket) {  // prevents two programs from sharing a port
            const int yes = 1;
            setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof(yes));
        });
        const bool isFree = wish != 0 && server.bind_to_port("127.0.0.1", wish);
        const int port = isFree ? wish : server.bind_to_any_port("127.0.0.1");
        mThread = std::thread([&server] { server.listen_after_bind(); });
        // Stop() has no effect before the server runs.
        while (!server.is_running()) std::this_thread::yield();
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
