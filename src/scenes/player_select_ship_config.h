// The positions and cameras of the ships among which a new player chooses the first one.
#pragma once

#include "engine/scene/mono_singleton.h"

struct ShipPositionConfig {
    Ref<SceneObject> TutorialFingerPosition;
    Ref<SceneObject> ShipPosition;  // parent of the ship's model
    Ref<SceneObject> VirtualCamera;
    FIELDS(TutorialFingerPosition, ShipPosition, VirtualCamera)
};

class PlayerSelectShipConfig : public MonoSingleton<PlayerSelectShipConfig> {
public:
    Ref<SceneObject> OverallVirtualCamera;
    std::vector<ShipPositionConfig> ShipPositions;
    FIELDS(OverallVirtualCamera, ShipPositions)

    void Start() override;

    // Returns null for an invalid index.
    SceneObject* GetShipPositionTrans(int index) const;
    SceneObject* GetTutorialFingerPositionTrans(int index) const;
    void OnSelectShip(int index);
    void OnUnselectShip();
    void ClearShips();
    float CameraBlendTime() const { return mCameraBlendTime; }  // seconds until the camera arrives

private:
    const ShipPositionConfig* Find(int index) const;
    void ShowOnly(const ShipPositionConfig* selected);

    float mCameraBlendTime = 1;
};
