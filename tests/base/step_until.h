// Waits for other threads or servers. On a busy machine, no fixed number of frames is enough for that.
#pragma once

#include <chrono>
#include <thread>

// Returns false after a timeout.
template <class Condition, class Step>
bool StepUntil(Condition condition, Step step) {
    const auto end = std::chrono::steady_clock::now() + std::chrono::minutes(2);
    while (!condition()) {
        if (std::chrono::steady_clock::now() > end) return false;
        step();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return true;
}
