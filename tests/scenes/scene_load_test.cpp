/*
 * Checks how the scene load manager takes the game from one scene to the next: the loading window,
 * the progress, the steps that a scene adds after its file is loaded, and the retry after a
 * failure. The fixture writes tiny scene files into a temporary folder, registers views and load
 * classes, and records the manager's progress and completion events. Tests start a load, run
 * frames and compare these records with the current view and the loading window. Views, load
 * classes and files have to be in place before the first LoadScene.
 */
#include "scenes/scene_load_manager.h"

#include "base/log_watch.h"
#include "engine/assets/assets.h"
#include "engine/files.h"
#include "game_fixture.h"
#include "scenes/tutorial_scene_loads.h"
#include "ui/common/UI_Button_Brass.h"
#include "ui/common/UI_Component_MessageBox.h"
#include "ui/common/common_message_box.h"
#include "ui/framework/scene_view.h"

namespace {

// A scene load whose steps end under the test's control.
struct HarborLoad : SceneLoadBase {
    // Each step only stores the callback through which it reports progress. The step ends when the
    // test calls that callback with 1. Capturing the loop variable by reference works because it
    // refers to an element of a static array.
    explicit HarborLoad(std::string name) : SceneLoadBase(std::move(name)) {
        for (auto& step : steps)
            RegisterPostLoad(Guard(this, [&step](Callback<void(float)> onProgress) { step = std::move(onProgress); }));
    }
    // Static, because the manager gets only the class and the test holds no instance to ask for
    // the callbacks.
    static inline Callback<void(float)> steps[2];
};

struct SceneLoads : GameTest {
    SceneLoads() {
        auto& views = SceneViewManager::Instance();
        for (const char* scene : {"Loading", "Harbor", "Quay", "PlayerSelectShip", "Battle"})
            views.AddClass<SceneView>({scene});
        views.Init();
        manager.AddClass<HarborLoad>({"Harbor"});
        manager.AddClass<PlayerSelectShipLoad>({"PlayerSelectShip"});
        // Quay gets no load class, so its load has no steps after the file.
        manager.AddClass<BattleSceneLoad>({"Battle"});
        manager.Init();
        for (const char* scene : {"Harbor", "Quay", "PlayerSelectShip", "Battle"})
            WriteFile(scenes / (std::string(scene) + ".scene"), "object \"Ground\" { }");
        // The empty path component appends a separator to the folder's path.
        Assets::Instance().Open(std::make_shared<FolderSource>(scenes / "", "Resources/"));
        manager.onSceneLoadingProgress.Add(&listener,
                                           [this](const std::string&, float percent) { progress = percent; });
        manager.onSceneLoadCompleted.Add(&listener, [this](const std::string& scene) { completed += scene + " "; });
    }
    // The static callbacks would otherwise live on into the next test.
    ~SceneLoads() override { HarborLoad::steps[0] = HarborLoad::steps[1] = {}; }

    UIWindow* LoadingWindow() const { return UIWindowManager::Instance().GetWindow<UISceneLoadingWindow>(); }
    bool IsLoadingSeen() const { return LoadingWindow() && LoadingWindow()->Visible(); }
    static std::string CurrentView() {
        const auto* view = SceneViewManager::Instance().GetCurrentSceneView<SceneView>();
        return view ? view->Name() : "";
    }

    const std::filesystem::path scenes = folder.path / "scenes";
    SceneLoadManager& manager = SceneLoadManager::Instance();
    // -1 means that no progress was reported, since real values start at 0.
    float progress = -1;
    // Names of the completed scenes, each followed by a space, so a scene that completes twice
    // shows up twice.
    std::string completed;
};

}  // namespace

TEST_F(SceneLoads, WaitForAllStepsAndEndOnce) {
    manager.LoadScene("Harbor");
    Step(1);
    EXPECT_EQ(manager.CurrentLoadingScene(), "Harbor");
    EXPECT_EQ(CurrentView(), "Loading");
    EXPECT_TRUE(IsLoadingSeen());
    // The scene file makes up half of the progress and the two steps share the rest, 0.25 each.
    // One finished step gives 0.75, and 0.4 of the other adds 0.1.
    EXPECT_FLOAT_EQ(progress, 0.5f);
    HarborLoad::steps[1](1);
    EXPECT_FLOAT_EQ(progress, 0.75f);
    HarborLoad::steps[0](0.4f);
    EXPECT_FLOAT_EQ(progress, 0.85f);
    HarborLoad::steps[0](1);
    // A step that reports its end again must not complete the scene a second time.
    HarborLoad::steps[0](1);
    EXPECT_EQ(completed, "");  // the full progress bar stays visible for a moment
    Step(1);
    EXPECT_EQ(completed, "Harbor ");
    EXPECT_EQ(CurrentView(), "Harbor");
    EXPECT_FALSE(IsLoadingSeen());
    EXPECT_EQ(manager.CurrentScene(), "Harbor");

    progress = -1;
    manager.LoadScene("Harbor");  // already the current scene
    Step(1);
    EXPECT_EQ(progress, -1);
    manager.LoadScene("Quay");  // has no steps
    Step(1);
    EXPECT_EQ(completed, "Harbor Quay ");
    EXPECT_EQ(manager.LastScene(), "Harbor");
}

TEST_F(SceneLoads, TutorialScenesKeepTheLoadingScreenUntilItIsHidden) {
    manager.LoadScene("PlayerSelectShip");
    Step(1);
    EXPECT_EQ(completed, "PlayerSelectShip ");
    EXPECT_TRUE(IsLoadingSeen());
    // Only the battle load keeps this mark on the window, and hiding the window has to clear it
    // again.
    EXPECT_FALSE(LoadingWindow()->MaskAsDontDestroyOnLoad);
    // The cast to a reference throws if the manager returns another class, so a wrong registration
    // fails the test here.
    dynamic_cast<PlayerSelectShipLoad&>(manager.GetSceneLoad("PlayerSelectShip")).HideLoadingWindowForTutorial();
    EXPECT_FALSE(IsLoadingSeen());

    manager.LoadScene("Battle");
    Step(1);
    EXPECT_TRUE(IsLoadingSeen());
    EXPECT_TRUE(LoadingWindow()->MaskAsDontDestroyOnLoad);
    dynamic_cast<BattleSceneLoad&>(manager.GetSceneLoad("Battle")).HideLoadingWindowForTutorial();
    EXPECT_FALSE(IsLoadingSeen());
    EXPECT_FALSE(LoadingWindow()->MaskAsDontDestroyOnLoad);
}

TEST_F(SceneLoads, AFailedLoadCanBeRetriedByThePlayer) {
    ExpectError("Quay.scene: no such asset");
    // Renamed rather than deleted, so that the same file can come back before the retry.
    std::filesystem::rename(scenes / "Quay.scene", scenes / "Later.scene");
    manager.LoadScene("Quay");
    Step(1);
    const auto* box = UIWindowManager::Instance().GetWindow<UICommonMessageBox>();
    ASSERT_TRUE(box && box->Visible());
    const auto* buttons = box->GetComponent<common::UI_Component_MessageBox>();
    EXPECT_EQ(completed, "");
    std::filesystem::rename(scenes / "Later.scene", scenes / "Quay.scene");
    // Confirming the message box has to load the same scene again, without another LoadScene from
    // the test.
    Tap(*buttons->m_Confirm);
    Step(1);
    EXPECT_EQ(completed, "Quay ");
}
