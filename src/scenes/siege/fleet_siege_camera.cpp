/*
 * Moves the siege camera in late update from queued positions and a requested distance, then
 * limits both. The root object plays the cloud clips that cover and uncover the map.
 */
#include "scenes/siege/fleet_siege_camera.h"

#include "base/gathered.h"
#include "engine/render/camera.h"
#include "engine/scene/prefab.h"

void FleetSiegeCamera::LateUpdate() {
    // StayInBound comes last so that it also corrects the position Move has just set.
    Move();
    KeepDistance();
    StayInBound();
}

void FleetSiegeCamera::Move() {
    if (mDestinations.empty()) return;
    Owner().SetPosition(mDestinations.front());
    mDestinations.pop_front();
}

void FleetSiegeCamera::KeepDistance() {
    // minDistance is applied last, so it wins if it exceeds startDistance.
    mCurrentDistance = std::max(std::min(mCurrentDistance, startDistance), minDistance);
    if (!virtualCamera || startDistance == 0) return;
    // At half of startDistance the virtual camera sits at half of startPosition.
    const float share = std::clamp(mCurrentDistance / startDistance, 0.0f, 1.0f);
    virtualCamera->Owner().SetLocalPosition(startPosition * share);
}

void FleetSiegeCamera::StayInBound() {
    if (!bound) return;
    const Vector3 one = bound->Owner().PointToWorld(bound->center - bound->size * 0.5f);
    const Vector3 other = bound->Owner().PointToWorld(bound->center + bound->size * 0.5f);
    // Sorting the corners per axis keeps the clamp valid if a negative scale swaps them.
    const Vector3 low = glm::min(one, other), high = glm::max(one, other), place = Owner().Position();
    const Vector3 within(std::clamp(place.x, low.x, high.x), place.y, std::clamp(place.z, low.z, high.z));
    if (within != place) Owner().SetPosition(within);
}

Task<> FleetSiegeCameraRoot::PlayCloud(bool isOut) {
    if (!cloud) co_return;
    cloud->Play(isOut ? cloudOutAnim : cloudInAnim);
    co_await Seconds(isOut ? cloudOutTime : cloudInTime);
    // The cloud may have gone during the wait, so it is checked again.
    if (isOut || !cloud) co_return;
    cloud->Play(cloudIdleAnim);
    co_await Seconds(cloudIdleTime);
}

GATHERED(TextTypes& types) {
    types.AddComponent<FleetSiegeCamera>("FleetSiegeCamera");
    types.AddComponent<FleetSiegeCameraRoot>("FleetSiegeCameraRoot");
}
