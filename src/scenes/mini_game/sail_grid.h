// The sailing puzzle: a sea of cells with ships in it. Who taps one sends her ahead, out to the ring around the inner
// cells, where she turns right and circles. They must all get there without meeting.
#pragma once

#include <array>
#include <vector>

#include "engine/render/material.h"
#include "engine/scene/component.h"
#include "engine/scene/scene_object.h"

class SailGrid : public Component {
public:
    enum class Dir { forward, left, right, back };
    using Cell = glm::ivec2;  // x along the world's x axis, y along its z axis
    using Corners = std::array<Vector3, 4>;
    using Ships = std::vector<SceneObject*>;

    static inline Ref<SailGrid> instance;  // of the scene

    // --- The level's shape
    int RowNum = 9, ColumnNum = 6;  // points along x, and along z; there is a cell less each
    float RectWidth = 0.5f;
    int ShipNum = 6;  // at most as many as there are inner cells

    // --- Of the scene
    float SeaHorizon = 0, ShipSpeed = 1;  // cells a second
    Color InnerColor, OuterColor;         // of the outlines
    std::shared_ptr<Material> Linematerial;
    float LineWidth = 0.02f;
    Ref<SceneObject> shipBase, GridBase, OuterObj, BoomEffect;  // the first two are copied
    std::vector<std::shared_ptr<Material>> shipMaterials;       // one is drawn for each ship
    FIELDS(SeaHorizon, ShipSpeed, InnerColor, OuterColor, Linematerial, LineWidth, shipBase, GridBase, OuterObj,
           BoomEffect, shipMaterials)

    void Awake() override { instance = this; }

    // --- The sea
    void Refresh();  // lays the cells anew
    void InitGrid();
    void CreatGrid(int x, int y);                          // an inner cell's tile
    void CreatLine(int x, int y, const Corners& corners);  // the outline of a cell
    static int GetBorder(int x, int y);                    // 1, 2, 4 and 8 for the sides that it touches; 0 inside
    static int GetBorder(const Cell& cell) { return GetBorder(cell.x, cell.y); }
    static bool IsCorner(int border) { return border == 3 || border == 6 || border == 9 || border == 12; }
    static Vector3 GridToPos(int x, int y);
    static Vector3 GridToPos(const Cell& cell) { return GridToPos(cell.x, cell.y); }
    static Cell PosToGrid(const Vector3& position);

    // --- The ships
    void ReSpwan(bool R);   // other ones, or the last ones as they began
    void Spwan(int count);  // 0: at the last cells
    std::vector<Cell> RandomPos(int count) const;
    Ships GetSameRowShip(int y) const;  // from the largest x down
    Ships GetSameColumnShip(int x) const;
    Ships GetSameRowShip(const SceneObject& ship) const { return GetSameRowShip(PosToGrid(ship.Position()).y); }
    Ships GetSameColumnShip(const SceneObject& ship) const { return GetSameColumnShip(PosToGrid(ship.Position()).x); }
    static Dir CheckDir(const SceneObject& local, const SceneObject& target);

    // --- The end
    bool CheckCollision();  // shows it, too
    bool CheckVictory() const;
    void BoomOver();  // the explosion is seen for a while

    std::vector<Ref<SceneObject>> ships;

private:
    Vector3 PointAt(int column, int row) const;
    Ships ShipsInLine(int axis, int line) const;
    static void TurnHeadOnPairs(const Ships& inLine, bool alongX);

    std::vector<std::vector<Ref<SceneObject>>> lineArray;  // the tiles, by x and y
    std::vector<std::vector<Vector3>> pointPos;            // by column and row
    std::vector<Corners> rectPos;                          // in the order in which the cells were made
    std::vector<Cell> points;                              // where this level's ships began,
    std::vector<Quaternion> quaternions;                   // and how they lay
    int64_t mBoomOver = 0;
};
