/*
 * Keeps two times: battle time, which adds up frame times, and real time, which counts towards the
 * time limit. Any hold stops real time, but only a pause stops battle time here.
 */
#include "battle/rules/battle_timer.h"

#include "battle/battle.h"

namespace {

struct SpeedStep {
    float timeScale, extraSpeedRatio;
    const char* label;
};
constexpr SpeedStep kSpeedSteps[] = {{1.5f, 1, "x1"}, {2.7f, 1.5f, "x2"}};

}  // namespace

void BattleTimer::Dispose() {
    // This writes the saved time scale back, so the reset has to come later.
    HoldWhileAway(false);
    BattleTimeLimit = 0;
    ResetEngineTimeScale();
}

void BattleTimer::OnBattleStart() {
    mTimePassed = 0;
    mRealTimePassed = 0;
    mCountedUntil = Clock::Instance().real.Now();
    // An Away hold is kept, as it ends only through HoldWhileAway.
    mHolds.erase(Hold::Cutscene);
    mHolds.erase(Hold::Pause);
}

void BattleTimer::Update(float deltaTime) {
    CountRealTime();
    if (!mHolds.contains(Hold::Pause)) mTimePassed += deltaTime;
}

// Adds the time since the last frame. Ignores long gaps, because the computer was asleep.
void BattleTimer::CountRealTime() {
    constexpr double kLongestStutter = 5;  // seconds
    const double now = Clock::Instance().real.Now();
    if (mHolds.empty() && now - mCountedUntil < kLongestStutter) mRealTimePassed += now - mCountedUntil;
    // Advances even during a hold, so that the held time isn't added afterwards.
    mCountedUntil = now;
}

void BattleTimer::SetHeld(Hold reason, bool isHeld) {
    // Counts the time so far under the old holds before they change.
    CountRealTime();
    if (isHeld) mHolds.insert(reason);
    else mHolds.erase(reason);
}

float BattleTimer::LeftBattleTime() const {
    // A limit up to 0.01 means none, reported as 999.
    return BattleTimeLimit <= 0.01f ? 999 : std::max(0.0f, BattleTimeLimit - RealTimeSinceBattleStart());
}

void BattleTimer::PauseGame() {
    // The chosen speed index stays untouched, so ResumeGame can restore it.
    SetEngineTimeScale(0, ExtraBattleSpeedRatio, 0);
    SetHeld(Hold::Pause, true);
    Stage().SetPaused(true);
}

void BattleTimer::ResumeGame() {
    SetCurrentSpeedUpValueIndex(mCurrentSpeedUpValueIndex);
    SetHeld(Hold::Pause, false);
    Stage().SetPaused(false);
}

void BattleTimer::HoldWhileAway(bool isAway) {
    // A repeated call would otherwise save 0 as the scale to restore.
    if (isAway == mHolds.contains(Hold::Away)) return;
    SetHeld(Hold::Away, isAway);
    if (isAway) mTimeScaleBefore = Clock::Instance().timeScale;
    Clock::Instance().timeScale = isAway ? 0 : mTimeScaleBefore;
}

void BattleTimer::SetCurrentSpeedUpValueIndex(int index) {
    // An index past the end returns to 0, so toggling alternates between both steps.
    mCurrentSpeedUpValueIndex = index >= 0 && index < std::ssize(kSpeedSteps) ? index : 0;
    const SpeedStep& step = kSpeedSteps[mCurrentSpeedUpValueIndex];
    SetEngineTimeScale(step.timeScale, step.extraSpeedRatio, mCurrentSpeedUpValueIndex);
}

const char* BattleTimer::CurrentSpeedUpStr() const { return kSpeedSteps[mCurrentSpeedUpValueIndex].label; }

void BattleTimer::ToggleSpeedUp() {
    SetCurrentSpeedUpValueIndex(mCurrentSpeedUpValueIndex + 1);
    OnBattleSpeedChangedListener.Raise();
}

void BattleTimer::ResetSpeedUpValue() {
    SetCurrentSpeedUpValueIndex(0);
    OnBattleSpeedChangedListener.Raise();
}

float BattleTimer::CurrentEngineTimeScale() const { return static_cast<float>(Clock::Instance().timeScale); }

// While away, the new scale is only saved, and the clock stays stopped until the return.
void BattleTimer::SetEngineTimeScale(float timeScale, float extraSpeedRatio, int index) {
    (mHolds.contains(Hold::Away) ? mTimeScaleBefore : Clock::Instance().timeScale) = timeScale;
    ExtraBattleSpeedRatio = extraSpeedRatio;
    Stage().SetCameraBlend(index);
}
