/*
 * Takes a ship once from standing by through moving to stopped, setting its speed and animation at
 * each change, until the component is enabled again.
 */
#include "battle/ships/ship_move_config.h"

#include "base/gathered.h"
#include "engine/frame.h"
#include "engine/scene/prefab.h"

void ShipMoveConfig::OnEnable() {
    mElapsed = 0;
    mState = ShipState::StandBy;
}

void ShipMoveConfig::Update() {
    mElapsed += Frame::Instance().deltaTime;
    // At most one change happens per frame, so the ship moves for at least a frame even if
    // StopTime comes before StartTime.
    if (mState == ShipState::StandBy && mElapsed >= StartTime) Enter(ShipState::Moving, 1, MoveAnimName, 0);
    else if (mState == ShipState::Moving && mElapsed >= StopTime) Enter(ShipState::Stop, 0, IdleAnimName, 0.5f);
}

void ShipMoveConfig::Enter(ShipState state, float speedRate01, const std::string& animName, float fadeTime) {
    mState = state;
    if (!Ship) return;
    Ship->OnShipMoveSpeedChanged(speedRate01);
    if (Ship->ShipAnimationController) Ship->ShipAnimationController->Play(animName, fadeTime, 0, false);
}

GATHERED(TextTypes& types) { types.AddComponent<ShipMoveConfig>("ShipMoveConfig"); }
