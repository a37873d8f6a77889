#include <gtest/gtest.h>

#include "engine/box_collider.h"
#include "engine/files.h"
#include "engine/render/renderer.h"
#include "engine/round_colliders.h"
#include "engine/test_folder.h"
#include "spare/exports/collider_export_to_txt.h"
#include "spare/exports/data_to_cfg_file.h"

namespace {

TEST(Export, BoxCollidersOfAScene) {
    const TestFolder folder;
    SceneObject::Create("sea");
    SceneObject& quay = SceneObject::Create("quay");
    SceneObject& crate = SceneObject::Create("crate", &quay);
    crate.SetLocalScale({1, 2, -1});
    crate.AddComponent<BoxCollider>().size = {2, 4, 6};
    SceneObject& hidden = SceneObject::Create("hidden", &quay);
    hidden.AddComponent<BoxCollider>();
    hidden.SetActive(false);

    ColliderExportToTxt::SplitExport({&quay}, folder.path, true);
    const std::string text = ReadFile(folder.path / "boxs.txt").value();
    EXPECT_TRUE(text.starts_with("#allcount 1\n#name 1_0\n#type 3\n")) << text;
    EXPECT_TRUE(text.ends_with("size 1.00000 4.00000 3.00000\n")) << text;
    EXPECT_EQ(ReadFile(folder.path / "spheres.txt"), "#allcount 0\n");
    EXPECT_FALSE(ReadFile(folder.path / "0.txt"));
}

TEST(Export, RoundCollidersAndTerrain) {
    const TestFolder folder;
    SceneObject& hill = SceneObject::Create("big_terrain");
    hill.SetPosition({0, 0, 5});
    hill.AddComponent<SphereCollider>().radius = 2;
    hill.SetLocalScale({1, 3, 1});
    auto& tank = SceneObject::Create("tank").AddComponent<CapsuleCollider>();
    tank.radius = 1, tank.height = 6;
    const auto mesh = std::make_shared<Mesh>();
    mesh->vertices.resize(3);
    mesh->indices = {0, 1, 2};
    mesh->Update();
    hill.AddComponent<MeshRenderer>().mesh = mesh;

    ColliderExportToTxt::SplitExport({&hill, &tank.Owner()}, folder.path, false);
    EXPECT_TRUE(
        ReadFile(folder.path / "spheres.txt").value().ends_with("#center 0.00000 0.00000 0.00000\nsize 6.00000\n"));
    EXPECT_TRUE(ReadFile(folder.path / "capsules.txt").value().ends_with("size 1.00000 2.00000\ndirection 1\n"));
    const std::string ground = ReadFile(folder.path / "0.txt").value();
    EXPECT_TRUE(ground.starts_with("#allcount 1\n#name 0 1\n#type 5\n#position 0.00000 0.00000 5.00000\n")) << ground;
    EXPECT_TRUE(ground.ends_with("f 1/1/1 2/2/2 3/3/3\n")) << ground;
}

struct Gun {
    std::string Name = "abc";
    int Range = 7;
    Vector3 Muzzle{0, 1, 0};
    FIELDS(Name, Range, Muzzle)
};

TEST(Export, RecordsWithTheRequestedFields) {
    const TestFolder folder;
    DataToCfgFile::Export(folder.path / "guns.cfg", std::vector<Gun>(1), "Gun", {"Name"});
    EXPECT_EQ(ReadFile(folder.path / "guns.cfg"), "Gun {\r\n    Name:\"abc\"\r\n}\r\n");
    DataToCfgFile::Export(folder.path / "guns.cfg", std::vector<Gun>(1), "Gun", {"Muzzle", "Range"});
    EXPECT_EQ(
        ReadFile(folder.path / "guns.cfg"),
        "Gun {\r\n    Muzzle {\r\n        x:0.00\r\n        y:1.00\r\n        z:0.00\r\n    }\r\n    Range:7\r\n}\r\n");
    DataToCfgFile::ExportSphereBounds(folder.path / "ship.cfg", {1, 2.5f, 0}, 30);
    EXPECT_EQ(ReadFile(folder.path / "ship.cfg"),
              "sphere_bounds {\r\n center {\r\n     x:1.000\r\n     y:2.500\r\n     z:0.000\r\n }\r\n "
              "radius:30.000\r\n}\r\n");
}

}  // namespace
