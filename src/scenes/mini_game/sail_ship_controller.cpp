/*
 * Sails a ship straight ahead until the border value of the cell it enters calls for a quarter
 * turn to the right. LateUpdate advances either the straight course or the turn, depending on
 * whether mTurn is set. GoAhead compares the new cell with LatePos and LateBorder and may call
 * BeginTurn, which fixes the arc; GoOnTurning follows that arc, then stores its border and clears
 * mTurn, which returns control to GoAhead.
 */
#include "scenes/mini_game/sail_ship_controller.h"

#include <algorithm>

#include "engine/frame.h"
#include "engine/render/renderer.h"
#include "scenes/mini_game/sail_grid.h"
#include "scenes/mini_game/sub_game_manager.h"

void SailShipController::Start() {
    if (WaveEffect) WaveEffect->SetActive(moving);
}

void SailShipController::Paint(const std::shared_ptr<Material>& material) const {
    const SceneObject& hull = Ship ? *Ship : Owner();
    for (Renderer* renderer : hull.GetComponentsInChildren<Renderer>(Inactive::Include))
        renderer->materials = {material};
}

void SailShipController::Move() {
    if (moving) return;
    moving = true;
    if (WaveEffect) WaveEffect->SetActive(true);
}

void SailShipController::LateUpdate() {
    const SubGameManager* game = SubGameManager::insctance;
    // A victory leaves the ships sailing, while a failure freezes them where they are.
    if (!moving || !SailGrid::instance || !game || !game->AreShipsUnderWay()) return;
    const float seconds = Frame::Instance().deltaTime;
    if (mTurn) GoOnTurning(seconds);
    else GoAhead(seconds);
}

void SailShipController::GoAhead(float seconds) {
    const SailGrid& grid = *SailGrid::instance;
    Owner().SetPosition(Owner().Position() + Owner().Forward() * (seconds * grid.RectWidth * Speed));
    const auto cell = grid.PosToGrid(Owner().Position());
    if (cell == LatePos) return;
    LatePos = cell;
    const int border = grid.GetBorder(cell);
    if (border == LateBorder) return;
    // LateBorder 0 means the ship comes from a cell with border 0, so it must turn on reaching the
    // edge. Along the edge only corners turn it. The initial -1 keeps a ship that starts at the
    // edge from turning at its first non-corner cell.
    if (LateBorder == 0 || SailGrid::IsCorner(border)) BeginTurn(border);
    else LateBorder = border;
}

// The turn leads from the middle of the edge where the ship enters the cell to the middle of the edge on its right.
void SailShipController::BeginTurn(int border) {
    const SailGrid& grid = *SailGrid::instance;
    const float radius = grid.RectWidth / 2;
    mTurn = Turn{border, grid.GridToPos(LatePos), 0, Owner().Rotation()};
    const auto aroundCorner = [&](float x, float z, float baseAngle) {
        mTurn->pivot += Vector3(x * radius, 0, z * radius);
        mTurn->baseAngle = baseAngle;
    };
    // With a width of 2 and border 1, the pivot lies at the centre plus (1, 0, 1). The angle runs
    // from 90 to 0 degrees, so the ship moves from centre + (1, 0, 0) to centre + (0, 0, 1).
    if (border == 1 || border == 3) aroundCorner(1, 1, 90);
    else if (border == 2 || border == 6) aroundCorner(-1, 1, 180);
    else if (border == 4 || border == 12) aroundCorner(-1, -1, 270);
    else if (border == 8 || border == 9) aroundCorner(1, -1, 360);
}

void SailShipController::GoOnTurning(float seconds) {
    const float radius = SailGrid::instance->RectWidth / 2;
    // The cap at 90 makes the last step end exactly on the middle of the edge, whatever the frame
    // time.
    mTurn->degrees = std::min(mTurn->degrees + 90 * Speed * seconds, 90.0f);
    const float angle = glm::radians(mTurn->baseAngle - mTurn->degrees);
    // Built from the starting rotation and the total angle, so rounding errors don't add up over
    // the frames.
    Owner().SetRotation(mTurn->from * FromEuler({0, mTurn->degrees, 0}));
    Owner().SetPosition(mTurn->pivot - Vector3(radius * std::cos(angle), 0, radius * std::sin(angle)));
    if (mTurn->degrees < 90) return;
    outer = true;
    LateBorder = mTurn->border;
    mTurn.reset();
}
