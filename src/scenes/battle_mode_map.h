// The 3D maps behind the battle modes' windows: a camera that the player drags and zooms, and the points on which a
// window places its markers.
#pragma once

#include <map>

#include "engine/box_collider.h"
#include "engine/curve.h"
#include "engine/fingers.h"
#include "engine/scene/mono_singleton.h"
#include "scenes/ground_camera.h"

class Camera;

class BattleModeCameraController : public Component {
public:
    std::string SceneName;
    float MovementSpeed = 1;     // scales the glide after a swipe, but not the drag
    float MovementDamping = -1;  // if negative, not damped
    Vector2 FovRange{15, 70};
    float FovSpeed = 1, FovDamping = -1;
    Curve PitchCurve{{{0, 0, 1, 1}, {1, 1, 1, 1}}};  // as a function of the zoom
    // How far the camera sinks and tilts up where PitchCurve is 1.
    int PitchHeightSensitivity = 1, PitchRotationSensitivity = 1;
    float SwipeSensitivity = 1, SwipeDamping = -1;
    Ref<BoxCollider> MovementCollider;  // limits the camera's position
    bool IsNewerExpedition = false;     // if true, ignores the screen's aspect ratio
    bool UseFixedUpdate = false;
    float DefaultResolutionRation = 1.7777778f;  // aspect ratio for which the view was made
    FIELDS(SceneName, MovementSpeed, MovementDamping, FovRange, FovSpeed, FovDamping, PitchCurve,
           PitchHeightSensitivity, PitchRotationSensitivity, SwipeSensitivity, SwipeDamping, MovementCollider,
           IsNewerExpedition, UseFixedUpdate, DefaultResolutionRation)

    static BattleModeCameraController* GetCameraController(const std::string& sceneName);  // null if not loaded

    void SetCameraActive(bool active) { mIsActive = active; }  // whether the player can move the camera
    Camera* MainCamera() const { return mCamera; }
    Vector3 GetCameraViewCenterWorldPoint() const { return CameraViewCenterToWorldPoint(Owner().Position()); }
    Vector3 CameraViewCenterToWorldPoint(const Vector3& cameraPos) const;
    void Show(const SceneObject& point);  // centres the point, as far as the camera may move

    void Awake() override;
    void Start() override;
    void OnEnable() override;
    void OnDisable() override;
    void Update() override;
    void FixedUpdate() override;

private:
    void FitBoxToScreen();
    bool Counts(const Finger& finger) const;
    void OnFingerDown(const Finger& finger);
    void OnFingerUp(const Finger& finger);
    void UpdateCamera(float seconds);

    static inline std::map<std::string, Ref<BattleModeCameraController>> sBattleModeCameraControllers;

    Ref<Camera> mCamera;
    FingerFilter mFilter;
    GroundDrag mDrag;
    float mStartPositionHeight = 0, mStartPitchEuler = 0;
    float mBoxWidth = 0, mSeenHeight = 0;  // original width of MovementCollider, and visible height of the map
    bool mIsActive = true;
};

class BattleModeScenePointConfig : public Component {
public:
    int Id = 0;                    // id of what the point represents, such as a chapter
    Ref<SceneObject> ModelParent;  // parent of the point's model; if null, the point itself
    FIELDS(Id, ModelParent)

    // In pixels from the top left; far outside the screen if the map has no camera.
    Vector2 GetScreenPosition() const;
    Vector3 GetDistanceToCamera() const;
    void SetModelActive(bool active);
    void LoadModelPrefab(const std::string& path, Callback<void(SceneObject*)> onLoaded = {});

private:
    Camera* MapCamera() const;
    void PlaceModel(SceneObject* model);

    std::string mLoadPrefabPath;
    Ref<SceneObject> mModelTrans;
    bool mModelActive = true;
};

// Holds the points of a map. Each map has its own derived class, because there is one instance per class.
template <class Kind>
struct BattleModePointCollector : MonoSingleton<Kind> {
    std::vector<Ref<BattleModeScenePointConfig>> Points;
    FIELDS(Points)
};

struct CampaignPointCollector : BattleModePointCollector<CampaignPointCollector> {};
struct DoomTowerPointCollector : BattleModePointCollector<DoomTowerPointCollector> {};
struct FleetBossPointCollector : BattleModePointCollector<FleetBossPointCollector> {};
struct LimitTimeSpecialActionPointCollector : BattleModePointCollector<LimitTimeSpecialActionPointCollector> {};
struct NationWarPointCollector : BattleModePointCollector<NationWarPointCollector> {};
struct SpecialActionPointCollector : BattleModePointCollector<SpecialActionPointCollector> {};
