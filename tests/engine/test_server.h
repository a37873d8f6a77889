// A web server on this machine, for one test. Add what it serves, then Start().
#pragma once

#include <httplib.h>

#include <string>
#include <thread>

#include "base/singleton.h"

struct TestServer : httplib::Server {
    void Start() {
        url = "http://127.0.0.1:" + std::to_string(bind_to_any_port("127.0.0.1"));
        thread = std::thread([this] { listen_after_bind(); });
    }
    ~TestServer() {
        DestroySingletons();  // closes the connections, which the server would wait for
        stop();
        if (thread.joinable()) thread.join();
    }

    std::string url;
    std::thread thread;
};
