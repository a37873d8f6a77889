// Measures the CPU's part of a frame. The driver is told to draw nothing, because without a graphics card it draws with
// the CPU.
#include <benchmark/benchmark.h>

#include <cstdlib>
#include <filesystem>

#include "engine/asset_types.h"
#include "engine/render/light.h"
#include "engine/render/renderer.h"
#include "engine/render/scene_renderer.h"
#include "engine/render/shape_mesh.h"

namespace {

// Times the CPU's work for drawing a fixed scene: a camera, a light, a wide sea and ten copies of
// each building model. SetUp fills the scene first and then creates the device and the renderer,
// which the benchmark uses for one drawn frame per iteration. The scene is not stepped between
// frames, so only drawing is measured.
class PortScene : public benchmark::Fixture {
public:
    void SetUp(benchmark::State&) override {
        // Must come before the device is created, because the driver reads it when it starts.
        setenv("GALLIUM_NOOP", "1", 1);
        AddAssetTypes();
        Assets::Instance().Open(std::make_shared<FolderSource>("content/assets/", "Assets/InnerResources/"));
        SceneObject& camera = SceneObject::Create("Camera");
        camera.AddComponent<Camera>();
        camera.SetPosition({0, 60, -120});
        camera.SetEulerAngles({25, 0, 0});
        SceneObject::Create("Sun").AddComponent<Light>();
        auto& sea = SceneObject::Create("Sea").AddComponent<MeshRenderer>();
        sea.mesh = ReadShapes(R"(Mesh "Sea" { sea { radius = 6000 } })", "sea");
        sea.OwnMaterial().shader = "Custom/OceanWater";
        sea.castsShadows = false;
        AddBuildings();
        device = GraphicsDevice::WithoutDisplay(1280, 720);
        renderer = std::make_unique<SceneRenderer>(*device);
    }
    void TearDown(benchmark::State&) override {
        // The renderer was built on the device, so it must go first, and both go before the
        // singletons.
        renderer.reset();
        device.reset();
        DestroySingletons();
    }

    // Ten of each building, all in view.
    static void AddBuildings() {
        int place = 0;
        // Whatever lies in this folder is loaded as a mesh. The order of the files is unspecified,
        // so a building may stand elsewhere on another machine.
        for (const auto& file : std::filesystem::directory_iterator("content/assets/Models/Port"))
            for (int copy = 0; copy < 10; ++copy, ++place) {
                SceneObject& building = SceneObject::Create(file.path().stem());
                // Fills rows of 15, ten units apart, and place runs on from one model to the next:
                // place 32 gives x = -50 and z = 20.
                building.SetPosition({place % 15 * 10 - 70, 0, place / 15 * 10});
                building.AddComponent<MeshRenderer>().mesh = Assets::Instance().Load<Mesh>(
                    "Assets/InnerResources/Models/Port/" + file.path().filename().string());
            }
    }

    std::unique_ptr<GraphicsDevice> device;
    std::unique_ptr<SceneRenderer> renderer;
};

BENCHMARK_F(PortScene, Draw)(benchmark::State& state) {
    for (auto _ : state) {
        device->BeginFrame();
        renderer->Draw();
        device->EndFrame();
    }
    state.counters["draw calls"] = device->Counters().drawCalls;
    state.counters["triangles"] = device->Counters().triangles;
}

}  // namespace
