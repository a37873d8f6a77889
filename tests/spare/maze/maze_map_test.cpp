/*
 * Runs the maze map in a small scene: the ship moves between cells, cell models are loaded, and
 * taps are turned into cell ids. The setup first writes and packs the prefabs, then launches, and
 * last creates the scene that contains the map. Models arrive some frames after a cell is added,
 * so the tests step frames by hand and wait for them.
 */
#include "spare/maze/maze_map.h"

#include "battle/presentation/game_pool_manager.h"
#include "engine/asset_types.h"
#include "engine/box_collider.h"
#include "engine/render/camera.h"
#include "engine/screen.h"
#include "engine/text_scene.h"
#include "framework/assets/packed_content.h"
#include "scenes/battle_mode_map.h"

namespace {

// A cell id is row * 100,000 + column, so row 2, column 6 is 200,006.
constexpr int kRow = 100'000;
const std::string kGrids = "Assets/InnerResources/MazeGrid/";

// Rows are 4 apart and columns 3. The camera looks down at the entrance (10, 0, 30) from a height of 60.
struct MazeMap : PackedContent {
    void SetUp() override {
        Write("MazeGrid/Wreck.prefab", R"(object "Wreck" { layer = 13, BoxCollider { size = (3, 1, 5) }
            MazeEventGridPrefab { EventPrefab = @Event }, object "Event" { } })");
        Write("Prefab/UI/StormSea_Arrow.prefab", R"(object "Arrow" { })");
        Pack(1, "readonly");
        Launch();
        AddAssetTypes();
        Screen::Instance().width = 1000, Screen::Instance().height = 1000;
        // Neighbouring columns are half the grid depth apart, 6 / 2 = 3, while rows are the full 4
        // apart.
        const auto scene = std::static_pointer_cast<Prefab>(LoadTextAsset(R"(object "Maze" {
            GamePoolManager { PoolType = Port }, SpawnPool { poolName = "Default" }
            object "Start" { position = (10, 0, 30) }
            object "Ship" { position = (10, 0, 30) }
            object "Camera" { position = (10, 60, 30), euler = (90, 0, 0), Camera { fieldOfView = 60 }
                              BattleModeCameraController { SceneName = "StormSea" } }
            object "Cells" { MazeMapConfig { GridSize = (4, 1, 6), StartGrid = @Start, PlayerShip = @Ship } } })",
                                                                          "a.prefab"));
        scenery = &SceneObject::Instantiate(*scene->root);
        // The map is a component of the scene, so it is fetched after the scene has been
        // instantiated.
        map = MazeMapConfig::Instance();
        map->Init(5, 9);
    }

    // Splits the time into short frames, so that movements and delayed actions pass through their
    // intermediate states; one second takes about 20 frames.
    static void Step(double seconds) {
        for (; seconds > 0; seconds -= 0.05) Frame::Instance().Step(0.05);
    }
    SceneObject& Ship() { return *map->PlayerShip; }
    MazeGridInfo& AddLoadedGrid(int cell) {
        auto& grid = map->AddGrid(cell, kGrids + "Wreck", Vector3(0));
        // Loading needs real time as well as frames, hence the sleep. The loop gives up after
        // 5,000 rounds, so the caller has to check Prefab.
        for (int i = 0; i < 5000 && !grid.Prefab; ++i)
            Step(0.05), std::this_thread::sleep_for(std::chrono::milliseconds(1));
        return grid;
    }

    SceneObject* scenery = nullptr;
    MazeMapConfig* map = nullptr;
};

TEST_F(MazeMap, TheShipSailsToTheNextCellAndJumpsToOthers) {
    // x = 10 - 2 * 4 = 2 and z = 30 + (6 - 4) * 3 = 36. Rows run towards lower x, and column 4,
    // the middle of nine, is in line with the entrance.
    EXPECT_EQ(map->GetCellPosition(2 * kRow + 6), Vector3(2, 0, 36));
    map->SetPlayerMoveGrid(1 * kRow + 4, false);
    EXPECT_FALSE(map->StartGrid->IsActiveSelf());
    // After one second the ship is still on its way from x = 10 to 6; after 2.1 seconds it must
    // have arrived exactly.
    Step(1);
    EXPECT_GT(Ship().Position().x, 6);
    Step(1.1);
    EXPECT_EQ(Ship().Position(), Vector3(6, 0, 30));
    map->SetPlayerMoveGrid(4 * kRow + 4, false);
    // Row 4 is three rows on from row 1, so the ship is there at once, without a frame in between:
    // x = 10 - 4 * 4 = -6.
    EXPECT_EQ(Ship().Position(), Vector3(-6, 0, 30));
}

TEST_F(MazeMap, ATapReportsItsCellAndEarlyChangesApplyAfterLoading) {
    std::vector<int> taps;
    const Tracked listener;
    map->OnGridClick = Guard(&listener, [&](int cell) { taps.push_back(cell); });
    map->AddGrid(1 * kRow + 4, kGrids + "Wreck", Vector3(0)).SetEventPrefabActive(false);
    // The cell is added a second time while the change made above may still wait for the model;
    // the change has to survive both.
    auto& grid = AddLoadedGrid(1 * kRow + 4);
    ASSERT_TRUE(grid.Prefab);
    EXPECT_FALSE(grid.Prefab->EventPrefab->IsActiveSelf());
    grid.SetEventPrefabActive(true);
    grid.SetEventPrefabActive(false, true);  // hides after an animation, unless it is shown again
    grid.SetEventPrefabActive(true);
    // Leaves time for the hiding animation to end, so that a hide which wasn't cancelled would
    // show.
    Step(0.5);
    EXPECT_TRUE(grid.Prefab->EventPrefab->IsActiveSelf());

    const Camera& camera = *map->CameraController()->MainCamera();
    // The wreck stands at (6, 0, 30) and its box is 3 wide and 5 deep. The first place is 1 off in
    // z and hits it; the second is 4 off in x, beyond the half width of 1.5, and reports nothing.
    for (const Vector3& place : {Vector3(6, 0, 31), Vector3(10, 0, 30)}) {
        const Vector3 point = camera.WorldToScreen(place);
        Fingers::Instance().Down(1, {point.x, point.y});
        Fingers::Instance().Up(1, {point.x, point.y});
        Step(0.05);
    }
    EXPECT_EQ(taps, std::vector{1 * kRow + 4});

    // Taken before the grids are cleared, since the model is looked at afterwards: it is switched
    // off then, but still exists.
    SceneObject& model = grid.Prefab->Owner();
    map->ClearAllGrid();
    EXPECT_FALSE(model.IsActiveSelf());
}

}  // namespace
