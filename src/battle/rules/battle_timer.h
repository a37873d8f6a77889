// The two clocks of a battle. The real-time clock stops during cut-scenes, stories and pauses.
#pragma once

#include <set>

#include "base/event.h"

class BattleTimer {
public:
    void Init() { SetCurrentSpeedUpValueIndex(mCurrentSpeedUpValueIndex); }
    void Dispose();
    void OnBattleStart();
    void Update(float deltaTime);

    // --- Time
    float TimeSinceBattleStart() const { return mTimePassed; }
    float RealTimeSinceBattleStart() const { return static_cast<float>(mRealTimePassed); }
    float BattleTimeLimit = 0;  // real seconds; 0: no time limit
    float LeftBattleTime() const;
    bool IsOutOfTime() const { return BattleTimeLimit != 0 && mRealTimePassed >= BattleTimeLimit; }

    void PauseBattleTimeByCutscene() { SetHeld(Hold::Cutscene, true); }
    void ResumeBattleTimeByCutscene() { SetHeld(Hold::Cutscene, false); }
    void HoldForStory(bool isTold) { SetHeld(Hold::Story, isTold); }
    void PauseGame();
    void ResumeGame();
    void HoldWhileAway(bool isAway);  // stops the battle while the game is in the background

    // --- Speed
    Event<> OnBattleSpeedChangedListener;
    float ExtraBattleSpeedRatio = 1;  // multiplies the time scale for actions, shots and close-ups

    int CurrentSpeedUpValueIndex() const { return mCurrentSpeedUpValueIndex; }
    void SetCurrentSpeedUpValueIndex(int index);  // an invalid index selects the first speed
    const char* CurrentSpeedUpStr() const;
    void ToggleSpeedUp();
    void ResetSpeedUpValue();
    float CurrentEngineTimeScale() const;
    void SetEngineTimeScale(float timeScale, float extraSpeedRatio, int index);
    void ResetEngineTimeScale() { SetEngineTimeScale(1, 1, 0); }

private:
    enum class Hold { Cutscene, Story, Pause, Away };
    void SetHeld(Hold reason, bool isHeld);
    void CountRealTime();

    float mTimePassed = 0;
    double mRealTimePassed = 0, mCountedUntil = 0;
    std::set<Hold> mHolds{Hold::Cutscene};  // why the real-time clock is stopped
    double mTimeScaleBefore = 1;            // time scale before the game went to the background
    int mCurrentSpeedUpValueIndex = 0;
};
