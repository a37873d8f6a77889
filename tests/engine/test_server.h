// A web server on this machine, for one test. Add what it serves, then Start().
#pragma once

#include <string>

#include "base/singleton.h"
#include "sandbox/web_thread.h"

struct TestServer : httplib::Server {
    void Start() { url = "http://127.0.0.1:" + std::to_string(thread.Start(*this)); }
    ~TestServer() {
        DestroySingletons();  // closes the connections, which the server would wait for
        thread.Stop();
    }

    std::string url;
    sandbox::WebThread thread;
};
