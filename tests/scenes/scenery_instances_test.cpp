// Tests objects that are drawn in large numbers: batches, woods and merged quads.
#include "engine/draw/graphics_card.h"
#include "engine/render/renderer.h"
#include "scenes/scenery/batch_render.h"
#include "scenes/scenery/trees_generator.h"
#include "scenes/scenery_fixture.h"

namespace {

// Draws small scenes before a camera and checks scenery that appears in large numbers, by the
// colours of single pixels and by the device's counters. Assets are stored as text in
// source->files before Make creates the objects that read them. Each Draw or DrawnAt steps and
// draws a new frame, and the counters are read for the frame drawn last. The view is about 8 units
// high at distance ten, so x from -3 to 3 lies inside it.
class SceneryBatches : public SceneryTest {
protected:
    BatchRender& AddBatch(const std::string& band, const std::string& instances) {
        source->files["Rocks.asset"] =
            R"(BatchGroupData { ProtoTypes = [ { }, { Mesh = "Box.mesh", Material = "Red.mat", )" + band +
            " } ], BatchGroup = [ { ProtoTypeIndex = 1, Bounds = { extents = (99, 99, 99) }, BatchDataArray = [ " +
            instances + " ] } ] }";
        return *Make(R"(object "Rocks" { BatchRender { RenderGroupData = "Rocks.asset" } })")
                    .GetComponent<BatchRender>();
    }
    int DrawnBoxes() { return Draw(), device->Counters().triangles / 12; }
};

TEST_F(SceneryBatches, OnlyInstancesInViewAndWithinTheirDistancesAreDrawn) {
    MakeCamera();
    // At the minimum distance, at the maximum distance, too close, out of view, and across the edge of the view.
    BatchRender& rocks =
        AddBatch("MinDistance = 10, MaxDistance = 20",
                 "{ Pos = (0, 0, 0) }, { Pos = (0, 0, 10) }, { Pos = (0, 2, -1) }, { Pos = (9, 0, 0) }, "
                 "{ Pos = (-5, 0, 0), Rot = (0, 0, 90), Scale = (1, 5, 1) }");
    // The five stand at distances of 10, 20, 9.2, 13.5 and 11.2. The last one's long side is
    // turned onto the x axis and reaches from -7.5 to -2.5, so it shows at -3 although its centre
    // is out of view. It is one of the two boxes, so only one of those at exactly 10 and 20 counts
    // as within the band.
    EXPECT_EQ(DrawnBoxes(), 2);
    EXPECT_EQ(device->Counters().drawCalls, 1);
    EXPECT_EQ(DrawnAt(0), kRed);
    EXPECT_EQ(DrawnAt(-3), kRed);
    EXPECT_EQ(DrawnAt(3), kBlack);

    rocks.Owner().SetActive(false);
    EXPECT_EQ(DrawnBoxes(), 0);
    rocks.Owner().SetActive(true);
    EXPECT_EQ(DrawnBoxes(), 2);
    rocks.Owner().DestroyNow();
    EXPECT_EQ(DrawnBoxes(), 0);
}

TEST_F(SceneryBatches, RemoverHidesInstancesInsideItsColliders) {
    MakeCamera();
    BatchRender& rocks = AddBatch("MaxDistance = 50", "{ Pos = (-3, 0, 0) }, { Pos = (0, 0, 0) }, { Pos = (3, 0, 0) }");
    // The box of Touching spans x from -2.5 to -1.5 and only meets the face of the rock at -3,
    // which is enough to hide it. Off stands on the middle rock but is inactive, so that rock has
    // to stay.
    Make(R"(object "Site" { BatchGPUInstanceRemover { AutoStart = true }
        object "Touching" { position = (-2, 0, 0), BoxCollider { } }
        object "Off" { active = false, BoxCollider { } } })");
    // Without AutoStart this remover waits for Apply. Its sphere takes the largest scale, so the
    // radius is 0.5 * 4 = 2 and it reaches from y = 2 down to the rock. With the y scale it would
    // end at 1.5, above it.
    auto& later =
        *Make(
             R"(object "Later" { position = (3, 2, 0), scale = (4, 1, 1), BatchGPUInstanceRemover { }, SphereCollider { } })")
             .GetComponent<BatchGPUInstanceRemover>();
    EXPECT_EQ(DrawnAt(-3), kBlack);
    EXPECT_EQ(DrawnBoxes(), 2);
    later.Apply();
    EXPECT_EQ(DrawnAt(3), kBlack);
    rocks.AddRemoveInstanceBounds({Vector3(7), Vector3(7)});
    rocks.AddRemoveInstanceBounds({Vector3(-1), Vector3(1)});
    EXPECT_EQ(DrawnAt(0), kRed);
}

TEST_F(SceneryBatches, RefuseMoreThan1023Instances) {
    MakeCamera();
    std::string instances;
    for (int i = 0; i < 1024; ++i) instances += "{ Pos = (0, 0, 0) } ";
    ExpectError("more than 1023 instances");
    BatchRender& rocks = AddBatch("MaxDistance = 50", instances);
    // These boxes fill the list to its limit without touching an instance. The next one lies
    // around the origin, where all the instances stand, and must be refused without hiding any.
    for (int i = 0; i < 1023; ++i) rocks.AddRemoveInstanceBounds({Vector3(20), Vector3(21)});
    ExpectError("more than 1023 remove boxes");
    rocks.AddRemoveInstanceBounds({Vector3(-1), Vector3(1)});
    EXPECT_EQ(DrawnBoxes(), 1023);
}

class SceneryWoods : public SceneryTest, public testing::WithParamInterface<bool> {
protected:
    // The false run turns compute shaders off, while the true run keeps the value it finds, so a
    // card without them isn't asked to use them.
    SceneryWoods() { GraphicsCard::Instance().hasComputeShaders &= GetParam(); }

    SceneObject& AddWood(const std::string& name, const std::string& groups) {
        source->files[name + ".asset"] = "TreesDrawMeshInfoData { Trees = [ " + groups + " ] }";
        return Make(R"(object "Wood" { from = "Assets/InnerResources/Prefab/Scenery/Wood.prefab"
            TreesGenerator { SubMeshIndex = 5, DrawMeshInfoData = ")" +
                    name + R"(.asset" } })");
    }
    static std::string Kind(const std::string& material, const std::string& trees) {
        return R"({ InstanceMesh = "Box.mesh", IntanceMaterial = ")" + material + R"(.mat", TreeMatrixs = [ )" + trees +
               " ] } ";
    }
};

TEST_P(SceneryWoods, TreesKeepTheirPlacesWhenOtherWoodsChange) {
    MakeCamera();
    std::string many;
    for (int i = 0; i < 64; ++i) many += "(0, 0, -50, 0, 1) ";
    SceneObject& first = AddWood("First", Kind("Red", many + "(-3, 0, 0, 0, 1)") + Kind("Green", "(-1, 0, 0, 0, 1)") +
                                              Kind("Green", "") + "{ TreeMatrixs = [ (0, 0, 0, 0, 1) ] }");
    SceneObject& second = AddWood("Second", Kind("Green", "(1, 0, 0, 0, 1)"));
    const auto row = [&] { return std::vector{DrawnAt(-3), DrawnAt(-1), DrawnAt(1), DrawnAt(3)}; };
    EXPECT_EQ(row(), (std::vector{kRed, kGreen, kGreen, kBlack}));
    // Two kinds of the first wood and one of the second make three calls: separate woods don't
    // share one, even for the same mesh and material. The kind without trees and the one without a
    // mesh add none.
    EXPECT_EQ(device->Counters().drawCalls, 3);
    if (!GetParam()) EXPECT_EQ(device->Counters().triangles, 3 * 12);

    first.DestroyNow();
    EXPECT_EQ(row(), (std::vector{kBlack, kBlack, kGreen, kBlack}));
    AddWood("Third", Kind("Red", "(-1, 0, 0, 0, 1)"));
    second.SetPosition({2, 0, 0});
    EXPECT_EQ(row(), (std::vector{kBlack, kRed, kBlack, kGreen}));
}

TEST_P(SceneryWoods, OnlyTreesInTheMainCamerasViewAreDrawn) {
    Camera& main = *MakeCamera().GetComponent<Camera>();
    // At 2 degrees this camera sees about 0.17 units to each side at distance ten, so only the
    // tree in its middle. Wider draws later because of its depth and supplies the pixels. It has
    // room for all three trees, so the missing ones were left out by the main camera's view.
    main.fieldOfView = 2;
    Make(R"(object "Wider" { position = (0, 0, -10), Camera { clear = SolidColor, fieldOfView = 43.6, depth = 1 } })");
    AddWood("Wood", Kind("Red", "(-3, 0, 0, 0, 1), (0, 0, 0, 0, 1), (3, 0, 0, 0, 1)"));
    EXPECT_EQ((std::vector{DrawnAt(-3), DrawnAt(0), DrawnAt(3)}), (std::vector{kBlack, kRed, kBlack}));
    main.Owner().SetPosition({3, 0, -10});
    EXPECT_EQ((std::vector{DrawnAt(-3), DrawnAt(0), DrawnAt(3)}), (std::vector{kBlack, kBlack, kRed}));
}

TEST_P(SceneryWoods, JoinedWoodsKeepTheirPlacesAndShareDrawCalls) {
    MakeCamera();
    SceneObject& first = AddWood("First", Kind("Red", "(-2, 0, 0, 0, 1)"));
    SceneObject& second = AddWood("Second", Kind("Red", "(1, 0, 0, 0, 1)") + Kind("Green", "(-1, 0, 0, 0, 1)"));
    SceneObject& apart = AddWood("Apart", Kind("Red", "(-1, 0, 0, 0, 1)"));
    // The first wood's tree moves to -2 - 1 = -3. The half turn flips x in the second, which puts
    // red at 2 - 1 = 1 and green at 2 + 1 = 3.
    first.SetPosition({-1, 0, 0});
    second.SetPosition({2, 0, 0});
    second.SetRotation(FromEuler({0, 180, 0}));
    apart.layer = 10;
    const auto asset = first.GetComponent<TreesGenerator>()->DrawMeshInfoData;
    TreesGenerator::Join({first.GetComponent<TreesGenerator>(), second.GetComponent<TreesGenerator>(),
                          apart.GetComponent<TreesGenerator>()});
    EXPECT_EQ((std::vector{DrawnAt(-3), DrawnAt(-1), DrawnAt(1), DrawnAt(3)}), (std::vector{kRed, kRed, kRed, kGreen}));
    // The red trees of first and second share a call, green has one, and apart needs its own
    // because its layer differs.
    EXPECT_EQ(device->Counters().drawCalls, 3);
    EXPECT_EQ(asset->Trees.at(0).TreeMatrixs.size(), 1);
}

INSTANTIATE_TEST_SUITE_P(WithComputeShaders, SceneryWoods, testing::Bool());

TEST_F(SceneryTest, TreesAreGroupedByMeshAndMaterial) {
    TreesDrawMeshInfoData data;
    for (const char* tree :
         {R"((4, 1, 2), MeshRenderer { mesh = "Box.mesh", materials = [ "Red.mat" ] })",
          R"((0, 0, 0), MeshRenderer { mesh = "Box.mesh", materials = [ "Green.mat" ] })",
          R"((6, 1, 1), MeshRenderer { mesh = "Box.mesh", materials = [ "Red.mat" ] })", "(9, 9, 9)"})
        data.AddTree(Make(std::string(R"(object "Tree" { position = )") + tree + " }"));
    ASSERT_EQ(data.Trees.size(), 2);
    EXPECT_EQ(data.Trees[0].TreeMatrixs.size(), 2);
    // The bounds follow the trees' positions, not the size of their boxes: (4, 1, 2) and (6, 1, 1)
    // give (6, 1, 2) as the largest value of each axis. The least corner is the origin, although
    // no red tree stands there.
    EXPECT_EQ(data.Trees[0].Bounds.least, Vector3(0));
    EXPECT_EQ(data.Trees[0].Bounds.most, Vector3(6, 1, 2));
}

TEST_F(SceneryTest, MergedQuadsLookTheSame) {
    MakeCamera();
    source->files["Quad.obj"] =
        "v -0.5 -0.5 0\nv -0.5 0.5 0\nv 0.5 0.5 0\nv 0.5 -0.5 0\nvn 0 0 -1\nf 1//1 2//1 3//1 4//1\n";
    // The half turn about z maps a local x to 1 - x, so A, B, C and Box appear at -3, -2, -1 and
    // 3. Twice has a local x of 2 - 2 = 0 and appears at 1.
    const SceneObject& flags =
        Make(R"(object "Flags" { position = (1, 0, 0), euler = (0, 0, 180), RuntimeBatchMeshes { }
        object "A" { position = (4, 0, 0), MeshRenderer { mesh = "Quad.obj", materials = [ "Red.mat" ] } }
        object "B" { position = (3, 0, 0), MeshRenderer { mesh = "Quad.obj", materials = [ "Green.mat" ] } }
        object "C" { position = (2, 0, 0), MeshRenderer { mesh = "Quad.obj", materials = [ "Red.mat" ] }
            object "Twice" { position = (-2, 0, 0), MeshRenderer { mesh = "Quad.obj", materials = [ "Red.mat", "Red.mat" ] } } }
        object "Box" { position = (-2, 0, 0), MeshRenderer { mesh = "Box.mesh", materials = [ "Green.mat" ] } } })");
    std::vector<Pixel> row;
    for (int x = -3; x <= 3; ++x) row.push_back(DrawnAt(x));
    EXPECT_EQ(row, (std::vector{kRed, kGreen, kRed, kBlack, kRed, kBlack, kGreen}));
    EXPECT_FALSE(flags.FindChild("A")->IsActive());
    // The four original children are followed by one merged child for each material. Red holds A
    // and C with 4 vertices each, green holds B. Twice, with its two materials, and Box stay out
    // of them.
    ASSERT_EQ(flags.ChildCount(), 6);
    EXPECT_EQ(flags.Child(4).GetComponent<MeshRenderer>()->mesh->vertices.size(), 8);
    EXPECT_EQ(flags.Child(5).GetComponent<MeshRenderer>()->mesh->vertices.size(), 4);
}

// A level copies its islands after their quads have been merged.
TEST_F(SceneryTest, ACopyOfMergedQuadsHasThemAll) {
    MakeCamera();
    SceneObject& first = Make(R"(object "Flags" { RuntimeBatchMeshes { }
        object "String" { position = (0, -3, 0), from = "Assets/InnerResources/Prefab/Scenery/Bunting.prefab" } })");
    Draw();
    const auto triangles = device->Counters().triangles;
    ASSERT_GT(triangles, 20);
    first.SetActive(false);
    // A copy of an inactive object starts inactive. The original stays off, so an equal count
    // means that the copy neither lost a quad nor has one twice.
    SceneObject::Instantiate(first).SetActive(true);
    Draw();
    EXPECT_EQ(device->Counters().triangles, triangles);
}

}  // namespace
