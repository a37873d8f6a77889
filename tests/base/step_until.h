// Waits for what other threads or servers do. No number of frames is enough for that on a machine that is busy.
#pragma once

#include <chrono>
#include <thread>

// False when it does not come about.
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
