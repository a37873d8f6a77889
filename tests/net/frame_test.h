// Frames for tests of connections, as fast as they can run.
#pragma once

#include <gtest/gtest.h>

#include <thread>

#include "base/clock.h"
#include "base/post.h"

struct FrameTest : testing::Test, Tracked {
    void TearDown() override { DestroySingletons(); }

    virtual void Update() {}

    void Frame(double seconds = 0.001) {
        std::this_thread::sleep_for(std::chrono::microseconds(100));
        RunPosted();
        Clock::Instance().StepFrame(seconds);
        Update();
    }

    template <class Condition>
    bool RunUntil(Condition condition) {
        for (int frame = 0; frame < 50000; ++frame) {
            if (condition()) return true;
            Frame();
        }
        return false;
    }
};
