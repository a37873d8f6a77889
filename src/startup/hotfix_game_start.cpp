/*
 * Connects the running game to its managers. Start() prepares the connection boxes, the logout
 * handler, the items and the theme; after that, calls for frames, scenes, login, logout and
 * closing are passed on in the order of the list. Logins arrive from the lobby login service
 * through the handler at the end, logouts from the network through ReturnToLogin(). Pausing and
 * quitting also involve analytics, a running battle and services with changes to send.
 */
#include "startup/hotfix_game_start.h"

#include "base/log.h"
#include "battle/battle.h"
#include "battle/records/battle_info.h"
#include "battle/rules/battle_manager.h"
#include "config/record.h"
#include "engine/frame.h"
#include "engine/keyboard.h"
#include "engine/ui/theme.h"
#include "framework/assets/asset_load_kit.h"
#include "framework/storage/player_prefs_manager.h"
#include "framework/time_manager.h"
#include "items/item_packages.h"
#include "net/network_manager.h"
#include "scenes/battle_scene_view.h"
#include "scenes/lobby_scene_view.h"
#include "scenes/scene_load_manager.h"
#include "services/account/custom_data_service.h"
#include "services/account/lobby_login_service.h"
#include "services/analytics/lobby_events.h"
#include "services/hangar/ship_bag_service.h"
#include "services/profile/user_service.h"
#include "services/service_manager.h"
#include "startup/managers.h"
#include "ui/account/connection_boxes.h"
#include "ui/pop_window/notification_pop_window_manager.h"

namespace {

// Sends changes that services would otherwise collect for some seconds.
void SaveGatheredChanges() {
    // Each service may be absent, in which case its part is skipped.
    const ServiceManager& services = ServiceManager::Instance();
    if (auto* records = services.GetService<CustomDataService>()) records->Save();
    if (auto* user = services.GetService<UserService>()) user->SendPowers();
    if (auto* ships = services.GetService<ShipBagService>()) ships->UnloadPlayerAndShipPowers();
}

}  // namespace

HotfixGameStart::HotfixGameStart() : mMgrList(DrivenManagers()) {}

void HotfixGameStart::Start() {
    ShowConnectionBoxesFromNowOn();
    NetworkManager::Instance().onLogout.Add(&NetworkManager::Instance(), [] { Instance().ReturnToLogin(); });
    InitItemsPool();
    const auto* theme =
        ResourcesManager::Instance().GlobalLoadKit.Load<BytesAsset>("Assets/InnerResources/UI/theme.xml");
    // Unlike the items, the theme comes from an asset that may fail to load, and Need() insists on
    // it.
    ui::Theme::Instance().Load(Need(theme, "the theme of the UI").bytes);
}

void HotfixGameStart::Update() {
    TimeManager::InitUpdateDeltaTimePerFrame();
    // Must be asked exactly once per frame, before the loop: it adds the frame's time to the
    // interval and resets it when a press counts.
    const bool isBackKeyPressed = TakeBackKeyPress();
    for (IMgr* manager : mMgrList) {
        manager->Update();
        if (isBackKeyPressed) manager->OnClickDeviceBackButton();
    }
}

bool HotfixGameStart::TakeBackKeyPress() {
    mInterval += Frame::Instance().realDeltaTime;
    // The time is added before this test. A press 0.3 seconds after one that counted is dropped
    // without restarting the wait; after 0.6 seconds it counts.
    if (!Keyboard::Instance().WentDown(Key::Escape) || mInterval <= 0.5) return false;
    mInterval = 0;
    return true;
}

void HotfixGameStart::LateUpdate() {
    TimeManager::InitUpdateDeltaTimePerFrame();
    for (IMgr* manager : mMgrList) manager->LateUpdate();
}

void HotfixGameStart::FixedUpdate() {
    for (IMgr* manager : mMgrList) manager->FixedUpdate();
}

void HotfixGameStart::InitOnLoadScene() {
    for (IMgr* manager : mMgrList) manager->InitOnLoadScene();
}

void HotfixGameStart::OnApplicationPause(bool paused) {
    PlayerPrefsManager::Instance().OnApplicationPause(paused);
    HotfixThinkingAnalyticsHelper::TrackClientPause(paused);
    // Outside a battle there is no timer to hold.
    if (BattleManager::sInstance) Battle().Timer().HoldWhileAway(paused);
}

// The order matters: abandoning the battle and sending the gathered changes come before the
// network manager is told to quit.
void HotfixGameStart::OnApplicationQuit() {
    if (BattleSceneView::Running()) LobbySceneView::AbandonBattle({});
    SaveGatheredChanges();
    OnApplicationPause(true);  // phones pause the game before they quit it, but closing a window doesn't
    NetworkManager::Instance().OnApplicationQuit();
}

void HotfixGameStart::OnClose() {
    // Managers are destroyed before the configuration closes, so they can still read it in
    // OnDestroy().
    for (IMgr* manager : mMgrList) manager->OnDestroy();
    CloseConfigDatabase();
}

void HotfixGameStart::InitOnLogin(const protocol::PlayerLoginAckMsg& answer) {
    // Start this manager first, because the services immediately send it windows to show.
    NotificationPopWindowManager::Instance().InitOnLogin(answer);
    for (IMgr* manager : mMgrList) manager->InitOnLogin(answer);
}

void HotfixGameStart::ClearOnLogout() {
    for (IMgr* manager : mMgrList) manager->ClearOnLogout();
}

// Distinguishes three cases. Without a battle, the lobby logs out at once. With a battle, the
// battle is told of the logout first; if it has already ended, its stage is left right here.
void HotfixGameStart::ReturnToLogin() {
    BattleManager* battle = BattleManager::sInstance;
    if (!battle) return LobbySceneView::Logout();
    battle->Logout();
    // A battle that hasn't ended yet exits by itself at the end of the turn.
    if (battle->Info().BattleResult->IsBattleEnd) battle->Stage().ExitBattleAndLogOut();
}

GATHERED(ServiceManager&) {
    auto& login = Service<LobbyLoginService>();
    // Passes the answer of the lobby server to the managers, which starts their work for this
    // player.
    login.onLoggedIn.Add(&login, [](const auto& answer) { HotfixGameStart::Instance().InitOnLogin(answer); });
}
