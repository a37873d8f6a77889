// The maze's map: a model on each cell, the player's ship that sails from one to the next, and the taps on them. Its
// camera is that of the scene "StormSea".
#pragma once

#include <map>

#include "engine/curve.h"
#include "engine/fingers.h"
#include "engine/motion/clip_player.h"
#include "engine/scene/mono_singleton.h"

class BattleModeCameraController;
class ShipConfig;

// On each model: the ground, and what awaits the player there.
class MazeEventGridPrefab : public Component {
public:
    static constexpr const char* DISAPPEAR_ANIM_CLIP = "passaway";

    Ref<SceneObject> GridPrefab, EventPrefab;
    Ref<SceneObject> UIPoint;  // for a label; none: the model itself
    FIELDS(GridPrefab, EventPrefab, UIPoint)

    int CellId = 0;

    // Only hiding has an animation. The callback comes when it is over; without playAnimation it does not come.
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

// One cell on the map. What is asked of its model before that has come is done when it comes.
class MazeGridInfo : public Tracked {
public:
    int CellId = 0;
    Vector3 Center{0};
    Ref<SceneObject> Trans;  // the model, once it has come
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
    Vector3 GridSize{1};                        // along x from row to row; along z a cell's width
    Ref<SceneObject> StartGrid, DoneStartGrid;  // the entrance, and how it looks when he has left it
    Ref<SceneObject> PlayerShip;
    Curve PlayerRotationCurve{{{0, 0, 1, 1}, {1, 1, 1, 1}}};
    float MoveDuration = 2;
    FIELDS(GridSize, StartGrid, DoneStartGrid, PlayerShip, PlayerRotationCurve, MoveDuration)

    Callback<void(int cellId)> OnGridClick;

    void Init(int rows, int columns);  // of the floor
    Vector3 GetCellPosition(int cellId) const;
    MazeGridInfo& AddGrid(int cellId, const std::string& gridPath, const Vector3& positionOffset);
    void RemoveGrid(int cellId);
    void ClearAllGrid();
    void SetPlayerMoveGrid(int cellId, bool instant);
    void MoveCameraToGrid(int) {}
    BattleModeCameraController* CameraController() const;  // null while the map is not loaded

    void OnEnable() override;
    void OnDisable() override;
    void Start() override;

private:
    void OnFingerTap(const Finger& finger);
    void SailTo(const Vector3& target);
    void SetShipSpeed(float speedRate01);

    std::map<int, std::unique_ptr<MazeGridInfo>> mEventGridPrefabs;  // by the cell's id
    int mMaxRows = 0, mMaxColumns = 0;
    Vector3 mCoordinateSize{0}, mMapCoordinateStartPos{0};  // a step of a row and of a column; where both are 0
    Ref<ShipConfig> mShipConfig;
};
