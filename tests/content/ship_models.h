// Loads the packed content without the rest of the game, to place ships on the sea and take pictures of them.
#pragma once

#include <gtest/gtest.h>

#include "battle/ships/ship_config.h"
#include "config/ship_info_raw.h"
#include "config/test_database.h"
#include "engine/asset_types.h"
#include "engine/folders.h"
#include "engine/frame.h"
#include "engine/render/camera.h"
#include "engine/render/light.h"
#include "engine/render/renderer.h"
#include "engine/render/scene_renderer.h"
#include "engine/render/shape_mesh.h"
#include "engine/scene/prefab.h"
#include "engine/screen.h"
#include "framework/assets/asset_load_kit.h"
#include "framework/assets/asset_paths.h"
#include "framework/assets/version_update.h"

struct ShipModels : testing::Test {
    ShipModels() {
        AddAssetTypes();
        Assets::Instance().Open(
            std::make_shared<FolderSource>(Folders::Instance().readOnly / "Resources/", "Resources/"));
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

    // Includes the ship's weapons and attachments.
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

inline Camera& MakeSeaAndCamera() {
    Screen::Instance().width = 1920, Screen::Instance().height = 1080;
    SceneObject& sun = SceneObject::Create("Sun");
    sun.SetEulerAngles({42, 25, 0});
    sun.AddComponent<Light>();
    auto& sea = SceneObject::Create("Sea").AddComponent<MeshRenderer>();
    sea.mesh = ReadShapes(R"(Mesh "Sea" { sea { radius = 6000 } })", "sea");
    sea.OwnMaterial().shader = "Custom/OceanWater";
    sea.castsShadows = false;
    Camera& camera = SceneObject::Create("Camera").AddComponent<Camera>();
    camera.Owner().tag = "MainCamera";
    camera.fieldOfView = 26;
    return camera;
}

inline void SaveView(GraphicsDevice& device, Camera& camera, const Vector3& from, const Vector3& to,
                     const std::string& name) {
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
