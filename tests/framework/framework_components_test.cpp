#include "framework/framework_table.h"

#include <gtest/gtest.h>

#include "engine/scene/prefab.h"
#include "engine/scene/scene_loop.h"
#include "engine/scene/scenes.h"
#include "framework/timeline_signals.h"

namespace {

struct Gun : SignalReceiverWithInt::Listener {
    void OnSignal(const SignalEmitterWithInt& signal) override { shots += signal.parameter; }
    int shots = 0;
};

class TextSource : public AssetSource {
public:
    std::map<std::string, std::string> files;
    std::optional<std::string> Read(const std::string& path) const override {
        const auto found = files.find(path);
        return found == files.end() ? std::nullopt : std::optional(found->second);
    }
};

class FrameworkComponents : public testing::Test {
protected:
    FrameworkComponents() {
        AddTextAssetLoaders();
        AddFrameworkComponents();
        TextTypes::Instance().AddComponent<Gun>("Gun");
        Assets::Instance().Open(source);
    }
    ~FrameworkComponents() override { DestroySingletons(); }

    SceneObject& Make(const std::string& text) {
        source->files["a.prefab"] = text;
        prefab = Assets::Instance().Load<Prefab>("a.prefab");
        return SceneObject::Instantiate(*prefab->root);
    }

    std::shared_ptr<TextSource> source = std::make_shared<TextSource>();
    std::shared_ptr<Prefab> prefab;
};

TEST_F(FrameworkComponents, ObjectsFollowTheActiveScene) {
    for (const char* name : {"Port", "BATTLEFIELD", "port", "Login"}) source->files[std::string(name) + ".scene"] = "";
    SceneObject& holder = Make(R"(object "Holder" {
        object "Sea" { } object "Sky" { }
        SceneGameObjectActive { Scenes = [ "Port" ], ScenePrefixs = [ "battle" ], Go = @Sea }
        SceneGameObjectDisable { Scenes = [ "Port" ], ScenePrefixs = [ "battle" ], Go = @Sky }
    })");
    holder.KeepOnLoad();
    const auto load = [](const std::string& scene) {
        Scenes::Instance().LoadAsync(scene + ".scene", LoadSceneMode::Single);
        for (int i = 0; i < 3; ++i) SceneLoop::Instance().Update();
    };
    SceneLoop::Instance().Update();
    for (const auto& [scene, isListed] : {std::pair("Port", true), {"Login", false}, {"BATTLEFIELD", true}, {"port", false}}) {
        load(scene);
        EXPECT_EQ(holder.Child(0).IsActive(), isListed) << scene;
        EXPECT_EQ(holder.Child(1).IsActive(), !isListed) << scene;
    }
}

TEST_F(FrameworkComponents, SignalsReachWhoIsListedForThem) {
    source->files["Shoot.asset"] = "SignalAsset { }";
    source->files["Turn.asset"] = "SignalAsset { }";
    SceneObject& ship = Make(R"(object "Ship" {
        Gun { }
        SignalReceiverWithInt { signalAssetEventPairs = [ { signalAsset = "Shoot.asset", events = [ @, @ ] }, { signalAsset = "Turn.asset" } ] }
    })");
    SignalEmitterWithInt signal;
    signal.parameter = 3;
    signal.asset = Assets::Instance().Load<SignalAsset>("Shoot.asset");
    SignalEmitterWithFloat other;
    other.asset = signal.asset;
    auto& receiver = *ship.GetComponent<SignalReceiver>();
    receiver.OnNotify(signal);
    receiver.OnNotify(other);
    signal.asset = Assets::Instance().Load<SignalAsset>("Turn.asset");
    receiver.OnNotify(signal);
    EXPECT_EQ(ship.GetComponent<Gun>()->shots, 6);
}

}  // namespace
