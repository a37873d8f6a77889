// Switches from the port to a battle and back.
#include "battle/records/battle_info.h"
#include "battle/records/pve_battle_infos.h"
#include "battle/stage/battle_scene_stage.h"
#include "framework/assets/asset_paths.h"
#include "scenes/additive_scene_load_task.h"
#include "scenes/battle_scene_view.h"
#include "scenes/lobby_scene_view.h"
#include "scenes/scene_load_manager.h"
#include "scenes/scene_view_define.h"
#include "scenes/ships/lobby_scene_ship_manager.h"
#include "scenes/ships/lobby_ship_manager.h"
#include "services/activities/activity_service.h"
#include "services/assets_loading/assets_loading_service.h"
#include "services/audio/audio_manager.h"
#include "services/battle/battle_info_manager.h"
#include "services/service_manager.h"
#include "services/tournaments/tournament_service.h"
#include "ui/battle/loading_tips_window.h"
#include "ui/campaign/campaign_stories.h"
#include "ui/common/ui_common_screen_fade_window.h"
#include "ui/framework/ui_ab_package.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/lobby_window.h"
#include "ui/pop_tips/pop_tips_manager.h"
#include "ui/story/story_info_window.h"

namespace {

constexpr float kBreath = 0.25f;  // seconds between the steps of entering or leaving a battle

// Plays the chapter's story after the first victory in its last level. The screen is black before and after.
Task<> TellEndOfChapter() {
    // Without a latest campaign battle, or after a defeat, this returns at once and leaves the
    // screen as it is.
    const auto* battle = BattleInfoManager::Instance().LatestCampaignPveBattleInfo();
    if (!battle || !battle->BattleResult->IsPlayerVictory) co_return;
    co_await WaitFor([&](auto done) {
        // When no dialog is shown, done has to be called here, or the wait, and with it the whole
        // return to the port, would not end.
        if (!UIStoryInfoWindow::TryShowCampaignEndDialog(*battle->CampaignLevelData, done)) done();
    });
    UICommonScreenFadeWindow::FadeInImmediately();
}

}  // namespace

// Assigning to mWay destroys the Tracked handed out before. EnterBattle and ReturnFromBattle each
// take a reference to the current one, so starting either ends the life of the object that the
// previous one was given.
const Tracked& LobbySceneView::NewWay() { return *(mWay = std::make_unique<Tracked>()); }

void LobbySceneView::StartBattle() {
    ActivityService::IsInBattle = true;
    Service<TournamentService>().TryGetOpenedTourInfo();
    AudioManager::Instance().OnLobbyExit();
    PopTipsManager::Instance().Pause();
    EnterBattle(NewWay());
}

Task<> LobbySceneView::EnterBattle(const Tracked&) {
    const auto info = BattleInfoManager::Instance().LatestBattleInfo;
    const Ref<UILoadingTipsWindow> tips =
        co_await WaitFor<UILoadingTipsWindow*>([](auto done) { UILoadingTipsWindow::PreLoadOnShow(done); });
    if (info->ModeType != protocol::BattleModePveTest)
        co_await WaitFor([&](auto done) {
            const std::set<int> ships = info->GetParticipateShipCfgIds();
            Service<AssetsLoadingService>().TryOnDemandDownload(
                {ships.begin(), ships.end()}, done, Guard(&*tips, &UILoadingTipsWindow::ChangeToAssetsLoadingState));
        });
    co_await RealSeconds(kBreath);

    AdditiveSceneManager::Instance().ClearLoadedAdditiveScenes();
    mLobbySceneShipManager->Dispose();
    mLobbyShipManager->Dispose();
    // The task is held twice. DisposeBattle empties the member and disposes the task, while the
    // local pointer keeps the object alive, so that this loop can still ask whether it was
    // disposed.
    const auto load = mBattleAdditiveSceneLoadTask = std::make_shared<AdditiveSceneLoadTask>();
    while (!load->IsDone()) {
        co_await WaitFor([&](auto done) {
            load->onLoaded.push_back(Unguarded([done](AdditiveSceneLoadTask&) { done(); }));
            load->Load(std::string(GlobalDefine::SCENE_BASE_PATH) + SceneViewDefine::Battle, true);
        });
        // The callback only ends the wait; the outcome is read from the task. A disposed task
        // means that the battle was left meanwhile, so this is tested before the player is asked
        // to try again. After a failure the loop loads with the same task.
        if (load->IsDisposed()) co_return;
        if (!load->IsDone()) co_await PlayerTriesAgain(load->Error());
    }
    if (tips) tips->OnUpdateProgress(1);
    mBattleSceneView = SceneViewManager::Instance().GetSceneView<::BattleSceneView>();
    mBattleSceneView->NavBeginInit({}, {});
}

// With backToLobbyScene the screen turns black first and ReturnFromBattle runs the callback later.
// Otherwise the callback runs before this returns, and backToLobbyWindow has no effect. If neither
// view is set, nothing is torn down and the callback is not called.
void LobbySceneView::ExitBattle(bool backToLobbyScene, bool backToLobbyWindow, Callback<void()> callback,
                                ::BattleSceneView* battleSceneView) {
    ActivityService::IsInBattle = false;
    ::BattleSceneView* view = mBattleSceneView ? mBattleSceneView : battleSceneView;
    if (!view) return;
    if (backToLobbyScene) UICommonScreenFadeWindow::FadeInImmediately();
    DisposeBattle(view);
    if (backToLobbyScene) ReturnFromBattle(NewWay(), backToLobbyWindow, std::move(callback));
    else callback();
}

// The view is null while the scene is still loading.
void LobbySceneView::DisposeBattle(::BattleSceneView* view) {
    UIWindowManager::Instance().UnloadPackageWindows("Battle");
    for (const char* package : {"Battle", "BattleRGB", "BattleRGBA"}) UIABPackage::Instance().RemovePackage(package);
    if (BattleSceneStage* stage = BattleSceneStage::Current())
        if (BattleCameraRigController* rig = stage->CameraController().CameraRigController) rig->HideAllBattleCameras();
    if (view) view->NavBeginExit({});
    mBattleSceneView = nullptr;
    // The exchange empties the member before Dispose runs, so a second call finds null and does
    // not dispose the task again.
    if (const auto load = std::exchange(mBattleAdditiveSceneLoadTask, nullptr)) load->Dispose();
}

// Runs behind the black screen that ExitBattle put up. The end of the chapter is told before the
// lobby window and the callback get their turn, and the screen clears only at the very end.
Task<> LobbySceneView::ReturnFromBattle(const Tracked&, bool backToLobbyWindow, Callback<void()> callback) {
    co_await RealSeconds(kBreath);
    AdditiveSceneManager::Instance().UnloadCurrentScene(true, true);
    AudioManager::Instance().OnShowLobby();
    PopTipsManager::Instance().Resume(false);
    co_await TellEndOfChapter();
    if (backToLobbyWindow) UIWindowManager::Instance().NavBackToShowWindow<UILobbyWindow>();
    callback();

    co_await Seconds(kBreath);
    // Return to the page before the battle, unless another window, a story or a map is opening.
    const auto& windows = UIWindowManager::Instance();
    // Looked up only after the callback and a second pause, so a window or scene that the callback
    // opens is already taken into account.
    auto* page = windows.GetCurrentNavigationWindow(UILayerOrder::DEFAULT);
    const bool isComing = AdditiveSceneManager::Instance().IsLoadingScene() || windows.GetWindow<UIStoryWindow>() ||
                          windows.GetWindow<UIStoryInfoWindow>();
    if (page && !page->Visible() && !isComing) page->NavBeginInit({}, {});
    UICommonScreenFadeWindow::FadeOut();
    PopTipsManager::Instance().AddTips(TipsEventType::BATTLE_FAILED, {}, true);
}

// Leaves without a fade and without returning to the port's scene, so the callback runs straight
// away. The battle view is passed along in case the lobby view holds none itself.
void LobbySceneView::AbandonBattle(Callback<void()> then) {
    const SceneViewManager& views = SceneViewManager::Instance();
    views.GetSceneView<LobbySceneView>()->ExitBattle(false, false, then, views.GetSceneView<::BattleSceneView>());
}
