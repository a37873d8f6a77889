// Tracks the current wave ("round", from 1) and whether the fleets are moving.
#pragma once

class BattleRoundPointsController {
public:
    enum class RoundState { Entry, Battle, MoveToNext };

    BattleRoundPointsController(int lastRoundIndex, bool isBossLevel)
        : LastRoundIndex(lastRoundIndex), IsBossLevel(isBossLevel) {}

    int CurrentRoundIndex() const { return mCurrentRoundIndex; }
    int LastRoundIndex;
    int TotalRoundCount() const { return LastRoundIndex + 1; }
    bool IsLastRound() const { return mCurrentRoundIndex >= LastRoundIndex; }

    bool IsBossLevel;  // if true, the last wave has its own fleet positions
    bool IsMovingForward = false, IsMovingPaused = false;

    void BeginEntry();
    void BeginBattle(float extraPassTime);  // extraPassTime: seconds since the fleets began to sail
    void Update();
    void StartNextRound();
    void ChangeToLastRoundForBoss(bool immediately);
    void SetSpeedOfFleets() const;  // updates wakes and animations when the fleets start or stop

    void PveBattleLevelReplayInitialize();
    void PveReviveAndContinueInitialize();

private:
    int mCurrentRoundIndex = 1;
    RoundState mRoundState = RoundState::Entry;
    float mBattleBeginTime = 0, mExtraPassTime = 0;
};
