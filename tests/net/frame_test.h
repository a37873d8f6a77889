// Runs frames for connection tests as fast as possible.
#pragma once

#include <gtest/gtest.h>

#include <thread>

#include "base/clock.h"
#include "base/post.h"

struct FrameTest : testing::Test, Tracked {
    void TearDown() override { DestroySingletons(); }

    virtual void Update() {}

    double frameSeconds = 0.0002;  // roughly their real duration
    void Frame() { Frame(frameSeconds); }
    void Frame(double seconds) {
        std::this_thread::sleep_for(std::chrono::microseconds(100));
        RunPosted();
        Clock::Instance().StepFrame(seconds);
        Update();
    }

    // Returns false after a minute, which is enough even on a busy machine.
    template <class Condition>
    bool RunUntil(Condition condition) {
        const auto end = std::chrono::steady_clock::now() + std::chrono::minutes(1);
        while (!condition()) {
            if (std::chrono::steady_clock::now() > end) return false;
            Frame();
        }
        return true;
    }
};
