// Tests scenes on top of the port, and the ships on its stage.
#include <ctime>

#include "base/bytes_in_use.h"
#include "config/ship_info_raw.h"
#include "engine/frame.h"
#include "engine/tween.h"
#include "engine/ui/component.h"
#include "game_fixture.h"
#include "items/ship_item_data.h"
#include "scenes/authoring/additive_scene_loader.h"
#include "scenes/battle_scene_view.h"
#include "scenes/count_objects.h"
#include "scenes/lobby_scene_view.h"
#include "scenes/ships/lobby_ship_camera_controller.h"
#include "scenes/ships/lobby_ship_manager.h"
#include "scenes/ships/turned_by_finger.h"
#include "services/hangar/ship_scene_service.h"
#include "ui/campaign/campaign_window.h"
#include "ui/common/loading/background_scene_cover.h"

namespace {

// Runs the port with its scenes, ships and camera in simulated time, and checks what is left after
// loads that succeed, fail, overlap or are cancelled. The constructor sets up a player in the
// port, where each test starts. Loads usually answer through callbacks in later frames, so
// LoadSceneNow and LoadShipNow run frames until the answer comes, while tests of overlapping
// requests call the managers directly and step the frames themselves. Managers, camera rig and
// windows are reached through global instances, so a test that changes shared data has to put it
// back.
struct ShipStage : ClientTest {
    ShipStage() { Do("player admiral \n scene Port"); }

    static AdditiveSceneManager& Added() { return AdditiveSceneManager::Instance(); }
    static LobbyShipManager& Fleet() { return *LobbyShipManager::Current(); }
    static LobbyShipCameraController& Rig() { return *LobbyShipCameraController::Instance(); }
    static std::string ActiveScene() { return Scenes::Instance().Active().Name(); }
    static auto Kind(int id) { return std::make_shared<ShipItemData>(ship_info_raw::GetData(id), false); }

    static bool IsCovered() {
        const auto* cover = UIWindowManager::Instance().GetWindow<UIShipBackgroundSceneLoadingWindow>();
        return cover && cover->Visible();
    }

    static bool LoadSceneNow(const std::string& name, bool disposeLast = true) {
        // Stays empty until the callback has run, which tells a failed load from one that never
        // answered; the latter also fails the test. The waiter that guards the callback is
        // declared later, so it is destroyed before the variable that the callback writes to.
        std::optional<bool> isDone;
        const Tracked waiter;
        Added().LoadScene(name, disposeLast, Guard(&waiter, [&](auto& task) { isDone = task.IsDone(); }));
        EXPECT_TRUE(RunUntil([&] { return isDone.has_value(); })) << name;
        return isDone.value_or(false);
    }

    static Ref<LobbyShipLoader> LoadShipNow(const LobbyShipLoader::Ship& ship) {
        Ref<LobbyShipLoader> loaded;
        const Tracked waiter;
        Fleet().LoadShip(ship, Guard(&waiter, [&](LobbyShipLoader& loader) { loaded = &loader; }));
        EXPECT_TRUE(RunUntil([&] { return loaded != nullptr; }));
        return loaded;
    }
};

}  // namespace

TEST_F(ShipStage, ScenesLoadOneAtATimeWithTheirLight) {
    int answers = 0;
    const auto count = Guard(this, [&](AdditiveSceneLoadTask&) { ++answers; });
    EXPECT_TRUE(Added().LoadScene("Nation_6", true, count));
    EXPECT_TRUE(Added().LoadScene("Nation_6", true, count));
    // A second request for the scene being loaded is accepted and answered too, but another scene
    // is refused meanwhile and its callback doesn't run: two answers, not three.
    EXPECT_FALSE(Added().LoadScene("Nation_2", true, count));
    Step(2);
    EXPECT_EQ(answers, 2);
    EXPECT_EQ(ActiveScene(), "Nation_6_light");
    EXPECT_EQ(Camera::Main(), Rig().TargetCamera);
    // The scene is already there, so the callback runs inside the call, without a frame, and no
    // cover is left showing.
    Added().LoadScene("Nation_6", true, count);
    EXPECT_EQ(answers, 3);
    EXPECT_FALSE(IsCovered());

    // A kept scene returns unchanged, together with its light.
    const Ref<Scene> kept = Scenes::Instance().Find("Nation_6");
    EXPECT_TRUE(LoadSceneNow("PortShip", false));
    EXPECT_FALSE(Scenes::Instance().Find("Nation_6_light"));
    EXPECT_EQ(Camera::Main(), Rig().TargetCamera);
    EXPECT_TRUE(LoadSceneNow("Nation_6"));
    EXPECT_EQ(Scenes::Instance().Find("Nation_6"), kept);
    EXPECT_EQ(ActiveScene(), "Nation_6_light");

    const size_t before = Scenes::Instance().All().size();
    Added().UnloadCurrentScene(true, true);
    Step(2);
    // The two that leave are Nation_6 and its light, which is a scene of its own.
    EXPECT_EQ(Scenes::Instance().All().size(), before - 2);
    EXPECT_EQ(Camera::Main()->Owner().Name(), "LobbyCamera");
    EXPECT_FALSE(IsCovered());

    float loaded = 0;
    SceneObject::Create("Loader").AddComponent<AdditiveSceneLoader>().LoadAllScene(
        {"Nation_2_light", "ShowShip_light"}, Guard(this, [&](float sum) { loaded = sum; }));
    Step(1);
    EXPECT_EQ(loaded, 2);
}

TEST_F(ShipStage, TheCampaignMapReopensWithItsScene) {
    Do("tap Button_Campaign \n tap List_Item/LOC_MODE_CAMPAIGN \n tap Campaigns/1/CampainIcon \n see SelectLevel_Main");
    Added().UnloadCurrentScene(true, false);  // as a battle does
    auto* map = UIWindowManager::Instance().GetWindow<UICampaignWindow>();
    UIWindowManager::Instance().GetCurrentNavigationWindow(UILayerOrder::DEFAULT)->Back();
    EXPECT_TRUE(RunUntil([&] { return map->Visible(); }));
    EXPECT_EQ(ActiveScene(), "Campaign_light");

    for (const auto& way : {Callback<void()>(UICampaignWindow::BackShow), Callback<void()>()}) {
        // also directly from the battle's result, or if that doesn't open a window
        Added().UnloadCurrentScene(true, false);
        // With its scene unloaded and the map hidden, the checks below can't pass on what the
        // previous round left.
        map->SetVisible(false);
        SceneViewManager& views = SceneViewManager::Instance();
        views.GetSceneView<LobbySceneView>()->ExitBattle(true, false, way, views.GetSceneView<BattleSceneView>());
        EXPECT_TRUE(RunUntil([&] { return map->Visible(); }));
        EXPECT_EQ(ActiveScene(), "Campaign_light");
    }
}

TEST_F(ShipStage, AFailedOrCancelledLoadBlocksNoOther) {
    ExpectError("Atlantis");
    EXPECT_FALSE(LoadSceneNow("Atlantis"));
    Step(1);
    EXPECT_FALSE(IsCovered());
    EXPECT_EQ(ActiveScene(), "Port");

    const size_t scenes = Scenes::Instance().All().size();
    // Round n cancels after n frames of 0.02 s, so between 0 and 0.46 s after the request. The
    // number of scenes is compared in each round, which shows a leftover at the frame that caused
    // it.
    for (int frames = 0; frames < 24; ++frames) {  // cancel at every possible frame
        Added().LoadScene("Nation_2", true);
        for (int i = 0; i < frames; ++i) Frame::Instance().Step(0.02);
        Added().UnloadCurrentScene(true, true);
        Step(1);
        ASSERT_EQ(ActiveScene(), "Port") << frames;
        ASSERT_EQ(Scenes::Instance().All().size(), scenes) << frames;
        ASSERT_FALSE(IsCovered()) << frames;
    }
    EXPECT_TRUE(LoadSceneNow("Nation_2"));
}

TEST_F(ShipStage, CallbacksReceiveTheLatestRequestedShip) {
    std::vector<std::string> heard;
    const auto note = Guard(this, [&](LobbyShipLoader& loader) {
        EXPECT_TRUE(loader.IsDone() && loader.ShipGo()->IsActive());
        heard.push_back(loader.ShipGo()->Name());
    });
    // There is no frame between these requests. Each of the three callbacks runs later, and all
    // receive ship 103, the last one asked for.
    for (const int id : {101, 103, 103}) Fleet().LoadShip(Kind(id), note);
    EXPECT_TRUE(heard.empty());
    Step(1);
    EXPECT_EQ(heard, std::vector<std::string>(3, "Stormhold"));
    EXPECT_EQ(Rig().ShipRoot->GetComponentsInChildren<ShipConfig>(Inactive::Skip).size(), 1u);

    ExpectError("Body/Sunk");
    // The row is shared data, so its name is put back below. A missing prefab still completes the
    // load, with NullShip in the ship's place.
    const std::string name = std::exchange(ship_info_raw::GetData(102)->prefab_name, "Sunk");
    EXPECT_EQ(LoadShipNow(Kind(102))->ShipGo()->Name(), "NullShip");
    ship_info_raw::GetData(102)->prefab_name = name;

    // Cancelling a load leaves no objects and doesn't call back.
    const int objects = CountObjects();
    Fleet().LoadShipForUI(0, Kind(204), note);
    Fleet().DisposeShipsForUI();
    Step(1);
    EXPECT_EQ(heard.size(), 3u);
    EXPECT_EQ(CountObjects(), objects);
}

TEST_F(ShipStage, TheEighthShipReplacesTheLeastShownOnes) {
    std::vector<Ref<LobbyShipLoader>> loaders;
    for (const int id : {101, 102, 103, 104}) {
        // Loading a ship again returns the same loader and counts as another showing, so these
        // four have two showings and the next three have one. Seven loaders are all kept. The
        // eighth removes all three that were shown once, not just one of them, and their Refs
        // become null.
        loaders.push_back(LoadShipNow(Kind(id)));
        EXPECT_EQ(LoadShipNow(Kind(id)), loaders.back());
    }
    for (const int id : {201, 202, 203}) loaders.push_back(LoadShipNow(Kind(id)));
    for (const auto& loader : loaders) EXPECT_TRUE(loader);
    LoadShipNow(Kind(204));
    for (size_t i = 0; i < loaders.size(); ++i) EXPECT_EQ(loaders[i] != nullptr, i < 4) << i;
}

TEST_F(ShipStage, TheCameraStopsAtTheWaterAndReturnsFromAFlag) {
    Do("show ship 103 \n wait 1.2");
    SceneObject& camera = Rig().TargetCamera->Owner();
    EXPECT_NEAR(Rig().TargetCamera->fieldOfView, 44, 1);  // the ship is 22 long
    // Taken before the drags, so ResetCamera has to undo these as well as the turn to the flag.
    const Vector3 usual = camera.Position();
    Do("drag 960,900 by 0,-600");
    // The pivot stops at 2 degrees and the rest of the drag tilts the camera itself, up to 357,
    // which is -3 degrees. Dragging back first uses up these 3 degrees and only then moves the
    // pivot, to 2 + 13 = 15.
    EXPECT_NEAR(Rig().CameraRotationPoint->LocalEulerAngles().x, 2, 0.01);
    EXPECT_NEAR(camera.LocalEulerAngles().x, 357, 0.01);
    Do("drag 960,300 by 0,200");  // 16 degrees: 3 for the camera, 13 for the pivot
    EXPECT_NEAR(Rig().CameraRotationPoint->LocalEulerAngles().x, 15, 0.1);
    EXPECT_NEAR(glm::dot(camera.Forward(), Rig().CameraRotationPoint->Forward()), 1, 1e-4);

    const Vector3 flag = Rig().ShipRoot->Position() + Vector3(0, 5, 0);
    for (const float secondsAtFlag : {1.0f, 0.2f}) {  // also when it turns back on the way
        Rig().SetFlagCamera(flag);
        Step(secondsAtFlag);
        if (secondsAtFlag == 1) EXPECT_GT(glm::dot(camera.Forward(), Normalized(flag - camera.Position())), 0.999);
        Rig().ResetCamera(0.5f);
        Step(1);
        EXPECT_LT(glm::distance(camera.Position(), usual), 0.05);
    }
    // Now the other way round: the flag is chosen 0.2 s into a return of 0.5 s, and the rest of
    // that return must not pull the camera away again.
    Rig().SetFlagCamera(flag);
    Step(1);
    Rig().ResetCamera(0.5f);
    Step(0.2);
    Rig().SetFlagCamera(flag);
    Step(1);
    EXPECT_GT(glm::dot(camera.Forward(), Normalized(flag - camera.Position())), 0.999);
}

TEST_F(ShipStage, ASwipeTurnsAnObjectWithinItsRange) {
    SceneObject& point = SceneObject::Create("Point");
    auto& turned = point.AddComponent<TurnedByFinger>();
    turned.Speed = 0.001f;
    turned.Range = {-90, 90};
    const auto yawAfterSwipe = [&](float by) {
        Do(fmt::format("drag 900,100 by {},0", by));  // next to the port's buttons
        return point.LocalEulerAngles().y;
    };
    Rig().EnableInteraction = true;
    // 100 * 0.001 is a tenth of a full turn, so 36 degrees. Another 300 would add 108 and reach
    // 144, but the range stops it at 90.
    EXPECT_NEAR(yawAfterSwipe(100), 36, 4);
    EXPECT_NEAR(yawAfterSwipe(300), 90, 0.01);
    Rig().EnableInteraction = false;  // resets the rotation for the next ship
    EXPECT_NEAR(yawAfterSwipe(100), 0, 0.01);
}

TEST_F(ShipStage, ChangingShipsAndScenesLeaksNothing) {
    const auto& rows = ship_info_raw::GetDataList();
    const auto change = [&](int times) {
        for (int i = 0; i < times; ++i) {
            LoadShipNow(Kind(rows[i % rows.size()]->id));
            LoadSceneNow(i % 2 ? "Nation_2" : "Nation_6");
        }
        Fleet().Dispose();
        Added().UnloadCurrentScene(true, true);
        Step(3);
    };
    // A short run first, so that whatever is loaded once and kept is already in the counts. It
    // uses only two ships, so anything kept for the others has to fit into the 5 percent.
    change(2);
    const int objects = CountObjects();
    const int64_t bytes = BytesInUse();
    change(100);
    EXPECT_EQ(CountObjects(), objects);
    EXPECT_LT(BytesInUse(), bytes * 1.05);
    RecordProperty("bytes", fmt::format("{} to {}", bytes, BytesInUse()));

    const LobbyShipLoader::Ship two[] = {Kind(105), Kind(205)};
    // Both ships are loaded before the clock starts, so the average covers switching between them,
    // with one frame each, and not their first load.
    for (const auto& ship : two) LoadShipNow(ship);
    const std::clock_t start = std::clock();
    for (int i = 0; i < 20; ++i) {
        Fleet().LoadShip(two[i % 2], {});
        Frame::Instance().Step(0.02);
    }
    const double milliseconds = (std::clock() - start) * 1000.0 / CLOCKS_PER_SEC / 20;
    EXPECT_LT(milliseconds, 50);
    RecordProperty("milliseconds", fmt::format("{:.2f}", milliseconds));
}

TEST_F(ShipStage, ARefusedSceneChangeKeepsTheCurrentScene) {
    auto& scenes = Service<ShipSceneService>();
    EXPECT_EQ(scenes.GetCurrentShipSceneName(), "PortShip");
    const int before = scenes.CurrentSelectedSceneId();
    // A refusal arrives through the same event as a success, so only its code tells them apart,
    // and the selected scene must not change because of the request alone.
    const auto refused = Await(scenes.OnSceneChgAckMsgRsp, [&] { scenes.SendSceneChgReqMsg(7).WithoutWaiting(); });
    EXPECT_NE(refused->ret(), protocol::RcOk);
    EXPECT_EQ(scenes.CurrentSelectedSceneId(), before);
    Await(scenes.OnSceneChgAckMsgRsp, [&] { scenes.SendSceneChgReqMsg(1).WithoutWaiting(); });
    EXPECT_EQ(scenes.CurrentSelectedSceneId(), 1);
}

TEST_F(ShipStage, ASceneIsCoveredWhileItUnloads) {
    LoadSceneNow("Nation_6");
    Step(1);
    // The back key is handled during a frame, whose time step still includes the slow previous one.
    bool hasLeft = false;
    TweenValue(0.0f, 1.0f, 0.01f, Guard(this, [&](float) {
                   // The tween can call this more than once, but only the first call may unload.
                   if (!std::exchange(hasLeft, true)) Added().UnloadCurrentScene(true, true);
               }));
    Frame::Instance().Step(0.5);
    const auto* cover = UIWindowManager::Instance().GetWindow<UIShipBackgroundSceneLoadingWindow>();
    // In the frame that starts the unloading, the scene must still be there and the cover already
    // opaque, in spite of the long time step. The scene goes in the next frame, behind the cover.
    EXPECT_TRUE(hasLeft && Scenes::Instance().Find("Nation_6"));
    EXPECT_TRUE(IsCovered() && cover->GetComponent()->GetChild("BG")->Alpha() == 1);
    Frame::Instance().Step(0.5);
    EXPECT_FALSE(Scenes::Instance().Find("Nation_6"));
    Step(1);
    EXPECT_FALSE(IsCovered());
}

TEST_F(ShipStage, AFadingCoverIsOpaqueAgainForTheNextScene) {
    LoadSceneNow("Nation_6");
    // Leaves the first load's cover partly faded. The next load must make it opaque within the
    // call, as the loop checks it before running another frame.
    Frame::Instance().Step(0.1);
    Added().LoadScene("Nation_2", true);
    const auto& cover = *UIWindowManager::Instance().GetWindow<UIShipBackgroundSceneLoadingWindow>();
    while (Added().IsLoadingScene()) {
        ASSERT_TRUE(IsCovered());
        for (const char* part : {"BG", "gra", "anis"})
            ASSERT_EQ(cover.GetComponent()->GetChild(part)->Alpha(), 1) << part;
        Frame::Instance().Step(0.05);
    }
    Step(1);
    EXPECT_FALSE(IsCovered());
}
