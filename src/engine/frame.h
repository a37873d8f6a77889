// The order of a frame. Whoever has something to do at a certain place of it listens to that place's event.
#pragma once

#include "base/clock.h"
#include "base/event.h"
#include "base/singleton.h"

class Frame : public Singleton<Frame> {
public:
    // One whole frame, this many real seconds after the last one. Tests step it by hand.
    void Step(double seconds);

    float deltaTime = 0;      // of game time: 0 in a pause
    float realDeltaTime = 0;  // never more than kLongestFrame, so that nothing jumps after a hitch
    int64_t count = 0;

    Event<> OnBegin, OnUpdate, OnAnimate;
    Event<> OnBeforeDraw;  // everything has its place: for what follows it on the screen
    Event<> OnDraw;        // the screen takes its picture
    Event<> OnEnd;
    Timeline fixedSteps, ends;  // count them

    static constexpr double kFixedStep = 0.02;
    static constexpr double kLongestFrame = 0.333;

private:
    double mFixedTime = 0;
};
