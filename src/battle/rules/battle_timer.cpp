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
    BattleTimeLimit = 0;
    ResetEngineTimeScale();
}

void BattleTimer::OnBattleStart() {
    mTimePassed = 0;
    mRealTimePassed = 0;
    mCountedUntil = Clock::Instance().real.Now();
    mIsHeldByCutscene = mIsBattlePaused = false;
}

void BattleTimer::Update(float deltaTime) {
    CountRealTime();
    if (!mIsBattlePaused) mTimePassed += deltaTime;
}

void BattleTimer::CountRealTime() {
    const double now = Clock::Instance().real.Now();
    if (!mIsHeldByCutscene && !mIsHeldByStory && !mIsBattlePaused && !mIsAway) mRealTimePassed += now - mCountedUntil;
    mCountedUntil = now;
}

void BattleTimer::Hold(bool& hold, bool isOn) {
    CountRealTime();
    hold = isOn;
}

float BattleTimer::LeftBattleTime() const {
    return BattleTimeLimit <= 0.01f ? 999 : std::max(0.0f, BattleTimeLimit - RealTimeSinceBattleStart());
}

void BattleTimer::PauseGame() {
    SetEngineTimeScale(0, ExtraBattleSpeedRatio, 0);
    Hold(mIsBattlePaused, true);
    Stage().SetPaused(true);
}

void BattleTimer::ResumeGame() {
    SetCurrentSpeedUpValueIndex(mCurrentSpeedUpValueIndex);
    Hold(mIsBattlePaused, false);
    Stage().SetPaused(false);
}

void BattleTimer::HoldWhileAway(bool isAway) {
    if (isAway == mIsAway) return;
    Hold(mIsAway, isAway);
    if (isAway) mTimeScaleBefore = Clock::Instance().timeScale;
    Clock::Instance().timeScale = isAway ? 0 : mTimeScaleBefore;
}

void BattleTimer::SetCurrentSpeedUpValueIndex(int index) {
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

void BattleTimer::SetEngineTimeScale(float timeScale, float extraSpeedRatio, int index) {
    Clock::Instance().timeScale = timeScale;
    ExtraBattleSpeedRatio = extraSpeedRatio;
    Stage().SetCameraBlend(index);
}
