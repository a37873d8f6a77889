// The camera above the siege's map. Clouds hide the map while the sides change.
#pragma once

#include <deque>

#include "base/task.h"
#include "engine/box_collider.h"
#include "engine/motion/clip_player.h"
#include "engine/rig/virtual_camera.h"
#include "engine/scene/mono_singleton.h"

class Camera;

class FleetSiegeCamera : public Component {
public:
    Vector3 startPosition{0};  // local position of virtualCamera at the distance startDistance
    float startDistance = 0;   // initial and largest distance of the camera
    float minDistance = 0;
    Ref<BoxCollider> bound;  // area in which the camera can move; the collider's object must not be rotated
    Ref<VirtualCamera> virtualCamera;
    FIELDS(startPosition, startDistance, minDistance, bound, virtualCamera)

    // The distance may exceed its limits until the next late update.
    float Distance() const { return mCurrentDistance; }
    void SetDistance(float distance) { mCurrentDistance = distance; }

    // x and z of the camera's object. Positions set in the same frame are applied one by one, one per frame.
    Vector2 Position() const { return {Owner().Position().x, Owner().Position().z}; }
    void SetPosition(const Vector2& position) { mDestinations.emplace_back(position.x, 0, position.y); }

    void Awake() override { mCurrentDistance = startDistance; }
    void LateUpdate() override;

private:
    void Move();
    void KeepDistance();
    void StayInBound();

    float mCurrentDistance = 0;
    std::deque<Vector3> mDestinations;
};

class FleetSiegeCameraRoot : public MonoSingleton<FleetSiegeCameraRoot> {
public:
    Ref<FleetSiegeCamera> fleetSiegeCamera;
    Ref<Camera> mainCamera, uiCamera;
    Ref<ClipPlayer> cloud;
    std::string cloudInAnim = "ani_cloud_mask_in", cloudOutAnim = "ani_cloud_mask_out",
                cloudIdleAnim = "ani_cloud_mask_stay";
    float cloudInTime = 0.5f, cloudOutTime = 0.4f, cloudIdleTime = 0.3f;
    FIELDS(fleetSiegeCamera, mainCamera, uiCamera, cloud, cloudInAnim, cloudOutAnim, cloudIdleAnim, cloudInTime,
           cloudOutTime, cloudIdleTime)

    Task<> PlayCloud(bool isOut);  // ends when the map is covered, or visible again
};
