/*
 * Checks the text files that the exporters write: boxes and spheres of a scene, records with
 * chosen fields, and bounding spheres. Each test writes to its own folder and compares the text
 * exactly, because spacing, decimals and line ends are part of the format.
 */
#include <gtest/gtest.h>

#include "engine/box_collider.h"
#include "engine/files.h"
#include "engine/test_folder.h"
#include "framework/export/collider_export_to_txt.h"
#include "framework/export/data_to_cfg_file.h"

namespace {

TEST(Export, BoxesWithTheirPlaceInTheScene) {
    const TestFolder folder;
    SceneObject::Create("sea");
    SceneObject& quay = SceneObject::Create("quay");
    SceneObject& crate = SceneObject::Create("crate", &quay);
    crate.SetLocalScale({1, 2, -1});
    crate.AddComponent<BoxCollider>().size = {2, 4, 6};
    SceneObject& hidden = SceneObject::Create("hidden", &quay);
    hidden.AddComponent<BoxCollider>();
    // The inactive object has a collider too, but the count below stays at 1.
    hidden.SetActive(false);

    ColliderExportToTxt::SplitExport({&quay}, folder.path, true);
    const std::string text = ReadFile(folder.path / "boxs.txt").value();
    EXPECT_TRUE(text.starts_with("#allcount 1\n#name 1_0\n#type 3\n")) << text;
    // Sizes are written as half extents with the scale applied and the sign dropped: 2*1/2 = 1,
    // 4*2/2 = 4 and 6*1/2 = 3.
    EXPECT_TRUE(text.ends_with("size 1.00000 4.00000 3.00000\n")) << text;
    // The file is written even if there are no spheres.
    EXPECT_EQ(ReadFile(folder.path / "spheres.txt"), "#allcount 0\n");
}

struct Gun {
    std::string Name = "abc";
    int Range = 7;
    Vector3 Muzzle{0, 1, 0};
    // Makes the members available to the exporter by name; the tests pick from these names.
    FIELDS(Name, Range, Muzzle)
};

TEST(Export, RecordsWithTheFieldsThatAreAskedFor) {
    const TestFolder folder;
    // The vector holds one default Gun, so the expected values are the initializers above.
    DataToCfgFile::Export(folder.path / "guns.cfg", std::vector<Gun>(1), "Gun", {"Name"});
    EXPECT_EQ(ReadFile(folder.path / "guns.cfg"), "Gun {\r\n    Name:\"abc\"\r\n}\r\n");
    DataToCfgFile::Export(folder.path / "guns.cfg", std::vector<Gun>(1), "Gun", {"Range", "Muzzle"});
    EXPECT_EQ(ReadFile(folder.path / "guns.cfg"),
              "Gun {\r\n    Range:7\r\n    Muzzle {\r\n        x:0.00\r\n        y:1.00\r\n        z:0.00\r\n    }\r\n}\r\n");
    DataToCfgFile::ExportSphereBounds(folder.path / "ship.cfg", {1, 2.5f, 0}, 30);
    // This format differs from the records: three decimals and an indentation of one space inside
    // the outer braces.
    EXPECT_EQ(ReadFile(folder.path / "ship.cfg"),
              "sphere_bounds {\r\n center {\r\n     x:1.000\r\n     y:2.500\r\n     z:0.000\r\n }\r\n radius:30.000\r\n}\r\n");
}

}  // namespace
