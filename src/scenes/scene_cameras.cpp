/*
 * Holds helpers that adapt cameras to the screen, keep one camera root active at a time and spin
 * objects. The field of view is recalculated only when the screen size changes. The switchers
 * share a static reference to the current root, through which a newly enabled one finds and
 * deactivates its predecessor.
 */
#include "scenes/scene_cameras.h"

#include <algorithm>
#include <cmath>

#include "base/gathered.h"
#include "engine/frame.h"
#include "engine/scene/prefab.h"
#include "engine/screen.h"

Vector2 GetScreenPos(const Camera& camera, const Vector3& position) {
    const Vector3 point = camera.WorldToScreen(position);
    // Flips the vertical axis: on a screen 1080 pixels high, a y of 1000 becomes 80.
    return {point.x, static_cast<float>(Screen::Instance().height) - point.y};
}

float AutoChangeFovByScreenRatio::CalculateCameraFov() const {
    const float ratio = static_cast<float>(Screen::Instance().width) / static_cast<float>(Screen::Instance().height);
    // With the default values, a 16:9 screen gives about 0.51, and so a field of view of about
    // 22.3. Ratios outside the range are clamped to its ends.
    const float wide = std::clamp((ratio - MinMaxRatio.x) / (MinMaxRatio.y - MinMaxRatio.x), 0.0f, 1.0f);
    return MinMaxFov.x + (1 - wide) * (MinMaxFov.y - MinMaxFov.x);
}

void AutoChangeFovByScreenRatio::Fit() {
    mLastWidth = Screen::Instance().width;
    mLastHeight = Screen::Instance().height;
    if (auto* camera = Owner().GetComponent<Camera>()) camera->fieldOfView = CalculateCameraFov();
}

void AutoChangeFovByScreenRatio::Update() {
    if (mLastWidth != Screen::Instance().width || mLastHeight != Screen::Instance().height) Fit();
}

void AutoCameraSwitcher::Awake() {
    if (!CameraRoot) CameraRoot = &Owner();
}

void AutoCameraSwitcher::OnEnable() {
    SceneObject* const live = sCurrentCameraRoot;
    SceneObject* const own = CameraRoot;
    // While paused, the newcomer turns itself off and the shared reference stays with the live
    // root.
    if (live && Pause && live != own) return own->SetActive(false);
    // Must precede the deactivation of the old root: that can run the old switcher's OnDisable,
    // which clears the reference if it still names its own root.
    sCurrentCameraRoot = own;
    if (live && live != own) live->SetActive(false);
    own->SetActive(true);
}

void AutoCameraSwitcher::OnDisable() {
    if (sCurrentCameraRoot == CameraRoot) sCurrentCameraRoot = nullptr;
}

void RotateSelf::Update() {
    // An axis of almost zero length can't be normalized, so the up axis replaces it.
    const Vector3 axis = glm::dot(RotateAxis, RotateAxis) < 1e-10f ? kUp : glm::normalize(RotateAxis);
    Owner().SetLocalRotation(Owner().LocalRotation() *
                             glm::angleAxis(glm::radians(RotateSpeed * Frame::Instance().deltaTime), axis));
}

GATHERED(TextTypes& types) {
    types.AddComponent<AutoCameraSwitcher>("AutoCameraSwitcher");
    types.AddComponent<AutoChangeFovByScreenRatio>("AutoChangeFovByScreenRatio");
    types.AddComponent<DestroyOnPlay>("DestroyOnPlay");
    types.AddComponent<RotateSelf>("RotateSelf");
}
