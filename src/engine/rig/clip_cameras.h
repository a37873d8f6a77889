// What cinematic shots are made of: a list of cameras in turn, a mix, an orbit, and a group of targets to look at.
#pragma once

#include "engine/rig/virtual_camera.h"
#include "engine/scene/late_order.h"

struct BlendInstruction {
    Ref<VirtualCamera> camera;                    // below the list
    CameraBlend blend{BlendStyle::EaseInOut, 0};  // from the one before; without seconds a cut
    float hold = 1;                               // seconds, after the blend
    FIELDS(camera, blend, hold)
};

// Begins with its first camera whenever it is switched on, and stays on its last.
class BlendListCamera : public VirtualCamera {
public:
    static constexpr int kOrder = LateOrder::kCameraTargets;

    std::vector<BlendInstruction> instructions;
    FIELDS_AND_BASE(VirtualCamera, instructions)

    CameraView View() const override;
    void OnEnable() override;
    void LateUpdate() override;

private:
    bool LeadsOthers() const override { return true; }

    float mTime = 0;
};

struct MixedCamera {
    Ref<VirtualCamera> camera;  // below the mix
    float weight = 0;           // less than none counts as none
    FIELDS(camera, weight)
};

class MixingCamera : public VirtualCamera {
public:
    std::vector<MixedCamera> cameras;
    FIELDS_AND_BASE(VirtualCamera, cameras)

    CameraView View() const override;

private:
    bool LeadsOthers() const override { return true; }
};

// Its follow offset is turned about the target's up.
class OrbitCamera : public VirtualCamera {
public:
    static constexpr int kOrder = LateOrder::kCameraTargets;

    float axisValue = 0;  // degrees
    float axisSpeed = 0;  // degrees a second; the value then stays within -180 and 180
    FIELDS_AND_BASE(VirtualCamera, axisValue, axisSpeed)

    CameraView View() const override { return ViewFrom(FromEuler({0, axisValue, 0}) * followOffset); }
    void LateUpdate() override;
};

struct GroupSlot {
    Ref<SceneObject> target;
    float weight = 1, radius = 0;  // a weight below 1 draws it towards the others
    FIELDS(target, weight, radius)
};

// Keeps its object in the middle of the box around its targets.
class TargetGroup : public Component {
public:
    static constexpr int kOrder = LateOrder::kCameraTargets;

    std::vector<GroupSlot> slots;
    FIELDS(slots)

    void Recompute();                         // without targets it stays where it is
    float Radius() const { return mRadius; }  // of the ball that holds them all

    void LateUpdate() override { Recompute(); }

private:
    float mRadius = 0;
};
