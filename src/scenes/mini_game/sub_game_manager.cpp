/*
 * Runs the sailing puzzle: it chooses a random grid, sets tapped ships in motion and watches the
 * grid for a result. RefreshGame and RetryGame both respawn the ships and return to the Start
 * state, in which Update asks SailGrid for collisions and victory. A result changes the state,
 * which ends the checks, and opens the matching panel. SailGrid::instance must exist before Start
 * runs. The camera is turned separately by dragging.
 */
#include "scenes/mini_game/sub_game_manager.h"

#include "base/gathered.h"
#include "engine/fingers.h"
#include "engine/keyboard.h"
#include "engine/physics/physics_space.h"
#include "engine/random.h"
#include "engine/render/camera.h"
#include "engine/scene/prefab.h"
#include "scenes/mini_game/sail_grid.h"
#include "scenes/mini_game/sail_ship_controller.h"
#include "scenes/mini_game/sub_game_ui_manager.h"

namespace {

constexpr float kTurnsOfScreen = 0.05f;  // factor from finger movement to camera rotation
constexpr float kFarAway = 1000;

}  // namespace

void SubGameManager::Awake() {
    insctance = this;
    Fingers::Instance().OnFingerDown.Add(this, &SubGameManager::OnFingerDown);
}

void SubGameManager::Start() { RefreshGame(); }

void SubGameManager::RandomLevel() {
    struct Shape {
        int rows, columns;
        float width;
    };
    // More cells come with smaller ones, so the grid keeps about the same size: 9 rows of 2 make
    // 18, 12 rows of 1.6 make 19.2.
    constexpr Shape kShapes[] = {{9, 6, 2}, {11, 7, 1.8f}, {12, 8, 1.6f}};
    const Shape& shape = kShapes[Random::Instance().Range(0, static_cast<int>(std::size(kShapes)))];
    SailGrid& grid = *SailGrid::instance;
    grid.RowNum = shape.rows;
    grid.ColumnNum = shape.columns;
    grid.RectWidth = shape.width;
    // The upper bound is excluded, so 6 columns get 6 to 8 ships.
    grid.ShipNum = shape.columns + Random::Instance().Range(0, 3);
}

void SubGameManager::RefreshGame() {
    // Sets the grid's measures before the grid is rebuilt and the ships are placed.
    RandomLevel();
    SailGrid::instance->Refresh();
    SailGrid::instance->ReSpwan(true);
    subGameState = SubGameState::Start;
}

void SubGameManager::RetryGame() {
    // Leaves out RandomLevel and Refresh, so the measures and the number of ships stay as they
    // were.
    SailGrid::instance->ReSpwan(false);
    subGameState = SubGameState::Start;
}

void SubGameManager::OnFingerDown(const Finger& finger) {
    const Camera* camera = Camera::Main();
    if (finger.startedOverUi || !camera || !PhysicsSpace::Instance()) return;
    const Ray ray = camera->ScreenToRay(finger.position);
    // Looks through the hits until it finds a ship, so another collider on the ray doesn't block
    // the tap.
    for (const RayHit& hit : PhysicsSpace::Instance()->RayCastAll(ray.origin, ray.direction, kFarAway))
        if (auto* ship = hit.object->GetComponent<SailShipController>()) return ship->Move();
}

void SubGameManager::Update() {
    SubGameUIManager* panels = SubGameUIManager::instance;
    if (Keyboard::Instance().WentDown(Key::Space) && panels) panels->OnRefreshBtn();
    // Without the panels no result could be shown, so none is looked for.
    if (subGameState != SubGameState::Start || !panels) return;
    if (SailGrid::instance->CheckCollision()) {
        subGameState = SubGameState::Fail;
        panels->FailOpen();
    }
    if (SailGrid::instance->CheckVictory()) {
        subGameState = SubGameState::Victory;
        panels->VictoryOpen();
    }
}

void SailCameraController::Update() {
    for (const Finger& finger : Fingers::Instance().All())
        if (finger.isDown && !finger.startedOverUi)
            return Owner().Rotate({0, Fingers::ScaledDelta({finger}).x * rotSpeed * kTurnsOfScreen, 0});
}

GATHERED(TextTypes& types) {
    types.AddComponent<SailGrid>("SailGrid");
    types.AddComponent<SailShipController>("SailShipController");
    types.AddComponent<SubGameManager>("SubGameManager");
    types.AddComponent<SubGameUIManager>("SubGameUIManager");
    types.AddComponent<SailCameraController>("SailCameraController");
}
