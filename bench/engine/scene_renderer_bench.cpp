// The CPU's part of a frame. The driver is told to paint nothing, since without a graphics card it paints with the CPU.
#include <benchmark/benchmark.h>

#include <cstdlib>

#include "engine/frame.h"
#include "engine/render/render_table.h"
#include "engine/render/scene_renderer.h"
#include "engine/scene/prefab.h"
#include "engine/scene/scenes.h"

namespace {

class PortScene : public benchmark::Fixture {
public:
    void SetUp(benchmark::State&) override {
        setenv("GALLIUM_NOOP", "1", 1);
        AddTextAssetLoaders();
        AddRenderComponents();
        Assets::Instance().Open(std::make_shared<FolderSource>("content/assets/", "Assets/InnerResources/"));
        Scenes::Instance().LoadAsync("Assets/InnerResources/Scenes/Port.scene", LoadSceneMode::Single);
        while (!Camera::Main()) Frame::Instance().Step(0.01);
        device = GraphicsDevice::WithoutDisplay(1280, 720);
        renderer = std::make_unique<SceneRenderer>(*device);
    }
    void TearDown(benchmark::State&) override {
        renderer.reset();
        device.reset();
        DestroySingletons();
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
