// Tests a scene that runs without the launcher.
#include "startup/game_instance.h"

#include "config/item_raw.h"
#include "config/test_database.h"
#include "framework/assets/packed_content.h"

using GameInstanceTest = PackedContent;

TEST_F(GameInstanceTest, LoadsTheTablesAndTheBattleScene) {
    Write("Sql/Local.bytes",
          *ReadFile(MakeDatabaseFile("create table item_raw (id, icon); insert into item_raw values (1, 'fuel')")));
    Write("Scenes/BattleScene.scene", "object \"Sea\" { }");
    Pack(1, "readonly");
    Launch();
    Assets::Instance().AddLoader(".bytes", LoadBytesAsset);
    // Launch has loaded the manifests. Without them, the loads below depend on what
    // InitializeVersions sets up.
    Versions::Instance().RemoveManifests();
    // Scenes are found by their bare name, so the path of the battle scene becomes BattleScene.
    Versions::Instance().customLoadPath = [](const std::string& path) {
        return path.ends_with(".scene") ? std::filesystem::path(path).stem().string() : "";
    };
    InitializeVersions();

    SceneObject::Create("Instance").AddComponent<GameInstance>();
    // No frame has passed since the component was added, so the tables must be ready as soon as
    // AddComponent returns.
    EXPECT_EQ(item_raw::GetData(1)->icon, "fuel");
    // There may be one instance; a second one removes its whole object.
    SceneObject::Create("Another").AddComponent<GameInstance>();
    EXPECT_FALSE(SceneObject::Find("Another"));

    // Loading takes several frames, so the object is looked up after 20 of them.
    const auto load = [](bool loadIfNotLoaded) -> Ref<SceneObject> {
        GameInstance::LoadBattleScene(loadIfNotLoaded);
        for (int i = 0; i < 20; ++i) Frame::Instance().Step(0.02);
        return SceneObject::Find("Sea");
    };
    const Ref<SceneObject> sea = load(true);
    ASSERT_TRUE(sea);
    EXPECT_TRUE(GameInstance::Instance());
    // With true, a loaded scene is kept and the same object is found. With false it is loaded
    // again: there is a new Sea, and the old reference becomes empty.
    EXPECT_EQ(load(true), sea);
    EXPECT_TRUE(load(false));
    EXPECT_FALSE(sea);
}
