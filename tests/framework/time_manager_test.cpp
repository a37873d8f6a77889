/*
 * Drives the timers with a clock that moves only when a test says so. Each Pass is one frame: it
 * advances the clock and then runs the due timers, whose callbacks append marks to a string that
 * shows what fired and in which order. The later tests cover day boundaries and the time elapsed
 * within a frame, which also depend on the real clock and therefore allow tolerances.
 */
#include "framework/time_manager.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <ctime>
#include <limits>
#include <thread>

#include "base/clock.h"

namespace {

struct TimeManagerTest : testing::Test {
    // Gives the next test a new TimeManager, without timers left over from this one.
    ~TimeManagerTest() { DestroySingletons(); }

    void Pass(double seconds = 0) {
        Clock::Instance().StepFrame(seconds);
        timers.Update();
    }
    Handler Note(char mark) {
        return Unguarded([this, mark] { calls += mark; });
    }

    TimeManager& timers = TimeManager::Instance();
    std::string calls;
};

}  // namespace

TEST_F(TimeManagerTest, TimersFireInOrderWhenTheyAreDue) {
    // DoFrameOnce counts frames and DoOnce milliseconds. Delays of 0 and 1 frames both end in the
    // first update, 3 in the third. Timers due in the same frame fire in the order of their
    // creation, hence "a01" and later "3b".
    timers.DoFrameOnce(3, Note('3'));
    timers.DoOnce(0, Note('a'));
    timers.DoFrameOnce(0, Note('0'));
    timers.DoFrameOnce(1, Note('1'));
    timers.DoOnce(100, Note('b'));
    Pass();
    EXPECT_EQ(calls, "a01");
    Pass(0.099);
    EXPECT_EQ(calls, "a01");
    Pass(0.001);
    EXPECT_EQ(calls, "a013b");
    Pass(10);
    EXPECT_EQ(calls, "a013b");
    EXPECT_EQ(timers.DoOnce(0, nullptr), -1);
}

TEST_F(TimeManagerTest, ALoopingTimerCatchesUpAndKeepsItsRhythm) {
    timers.DoLoop(0, 1000, Note('x'));
    Pass();
    EXPECT_EQ(calls, "x");
    // The clock now stands at 3.516 s, so the calls due at 1, 2 and 3 s are made up for. The next
    // is due at 4 s, not a second after this frame.
    Pass(3.516);
    EXPECT_EQ(calls, "xxxx");
    Pass(0.483);
    EXPECT_EQ(calls, "xxxx");
    Pass(0.001);
    EXPECT_EQ(calls, "xxxxx");
    calls.clear();
    // 230,400 calls are overdue. Most must be dropped, and none may be left over for the next
    // frame.
    Pass(64 * 3600);  // the computer was on standby
    EXPECT_LT(calls.size(), 100u);
    calls.clear();
    Pass(1);
    EXPECT_EQ(calls, "x");
}

TEST_F(TimeManagerTest, CallbacksMayCreateAndClearTimers) {
    // The callback captures both ids by reference, because they are assigned only after it was
    // created.
    int self = 0, later = 0;
    self = timers.DoLoop(0, 1, Unguarded([&] {
                             calls += 's';
                             timers.ClearTimer(self);
                             // With true, the cleared timer's callback still runs, which is why
                             // 'l' appears in the result.
                             timers.ClearTimer(later, true);
                             // A timer without delay that is created during the update still fires
                             // in the same frame, after the waiting 'o'.
                             timers.DoFrameOnce(0, Note('n'));
                         }));
    later = timers.DoFrameOnce(0, Note('l'));
    timers.DoFrameOnce(0, Note('o'));
    timers.ClearTimer(0);
    Pass(1);
    EXPECT_EQ(calls, "slon");
    timers.DoFrameOnce(0, Note('x'));
    timers.ClearOnLogout();
    Pass(1);
    EXPECT_EQ(calls, "slon");
}

// For instance, the remaining time until a date in the past.
TEST_F(TimeManagerTest, ATimerThatRestartsItselfDoesNotBlockTheFrame) {
    for (const int64_t delay : {int64_t{0}, int64_t{-1000}, std::numeric_limits<int64_t>::min()}) {
        // The direct call leaves one mark, and each of the two frames must add one or two, which
        // gives 3 to 5.
        const Callback<void()> again = Unguarded([&] {
            calls += 'x';
            timers.DoOnce(delay, Unguarded([&] { again(); }));
        });
        again();
        Pass();
        Pass();
        EXPECT_LE(calls.size(), 5u);
        EXPECT_GE(calls.size(), 3u);
        // The waiting timer refers to "again", which is destroyed at the end of this round.
        timers.ClearAllTimer();
        calls.clear();
    }
    // Added to the current time, this delay would overflow; a wrapped sum would lie in the past
    // and fire at once.
    timers.DoOnce(std::numeric_limits<int64_t>::max(), Note('x'));
    Pass(1000);
    EXPECT_EQ(calls, "");
}

TEST_F(TimeManagerTest, AnErrorInACallbackStopsNoOtherTimer) {
    timers.DoFrameOnce(0, Note('a'));
    timers.DoFrameOnce(0, Unguarded([] { throw std::runtime_error("broken"); }));
    timers.DoFrameOnce(0, Note('b'));
    EXPECT_THROW(Pass(), std::runtime_error);
    // Runs whatever the exception left undone. The throwing timer must be gone by now, or this
    // call would throw again.
    Pass();
    EXPECT_EQ(calls, "ab");
}

TEST_F(TimeManagerTest, ANewDayStartsAtTheGivenTime) {
    // POSIX reverses the sign, so this zone is two hours ahead of UTC.
    setenv("TZ", "<+02>-2", 1);
    const int64_t now = timers.ServerSecondUtcTimestamp();
    const int64_t local = now + 7200;
    const auto secondOfDay = static_cast<uint32_t>(local % 86'400);
    EXPECT_EQ(timers.TimeZone(), 7200);
    EXPECT_NEAR(timers.ServerSecondTimestamp(), local, 1);
    if (secondOfDay < 3 || secondOfDay > 86'390) return;  // midnight is too close

    EXPECT_NEAR(timers.GetTodayLeftSec(0), 86'400 - secondOfDay, 1);
    EXPECT_NEAR(timers.GetTodayLeftSec(secondOfDay + 5), 5, 1);
    // The day began two seconds ago, so the next one starts in 86,400 - 2 seconds.
    EXPECT_NEAR(timers.GetTodayLeftSec(secondOfDay - 2), 86'398, 1);
    const auto midnight = static_cast<uint32_t>(now - secondOfDay);
    EXPECT_EQ(timers.ElapsedDaysBySec(midnight, 0), 0);
    EXPECT_EQ(timers.ElapsedDaysBySec(midnight - 1, 0), 1);
    // The new day starts only in five seconds, so the second before midnight still belongs to the
    // current one.
    EXPECT_EQ(timers.ElapsedDaysBySec(midnight - 1, secondOfDay + 5), 0);
    // Yesterday's midnight lies before yesterday's start of the day, so it counts as two days ago.
    EXPECT_EQ(timers.ElapsedDaysBySec(midnight - 86'400, secondOfDay - 2), 2);
    // The two values are the first and last second of a UTC day; the time zone isn't added here.
    EXPECT_TRUE(timers.IsInSameDay(86'400, 172'799));
    EXPECT_FALSE(timers.IsInSameDay(86'399, 86'400));
    unsetenv("TZ");
}

TEST_F(TimeManagerTest, DeltaTimeGrowsWhileTheUpdateLasts) {
    using Watch = std::chrono::steady_clock;
    Clock::Instance().timeScale = 2;
    Pass(0.25);
    TimeManager::InitUpdateDeltaTimePerFrame();
    std::this_thread::sleep_for(std::chrono::milliseconds(20));
    // The frame counts 0.25 * 2 = 0.5 s, and the 20 ms of sleep add at least 0.04 s at the same
    // scale.
    EXPECT_GE(TimeManager::DeltaTime(), 0.54);

    // Taken before the reset, so that the measured span is never shorter than the one DeltaTime
    // sees.
    const auto lateUpdate = Watch::now();
    TimeManager::InitUpdateDeltaTimePerFrame();
    const double late = TimeManager::DeltaTime();
    EXPECT_LE(late, 0.5 + 2 * std::chrono::duration<double>(Watch::now() - lateUpdate).count());
}
