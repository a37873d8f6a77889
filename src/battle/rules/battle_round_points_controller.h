// Which wave is being fought, and whether the fleets sail on meanwhile. Where that takes them is the stage's matter.
// The rules call a wave a round, and count them from 1.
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

    bool IsBossLevel;  // its last wave has positions of its own
    bool IsMovingForward = false, IsMovingPaused = false;

    void BeginEntry();
    void BeginBattle(float extraPassTime);  // the seconds for which the fleets have sailed already
    void Update();
    void StartNextRound();
    void ChangeToLastRoundForBoss(bool immediately);  // else the fleets go on from where they are
    void SetSpeedOfFleets() const;                    // of their wakes and animations

    void PveBattleLevelReplayInitialize();
    void PveReviveAndContinueInitialize();

private:
    int mCurrentRoundIndex = 1;
    RoundState mRoundState = RoundState::Entry;
    float mBattleBeginTime = 0, mExtraPassTime = 0;
};
