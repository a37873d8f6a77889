// How long the graphics card and the processor work on a frame. It is measured only while somebody wants to know.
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
    std::optional<Times> latest;  // of the last frame that the card has finished
};

// The graphics device's part. The card answers some frames later, and is never waited for.
class FrameTimer {
public:
    FrameTimer();
    ~FrameTimer();

    void Begin();
    void End();
    void Shown();  // the time since the end was spent waiting for the display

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
