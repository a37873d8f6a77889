/*
 * Launches the managers and then passes the game's events on to them. Launch() works on
 * AllManagers(), while the calls for frames, login, logout and closing go to DrivenManagers(). A
 * pause goes only to the player's preferences, and quitting only to the network.
 */
#include "startup/game_start.h"

#include "base/log.h"
#include "config/item_pool_raw.h"
#include "config/record.h"
#include "config/system_config.h"
#include "engine/frame.h"
#include "engine/keyboard.h"
#include "engine/ui/theme.h"
#include "framework/assets/asset_load_kit.h"
#include "framework/player_prefs_manager.h"
#include "net/network_manager.h"
#include "scenes/scene_table.h"
#include "startup/managers.h"
#include "ui/framework/scene_view.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/ui_tables.h"

void GameStart::Launch() {
    AddWindows(UIWindowManager::Instance());
    AddSceneViews(SceneViewManager::Instance());
    SystemConfig::Initialize();
    for (IMgr* manager : AllManagers()) manager->Init();
    item_pool_raw::InitItemsPool();
    // The theme is optional here: without the asset, the launch goes on.
    if (const auto* theme = ResourcesManager::Instance().GlobalLoadKit.Load<BytesAsset>("Assets/InnerResources/UI/theme.xml"))
        ui::Theme::Instance().Load(theme->bytes);
    for (IMgr* manager : AllManagers()) manager->Start();
    LogInfo("{} managers are at work", AllManagers().size());
}

void GameStart::Update() {
    // Asked once before the loop, because the call uses up the press; this way all driven managers
    // see the same answer.
    const bool isBackKeyPressed = IsBackKeyPressed();
    for (IMgr* manager : DrivenManagers()) {
        manager->Update();
        if (isBackKeyPressed) manager->OnClickDeviceBackButton();
    }
}

bool GameStart::IsBackKeyPressed() {
    mInterval += Frame::Instance().realDeltaTime;
    // A press 0.3 seconds after one that counted is ignored and doesn't restart the wait; one
    // after 0.6 seconds counts.
    if (!Keyboard::Instance().WentDown(Key::Escape) || mInterval <= 0.5) return false;
    mInterval = 0;
    return true;
}

void GameStart::LateUpdate() {
    for (IMgr* manager : DrivenManagers()) manager->LateUpdate();
}

void GameStart::FixedUpdate() {
    for (IMgr* manager : DrivenManagers()) manager->FixedUpdate();
}

void GameStart::OnApplicationPause(bool paused) { PlayerPrefsManager::Instance().OnApplicationPause(paused); }

void GameStart::OnApplicationQuit() { NetworkManager::Instance().OnApplicationQuit(); }

void GameStart::OnClose() {
    // The managers go first, so the configuration is still open while they shut down.
    for (IMgr* manager : DrivenManagers()) manager->OnDestroy();
    CloseConfigDatabase();
}

void GameStart::InitOnLogin(const protocol::PlayerLoginAckMsg& answer) {
    for (IMgr* manager : DrivenManagers()) manager->InitOnLogin(answer);
}

void GameStart::ClearOnLogout() {
    for (IMgr* manager : DrivenManagers()) manager->ClearOnLogout();
}
