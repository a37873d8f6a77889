// Positions of the two teams and of the camera in a level.
#pragma once

#include "battle/camera/camera_clip_lists.h"
#include "battle/camera/camera_rig.h"

struct BattleGroupsPosition {
    static constexpr float MinScreenRatio = 1.3333334f, MaxScreenRatio = 2.2f;

    Ref<::VirtualCamera> VirtualCamera;
    Vector2 CameraFovMinMax{30, 40};  // field of view; x: on the widest screen, y: at 4:3
    DummyCameraTrans CameraPosition;
    Vector3 PlayerRelatedPosition{0}, EnemyRelatedPosition{0}, ForwardDirection{0};
    Quaternion Rotation = kNoRotation;
    // Speeds at which the fleets glide into position when the battle starts.
    Vector3 PlayerInitSpeed{0}, EnemyInitSpeed{0};
    float PlayerInitDuration = 0, EnemyInitDuration = 0;
    float BackDistance = 0;  // in raids, the camera starts this far behind its usual position
    FIELDS(VirtualCamera, CameraFovMinMax, CameraPosition, PlayerRelatedPosition, EnemyRelatedPosition,
           ForwardDirection, Rotation, PlayerInitSpeed, EnemyInitSpeed, PlayerInitDuration, EnemyInitDuration,
           BackDistance)

    Vector3 PlayerPosition() const { return mCurrentRootPosition + PlayerRelatedPosition; }
    Vector3 EnemyPosition() const { return mCurrentRootPosition + EnemyRelatedPosition; }
    float CameraFov() const { return FovForScreen(CameraFovMinMax, MaxScreenRatio); }
    // Returns how far the fleet still has to glide to its position, deltaTime seconds after it started to move.
    Vector3 GetInitOffsetWithDeltaTime(float deltaTime, bool isPlayer) const;

    const Vector3& StartRootPosition() const { return mStartRootPosition; }
    const Vector3& CurrentRootPosition() const { return mCurrentRootPosition; }
    void SetStartRootPosition(Vector3 position);
    void SetCurrentRootPosition(Vector3 position);
    void UpdateRootPosition(float distance) {
        SetCurrentRootPosition(mStartRootPosition + ForwardDirection * distance);
    }

private:
    Vector3 mStartRootPosition{0}, mCurrentRootPosition{0};
};

class RoundPoints : public Component {
public:
    std::shared_ptr<AttackCameraClipConfigAsset> AttackCameraClipConfigs;
    BattleGroupsPosition LevelNormalPositionInfo, LevelLastPositionInfo;  // for normal waves, and for the boss's wave
    UserCameraControl UserCameraControlConfig;
    Vector3 NextRoundDistance{30, 0, 0};
    float NormalForwardSpeed = 1, EntryTime = 3, CatchUpTotalTime = 3;
    bool WillStopMoveAfterInit = false, IsLastRoundMove = true;
    FIELDS(AttackCameraClipConfigs, LevelNormalPositionInfo, LevelLastPositionInfo, UserCameraControlConfig,
           NextRoundDistance, NormalForwardSpeed, EntryTime, CatchUpTotalTime, WillStopMoveAfterInit, IsLastRoundMove)
};
