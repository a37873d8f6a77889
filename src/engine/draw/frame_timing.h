// Measures the time that the graphics card and the processor need for a frame.
#pragma once

#include <array>
#include <chrono>
#include <optional>

#include "base/singleton.h"

struct FrameTiming : Singleton<FrameTiming> {
    struct Times {  // in milliseconds
        double gpu, cpu;
    };

    static bool IsSupported();
    bool isWanted = false;
    std::optional<Times> latest;  // the last frame that the graphics card has finished
};

// Measures frames. The results arrive some frames later.
class FrameTimer {
public:
    FrameTimer();
    ~FrameTimer();

    void Begin();
    void End();
    // Call it after showing the frame, so that the wait for the display is not measured.
    void Shown();

private:
    struct Query {
        unsigned name = 0;
        double cpu = 0;
    };
    void TakeAnswers();

    std::array<Query, 4> mQueries;
    size_t mAsked = 0, mAnswered = 0;
    bool mIsMeasuring = false;
    std::chrono::steady_clock::time_point mWorkBegan;
};
