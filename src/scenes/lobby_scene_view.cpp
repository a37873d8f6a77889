/*
 * Runs the port as a scene: it sets up ships, buildings, windows and sound, and takes them down
 * again on exit. A battle runs inside this view, which then passes its frame updates on to the
 * battle's view. Items won are collected in mGains and shown together once the screen has been
 * quiet for a moment.
 */
#include "scenes/lobby_scene_view.h"

#include "base/gathered.h"
#include "config/scene_info_raw.h"
#include "config/system_config.h"
#include "engine/frame.h"
#include "framework/time_manager.h"
#include "items/common_item_data.h"
#include "scenes/battle_scene_view.h"
#include "scenes/buildings_manager.h"
#include "scenes/lobby_camera_controller.h"
#include "scenes/scene_load_manager.h"
#include "scenes/scene_view_define.h"
#include "scenes/ships/lobby_scene_ship_manager.h"
#include "scenes/ships/lobby_ship_camera_controller.h"
#include "scenes/ships/lobby_ship_manager.h"
#include "services/account/login_service.h"
#include "services/activities/activity_service.h"
#include "services/analytics/attribution.h"
#include "services/audio/audio_manager.h"
#include "services/service_manager.h"
#include "services/tournaments/tournament_service.h"
#include "startup/hotfix_game_start.h"
#include "ui/common/common_message_box.h"
#include "ui/common/rewards/claim_items_window.h"
#include "ui/common/ui_common_screen_fade_window.h"
#include "ui/common/ui_loading.h"
#include "ui/common/ui_toast_window_base.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/lobby_top_bar_window.h"
#include "ui/lobby/lobby_window.h"
#include "ui/tutorial/tutorial_manager.h"

namespace {

std::vector<std::string> ShipSceneNames() {
    std::vector<std::string> names;
    for (const scene_info_raw* row : scene_info_raw::GetDataList()) names.push_back(row->scene_name);
    return names;
}

void ShowLobbyWindow() {
    UIWindowManager::Instance().NavToShowWindow<UILobbyWindow>([](UILobbyWindow*) {
        // Hidden only when the lobby window has been shown, so the loading screen covers the gap
        // until then.
        UIWindowManager::Instance().HideWindow<UISceneLoadingWindow>();
        AdjustHelper::TrackLogin();
    });
}

// Keeps the top bar hidden until a screen needs it. New players see nothing of their port until their first ship
// arrives.
void OnTopBarLoaded(UIWindow* topBar) {
    topBar->SetVisible(false);
    if (TutorialManager::Instance().IsCanTriggerTutorial(protocol::TutorialPlayerEnterPort))
        UICommonScreenFadeWindow::FadeInImmediately(ShowLobbyWindow);
    else ShowLobbyWindow();
}

}  // namespace

LobbySceneView* LobbySceneView::Current() { return SceneViewManager::Instance().GetCurrentSceneView<LobbySceneView>(); }

LobbyCameraController* LobbySceneView::MainCamera() const { return LobbyCameraController::Instance(); }

void LobbySceneView::BeginInit() {
    mAssetLoadKit.Dispose();
    mLobbyShipManager = std::make_shared<LobbyShipManager>();
    mLobbyShipManager->Init();
    // This manager is given a reference to the ship manager, so it is created after it, and
    // BeginExit lets go of it first.
    mLobbySceneShipManager = std::make_shared<::LobbySceneShipManager>(*mLobbyShipManager);
    BuildingsManager::Instance().Init();
    AdditiveSceneManager::Instance().Init();
    AdditiveSceneManager::Instance().SetMainScene(SceneViewDefine::Lobby);
    UIWindowManager& windows = UIWindowManager::Instance();
    windows.LoadWindow(windows.GetUrl<UILobbyTopBarWindow>(), OnTopBarLoaded);
    AudioManager::Instance().OnShowLobby();
    if (auto* stage = LobbyShipCameraController::Instance()) stage->SetShipScenes(ShipSceneNames());
    const auto* login = ServiceManager::Instance().GetService<LoginService>();
    if (login && login->Servers().ServerLoginInfo.IsDeletingAccount)
        CommonMessageBoxData().SetLocId("", "LOC_DELETING_ACCOUNT_TIPS").Show();
    Service<TournamentService>().OnTourScoreChanged.Add(this, &LobbySceneView::OnTourScoreChanged);
    mHoldsGainsBack = false;
    mGains.clear();
}

void LobbySceneView::BeginExit() {
    SceneView::BeginExit();
    // Destroys the Tracked given to EnterBattle or ReturnFromBattle before the managers that they
    // use are released.
    mWay = nullptr;
    Service<TournamentService>().OnTourScoreChanged.Remove(this);
    ActivityService::IsInBattle = false;  // a battle that is still loading may have set it
    // The task, not the view, tells whether there is a battle to dispose: while its scene is
    // loading, the task exists but the view is still null.
    if (mBattleAdditiveSceneLoadTask) DisposeBattle(mBattleSceneView);
    AudioManager::Instance().OnLobbyExit();
    mLobbySceneShipManager = nullptr;
    mLobbyShipManager = nullptr;
    AdditiveSceneManager::Instance().Dispose(false);
    mAssetLoadKit.Dispose();
}

void LobbySceneView::Update() {
    // The port's own update and its gains rest during a battle; whatever is in mGains waits until
    // the battle view is gone.
    if (mBattleSceneView) return mBattleSceneView->Update();
    SceneView::Update();
    ShowGains();
}

void LobbySceneView::LateUpdate() {
    if (mBattleSceneView) mBattleSceneView->LateUpdate();
    else SceneView::LateUpdate();
}

void LobbySceneView::Logout() {
    // Read before the logout clears the game's state, because the answer is needed afterwards.
    const bool wasInTutorial = TutorialManager::Instance().IsPlayingTutorial();
    HotfixGameStart::Instance().ClearOnLogout();
    UILoading::EndAllWaits();
    SceneLoadManager::Instance().LoadScene(SceneViewDefine::Login);
    if (!wasInTutorial) return;
    UILoading::Hide();
    // The callback captures nothing, so it can run after this view has gone.
    TimeManager::Instance().DoOnce(500, [] { TutorialManager::SetTouchable(true); });
}

void LobbySceneView::OnTourScoreChanged(int score) {
    // Scores that change during a battle are not shown later either; they are dropped here, as are
    // zero and negative ones.
    if (mBattleSceneView || score <= 0) return;
    ShowGained(CommonItemData::CreateCommonItemData(SystemConfig::TourItemCfgId, score));
}

// Returns false during animations, toasts and pop-ups.
bool LobbySceneView::IsFreeForGains() const {
    const UIWindowManager& windows = UIWindowManager::Instance();
    const UIWindow* top = windows.GetCurrentTopWindow();
    // There must be a top window, it must lie no higher than the default layer, and it must accept
    // the back button. A toast is ruled out by its type, whatever its layer.
    return !mHoldsGainsBack && windows.IsTouchable() && !UILoading::IsShown() && top &&
           top->LayerOrder() <= UILayerOrder::DEFAULT && top->DeviceBackButtonEnabled &&
           !dynamic_cast<const UIToastWindowBase*>(top);
}

void LobbySceneView::ShowGains() {
    constexpr float kUntilAResultHasCome = 0.5f;
    // Counts real seconds without interruption; a single busy frame sets it back to 0. With frames
    // of 0.25 seconds, the second free frame in a row reaches the limit.
    mFreeForGains = IsFreeForGains() ? mFreeForGains + static_cast<float>(Frame::Instance().realDeltaTime) : 0;
    if (mGains.empty() || mFreeForGains < kUntilAResultHasCome) return;
    CommonItemData::MergeItemDataList(mGains);
    // The exchange empties mGains as it hands the items over, so they are shown once and later
    // gains start a new list.
    UIClaimItemsWindow::Show(std::exchange(mGains, {}));
}

GATHERED(SceneViewManager& manager) { manager.AddClass<LobbySceneView>({SceneViewDefine::Lobby}); }
