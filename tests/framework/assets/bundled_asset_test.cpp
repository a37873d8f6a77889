/*
 * These tests load prefabs, texts and scenes from content that the fixture has written, packed and
 * launched. Requests go through an AssetLoadKit or BundledScene, and stepping the frames by hand
 * shows in which frame a callback comes. A Ref turns false once its asset is unloaded, which is
 * how the tests observe lifetimes. The last two tests replace parts of the loading through hooks
 * on Bundles and Versions.
 */
#include "framework/assets/bundled_asset.h"

#include "base/log_watch.h"
#include "engine/asset_types.h"
#include "framework/assets/asset_load_kit.h"
#include "framework/assets/bundled_scene.h"
#include "framework/assets/packed_content.h"

struct BundledAssets : PackedContent {
    BundledAssets() {
        Write("Texts/A.txt", "a");
        // Hull takes its Gun from another prefab, so loading Hull must bring in Gun.prefab too.
        // The position (1, 2, 3) is written only there, which lets a test prove that it was
        // loaded.
        Write("Prefab/Ships/Hull.prefab",
              "object \"Hull\" { object \"Gun\" { from = \"Assets/InnerResources/Prefab/Weapons/Gun.prefab\" } }");
        Write("Prefab/Weapons/Gun.prefab", "object \"Gun\" { position = (1, 2, 3) }");
        Write("Prefab/Weapons/Broken.prefab", "object {");
        Write("Scenes/Port.scene", "object \"Quay\" { }");
        // Packing must come after the writes, whose files it reads, and before Launch, which reads
        // the packed result.
        Pack(1, "readonly");
        Launch();
    }
};

TEST_F(BundledAssets, LoadWithTheirDependenciesInALaterFrame) {
    AssetLoadKit kit;
    SceneObject* made = nullptr;
    kit.LoadGameObject("Assets/InnerResources/Prefab/Ships/Hull",
                       Unguarded([&](SceneObject* object) { made = object; }), true);
    // The callback must not run inside the call, so nothing has been made before the first frame.
    EXPECT_EQ(made, nullptr);
    for (int i = 0; i < 5; ++i) Frame::Instance().Step(0.02);
    ASSERT_NE(made, nullptr);
    EXPECT_FALSE(made->IsActive());
    EXPECT_EQ(made->FindChild("Gun")->LocalPosition(), Vector3(1, 2, 3));

    // A loaded asset also calls back in a later frame, with the same object.
    const auto* first = kit.Load<Prefab>("Assets\\InnerResources\\Prefab\\Ships\\Hull.prefab");
    // The two requests spell the path differently, with backslashes and an extension or with
    // slashes and none. Equal pointers show that both lead to one shared asset.
    const Prefab* second = nullptr;
    kit.LoadPrefab("Assets/InnerResources/Prefab/Ships/Hull", Unguarded([&](Prefab* prefab) { second = prefab; }));
    EXPECT_EQ(second, nullptr);
    Frame::Instance().Step(0.02);
    Frame::Instance().Step(0.02);
    EXPECT_EQ(first, second);
}

TEST_F(BundledAssets, MissingBrokenAndMismatchedAssetsGiveNull) {
    ExpectError("Nothing.prefab");
    ExpectError("Broken.prefab, line 1");
    AssetLoadKit kit;
    std::string answers;
    // Adds the name only if the answer is null; a prefab would add "?" and so break the
    // comparison.
    const auto note = [&](const char* name) {
        return Unguarded([&answers, name](Prefab* prefab) { answers += prefab ? "?" : name; });
    };
    kit.LoadPrefab("", note("empty "));
    kit.LoadPrefab("Assets/InnerResources/Prefab/Nothing", note("missing "));
    // Empty and missing paths are answered within the call, before any frame. Broken and
    // mismatched files are answered in later frames, so their names follow.
    EXPECT_EQ(answers, "empty missing ");
    kit.LoadPrefab("Assets/InnerResources/Prefab/Weapons/Broken", note("broken "));
    // The file exists and loads as bytes, but a Prefab is asked for, so the answer is null.
    kit.LoadAsync<Prefab>("Assets/InnerResources/Texts/A.txt", note("text "));
    for (int i = 0; i < 5; ++i) Frame::Instance().Step(0.02);
    EXPECT_EQ(answers, "empty missing broken text ");
}

TEST_F(BundledAssets, AreUnloadedSoonAfterTheirKitIsDisposed) {
    // This Ref doesn't keep the asset alive: it is still held at the end, where it must have
    // become false.
    Ref<Asset> asset;
    {
        AssetLoadKit kit;
        asset = kit.Load<BytesAsset>("Assets/InnerResources/Texts/A.txt");
        // 200 frames of 0.02 make 4 seconds, enough for an unload to happen if the kit didn't hold
        // the asset.
        for (int i = 0; i < 200; ++i) Frame::Instance().Step(0.02);
        EXPECT_TRUE(asset);
        bool called = false;
        kit.LoadAsync<BytesAsset>("Assets/InnerResources/Texts/A.txt", Unguarded([&](BytesAsset*) { called = true; }));
        // The callback is still waiting for a later frame here, and disposing the kit must drop
        // it.
        kit.Dispose();
        for (int i = 0; i < 5; ++i) Frame::Instance().Step(0.02);
        EXPECT_FALSE(called);
    }
    for (int i = 0; i < 200; ++i) Frame::Instance().Step(0.02);
    EXPECT_FALSE(asset);
}

TEST_F(BundledAssets, ReleaseCompletedUnloadsOnlyLoadedAssets) {
    AssetLoadKit kit;
    const Ref<Asset> text = kit.Load<BytesAsset>("Assets/InnerResources/Texts/A.txt");
    Ref<Asset> hull;
    kit.LoadPrefab("Assets/InnerResources/Prefab/Ships/Hull", Unguarded([&](Prefab* prefab) { hull = prefab; }));
    // The text is loaded by now, but Hull is still pending because no frame has passed. So this
    // call gives up the text and leaves Hull to finish; the second call below releases Hull.
    kit.ReleaseCompleted();
    for (int i = 0; i < 200; ++i) Frame::Instance().Step(0.02);
    EXPECT_FALSE(text);
    EXPECT_TRUE(hull);
    kit.ReleaseCompleted();
    for (int i = 0; i < 200; ++i) Frame::Instance().Step(0.02);
    EXPECT_FALSE(hull);
}

// Tools may load assets and bundles from other sources.
TEST_F(BundledAssets, ToolsCanReplaceBundlesAndAssets) {
    struct Invented : Bundle {
        using Bundle::Bundle;
        void OnStart() override { Operation::Finish(); }
        void CompleteNow() override {}
        std::optional<std::string> Read(const std::string& path) const override { return "invented for " + path; }
    };
    // Returning null leaves a bundle to the normal creation, so the prefab below still loads from
    // its real bundle while the text is invented.
    Bundles::Instance().customBundleCreator = [](const BundleInfo& info) -> std::shared_ptr<Bundle> {
        return info->name == "texts" ? std::make_shared<Invented>(info) : nullptr;
    };
    EXPECT_EQ(TextOf("Texts/A.txt"), "invented for Assets/InnerResources/Texts/A.txt");
    EXPECT_TRUE(AssetLoadKit().Load<Prefab>("Assets/InnerResources/Prefab/Weapons/Gun.prefab"));

    // Completes at once with an empty BytesAsset, whatever the path is.
    struct Fixed : BundledAsset {
        using BundledAsset::BundledAsset;
        void OnStart() override {
            asset = std::make_shared<BytesAsset>();
            Operation::Finish();
        }
    };
    Versions::Instance().FuncCreateAsset = [](const std::string& path) { return std::make_shared<Fixed>(path); };
    // Both paths were already requested above. Forgetting them makes the next loads create their
    // assets through the new function.
    BundledAsset::ForgetLoaded();
    // Fixed holds a BytesAsset, so asking for a Prefab gives null even though the load itself
    // finishes.
    EXPECT_EQ(AssetLoadKit().Load<Prefab>("Assets/InnerResources/Prefab/Weapons/Gun.prefab"), nullptr);
    EXPECT_EQ(TextOf("Texts/A.txt"), "");
}

TEST_F(BundledAssets, ScenesCanBeLoadedByAShortName) {
    ExpectError("Battle.scene: no such asset");
    // The fixture has already launched. Its start is repeated by hand here because customLoadPath
    // has to be set before InitializeVersions runs.
    DestroySingletons();
    folder.Use();
    AddAssetTypes();
    Versions::Instance().customLoadPath = [](const std::string& path) {
        return path.ends_with("Port.scene") ? std::string("Port") : "";
    };
    InitializeVersions();
    const auto scene = BundledScene::LoadAsync("Port");
    Finish(scene);
    EXPECT_TRUE(SceneObject::Find("Quay"));
    const auto missing = BundledScene::LoadAsync("Battle", LoadSceneMode::Additive);
    Finish(missing);
    EXPECT_FALSE(missing->IsOk());
    const auto more = BundledScene::LoadAsync("Port", LoadSceneMode::Additive);
    Finish(more);
    EXPECT_EQ(Scenes::Instance().All().size(), 3u);
    more->Unload();
    Frame::Instance().Step(0.02);
    EXPECT_EQ(Scenes::Instance().All().size(), 2u);

    const auto later = BundledScene::LoadAsync("Port", LoadSceneMode::Additive);
    // Without activation the operation still becomes done, so Finish returns, but there is no
    // loaded scene however many frames pass. It appears in the frame after activation is allowed.
    later->AllowActivation(false);
    Finish(later);
    for (int i = 0; i < 5; ++i) Frame::Instance().Step(0.02);
    EXPECT_FALSE(later->LoadedScene());
    later->AllowActivation(true);
    Frame::Instance().Step(0.02);
    EXPECT_TRUE(later->LoadedScene());
}
