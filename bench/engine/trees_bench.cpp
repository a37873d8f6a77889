// Ten thousand trees in view: the CPU time of a frame, with compute shaders (1) and without (0).
#include <benchmark/benchmark.h>

#include <cstdlib>

#include "engine/asset_types.h"
#include "engine/draw/graphics_card.h"
#include "engine/frame.h"
#include "engine/render/light.h"
#include "engine/render/scene_renderer.h"
#include "scenes/scenery/trees_generator.h"

namespace {

// Times frames with ten thousand trees, once with compute shaders allowed and once without. This
// function fills four groups of 2,500 placements, one group per mesh, on a grid 50 trees wide with
// a spacing of 2: tree 120 of a group stands at x = -10, z = 4. DrawTrees gives the groups to a
// TreesGenerator, steps and draws one frame per iteration, and destroys the singletons at the end.
std::shared_ptr<TreesDrawMeshInfoData> TenThousandTrees() {
    auto data = std::make_shared<TreesDrawMeshInfoData>();
    for (const std::string kind : {"Pine", "FarPine", "Oak", "Maple"}) {
        TreeDrawMeshInfo& group = data->Trees.emplace_back();
        group.InstanceMesh = Assets::Instance().Load<Mesh>("Models/Scenery/" + kind + ".mesh");
        group.IntanceMaterial = Assets::Instance().Load<Material>("Materials/Scenery/Leaves.mat");
        for (int i = 0; i < 2500; ++i)
            group.TreeMatrixs.push_back(Placement({i % 50 * 2 - 50, 0, i / 50 * 2}, kNoRotation, Vector3(1)));
    }
    // Must come after the groups are filled; it is called by hand because this data is built in
    // code.
    data->OnLoaded();
    return data;
}

void DrawTrees(benchmark::State& state) {
    setenv("GALLIUM_NOOP", "1", 1);
    setenv("GALLIUM_THREAD", "0", 1);
    AddAssetTypes();
    // With an empty prefix, asset names start right below this folder, as in
    // "Models/Scenery/Pine.mesh".
    Assets::Instance().Open(std::make_shared<FolderSource>("content/assets/", ""));
    SceneObject& camera = SceneObject::Create("Camera");
    camera.tag = "MainCamera";
    camera.SetPosition({0, 20, -80});
    camera.AddComponent<Camera>();
    SceneObject::Create("Sun").AddComponent<Light>();
    auto& wood = SceneObject::Create("Wood").AddComponent<TreesGenerator>();
    wood.ComputeShader = Assets::Instance().Load<ComputeShader>("Materials/Scenery/CullTrees.compute");
    wood.DrawMeshInfoData = TenThousandTrees();
    {
        // The enclosing block ends the lives of the renderer and the device before
        // DestroySingletons runs.
        const auto device = GraphicsDevice::WithoutDisplay(1280, 720);
        // This can only switch the feature off: with argument 1, a card without compute shaders
        // still runs without them. The "computes" counter shows which case was really measured.
        GraphicsCard::Instance().hasComputeShaders &= state.range(0) != 0;
        SceneRenderer renderer(*device);
        for (auto _ : state) {
            Frame::Instance().Step(1.0 / 60);
            device->BeginFrame(), renderer.Draw(), device->EndFrame();
        }
        state.counters["draw calls"] = device->Counters().drawCalls;
        state.counters["computes"] = GraphicsCard::Instance().hasComputeShaders;
    }
    DestroySingletons();
}
BENCHMARK(DrawTrees)->Arg(1)->Arg(0);

}  // namespace
