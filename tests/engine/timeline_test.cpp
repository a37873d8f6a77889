#include <filesystem>

#include "engine/asset_types.h"
#include "engine/audio/mixer.h"
#include "engine/files.h"
#include "engine/folders.h"
#include "engine/motion/timeline_player.h"
#include "engine/render/particle_system.h"
#include "engine/render/scene_renderer.h"
#include "engine/scene/spawn_pool.h"
#include "engine/screen.h"
#include "engine/test_folder.h"
#include "engine/text_scene.h"

namespace {

struct SignalLog : SignalReceiver {
    void OnNotify(const SignalEmitter& signal) override {
        times.push_back(signal.markerTime);
        then(signal.markerTime);
    }
    std::vector<float> times;
    Callback<void(float)> then;
};

// The scene in tests/engine/salvo.
struct TimelineTest : TextScene {
    static constexpr int kWidth = 960, kHeight = 540;

    static SceneObject& Open() {
        Screen::Instance().width = kWidth, Screen::Instance().height = kHeight;
        Assets::Instance().Open(std::make_shared<FolderSource>("content/assets/", "Assets/InnerResources/"));
        Assets::Instance().Open(std::make_shared<FolderSource>("tests/engine/salvo/", "Salvo/"));
        return SceneObject::Instantiate(
            *Need(Assets::Instance().Load<Prefab>("Salvo/Salvo.prefab").get(), "salvo").root);
    }

    std::shared_ptr<Image> Picture(const std::string& name) {
        if (!device) device = GraphicsDevice::WithoutDisplay(kWidth, kHeight), renderer.emplace(*device);
        device->BeginFrame();
        renderer->Draw();
        device->EndFrame();
        const auto shots = Folders::Instance().readOnly.parent_path() / "shots";
        std::filesystem::create_directories(shots);
        const auto picture = device->ReadFrame();
        picture->SavePng((shots / ("salvo_" + name + ".png")).string());
        return picture;
    }

    SceneObject& scene = Open();
    TimelinePlayer& player = *scene.GetComponent<TimelinePlayer>();
    SpawnPool& pool = *scene.GetComponent<SpawnPool>();
    SignalLog& log = scene.AddComponent<SignalLog>();
    SceneObject &eye = *scene.FindChild("Camera"), &ship = *scene.FindChild("Battleship"),
                &shell = *scene.FindChild("Shell");
    std::shared_ptr<Prefab> explosion =
        Assets::Instance().Load<Prefab>("Assets/InnerResources/Prefab/Effect/Parts/Explosion.prefab");
    std::unique_ptr<GraphicsDevice> device;
    std::optional<SceneRenderer> renderer;
};

TEST_F(TimelineTest, MovesObjectsAndReturnsTheCameraAtItsEnd) {
    Step(0.25, 7);
    EXPECT_AT(ship.Position(), -23, 0, 0);
    EXPECT_AT(eye.Position(), 5, 16, -52);
    EXPECT_FALSE(shell.IsActive());
    Step(0.25);  // the cut
    EXPECT_AT(eye.Position(), -22 - 8, 12, -26);
    EXPECT_TRUE(shell.IsActive());
    Step(0.25, 5);  // half of the way from (-25, 12, -26)
    EXPECT_AT(eye.Position(), 0.5f, 11.5f, -16);
    Step(0.25, 14);
    EXPECT_AT(eye.Position(), 15.5f, 13.5f, -29);
    EXPECT_FALSE(shell.IsActive());
    Step(0.25, 3);
    EXPECT_AT(eye.Position(), 5, 16, -52);
    EXPECT_AT(ship.Position(), -10, 0, 0);
    EXPECT_FALSE(player.IsPlaying());
    EXPECT_EQ(log.times, (std::vector<float>{0, 2, 3.5f, 7}));
}

TEST_F(TimelineTest, ALongFrameRaisesEverySignalAtItsOwnTime) {
    std::vector<float> places;
    log.then = Guard(&log, [&] { places.push_back(ship.Position().x); });
    player.atEnd = TimelineEnd::Loop;
    player.speed = 40;
    Step(0.25);
    EXPECT_EQ(log.times, (std::vector<float>{0, 2, 3.5f, 7, 0, 2}));
    EXPECT_EQ(places, (std::vector<float>{-30, -22, -16, -10, -30, -22}));
    EXPECT_EQ(player.Time(), 3);
}

TEST_F(TimelineTest, ASignalReceiverMayPauseJumpOrDestroyIt) {
    player.speed = 40;
    player.SetTime(2);
    log.then = Guard(&log, [&] { player.Pause(); });
    Step(0.25, 3);
    EXPECT_EQ(player.Time(), 2);
    EXPECT_AT(eye.Position(), -30, 12, -26);  // keeps controlling the camera

    log.then = Guard(&log, [&] { player.SetTime(1); });
    player.Resume();
    Step(0.25);
    EXPECT_EQ(log.times, (std::vector<float>{2, 3.5f}));

    SceneObject& standIn = SceneObject::Create("Stand-in");
    player.Bind(*player.timeline->FindTrack("Ship"), &standIn);
    log.then = Guard(&log, [&] { scene.DestroyNow(); });
    Step(0.25, 2);
    EXPECT_AT(standIn.Position(), -22, 0, 0);
}

using TimelineSoundsTest = TextScene;

TEST_F(TimelineSoundsTest, SoundsStartPauseAndEndWithTheirTimeline) {
    const TestFolder folder;
    const std::filesystem::path file = folder.path / "horn.ogg";
    ASSERT_EQ(std::system(fmt::format("sox -n {} synth 2 sine 441 vol 0.5", file.string()).c_str()), 0);
    AddAssetTypes();
    source->files["horn.ogg"] = ReadFile(file).value();
    source->files["t.asset"] = R"(TimelineAsset { tracks = [ { kind = Sound, clips = [
        { start = 0.5, length = 0.5, sound = "horn.ogg" }, { start = 2, sound = "horn.ogg" } ] } ] })";
    auto& player =
        *Make(R"(object "Story" { TimelinePlayer { timeline = "t.asset" } })").GetComponent<TimelinePlayer>();
    const auto heard = [] { return Mixer::Instance().Playing(); };
    EXPECT_EQ(player.Duration(), 4);
    for (const size_t count : {0, 1, 1, 0, 0}) {  // the first sound is cut short
        Step(0.25);
        EXPECT_EQ(heard().size(), count);
    }

    player.SetTime(3);
    Step(0.25);
    player.Pause();
    Step(0.25, 20);
    ASSERT_EQ(heard().size(), 1u);
    EXPECT_EQ(heard()[0]->time, 1);

    player.Play();
    player.speed = 100;
    Step(0.25);
    EXPECT_FALSE(player.IsPlaying());
    EXPECT_EQ(heard().size(), 1u);  // plays to its end
    player.Owner().DestroyNow();
    EXPECT_TRUE(heard().empty());
}

TEST_F(TimelineTest, APooledExplosionLooksTheSameEveryTime) {
    player.Stop();
    std::vector<Vector3> first;
    SceneObject* instance = nullptr;
    for (int time = 0; time < 10; ++time) {
        SceneObject& spawned = pool.Spawn(*explosion->root, {38, 0, 30}, kNoRotation);
        Step(0.05, 3);
        std::vector<Vector3> corners;
        for (int frames : {0, 8}) {
            Step(0.05, frames);
            for (const auto* system : spawned.GetComponentsInChildren<ParticleSystem>(Inactive::Skip))
                for (const MeshVertex& vertex : system->DrawnMesh()->vertices) corners.push_back(vertex.position);
        }
        if (time == 0) first = corners, instance = &spawned;
        EXPECT_EQ(&spawned, instance);
        EXPECT_GT(corners.size(), 800u);
        EXPECT_TRUE(corners == first) << time;
        Step(0.1, time * 4);  // despawned after different times
        pool.Despawn(spawned);
    }
}

TEST_F(TimelineTest, TrailFlashAndFireAreVisible) {
    log.then = Guard(&log, [&](float time) {
        if (time == 3.5f) pool.Spawn(*explosion->root, {38, 0, 30}, kNoRotation);
    });
    const auto fieryPixels = [&](const std::string& name, double time) {
        while (player.Time() < time) Step(1.0 / 60);
        const auto picture = Picture(name);
        int count = 0;
        for (int y = 0; y < kHeight; ++y)
            for (int x = 0; x < kWidth; ++x)
                if (const Pixel pixel = picture->At(x, y); pixel.r > 220 && pixel.b < 130) ++count;
        return count;
    };
    EXPECT_GT(fieryPixels("trail", 2.9), 50);
    EXPECT_GT(fieryPixels("flash", 3.6), 500);
    EXPECT_GT(fieryPixels("fire", 3.9), 2000);
    EXPECT_LT(fieryPixels("smoke", 5), 100);
}

}  // namespace
