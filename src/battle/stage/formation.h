// The slots of a fleet's ships. Moving the formation moves all ships.
#pragma once

#include "battle/camera/camera_clip_lists.h"
#include "battle/rules/battle_types.h"
#include "engine/scene/scene_object.h"

class AssetLoadKit;

class ShipGroupPositions : public Component {
public:
    std::vector<CameraClipAsset> EntryCutscenes;
    std::vector<Ref<SceneObject>> Positions;  // one for each slot
    Ref<SceneObject> FinalLookAt;             // the camera looks at this point after the fleet has won a raid
    FIELDS(EntryCutscenes, Positions, FinalLookAt)

    SceneObject& Trans() const { return Owner(); }
    void SetShipInPos(SceneObject& shipTrans, int posIdx) const;  // ignores invalid slots
    std::string GetEntryCutscenePath() const;                     // selects a random cut-scene; empty if there is none

    // Moves the formation at once, and stops its current movement.
    void SetGroupPosition(const Vector3& pos);
    void SetPositionAndRotation(const Vector3& pos, const Quaternion& rot);
    void SetPositionAndRotation(const SceneObject& trans) {
        SetPositionAndRotation(trans.Position(), trans.Rotation());
    }
    void MoveToTarget(const Vector3& pos, const Quaternion& rot, float deltaTime);
    void MoveToTarget(const SceneObject& trans, float deltaTime);

    void Dispose() { Owner().Destroy(); }
    void Awake() override;

private:
    void StopMoving();

    bool mIsMoving = false;
};

// Loads the formation of one fleet. The functions do nothing until it is loaded, or if it is missing.
class GroupPositionController : public Tracked {
public:
    explicit GroupPositionController(std::string positionType) : PositionType(std::move(positionType)) {}

    const std::string PositionType;
    Ref<ShipGroupPositions> GroupPositions;

    void LoadPositionPrefab(AssetLoadKit& loader, Callback<void()> onLoaded);
    void PutShipOnPosition(const ShipObject& shipObj) const;
    void PutAllShipsOnPosition(const Ships& shipList) const;

    void SetGroupPosition(const Vector3& pos) const;
    void SetPositionAndRotation(const Vector3& pos, const Quaternion& rot) const;
    void MoveToTarget(const Vector3& pos, const Quaternion& rot, float deltaTime) const;
    void MoveToTarget(const SceneObject& trans, float deltaTime) const;
    void Dispose();
};
