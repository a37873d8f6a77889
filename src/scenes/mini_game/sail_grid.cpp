/*
 * Builds the sea and the ships of a level and judges how it ends. Refresh() or InitGrid() sizes
 * the arrays that CreatGrid() and CreatLine() write to, so one of them has to run first. Spwan()
 * keeps the cells and rotations of a new level in points and quaternions, from which a later
 * Spwan(0) restores the same start. The static conversions between cells and positions read
 * instance, so they need Awake() to have run.
 */
#include "scenes/mini_game/sail_grid.h"

#include <algorithm>

#include "base/clock.h"
#include "engine/random.h"
#include "engine/render/strips.h"
#include "scenes/mini_game/sail_ship_controller.h"

namespace {

constexpr double kSecondsOfBoom = 3;
constexpr float kFrameLength = 20, kFrameDepth = 12;  // size of the unscaled model OuterObj

float DegreesBetween(const Quaternion& one, const Quaternion& other) {
    // A quaternion and its negative are the same rotation, hence the abs; the min keeps rounding
    // errors out of acos. A quarter turn has the dot product 0.707, so acos gives 45 degrees and
    // the result is 90.
    return glm::degrees(2 * std::acos(std::min(std::abs(glm::dot(one, other)), 1.0f)));
}

bool FacesAlongX(const SceneObject& ship) {
    // Turns of 90 and 270 degrees both come out as 90, so either heading along x passes.
    const float turn = DegreesBetween(ship.Rotation(), kNoRotation);
    return 80 < turn && turn < 100;
}

}  // namespace

// --- The sea

int SailGrid::GetBorder(int x, int y) {
    // With RowNum 9 and ColumnNum 6 the last cell is (7, 4). Cell (7, 0) gives 4 + 2 = 6, which
    // IsCorner() accepts; an inner cell gives 0.
    return (x == 0 ? 1 : 0) + (y == 0 ? 2 : 0) + (x == instance->RowNum - 2 ? 4 : 0) +
           (y == instance->ColumnNum - 2 ? 8 : 0);
}

Vector3 SailGrid::PointAt(int column, int row) const {
    // Centres the grid on the origin: with 9 rows of width 0.5, row 0 lies at x = -2 and row 8 at
    // x = 2.
    return {RectWidth * (static_cast<float>(row) - static_cast<float>(RowNum - 1) / 2), SeaHorizon,
            RectWidth * (static_cast<float>(column) - static_cast<float>(ColumnNum - 1) / 2)};
}

Vector3 SailGrid::GridToPos(int x, int y) {
    const float half = instance->RectWidth / 2;
    // Moves from the cell's first grid point to its centre. PointAt() takes the column first, so x
    // and y swap places.
    return instance->PointAt(y, x) + Vector3(half, 0, half);
}

SailGrid::Cell SailGrid::PosToGrid(const Vector3& position) {
    const Vector3 fromFirst = (position - instance->PointAt(0, 0)) / instance->RectWidth;
    // The cast cuts off the fraction: with the default sizes the centre of cell 0 at x = -1.75
    // gives 0.25 / 0.5 = 0.5, thus 0.
    return {static_cast<int>(fromFirst.x), static_cast<int>(fromFirst.z)};
}

void SailGrid::Refresh() {
    for (const auto& row : lineArray)
        for (const Ref<SceneObject>& tile : row)
            if (tile) tile->Destroy();
    // InitGrid() appends to rectPos but assigns the other arrays anew. That assignment drops the
    // references to the old tiles, so they have to be destroyed before it.
    rectPos.clear();
    InitGrid();
}

void SailGrid::InitGrid() {
    lineArray.assign(RowNum - 1, std::vector<Ref<SceneObject>>(ColumnNum - 1));
    pointPos.assign(ColumnNum, std::vector<Vector3>(RowNum));
    for (int c = 0; c < ColumnNum; ++c)
        for (int r = 0; r < RowNum; ++r) pointPos[c][r] = PointAt(c, r);
    for (int c = 0; c < ColumnNum - 1; ++c)
        for (int r = 0; r < RowNum - 1; ++r) {
            rectPos.push_back({pointPos[c][r], pointPos[c + 1][r], pointPos[c + 1][r + 1], pointPos[c][r + 1]});
            CreatGrid(r, c);
        }
    // Spans the distance between the centres of opposite border cells: 9 rows of width 0.5 give 7
    // * 0.5 = 3.5, a scale of 0.175.
    if (OuterObj)
        OuterObj->SetLocalScale({RectWidth * static_cast<float>(RowNum - 2) / kFrameLength, 1,
                                 RectWidth * static_cast<float>(ColumnNum - 2) / kFrameDepth});
}

void SailGrid::CreatGrid(int x, int y) {
    if (GetBorder(x, y) != 0 || !GridBase) return;
    Ref<SceneObject>& tile = lineArray.at(x).at(y);
    if (tile) tile->Destroy();
    tile = &SceneObject::Instantiate(*GridBase, &Owner());
    tile->SetActive(true);
    tile->SetPosition(GridToPos(x, y));
    tile->SetLocalScale(Vector3(RectWidth / 2));
}

void SailGrid::CreatLine(int x, int y, const Corners& corners) {
    auto& line = SceneObject::Create("Line", &Owner()).AddComponent<LineRenderer>();
    line.points.assign(corners.begin(), corners.end());
    // Repeats the first corner to close the outline.
    line.points.push_back(corners.front());
    line.widthMultiplier = LineWidth;
    if (Linematerial) line.materials = {Linematerial};
    line.OwnMaterial().Set("_TintColor", GetBorder(x, y) == 0 ? InnerColor : OuterColor);
    lineArray.at(x).at(y) = &line.Owner();
}

// --- The ships

void SailGrid::ReSpwan(bool R) {
    for (const Ref<SceneObject>& ship : ships)
        if (ship) ship->Destroy();
    Spwan(R ? ShipNum : 0);
}

std::vector<SailGrid::Cell> SailGrid::RandomPos(int count) const {
    Random& random = Random::Instance();
    std::vector<Cell> cells;
    // The limit is the number of inner cells, 6 * 3 = 18 for a 9 by 6 grid. Without it the loop
    // would never end once every cell was taken, because duplicates are drawn again.
    while (std::ssize(cells) < std::min(count, (RowNum - 3) * (ColumnNum - 3))) {
        const Cell cell{random.Range(1, RowNum - 2), random.Range(1, ColumnNum - 2)};
        if (std::ranges::count(cells, cell) == 0) cells.push_back(cell);
    }
    return cells;
}

void SailGrid::Spwan(int count) {
    Random& random = Random::Instance();
    if (count > 0) points = RandomPos(count);
    ships.clear();
    for (const Cell& cell : points) {
        const Quaternion rotation = FromEuler({0, 90.0f * static_cast<float>(random.Range(0, 4)), 0});
        SceneObject& ship = SceneObject::Instantiate(*shipBase, GridToPos(cell), rotation, &Owner());
        ship.SetName(fmt::format("Ship{}", ships.size() + 1));
        ship.SetLocalScale(Vector3(RectWidth / 2));
        if (auto* controller = ship.GetComponentInChildren<SailShipController>(Inactive::Include)) {
            controller->Speed = ShipSpeed;
            if (!shipMaterials.empty())
                controller->Paint(shipMaterials[random.Range(0, static_cast<int>(shipMaterials.size()))]);
        }
        ship.SetActive(true);
        ships.push_back(&ship);
    }
    // Each pass handles the ships that face along its own line. A turned ship stays on the same
    // axis, so the second pass doesn't undo the first.
    for (int y = 0; y <= ColumnNum - 3; ++y) TurnHeadOnPairs(GetSameRowShip(y), true);
    for (int x = 0; x <= RowNum - 3; ++x) TurnHeadOnPairs(GetSameColumnShip(x), false);
    // Stored after the turning, so that a reset restores the corrected headings. Ships are created
    // in the order of points, which makes the indices match; the random rotations drawn during a
    // reset are overwritten here.
    if (count > 0) quaternions.clear();
    for (size_t i = 0; i < ships.size(); ++i)
        if (count > 0) quaternions.push_back(ships[i]->Rotation());
        else ships[i]->SetRotation(quaternions[i]);
}

SailGrid::Ships SailGrid::ShipsInLine(int axis, int line) const {
    Ships found;
    // A line along x (axis 0) shares the cell's y, and a line along z (axis 2) shares its x.
    for (const Ref<SceneObject>& ship : ships)
        if (ship && PosToGrid(ship->Position())[axis == 0 ? 1 : 0] == line) found.push_back(ship);
    std::ranges::stable_sort(found, std::greater(), [=](const SceneObject* ship) { return ship->Position()[axis]; });
    return found;
}

SailGrid::Ships SailGrid::GetSameRowShip(int y) const { return ShipsInLine(0, y); }
SailGrid::Ships SailGrid::GetSameColumnShip(int x) const { return ShipsInLine(2, x); }

// Turns one of two neighbours that face each other, because they would always collide.
void SailGrid::TurnHeadOnPairs(const Ships& inLine, bool alongX) {
    const SceneObject* last = nullptr;
    for (SceneObject* ship : inLine) {
        // A ship that faces across the line doesn't become last, so the ships on both sides of it
        // are still compared.
        if (FacesAlongX(*ship) != alongX) continue;
        // The list descends, so last has the higher coordinate. If last heads down the line and
        // ship heads up, ship takes over last's heading; being the new last, it can cause the next
        // ship to turn as well.
        if (last && CheckDir(*ship, *last) == Dir::forward && DegreesBetween(ship->Rotation(), last->Rotation()) > 170)
            ship->SetRotation(last->Rotation());
        last = ship;
    }
}

SailGrid::Dir SailGrid::CheckDir(const SceneObject& local, const SceneObject& target) {
    // Tells just ahead from behind; a target exactly abeam counts as back.
    return glm::dot(local.Forward(), Normalized(target.Position() - local.Position())) > 0 ? Dir::forward : Dir::back;
}

// --- The end

bool SailGrid::CheckCollision() {
    const auto isAtCorner = [](const SceneObject& ship) { return IsCorner(GetBorder(PosToGrid(ship.Position()))); };
    for (size_t i = 0; i < ships.size(); ++i)
        for (size_t j = i + 1; j < ships.size(); ++j) {
            const SceneObject &one = *ships[i], &other = *ships[j];
            // Around a corner the straight distance is shorter than the way along the ring: half a
            // cell on either side leaves about 0.71 cells, which the usual 0.8 would take for a
            // collision.
            const float allowed = (isAtCorner(one) || isAtCorner(other) ? 0.5f : 0.8f) * RectWidth;
            if (glm::distance(one.Position(), other.Position()) >= allowed) continue;
            if (BoomEffect) {
                BoomEffect->SetPosition((one.Position() + other.Position()) * 0.5f);
                BoomEffect->SetActive(false);  // restarts an effect that is still playing
                BoomEffect->SetActive(true);
                BoomOver();
            }
            return true;
        }
    return false;
}

void SailGrid::BoomOver() {
    // Drops the timer of an earlier explosion, which would hide the new one too soon: after
    // explosions at 0 and 2 seconds the effect ends at 5, not at 3.
    Clock::Instance().game.Cancel(mBoomOver);
    mBoomOver = Clock::Instance().game.After(kSecondsOfBoom, Guard(this, [this] {
                                                 if (BoomEffect) BoomEffect->SetActive(false);
                                             }));
}

// A ship without a controller prevents victory, while an empty list counts as one, so the ships
// must be created before this is asked.
bool SailGrid::CheckVictory() const {
    return std::ranges::all_of(ships, [](const Ref<SceneObject>& ship) {
        const auto* controller = ship->GetComponentInChildren<SailShipController>(Inactive::Include);
        return controller && controller->outer;
    });
}
