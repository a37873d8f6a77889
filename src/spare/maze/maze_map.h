// The maze's map: a model on each cell, and the player's ship that sails between them. Uses the camera of the scene
// "StormSea".
#pragma once

#include <map>

#include "engine/curve.h"
#include "engine/fingers.h"
#include "engine/motion/clip_player.h"
#include "engine/scene/mono_singleton.h"

class BattleModeCameraController;
class ShipConfig;

class MazeEventGridPrefab : public Component {
public:
    static constexpr const char* DISAPPEAR_ANIM_CLIP = "passaway";

    Ref<SceneObject> GridPrefab, EventPrefab;
    Ref<SceneObject> UIPoint;  // position of the cell's label; if null, that of the model itself
    FIELDS(GridPrefab, EventPrefab, UIPoint)

    int CellId = 0;

    // Only hiding can be animated. Calls back after the animation, and not at all without playAnimation.
    void SetEventPrefabActive(bool active, bool playAnimation = false, Callback<void()> callback = {});
    void SetArrowActive(bool active);
    Vector2 GetScreenPosition() const;  // pixels from the top left

private:
    void Awake() override;
    void ResetDisappearAnimation();

    Ref<ClipPlayer> mDisappearAnimation;
    Ref<SceneObject> mArrow;
    bool mArrowLoading = false, mArrowActive = false;
    std::unique_ptr<Tracked> mDisappearing;
};

// A cell of the map. Settings made before its model is loaded are applied afterwards.
class MazeGridInfo : public Tracked {
public:
    int CellId = 0;
    Vector3 Center{0};
    Ref<SceneObject> Trans;
    Ref<MazeEventGridPrefab> Prefab;

    int Row() const;
    int Column() const;
    void SetEventPrefabActive(bool active, bool playAnimation = false, Callback<void()> callback = {});
    void SetArrowActive(bool active);
    void OnLoaded(SceneObject& model);

private:
    bool mIsEventPrefabActive = true, mPlayPrefabAnimation = false, mArrowActive = false;
    Callback<void()> mPrefabActionAnimationCallback;
};

class MazeMapConfig : public MonoSingleton<MazeMapConfig> {
public:
    Vector3 GridSize{1};                        // x: distance between rows; z: width of a cell
    Ref<SceneObject> StartGrid, DoneStartGrid;  // the entrance before and after the player has left it
    Ref<SceneObject> PlayerShip;
    Curve PlayerRotationCurve{{{0, 0, 1, 1}, {1, 1, 1, 1}}};
    float MoveDuration = 2;
    FIELDS(GridSize, StartGrid, DoneStartGrid, PlayerShip, PlayerRotationCurve, MoveDuration)

    Callback<void(int cellId)> OnGridClick;

    void Init(int rows, int columns);
    Vector3 GetCellPosition(int cellId) const;
    MazeGridInfo& AddGrid(int cellId, const std::string& gridPath, const Vector3& positionOffset);
    void RemoveGrid(int cellId);
    void ClearAllGrid();
    void SetPlayerMoveGrid(int cellId, bool instant);
    void MoveCameraToGrid(int) {}
    BattleModeCameraController* CameraController() const;  // null until the map is loaded

    void OnEnable() override;
    void OnDisable() override;
    void Start() override;

private:
    void OnFingerTap(const Finger& finger);
    void SailTo(const Vector3& target);
    void SetShipSpeed(float speedRate01);

    std::map<int, std::unique_ptr<MazeGridInfo>> mEventGridPrefabs;  // by cell id
    int mMaxRows = 0, mMaxColumns = 0;
    Vector3 mCoordinateSize{0}, mMapCoordinateStartPos{0};
    Ref<ShipConfig> mShipConfig;
};
