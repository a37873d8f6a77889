/*
 * Builds the maze's map from pooled models, finds the cell under a tap and moves the player's
 * ship. MazeMapConfig owns a MazeGridInfo for each cell id. Because models load asynchronously,
 * MazeGridInfo remembers what was requested, and OnLoaded applies it to the model's
 * MazeEventGridPrefab. OnEnable sets the spacing that Init needs, and Init sets the origin from
 * which new cells are placed, so they must run in that order before cells are added.
 */
#include "spare/maze/maze_map.h"

#include "base/clock.h"
#include "base/gathered.h"
#include "battle/presentation/game_pool_manager.h"
#include "battle/ships/ship_config.h"
#include "engine/box_collider.h"
#include "engine/render/camera.h"
#include "engine/scene/prefab.h"
#include "engine/tween.h"
#include "framework/assets/asset_paths.h"
#include "framework/settings/global_define.h"
#include "scenes/battle_mode_map.h"
#include "scenes/scene_cameras.h"

namespace {

constexpr int kLayerOfCells = 13;
const Quaternion kAhead = FromEuler({0, -90, 0});  // rotation of a ship that faces the next row of cells

BattleModeCameraController* MazeCamera() {
    return BattleModeCameraController::GetCameraController(GlobalDefine::MAZE_SCENE_NAME);
}

// Accepts null, because a model or an arrow may not have been loaded yet.
void ReturnToPool(SceneObject* instance) {
    if (GamePoolManager* pool = GamePoolManager::PortPool(); pool && instance)
        pool->Despawn(instance, SpawnPoolType::Default, false);
}

// Works in the box's local space, where its sides are parallel to the axes even if the object is
// rotated. The direction is not normalized there, so results for boxes of different scale remain
// comparable along the same ray.
std::optional<float> DistanceTo(const BoxCollider& box, const Ray& ray) {
    const Vector3 from = box.Owner().PointToLocal(ray.origin) - box.center;
    const Vector3 way = box.Owner().PointToLocal(ray.origin + ray.direction) - box.center - from;
    // Starting at 0 means that a ray from inside the box gives 0 and a box behind the ray is
    // missed.
    float enter = 0, leave = std::numeric_limits<float>::max();
    for (int axis = 0; axis < 3; ++axis) {
        const float half = box.size[axis] * 0.5f;
        // The ray runs parallel to these two sides, so dividing by way would fail. It can only hit
        // if it starts between them.
        if (way[axis] == 0) {
            if (std::abs(from[axis]) > half) return std::nullopt;
            continue;
        }
        // With half 1, from -5 and way 1, the sides are crossed at 4 and 6. A negative way swaps
        // the two, hence the min and max below.
        const float one = (-half - from[axis]) / way[axis], other = (half - from[axis]) / way[axis];
        enter = std::max(enter, std::min(one, other));
        leave = std::min(leave, std::max(one, other));
    }
    return enter <= leave ? std::optional(enter) : std::nullopt;
}

}  // namespace

// --- A model

void MazeEventGridPrefab::Awake() {
    if (!UIPoint) UIPoint = &Owner();
    if (EventPrefab) mDisappearAnimation = EventPrefab->GetComponentInChildren<ClipPlayer>(Inactive::Include);
}

void MazeEventGridPrefab::ResetDisappearAnimation() {
    // Drops the pending hide of an earlier SetEventPrefabActive, along with its callback.
    mDisappearing.reset();
    if (!mDisappearAnimation) return;
    EventPrefab->SetActive(true);
    mDisappearAnimation->Sample(DISAPPEAR_ANIM_CLIP, 0);
    mDisappearAnimation->Stop();
}

// The callback runs only if playAnimation is set: at once when showing or when there is no
// EventPrefab, and after the clip when hiding.
void MazeEventGridPrefab::SetEventPrefabActive(bool active, bool playAnimation, Callback<void()> callback) {
    if (!EventPrefab) return playAnimation ? callback() : void();
    if (active || playAnimation) ResetDisappearAnimation();
    if (active || !playAnimation) {
        // A plain hide doesn't go through ResetDisappearAnimation, so a pending animated hide has
        // to be cancelled here.
        mDisappearing.reset();
        EventPrefab->SetActive(active);
        if (playAnimation) callback();
        return;
    }
    constexpr float kWithoutClip = 0.1f;
    const auto clip = mDisappearAnimation ? mDisappearAnimation->FindClip(DISAPPEAR_ANIM_CLIP) : nullptr;
    if (clip) mDisappearAnimation->Play(DISAPPEAR_ANIM_CLIP);
    // A new token for each hide. Destroying it, by a later call or together with this object,
    // disarms the timer, whose function uses this.
    mDisappearing = std::make_unique<Tracked>();
    Clock::Instance().game.After(clip ? clip->length : kWithoutClip, Guard(mDisappearing.get(), [this, callback] {
                                     EventPrefab->SetActive(false);
                                     callback();
                                 }));
}

void MazeEventGridPrefab::SetArrowActive(bool active) {
    // Recorded first, because the arrow arrives later. If it is switched on and off again while
    // loading, it goes straight back to the pool; if it is switched on once more, the running load
    // is used and no second one starts.
    mArrowActive = active;
    if (!active) return ReturnToPool(std::exchange(mArrow, nullptr));
    GamePoolManager* pool = GamePoolManager::PortPool();
    if (mArrow || mArrowLoading || !pool) return;
    mArrowLoading = true;
    pool->SpawnAsync("Assets/InnerResources/Prefab/UI/StormSea_Arrow", &Owner(), SpawnPoolType::Default,
                     Guard(this, [this](SceneObject* arrow) {
                         mArrowLoading = false;
                         if (!mArrowActive) return ReturnToPool(arrow);
                         mArrow = arrow;
                         if (arrow) arrow->SetLocalPosition(Vector3(0));
                     }));
}

Vector2 MazeEventGridPrefab::GetScreenPosition() const {
    const auto* controller = MazeCamera();
    return controller ? GetScreenPos(*controller->MainCamera(), UIPoint->Position()) : Vector2(0);
}

// --- A cell

int MazeGridInfo::Row() const { return CellId / GlobalDefine::MAZE_GRID_ID_STEP; }
// If the step were 100, id 203 would be row 2, column 3.
int MazeGridInfo::Column() const { return CellId % GlobalDefine::MAZE_GRID_ID_STEP; }

void MazeGridInfo::SetEventPrefabActive(bool active, bool playAnimation, Callback<void()> callback) {
    mIsEventPrefabActive = active;
    mPlayPrefabAnimation = playAnimation;
    // Kept for OnLoaded, which repeats the last request once the model is there.
    mPrefabActionAnimationCallback = callback;
    if (Prefab) Prefab->SetEventPrefabActive(active, playAnimation, std::move(callback));
}

void MazeGridInfo::SetArrowActive(bool active) {
    mArrowActive = active;
    if (Prefab) Prefab->SetArrowActive(active);
}

void MazeGridInfo::OnLoaded(SceneObject& model) {
    // Set before the component is checked, so that RemoveGrid can return even a model without one
    // to the pool.
    Trans = &model;
    model.SetPosition(Center);
    Prefab = model.GetComponent<MazeEventGridPrefab>();
    if (!Prefab) return;
    Prefab->CellId = CellId;
    Prefab->SetEventPrefabActive(mIsEventPrefabActive, mPlayPrefabAnimation, mPrefabActionAnimationCallback);
    Prefab->SetArrowActive(mArrowActive);
}

// --- The map

BattleModeCameraController* MazeMapConfig::CameraController() const { return MazeCamera(); }

void MazeMapConfig::OnEnable() {
    // Rows lie a full GridSize.x apart, but columns only half of GridSize.z.
    mCoordinateSize = {GridSize.x, 0, GridSize.z * 0.5f};
    Fingers::Instance().OnFingerTap.Add(this, &MazeMapConfig::OnFingerTap);
}

void MazeMapConfig::OnDisable() { Fingers::Instance().OnFingerTap.Remove(this); }

void MazeMapConfig::Start() {
    mShipConfig = PlayerShip ? PlayerShip->GetComponentInChildren<ShipConfig>(Inactive::Include) : nullptr;
    if (!mShipConfig) return;
    mShipConfig->EffectConfig.ShipHeadTrailConfig.Initialize("");
    mShipConfig->EffectConfig.ShipTrailWaveConfig.Initialize("");
}

void MazeMapConfig::OnFingerTap(const Finger& finger) {
    const auto* controller = MazeCamera();
    if (finger.startedOverUi || !controller) return;
    const Camera& camera = *controller->MainCamera();
    const Ray ray = camera.ScreenToRay(finger.position);
    // Begins with the depth of the camera's view, so hits farther away don't count, and shrinks
    // with each nearer hit.
    float nearest = camera.farPlane - camera.nearPlane;
    const MazeEventGridPrefab* touched = nullptr;
    for (const auto& [id, grid] : mEventGridPrefabs) {
        if (!grid->Prefab) continue;
        for (const BoxCollider* box : grid->Prefab->Owner().GetComponentsInChildren<BoxCollider>(Inactive::Skip)) {
            const auto distance = box->Owner().layer == kLayerOfCells ? DistanceTo(*box, ray) : std::nullopt;
            if (!distance || *distance > nearest) continue;
            nearest = *distance;
            touched = grid->Prefab;
        }
    }
    // Called after the loop, so a handler may add or remove cells without disturbing the
    // iteration.
    if (touched) OnGridClick(touched->CellId);
}

void MazeMapConfig::Init(int rows, int columns) {
    mMaxRows = rows;
    mMaxColumns = columns;
    const Vector3 start = StartGrid->Position();
    // The integer division puts the middle column level with the start: with 5 columns the origin
    // moves back by 2 widths, and column 2 brings it forward again.
    mMapCoordinateStartPos = {start.x, 0, start.z - mCoordinateSize.z * static_cast<float>(columns / 2)};
}

Vector3 MazeMapConfig::GetCellPosition(int cellId) const {
    // The stored center includes the offset given to AddGrid, which the calculation below doesn't
    // know.
    if (const auto known = mEventGridPrefabs.find(cellId); known != mEventGridPrefabs.end())
        return known->second->Center;
    if (cellId == 0) return StartGrid->Position();
    const auto row = static_cast<float>(cellId / GlobalDefine::MAZE_GRID_ID_STEP);
    const auto column = static_cast<float>(cellId % GlobalDefine::MAZE_GRID_ID_STEP);
    return mMapCoordinateStartPos + Vector3(-mCoordinateSize.x * row, 0, mCoordinateSize.z * column);
}

MazeGridInfo& MazeMapConfig::AddGrid(int cellId, const std::string& gridPath, const Vector3& positionOffset) {
    // Must come before the operator[] below. That inserts an empty pointer for a new id, which
    // GetCellPosition would find and dereference.
    const Vector3 center = GetCellPosition(cellId) + positionOffset;
    auto& grid = mEventGridPrefabs[cellId];
    // A cell that already exists is returned unchanged; the new path and offset are not applied.
    if (grid) return *grid;
    grid = std::make_unique<MazeGridInfo>();
    grid->CellId = cellId;
    grid->Center = center;
    if (GamePoolManager* pool = GamePoolManager::PortPool())
        pool->SpawnAsync(gridPath, &Owner(), SpawnPoolType::Default,
                         Unguarded([asked = Ref<MazeGridInfo>(grid.get())](SceneObject* model) {
                             if (!asked) return ReturnToPool(model);  // the cell was removed while loading
                             if (model) asked->OnLoaded(*model);
                         }));
    return *grid;
}

void MazeMapConfig::RemoveGrid(int cellId) {
    const auto found = mEventGridPrefabs.find(cellId);
    if (found == mEventGridPrefabs.end()) return;
    // Trans is still null while the model is loading. The load handler then finds the cell gone
    // and returns the model itself.
    ReturnToPool(found->second->Trans);
    mEventGridPrefabs.erase(found);
}

void MazeMapConfig::ClearAllGrid() {
    while (!mEventGridPrefabs.empty()) RemoveGrid(mEventGridPrefabs.begin()->first);
}

// --- The player's ship

void MazeMapConfig::SetPlayerMoveGrid(int cellId, bool instant) {
    if (DoneStartGrid) DoneStartGrid->SetActive(cellId > 0);
    StartGrid->SetActive(cellId == 0);
    const Vector3 target = GetCellPosition(cellId), way = target - PlayerShip->Position();
    const float squaredDistance = glm::dot(way, way);
    // Compares squares to avoid a root. With a GridSize.x of 10, a straight step gives 100 and a
    // diagonal one of 10 by 10 gives 200, so both sail; two rows give 400, and the ship is placed
    // there directly.
    const bool isNextCell = GridSize.x <= squaredDistance && squaredDistance <= 2 * GridSize.x * GridSize.x;
    // Ends an earlier trip first, or its tweens would go on moving and turning the ship.
    Tweens::Instance().KillAllOf(PlayerShip);
    if (cellId != 0 && !instant && isNextCell) return SailTo(target);
    PlayerShip->SetPosition(target);
    PlayerShip->SetRotation(kAhead);  // in case the ship was still sailing
    SetShipSpeed(0);
}

void MazeMapConfig::SailTo(const Vector3& target) {
    SceneObject& ship = *PlayerShip;
    SetShipSpeed(1);
    TweenValue(ship.Position(), target, MoveDuration,
               Guard(this, [this](const Vector3& position) { PlayerShip->SetPosition(position); }))
        .SetTarget(&ship)
        .OnComplete(Guard(this, [this] { SetShipSpeed(0); }));

    const Quaternion from = ship.Rotation(), to = LookRotation(target - ship.Position());
    const auto turn = [this, from, to](float progress) {
        // Rises to 1 at half time and falls again: progress 0.25, 0.5 and 0.75 give 0.5, 1 and
        // 0.5. The ship turns towards the target and then back.
        const float there = 1 - std::abs(2 * progress - 1);
        PlayerShip->SetRotation(glm::slerp(from, to, PlayerRotationCurve.At(there)));
    };
    // The turn takes 0.9 of MoveDuration, so a trip of 2 seconds ends its turn after 1.8. The ease
    // is linear because PlayerRotationCurve already shapes the motion.
    Tweens::Instance()
        .Add(2 * 0.45f * MoveDuration, Guard(this, turn))
        .SetEase(Ease::Linear)
        .SetTarget(&ship)
        .OnComplete(Guard(this, [this] { PlayerShip->SetRotation(kAhead); }));
}

void MazeMapConfig::SetShipSpeed(float speedRate01) {
    // The config is null if there is no player ship or it has no ShipConfig; the ship then moves
    // without these effects.
    if (mShipConfig) mShipConfig->EffectConfig.OnShipMoveSpeedChanged(speedRate01);
}

GATHERED(TextTypes& types) {
    types.AddComponent<MazeEventGridPrefab>("MazeEventGridPrefab");
    types.AddComponent<MazeMapConfig>("MazeMapConfig");
}
