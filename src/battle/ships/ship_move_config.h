// Makes a ship in a scene appear to start moving and, later, to stop.
#pragma once

#include "battle/ships/ship_config.h"

class ShipMoveConfig : public Component {
public:
    Ref<ShipConfig> Ship;
    float StartTime = 0, StopTime = 0;  // seconds after OnEnable
    std::string IdleAnimName, MoveAnimName;
    FIELDS(Ship, StartTime, StopTime, IdleAnimName, MoveAnimName)

    void OnEnable() override;
    void Update() override;

private:
    enum class ShipState { StandBy, Moving, Stop };
    void Enter(ShipState state, float speedRate01, const std::string& animName, float fadeTime);

    ShipState mState = ShipState::StandBy;
    float mElapsed = 0;
};
