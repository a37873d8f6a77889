#include "scenes/player_select_ship_config.h"

#include "base/gathered.h"
#include "engine/rig/camera_brain.h"
#include "engine/rig/virtual_camera.h"
#include "engine/scene/object_tools.h"
#include "engine/scene/prefab.h"
#include "scenes/scene_cameras.h"

void PlayerSelectShipConfig::Start() {
    const Camera* camera = Camera::Main();
    if (camera) ShowWholeShips(*camera);
    ShowOnly(nullptr);
    if (const auto* brain = camera ? camera->Owner().GetComponent<CameraBrain>() : nullptr)
        mCameraBlendTime = brain->defaultBlend.Duration();
}

void PlayerSelectShipConfig::ShowWholeShips(const Camera& screen) {
    constexpr float kComposedAspect = 16 / 9.0f;
    const auto fit = [&](SceneObject* view) {
        auto* camera = view ? view->GetComponent<VirtualCamera>() : nullptr;
        if (camera) camera->fieldOfView = FovOnNarrowScreen(camera->fieldOfView, kComposedAspect, screen);
    };
    fit(OverallVirtualCamera);
    for (const ShipPositionConfig& position : ShipPositions) fit(position.VirtualCamera);
}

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
    if (const ShipPositionConfig* position = Find(index)) ShowOnly(position);
}

void PlayerSelectShipConfig::OnUnselectShip() { ShowOnly(nullptr); }

// Null: the view over all of them.
void PlayerSelectShipConfig::ShowOnly(const ShipPositionConfig* selected) {
    for (const ShipPositionConfig& position : ShipPositions)
        if (position.VirtualCamera) position.VirtualCamera->SetActive(&position == selected);
    if (OverallVirtualCamera) OverallVirtualCamera->SetActive(!selected);
}

void PlayerSelectShipConfig::ClearShips() {
    for (const ShipPositionConfig& position : ShipPositions)
        if (position.ShipPosition) DeleteChildrenImmediate(*position.ShipPosition);
}

GATHERED(TextTypes& types) { types.AddComponent<PlayerSelectShipConfig>("PlayerSelectShipConfig"); }
