// A web server on this machine for one test. Add handlers, then call Start().
#pragma once

#include <string>

#include "base/singleton.h"
#include "sandbox/web_thread.h"

struct TestServer : httplib::Server {
    void Start() { url = "http://127.0.0.1:" + std::to_string(thread.Start(*this)); }
    void Stop() {
        DestroySingletons();  // closes the connections, because the server would wait for them
        thread.Stop();
    }
    ~TestServer() { Stop(); }

    std::string url;
    sandbox::WebThread thread;
};
