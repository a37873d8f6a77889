// The sailing puzzle: a grid of sea cells with ships. A tapped ship sails ahead to the ring around the inner cells and
// circles there. All ships must reach the ring without colliding.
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

    static inline Ref<SailGrid> instance;

    // --- The level's shape
    int RowNum = 9, ColumnNum = 6;  // grid points along x and z; the grid has RowNum - 1 by ColumnNum - 1 cells
    float RectWidth = 0.5f;
    int ShipNum = 6;  // limited by the number of inner cells

    // --- Set by the scene
    float SeaHorizon = 0, ShipSpeed = 1;  // ShipSpeed in cells per second
    Color InnerColor, OuterColor;         // colours of the outlines
    std::shared_ptr<Material> Linematerial;
    float LineWidth = 0.02f;
    Ref<SceneObject> shipBase, GridBase, OuterObj, BoomEffect;  // shipBase and GridBase are copied
    std::vector<std::shared_ptr<Material>> shipMaterials;       // chosen at random for each ship
    FIELDS(SeaHorizon, ShipSpeed, InnerColor, OuterColor, Linematerial, LineWidth, shipBase, GridBase, OuterObj,
           BoomEffect, shipMaterials)

    void Awake() override { instance = this; }

    // --- The sea
    void Refresh();
    void InitGrid();
    void CreatGrid(int x, int y);                          // creates the tile of an inner cell
    void CreatLine(int x, int y, const Corners& corners);  // creates the outline of a cell
    static int GetBorder(int x, int y);  // flags 1, 2, 4, 8 for the sides of the grid that the cell touches
    static int GetBorder(const Cell& cell) { return GetBorder(cell.x, cell.y); }
    static bool IsCorner(int border) { return border == 3 || border == 6 || border == 9 || border == 12; }
    static Vector3 GridToPos(int x, int y);
    static Vector3 GridToPos(const Cell& cell) { return GridToPos(cell.x, cell.y); }
    static Cell PosToGrid(const Vector3& position);

    // --- The ships
    void ReSpwan(bool R);   // if true, creates new ships, otherwise resets the last ones
    void Spwan(int count);  // 0 places the ships in the same cells as before
    std::vector<Cell> RandomPos(int count) const;
    Ships GetSameRowShip(int y) const;  // sorted by descending x
    Ships GetSameColumnShip(int x) const;
    Ships GetSameRowShip(const SceneObject& ship) const { return GetSameRowShip(PosToGrid(ship.Position()).y); }
    Ships GetSameColumnShip(const SceneObject& ship) const { return GetSameColumnShip(PosToGrid(ship.Position()).x); }
    static Dir CheckDir(const SceneObject& local, const SceneObject& target);

    // --- The end
    bool CheckCollision();  // also shows the explosion
    bool CheckVictory() const;
    void BoomOver();  // hides the explosion after a while

    std::vector<Ref<SceneObject>> ships;

private:
    Vector3 PointAt(int column, int row) const;
    Ships ShipsInLine(int axis, int line) const;
    static void TurnHeadOnPairs(const Ships& inLine, bool alongX);

    std::vector<std::vector<Ref<SceneObject>>> lineArray;  // tiles by x and y
    std::vector<std::vector<Vector3>> pointPos;            // by column and row
    std::vector<Corners> rectPos;                          // corners of the cells, in order of creation
    std::vector<Cell> points;                              // initial cells of this level's ships
    std::vector<Quaternion> quaternions;                   // initial rotations of the ships
    int64_t mBoomOver = 0;
};
