// The main steps of a frame, with their events.
#pragma once

#include "base/clock.h"
#include "base/event.h"
#include "base/singleton.h"

class Frame : public Singleton<Frame> {
public:
    // `seconds` is the real time since the last frame.
    void Step(double seconds);

    float deltaTime = 0;      // in game time: 0 while paused
    float realDeltaTime = 0;  // at most kLongestFrame, to avoid jumps after a hitch
    int64_t count = 0;

    Event<> OnBegin, OnUpdate, OnAnimate;
    Event<> OnBeforeDraw;  // raised when all objects have their final positions
    Event<> OnDraw;
    Event<> OnEnd;
    Timeline fixedSteps, ends;  // for tasks that wait for a fixed step or the end of a frame: see waits.h

    static constexpr double kFixedStep = 0.02;
    static constexpr double kLongestFrame = 0.333;

private:
    double mFixedTime = 0;
};
