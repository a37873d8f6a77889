// Simulated connection problems of the game servers, for scripts and tests.
#pragma once

#include <atomic>
#include <chrono>
#include <optional>
#include <string>

namespace sandbox {

struct Trouble {
    std::chrono::milliseconds delay{0};  // for everything that the servers send, measured by Clock::real
    bool silent = false;                 // the servers receive requests, but send nothing
    std::atomic<bool> deaf = false;      // the servers don't read any requests
    bool answerTwice = false;
    std::optional<size_t> cutAfter;  // closes the connection after so many bytes, even within a packet
    std::string garbage;             // sent once instead of the next packet
};

}  // namespace sandbox
