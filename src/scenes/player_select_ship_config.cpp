/*
 * Switches between one overall camera and a close camera for each ship position. Selecting and
 * unselecting both end in ShowOnly, while Find does the range check for every access by index.
 * Start begins with the overall view and reads the blend duration from the main camera's brain.
 */
#include "scenes/player_select_ship_config.h"

#include "base/gathered.h"
#include "engine/render/camera.h"
#include "engine/rig/camera_brain.h"
#include "engine/scene/object_tools.h"
#include "engine/scene/prefab.h"

void PlayerSelectShipConfig::Start() {
    const Camera* camera = Camera::Main();
    ShowOnly(nullptr);
    // Without a main camera or a brain on it, the blend time keeps its initial value of 1.
    if (const auto* brain = camera ? camera->Owner().GetComponent<CameraBrain>() : nullptr)
        mCameraBlendTime = brain->defaultBlend.Duration();
}

// The result points into ShipPositions, so it must not be kept across a change of that vector.
const ShipPositionConfig* PlayerSelectShipConfig::Find(int index) const {
    return index >= 0 && index < static_cast<int>(ShipPositions.size()) ? &ShipPositions[index] : nullptr;
}

SceneObject* PlayerSelectShipConfig::GetShipPositionTrans(int index) const {
    const ShipPositionConfig* position = Find(index);
    return position ? position->ShipPosition : nullptr;
}

SceneObject* PlayerSelectShipConfig::GetTutorialFingerPositionTrans(int index) const {
    const ShipPositionConfig* position = Find(index);
    return position ? position->TutorialFingerPosition : nullptr;
}

void PlayerSelectShipConfig::OnSelectShip(int index) {
    // An invalid index leaves the current camera as it is, instead of returning to the overall
    // view.
    if (const ShipPositionConfig* position = Find(index)) ShowOnly(position);
}

void PlayerSelectShipConfig::OnUnselectShip() { ShowOnly(nullptr); }

// If `selected` is null, shows all positions.
void PlayerSelectShipConfig::ShowOnly(const ShipPositionConfig* selected) {
    for (const ShipPositionConfig& position : ShipPositions)
        if (position.VirtualCamera) position.VirtualCamera->SetActive(&position == selected);
    if (OverallVirtualCamera) OverallVirtualCamera->SetActive(!selected);
}

// Deletes only the models below each position; the position objects stay usable as parents for new
// ones.
void PlayerSelectShipConfig::ClearShips() {
    for (const ShipPositionConfig& position : ShipPositions)
        if (position.ShipPosition) DeleteChildrenImmediate(*position.ShipPosition);
}

GATHERED(TextTypes& types) { types.AddComponent<PlayerSelectShipConfig>("PlayerSelectShipConfig"); }
