// Every ship of the tables has its model. Saves them side by side, and some from close by: build/test/shots/ships*.png.
#include <gtest/gtest.h>

#include "base/gathered.h"
#include "battle/presentation/presentation_table.h"
#include "battle/ships/ship_config.h"
#include "config/ship_info_raw.h"
#include "config/test_database.h"
#include "engine/folders.h"
#include "engine/frame.h"
#include "engine/motion/motion_table.h"
#include "engine/render/camera.h"
#include "engine/render/light.h"
#include "engine/render/ocean.h"
#include "engine/render/render_table.h"
#include "engine/render/renderer.h"
#include "engine/render/scene_renderer.h"
#include "engine/scene/prefab.h"
#include "engine/screen.h"
#include "framework/asset_paths.h"
#include "framework/assets/asset_load_kit.h"
#include "framework/assets/version_update.h"

namespace {

struct ShipModels : testing::Test {
    ShipModels() {
        AddTextAssetLoaders();
        AddRenderComponents();
        AddMotionComponents();
        AddBattlePresentationComponents();
        RunGathered(TextTypes::Instance());
        InitializeVersions();
        OpenGameDatabase();
    }
    ~ShipModels() override {
        kit.reset();
        DestroySingletons();
    }

    SceneObject& Place(const std::string& path, SceneObject* parent = nullptr) {
        return SceneObject::Instantiate(*Need(kit->Load<Prefab>(path + ".prefab"), path.c_str()).root, parent);
    }

    // With her weapons and attachments.
    SceneObject& Launch(const std::string& name) {
        SceneObject& ship = Place(GlobalDefine::SHIP_BODY_PREFAB_PATH + name);
        for (const auto& type : ship.FindChild("ModelRoot/Model/Weapons")->Children())
            for (const auto& mount : type->Children())
                Place(GlobalDefine::SHIP_WEAPON_PREFAB_PATH + name + "_" + type->Name(), mount.get());
        for (const char* part : {"_Misc", "_AntiAir"})
            Place(GlobalDefine::SHIP_MISC_PREFAB_PATH + name + part, ship.FindChild("ModelRoot/Model/Attachments"));
        for (LodCollector* part : ship.GetComponentsInChildren<LodCollector>(Inactive::Include))
            ship.GetComponent<LodController>()->AddLodCollector(*part);
        ship.GetComponent<LodController>()->FixedLodIndex = 0;
        return ship;
    }

    std::optional<AssetLoadKit> kit{std::in_place};
};

size_t Triangles(const SceneObject& object, const std::string& level, bool isInLevel = false) {
    isInLevel = isInLevel || object.Name() == level;
    const auto* renderer = object.GetComponent<MeshRenderer>();
    size_t count = renderer && isInLevel ? renderer->mesh->indices.size() / 3 : 0;
    for (const auto& child : object.Children()) count += Triangles(*child, level, isInLevel);
    return count;
}

void SaveView(GraphicsDevice& device, Camera& camera, const Vector3& from, const Vector3& to, const std::string& name) {
    camera.Owner().SetPosition(from);
    camera.Owner().LookAt(to);
    Frame::Instance().Step(0.02);
    device.BeginFrame();
    SceneRenderer(device).Draw();
    device.EndFrame();
    const auto shots = Folders::Instance().readOnly.parent_path() / "shots";
    std::filesystem::create_directories(shots);
    device.ReadFrame()->SavePng((shots / (name + ".png")).string());
}

}  // namespace

TEST_F(ShipModels, AllOfTheTablesHaveTwoLevelsOfDetailAndTheirPoints) {
    for (const ship_info_raw* row : ship_info_raw::GetDataList()) {
        SCOPED_TRACE(row->prefab_name);
        const SceneObject& ship = Launch(row->prefab_name);
        EXPECT_GE(Triangles(ship, "Near"), row->prefab_name == "Picket" ? 3000u : 6000u);  // a boat that is summoned
        EXPECT_LE(Triangles(ship, "Near"), 15000u);
        EXPECT_GT(Triangles(ship, "Far"), 0u);
        EXPECT_LE(Triangles(ship, "Far"), 2000u);
        EXPECT_GT(ship.FindChild("ModelRoot/Model/Weapons")->ChildCount(), 0);
        const SceneObject& points = *ship.FindChild("ModelRoot/Model/Points");
        for (const char* point : {"SpecialTop/1", "Fire/3", "Flooding/2", "Flag/1"})
            EXPECT_TRUE(points.FindChild(point)) << point;

        // Model and points agree on where the bow is, and which side is which.
        const Bounds hull = ship.FindChild("ModelRoot/Model/Near")->GetComponent<MeshRenderer>()->WorldBounds();
        EXPECT_NEAR(points.FindChild("LookAt/ShipStern")->Position().z, hull.least.z, 0.5);
        for (const Vector3& hit : ship.GetComponent<ShipConfig>()->LeftHitPoints) {
            EXPECT_LT(hit.x, -0.3);
            EXPECT_GT(hit.x, hull.least.x);
        }
    }
}

TEST_F(ShipModels, LieSideBySide) {
    Screen::Instance().width = 1920, Screen::Instance().height = 1080;
    SceneObject& sun = SceneObject::Create("Sun");
    sun.SetEulerAngles({42, 25, 0});
    sun.AddComponent<Light>();
    SceneObject::Create("Sea").AddComponent<Ocean>();
    Camera& camera = SceneObject::Create("Camera").AddComponent<Camera>();
    camera.fieldOfView = 26;

    std::vector<Vector3> berths;  // a row for each nation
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
