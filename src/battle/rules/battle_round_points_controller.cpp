/*
 * Steps the battle through its waves and moves the fleets while a wave is fought. BeginEntry or
 * StartNextRound sets the movement flag, BeginBattle fixes the start time, and Update then moves
 * the fleets until the stage reports that they have stopped.
 */
#include "battle/rules/battle_round_points_controller.h"

#include "battle/battle.h"

void BattleRoundPointsController::BeginEntry() {
    mRoundState = RoundState::Entry;
    Stage().UseNormalPositions();
    IsMovingForward = true;
    if (IsLastRound() && IsBossLevel) ChangeToLastRoundForBoss(true);
}

void BattleRoundPointsController::BeginBattle(float extraPassTime) {
    mRoundState = RoundState::Battle;
    mBattleBeginTime = Battle().Timer().TimeSinceBattleStart();
    mExtraPassTime = extraPassTime;
}

void BattleRoundPointsController::Update() {
    if (mRoundState != RoundState::Battle || !IsMovingForward || IsMovingPaused) return;
    // Continues the movement from where it already was: if the battle begins at 12 s with 3 s
    // extra, the time at 14 s is 5.
    const float time = Battle().Timer().TimeSinceBattleStart() - mBattleBeginTime + mExtraPassTime;
    Stage().MoveFleets(time);
    if (!Stage().FleetsStopAt(time)) return;
    // Must be cleared first, because SetSpeedOfFleets reads it.
    IsMovingForward = false;
    SetSpeedOfFleets();
}

void BattleRoundPointsController::StartNextRound() {
    mRoundState = RoundState::MoveToNext;
    ++mCurrentRoundIndex;
    IsMovingForward = true;
    if (IsLastRound() && IsBossLevel) ChangeToLastRoundForBoss(false);
}

void BattleRoundPointsController::ChangeToLastRoundForBoss(bool immediately) {
    Stage().UseLastRoundPositions(immediately);
    IsMovingForward = Stage().IsLastRoundMove();
}

void BattleRoundPointsController::SetSpeedOfFleets() const {
    for (ShipGroup* group : {Battle().PlayerShipGroup(), Battle().CurrentEnemyGroup()})
        group->SetCurrentSpeedType(IsMovingForward ? ShipMovingSpeedType::NormalMoveForward
                                                   : ShipMovingSpeedType::Stopped);
}

void BattleRoundPointsController::PveBattleLevelReplayInitialize() {
    PveReviveAndContinueInitialize();
    // Replaces the Battle state that the shared reset has just set, so the order matters.
    mRoundState = RoundState::Entry;
    mCurrentRoundIndex = 1;
}

void BattleRoundPointsController::PveReviveAndContinueInitialize() {
    mRoundState = RoundState::Battle;
    IsMovingForward = true;
    IsMovingPaused = false;
}
