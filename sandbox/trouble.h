// Simulated connection problems of the game servers, for scripts and tests.
#pragma once

#include <atomic>
#include <chrono>
#include <optional>
#include <string>

namespace sandbox {

struct Trouble {
    std::chrono::milliseconds delay{0};  // delays everything that the servers send
    bool silent = false;                 // the servers receive requests, but send nothing
    std::atomic<bool> deaf = false;      // the servers read no requests
    bool answerTwice = false;
    std::optional<size_t> cutAfter;  // number of bytes after which the connection closes, even within a packet
    std::string garbage;             // sent once instead of the next packet
};

}  // namespace sandbox
