// Checks that every ship in the tables has its model. Saves them side by side, and some close-ups:
// build/test/shots/ships*.png.
#include "content/ship_models.h"

namespace {

size_t Triangles(const SceneObject& object, const std::string& level, bool isInLevel = false) {
    isInLevel = isInLevel || object.Name() == level;
    const auto* renderer = object.GetComponent<MeshRenderer>();
    size_t count = renderer && isInLevel ? renderer->mesh->indices.size() / 3 : 0;
    for (const auto& child : object.Children()) count += Triangles(*child, level, isInLevel);
    return count;
}

}  // namespace

TEST_F(ShipModels, EveryShipHasTwoLevelsOfDetailAndItsPoints) {
    for (const ship_info_raw* row : ship_info_raw::GetDataList()) {
        SCOPED_TRACE(row->prefab_name);
        const SceneObject& ship = Launch(row->prefab_name);
        EXPECT_GE(Triangles(ship, "Near"), row->prefab_name == "Picket" ? 3000u : 6000u);  // a summoned boat
        EXPECT_LE(Triangles(ship, "Near"), 15000u);
        EXPECT_GT(Triangles(ship, "Far"), 0u);
        EXPECT_LE(Triangles(ship, "Far"), 2000u);
        EXPECT_GT(ship.FindChild("ModelRoot/Model/Weapons")->ChildCount(), 0);
        const SceneObject& points = *ship.FindChild("ModelRoot/Model/Points");
        for (const char* point : {"SpecialTop/1", "Fire/3", "Flooding/2", "Flag/1"})
            EXPECT_TRUE(points.FindChild(point)) << point;

        // The model and its points have the same orientation.
        const Bounds hull = ship.FindChild("ModelRoot/Model/Near")->GetComponent<MeshRenderer>()->WorldBounds();
        EXPECT_NEAR(points.FindChild("LookAt/ShipStern")->Position().z, hull.least.z, 0.5);
        for (const Vector3& hit : ship.GetComponent<ShipConfig>()->LeftHitPoints) {
            EXPECT_LT(hit.x, -0.3);
            EXPECT_GT(hit.x, hull.least.x);
        }
    }
}

TEST_F(ShipModels, AllShipsAreDrawnSideBySide) {
    Camera& camera = MakeSeaAndCamera();
    std::vector<Vector3> berths;  // one row for each nation
    for (const ship_info_raw* row : ship_info_raw::GetDataList()) {
        const size_t number = berths.size();
        berths.push_back(row->nation ? Vector3(number % 5 * 22.0f - 44, 0, number / 5 * 19.0f)
                                     : Vector3(number % 5 * 34.0f, 0, 62));
        SceneObject& ship = Launch(row->prefab_name);
        ship.SetPosition(berths.back());
        ship.SetEulerAngles({0, 238, 0});
    }
    const auto device = GraphicsDevice::WithoutDisplay(1920, 1080);
    SaveView(*device, camera, {2, 88, -104}, {2, 0, 23}, "ships");
    for (const size_t number : {4, 9, 14})
        SaveView(*device, camera, berths[number] + Vector3(-2, 17, -30), berths[number] + Vector3(0, 2, 0),
                 fmt::format("ships_{}", ship_info_raw::GetDataList()[number]->prefab_name));
    EXPECT_GT(device->Counters().triangles, 6000);
}
