// How the lines to the game servers misbehave when a script or a test wants them to.
#pragma once

#include <atomic>
#include <chrono>
#include <optional>
#include <string>

namespace sandbox {

struct Trouble {
    std::chrono::milliseconds delay{0};  // of everything that the servers send, by the clock of the frames
    bool silent = false;                 // they take requests and send nothing
    std::atomic<bool> deaf = false;      // they do not even read from new lines
    bool answerTwice = false;
    std::optional<size_t> cutAfter;  // after so many bytes the line is cut, in the middle of a packet or not
    std::string garbage;             // sent once, in place of the next packet
};

}  // namespace sandbox
