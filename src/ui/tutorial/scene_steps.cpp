/*
 * Moves the port's camera, loads the ship-choice scene, and plays prefabs with timelines and
 * copies of the player's ships. The camera steps end when the movement does, and the focus steps
 * drop the tutorial if the port lacks what they need. A prefab step ends as soon as its object is
 * loaded, but the object may live on: a PlayedObject then owns it together with its loader and
 * ships, until a timer releases them. All prefab steps share currentTimeline, so starting a
 * timeline stops the one before.
 */
#include "ui/tutorial/scene_steps.h"

#include "base/gathered.h"
#include "battle/rules/batch.h"
#include "battle/ships/ship_body.h"
#include "battle/ships/ship_move_config.h"
#include "battle/ships/ship_view_controller.h"
#include "engine/motion/timeline_player.h"
#include "engine/scene/object_tools.h"
#include "engine/scene/prefab.h"
#include "framework/assets/asset_paths.h"
#include "scenes/lobby_camera_controller.h"
#include "scenes/lobby_scene_view.h"
#include "scenes/scene_load_manager.h"
#include "scenes/scene_view_define.h"
#include "scenes/ships/lobby_scene_ship_manager.h"
#include "services/hangar/ship_bag_service.h"
#include "services/service_manager.h"
#include "ui/common/ui_common_screen_fade_window.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/lobby_window.h"
#include "ui/tutorial/tutorial_manager.h"

namespace {

// Returns null if the port is not the current scene, so callers have to check.
LobbyCameraController* PortCamera() {
    const LobbySceneView* port = LobbySceneView::Current();
    return port ? port->MainCamera() : nullptr;
}

void DropFor(const std::string& reason) {
    LogWarning("The tutorial is dropped: {}", reason);
    TutorialManager::Instance().DropTutorial();
}

// --- The player's ships, in an object with a ShipMoveConfig

struct ShownFleet : Tracked {
    // The loading callbacks refer to the fleet by address, so it must not move while ships are
    // loading.
    std::vector<std::unique_ptr<ShipViewController>> ships;
};

void PutInto(ShipMoveConfig& mover, ShipConfig& ship) {
    mover.Ship = &ship;
    // Restart the movement.
    mover.SetEnabled(false);
    mover.SetEnabled(true);
    // The ship would otherwise keep its own layer, and a camera that draws only the mover's layer
    // would miss it.
    SetLayerRecursively(ship.Owner(), mover.Owner().layer);
}

// Loads in two stages: first the body, then its weapons, attachments and animation. The ship is
// handed to the mover only after the second stage, so it does not start moving half built.
void LoadShip(ShownFleet& fleet, AssetLoadKit& kit, ShipMoveConfig& mover, const std::shared_ptr<ShipItemData>& ship) {
    const auto dress =
        Guard(&fleet, [&fleet, &kit, ship, target = Ref(&mover)](SceneObject* body, ShipCustomSkinConfigAsset* skin) {
            const Ref<ShipConfig> config = body ? body->GetComponent<ShipConfig>() : nullptr;
            // The body may have failed to load, or the mover may be gone by the time it arrives.
            if (!config || !target) return;
            body->SetActive(true);
            SetParentAndResetTrans(*body, &target->Owner());
            // Stored before the second stage, so that Release also disposes of a ship that is
            // still loading.
            fleet.ships.push_back(std::make_unique<ShipViewController>(*body, kit, true));
            ShipViewController& model = *fleet.ships.back();
            model.OnShipMoveSpeedChanged(0);
            Batch loads;
            model.LoadShipWeaponsAndAttachments(*ship, loads.Join());
            model.LoadShipAnimation(loads.Join());
            // Runs when both joined loads are done. The scene may have changed meanwhile, so the
            // mover and the ship are checked again.
            loads.Then(Guard(&model, [target, config, itsSkin = Ref(skin)] {
                if (!target || !config) return;
                config->ApplyCustomSkinMaterials(itsSkin);
                PutInto(*target, *config);
            }));
        });
    LoadShipBody(kit, ship.get(), nullptr, dress);
}

// --- Timelines. Only one plays at a time. It continues after the step that started it.

Ref<TimelinePlayer> currentTimeline;

const TutorialVCamController* CamerasOf(const TimelinePlayer& timeline) {
    // Also searches inactive children. The result is null if the timeline has no such component.
    return timeline.Owner().GetComponentInChildren<TutorialVCamController>(Inactive::Include);
}

void StopCurrentTimeline() {
    const Ref<TimelinePlayer> timeline = std::exchange(currentTimeline, nullptr);
    if (!timeline) return;
    timeline->Stop();
    // Turns the cameras off regardless of DisableVCamerasOnTutorialStepEnd, which matters only in
    // Complete.
    if (const auto* cameras = CamerasOf(*timeline)) cameras->DisableAllVirtualCameras();
}

// An object that a step has added to the scene. It may stay after the tutorial has ended.
struct PlayedObject : Tracked {
    std::shared_ptr<AssetLoadKit> kit;
    Ref<SceneObject> object;
    Ref<TimelinePlayer> timeline;
    ShownFleet fleet;

    void Release() {
        // Another step may have started its own timeline since, and that one must go on playing.
        if (timeline && timeline == currentTimeline) StopCurrentTimeline();
        for (const auto& ship : fleet.ships) ship->Dispose();
        auto* berths = LobbySceneShipManager::Current();
        const auto* lobby = UIWindowManager::Instance().GetWindow<UILobbyWindow>();
        // Brings back the port's ships that OnLoaded has hidden, but only if the lobby is visible
        // at this moment.
        if (berths && lobby && lobby->Visible()) berths->OnShow();
        if (object) object->Destroy();
        // The kit goes last, because the ships and the object were loaded through it.
        kit->Dispose();
    }
};

}  // namespace

// --- The port's camera

void TutorialCameraFocusBuildingStepController::Start(Callback<void()> onCompleted) {
    TutorialStepController::Start(std::move(onCompleted));
    LobbyCameraController* camera = PortCamera();
    const int building = mConfig.FocusBuildingStep.CfgId;
    // Checked before touches are blocked, so a dropped tutorial does not leave the screen locked
    // by this step.
    if (!camera || !LobbyBuildings::Instance() || !LobbyBuildings::Instance()->GetBuildingConfig(building))
        return DropFor(fmt::format("the port has no building {}", building));
    SetTouchable(false);
    if (camera->IsFocusing()) return End();  // while the camera moves, MoveToBuilding would never call End
    camera->MoveToBuilding(building, Guard(this, &TutorialStepController::End));
}

void TutorialCameraFocusPositionStepController::Start(Callback<void()> onCompleted) {
    TutorialStepController::Start(std::move(onCompleted));
    LobbyCameraController* camera = PortCamera();
    if (!camera) return DropFor("its camera is in the port");
    SetTouchable(false);
    // A movement that is already under way is left alone, and the step ends without its own.
    if (camera->IsFocusing()) return End();
    camera->MoveTo(mConfig.CameraFocusPosition, Guard(this, &TutorialStepController::End));
}

void TutorialResetLobbyCameraStepController::Start(Callback<void()> onCompleted) {
    TutorialStepController::Start(std::move(onCompleted));
    // Outside the port there is nothing to reset. Unlike the focus steps, this one then ends
    // normally and the tutorial goes on.
    if (LobbyCameraController* camera = PortCamera()) camera->ResetCamera();
    End();
}

// --- Scenes and objects

void TutorialLoadSelectShipSceneStepController::Start(Callback<void()> onCompleted) {
    TutorialStepController::Start(std::move(onCompleted));
    SceneLoadManager::Instance().LoadScene(SceneViewDefine::PlayerSelectShip);
    // Follows directly after the request. The step passes no callback to LoadScene, so it does not
    // wait for a report that the scene is ready.
    End();
}

void TutorialVCamController::DisableAllVirtualCameras() const {
    for (SceneObject* camera : VCameras)
        if (camera) camera->SetActive(false);
}

void TutorialLoadPrefabAndPlayStepController::Start(Callback<void()> onCompleted) {
    TutorialStepController::Start(std::move(onCompleted));
    const TutorialPrefabConfig& config = mConfig.PrefabConfig;
    // With AutoRelease the object gets a loader of its own, which can be disposed of separately.
    // Otherwise the tutorial manager's loader is used, and mKit stays null to tell OnLoaded that
    // it has nothing to release.
    mKit = config.AutoRelease ? std::make_shared<AssetLoadKit>() : nullptr;
    (mKit ? *mKit : TutorialManager::Instance().Loader)
        .LoadGameObject(GetPathWithoutExt(config.PrefabPath),
                        Guard(this, &TutorialLoadPrefabAndPlayStepController::OnLoaded));
}

void TutorialLoadPrefabAndPlayStepController::OnLoaded(SceneObject* object) {
    // The kit and the delay are copied to local variables, because End may destroy this step.
    // Nothing after End may use a member.
    const auto kit = std::exchange(mKit, nullptr);
    // Counted from the moment of loading. A wait of 2 and a release delay of 3 keep the object for
    // 5 seconds.
    const float seconds = mConfig.WaitBeforeStepCompleted + mConfig.PrefabConfig.ReleaseDalay;
    UICommonScreenFadeWindow::FadeOut();
    End();
    // Without a kit, or if loading failed, the step neither adds ships nor starts a timeline.
    if (!kit || !object) return;

    const auto played = std::make_shared<PlayedObject>();
    played->kit = kit;
    played->object = object;
    if (auto* mover = object->GetComponentInChildren<ShipMoveConfig>(Inactive::Include)) {
        // Hide the ships in the port, because `object` shows copies of them.
        if (auto* berths = LobbySceneShipManager::Current()) berths->OnHide();
        for (const auto& ship : Service<ShipBagService>().GetAllShip()) LoadShip(played->fleet, *kit, *mover, ship);
    }
    if (auto* timeline = object->GetComponentInChildren<TimelinePlayer>(Inactive::Include)) {
        // Must come before the assignment below, because it stops whatever currentTimeline refers
        // to.
        StopCurrentTimeline();
        played->timeline = currentTimeline = timeline;
        timeline->Play();
    }
    // Not tied to the step, which may be gone by then. The captured pointer keeps the PlayedObject
    // alive until its release.
    Clock::Instance().game.After(seconds, Unguarded([played] { played->Release(); }));
}

void TutorialLoadPrefabAndPlayStepController::Complete() {
    // currentTimeline stays set, so that Release or the next timeline can still turn off cameras
    // that are left on here.
    if (currentTimeline) {
        currentTimeline->Stop();
        const auto* cameras = CamerasOf(*currentTimeline);
        if (cameras && cameras->DisableVCamerasOnTutorialStepEnd) cameras->DisableAllVirtualCameras();
    }
    TutorialStepController::Complete();
}

GATHERED(TextTypes& types) { types.AddComponent<TutorialVCamController>("TutorialVCamController"); }
