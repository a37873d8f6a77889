#include "engine/tween.h"

#include <gtest/gtest.h>

#include "base/clock.h"
#include "engine/frame.h"

TEST(Tween, RunsOnItsClockAndCanBeEnded) {
    float value = 0, paused = 0;
    std::string ends;
    const auto end = [&](const char* name) { return Unguarded([&ends, name] { ends += name; }); };
    const Ref<Tween> shown = &TweenValue(0.0f, 10.0f, 1, Unguarded([&](float x) { value = x; }))
                                  .SetEase(Ease::Linear)
                                  .SetRealTime()
                                  .OnComplete(end("a"));
    const Ref<Tween> still = &TweenValue(0.0f, 10.0f, 1, Unguarded([&](float x) { paused = x; })).OnComplete(end("b"));
    const Ref<Tween> killed = &DelayedCall(0.2f, end("c"));
    Clock::Instance().timeScale = 0;
    Frame::Instance().Step(0.25);
    EXPECT_FLOAT_EQ(value, 2.5f);
    EXPECT_EQ(paused, 0);
    killed->Kill();
    still->Complete();
    EXPECT_EQ(paused, 10);
    Clock::Instance().timeScale = 1;
    for (int i = 0; i < 4; ++i) Frame::Instance().Step(0.25);
    EXPECT_EQ(value, 10);
    EXPECT_EQ(ends, "ba");
    EXPECT_FALSE(shown || still || killed);
    DestroySingletons();
}
