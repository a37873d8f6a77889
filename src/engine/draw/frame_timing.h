// Time that the graphics card and the processor need for a frame. It is measured only on request.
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
    std::optional<Times> latest;  // of the last frame finished by the card
};

// Measures the time for the graphics device. Results arrive some frames later, without waiting for the card.
class FrameTimer {
public:
    FrameTimer();
    ~FrameTimer();

    void Begin();
    void End();
    void Shown();  // excludes the time since End, which was spent waiting for the display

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
