/*
 * Moves a map's camera by drags and pinches and gives windows the screen positions of the map's
 * points. A controller enters itself in a static map under its SceneName in Awake(), and the
 * points find it there by the name of their own scene, so the two names must be equal. Finger
 * events start and end a drag, while the movement itself is computed in UpdateCamera(). Models for
 * the points come from a pool and go back to it when replaced.
 */
#include "scenes/battle_mode_map.h"

#include "base/gathered.h"
#include "battle/presentation/game_pool_manager.h"
#include "engine/frame.h"
#include "engine/render/camera.h"
#include "engine/scene/prefab.h"
#include "engine/scene/scenes.h"
#include "framework/quality/quality_setting_interface.h"

// --- The camera

BattleModeCameraController* BattleModeCameraController::GetCameraController(const std::string& sceneName) {
    const auto found = sBattleModeCameraControllers.find(sceneName);
    return found == sBattleModeCameraControllers.end() ? nullptr
                                                       : static_cast<BattleModeCameraController*>(found->second);
}

void BattleModeCameraController::Awake() {
    // A later controller with the same SceneName takes over the entry.
    sBattleModeCameraControllers[SceneName] = this;
    mCamera = &Need(Owner().GetComponent<Camera>(), "camera of the map");
    if (!IsNewerExpedition) {
        const float depth = Owner().Position().y, height = mCamera->TargetSize().y;
        // Measures the world distance covered by as many pixels sideways as the screen is high, at
        // a depth equal to the camera's height. For IsNewerExpedition it stays 0, so
        // FitBoxToScreen() never narrows the box.
        mSeenHeight = mCamera->ScreenToWorld({height, 0, depth}).x - mCamera->ScreenToWorld({0, 0, depth}).x;
        mCamera->composedAspect = DefaultResolutionRation;
    }
    if (MovementCollider) {
        mBoxWidth = MovementCollider->size.x;
        FitBoxToScreen();
        Owner().SetPosition(MovementCollider->ClosestPoint(Owner().Position()));
    }
    // Recorded after the camera was moved into the box, because UpdateCamera() computes height and
    // pitch from these two values.
    mStartPositionHeight = Owner().Position().y;
    mStartPitchEuler = ToEuler(Owner().Rotation()).x;
}

// Wider screens show more of the map, so the camera may move less sideways.
void BattleModeCameraController::FitBoxToScreen() {
    // With a box width of 100, a seen height of 20 and an aspect ratio of 2, the excess is 0.222
    // and the box shrinks by 0.222 * 1.778 * 20 = 7.9 to 92.1. Starting from mBoxWidth rather than
    // the current size keeps repeated calls from shrinking it further. Narrower screens get the
    // original width.
    const float wider = std::max(mCamera->Aspect() - DefaultResolutionRation, 0.0f);
    MovementCollider->size.x = std::max(mBoxWidth - wider * DefaultResolutionRation * mSeenHeight, 0.0f);
}

void BattleModeCameraController::Start() {
    Scenes::Instance().OnActiveSceneChanged.Add(this, [this](Scene*, Scene& now) {
        // A prefix is enough here, unlike in GetCameraController(), which needs the exact name.
        if (!now.Name().starts_with(SceneName)) return;
        Owner().SetActive(true);
        QualitySettingInterface::SetShadowDistance(mCamera);
    });
}

void BattleModeCameraController::OnEnable() {
    Fingers::Instance().OnFingerDown.Add(this, &BattleModeCameraController::OnFingerDown);
    Fingers::Instance().OnFingerUp.Add(this, &BattleModeCameraController::OnFingerUp);
}

void BattleModeCameraController::OnDisable() {
    Fingers::Instance().OnFingerDown.Remove(this);
    Fingers::Instance().OnFingerUp.Remove(this);
}

bool BattleModeCameraController::Counts(const Finger& finger) const {
    return mIsActive && !finger.startedOverUi && IsInView(*mCamera, finger.position);
}

void BattleModeCameraController::OnFingerDown(const Finger& finger) {
    if (Counts(finger)) mDrag.Touch();
}

void BattleModeCameraController::OnFingerUp(const Finger& finger) {
    // Each lifted finger is reported, even one that doesn't count, for instance because the camera
    // was deactivated during the drag; its swipe sensitivity is then 0.
    mDrag.LetGo(*mCamera, finger, Counts(finger) ? SwipeSensitivity : 0);
}

void BattleModeCameraController::Update() {
    // UseFixedUpdate decides whether this method or FixedUpdate() moves the camera, so it never
    // moves in both.
    if (mIsActive && !UseFixedUpdate) UpdateCamera(Frame::Instance().deltaTime);
}

void BattleModeCameraController::FixedUpdate() {
    if (mIsActive && UseFixedUpdate) UpdateCamera(Frame::kFixedStep);
}

void BattleModeCameraController::UpdateCamera(float seconds) {
    const std::vector<Finger>& fingers = mFilter.Passed();
    Vector3 position = Owner().Position() - mDrag.Move(*mCamera, fingers, SwipeDamping, MovementSpeed, seconds);
    float fov = FovAfterPinch(mCamera->fieldOfView, fingers, FovSpeed, seconds);

    if (MovementCollider) {
        // Repeated here because the screen's aspect ratio can change while the map is open.
        FitBoxToScreen();
        // The drag may leave the box; the position is then pulled back by the damped share of the
        // way.
        position = Lerp(position, MovementCollider->ClosestPoint(position), Dampen(MovementDamping, seconds));
    }
    // A pinch may overshoot in the same manner: with a range of 15 to 70 and a share of 0.5, a
    // field of view of 80 becomes 75.
    fov = Lerp(fov, std::clamp(fov, FovRange.x, FovRange.y), Dampen(FovDamping, seconds));
    const float lowered = PitchCurve.At(ZoomOf(fov, FovRange));
    // Replaces the height from the drag and the box, so it depends on the zoom alone. Counting
    // from the start value prevents drift: a start height of 30, a curve value of 0.5 and a
    // sensitivity of 4 give 28.
    position.y = mStartPositionHeight - lowered * static_cast<float>(PitchHeightSensitivity);
    Vector3 euler = ToEuler(Owner().Rotation());
    euler.x = mStartPitchEuler - lowered * static_cast<float>(PitchRotationSensitivity);

    Owner().SetPosition(position);
    Owner().SetRotation(FromEuler(euler));
    mCamera->fieldOfView = fov;
}

Vector3 BattleModeCameraController::CameraViewCenterToWorldPoint(const Vector3& cameraPos) const {
    // Combines any position with the current direction, so callers can ask what a moved camera
    // would look at.
    return GroundInView(cameraPos, Owner().Forward());
}

void BattleModeCameraController::Show(const SceneObject& point) {
    // Moving the camera without turning it shifts the centre of its view by the same amount. If
    // the centre is at x = 10 and the point at x = 14, the camera moves by 4; the height
    // difference is dropped.
    const Vector3 way = point.Position() - GetCameraViewCenterWorldPoint();
    const Vector3 place = Owner().Position() + Vector3(way.x, 0, way.z);
    Owner().SetPosition(MovementCollider ? MovementCollider->ClosestPoint(place) : place);
}

// --- The points

Camera* BattleModeScenePointConfig::MapCamera() const {
    const auto* controller = BattleModeCameraController::GetCameraController(Owner().GetScene()->Name());
    return controller ? controller->MainCamera() : nullptr;
}

Vector2 BattleModeScenePointConfig::GetScreenPosition() const {
    const Camera* camera = MapCamera();
    if (!camera) return {10000, 0};
    const Vector3 point = camera->WorldToScreen(Owner().Position());
    // Flips the y axis: on a target 1080 high, 1000 from the bottom becomes 80 from the top.
    return {point.x, camera->TargetSize().y - point.y};
}

Vector3 BattleModeScenePointConfig::GetDistanceToCamera() const {
    const Camera* camera = MapCamera();
    return camera ? Owner().Position() - camera->Owner().Position() : Vector3(10000, 0, 0);
}

void BattleModeScenePointConfig::SetModelActive(bool active) {
    // The wish is stored even without a model, and PlaceModel() applies it to one that arrives
    // later.
    if (active != std::exchange(mModelActive, active) && mModelTrans) mModelTrans->SetActive(active);
}

void BattleModeScenePointConfig::LoadModelPrefab(const std::string& path, Callback<void(SceneObject*)> onLoaded) {
    // The path is remembered when loading starts, so a repeated request during loading gets the
    // current model at once, which may be the previous one or null.
    if (path == std::exchange(mLoadPrefabPath, path)) return onLoaded(mModelTrans);
    const auto place = [this, onLoaded](SceneObject* model) {
        PlaceModel(model);
        onLoaded(model);
    };
    GamePoolManager::Instance()->SpawnAsync(path, ModelParent ? static_cast<SceneObject*>(ModelParent) : &Owner(),
                                            SpawnPoolType::Default, Guard(this, place));
}

void BattleModeScenePointConfig::PlaceModel(SceneObject* model) {
    // The previous model stays visible until its successor arrives, and only then returns to the
    // pool. If null arrives, the point is left without a model.
    GamePoolManager::Instance()->Despawn(mModelTrans, SpawnPoolType::Default, false);
    mModelTrans = model;
    if (!model) return;
    model->SetLocalPosition(Vector3(0));
    model->SetActive(mModelActive);
}

GATHERED(TextTypes& types) {
    types.AddComponent<BattleModeCameraController>("BattleModeCameraController");
    types.AddComponent<BattleModeScenePointConfig>("BattleModeScenePointConfig");
    types.AddComponent<CampaignPointCollector>("CampaignPointCollector");
    types.AddComponent<DoomTowerPointCollector>("DoomTowerPointCollector");
    types.AddComponent<FleetBossPointCollector>("FleetBossPointCollector");
    types.AddComponent<LimitTimeSpecialActionPointCollector>("LimitTimeSpecialActionPointCollector");
    types.AddComponent<NationWarPointCollector>("NationWarPointCollector");
    types.AddComponent<SpecialActionPointCollector>("SpecialActionPointCollector");
}
