// Cameras for cinematic shots. Some combine other cameras, one after another or by weight.
#pragma once

#include "engine/rig/virtual_camera.h"
#include "engine/scene/late_order.h"

struct BlendInstruction {
    Ref<VirtualCamera> camera;                    // must be on an object below the BlendListCamera
    CameraBlend blend{BlendStyle::EaseInOut, 0};  // blend from the previous camera; 0 seconds: a cut
    float hold = 1;                               // seconds for which the camera is shown after the blend
    FIELDS(camera, blend, hold)
};

// Shows its cameras in order, from the first one whenever it is enabled, and stays at the last.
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
    Ref<VirtualCamera> camera;  // must be on an object below the MixingCamera
    float weight = 0;           // negative values count as 0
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

// Circles around its follow target at the height and distance of followOffset.
class OrbitCamera : public VirtualCamera {
public:
    static constexpr int kOrder = LateOrder::kCameraTargets;

    float axisValue = 0;  // degrees
    float axisSpeed = 0;  // degrees per second
    FIELDS_AND_BASE(VirtualCamera, axisValue, axisSpeed)

    CameraView View() const override { return ViewFrom(FromEuler({0, axisValue, 0}) * followOffset); }
    void LateUpdate() override;
};

struct GroupSlot {
    Ref<SceneObject> target;
    float weight = 1, radius = 0;  // a target with a lower weight has less influence
    FIELDS(target, weight, radius)
};

// Keeps its object in the centre of the box around its targets.
class TargetGroup : public Component {
public:
    static constexpr int kOrder = LateOrder::kCameraTargets;

    std::vector<GroupSlot> slots;
    FIELDS(slots)

    void Recompute();
    float Radius() const { return mRadius; }  // of the sphere that contains all targets

    void LateUpdate() override { Recompute(); }

private:
    float mRadius = 0;
};
