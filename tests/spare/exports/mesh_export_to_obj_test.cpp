/*
 * Builds a small scene from prefab text, gives its two objects the same triangle and exports it
 * twice, once into a single OBJ file and once split over numbered files. The files are read back,
 * so the checks cover what really reaches the disk.
 */
#include "spare/exports/mesh_export_to_obj.h"

#include <gtest/gtest.h>

#include "engine/asset_types.h"
#include "engine/files.h"
#include "engine/render/renderer.h"
#include "engine/scene/prefab.h"
#include "engine/test_folder.h"
#include "engine/text_source.h"

TEST(MeshExportToObj, StaticMeshesBecomeObjFiles) {
    AddAssetTypes();
    const auto source = std::make_shared<TextSource>();
    Assets::Instance().Open(source);
    const TestFolder folder;
    source->files["quay.prefab"] = R"(object "Quay" {
        StaticBatchHelper { }
        object "Pier" { position = (1, 0, 0), MeshRenderer { } }
        object "Crane" { position = (2, 0, 0), MeshRenderer { } }
    })";
    const auto prefab = Assets::Instance().Load<Prefab>("quay.prefab");
    SceneObject& quay = SceneObject::Instantiate(*prefab->root);
    const auto mesh = std::make_shared<Mesh>();
    mesh->vertices.resize(3);
    mesh->indices = {0, 1, 2};
    mesh->Update();
    for (const auto& child : quay.Children()) child->GetComponent<MeshRenderer>()->mesh = mesh;

    MeshExportToObj::DoExport(quay, folder.path / "quay.obj", true);
    const std::string text = ReadFile(folder.path / "quay.obj").value();
    // The vertices are left at their defaults, so the line shows the position of the object
    // itself.
    EXPECT_NE(text.find("g Crane\nv 2.00000 0.00000 0.00000\n"), text.npos);
    // OBJ indices start at 1 and run on through the file: after the three vertices of the first
    // mesh, 0, 1, 2 become 4, 5, 6.
    EXPECT_NE(text.find("f 4/4/4 5/5/5 6/6/6\n"), text.npos) << text;
    MeshExportToObj::SplitExport(quay, folder.path);
    EXPECT_TRUE(ReadFile(folder.path / "1.obj"));
    EXPECT_FALSE(ReadFile(folder.path / "2.obj"));
    DestroySingletons();
}
