/*
 * Shows the way in to the fleet's boss as buttons laid over points of a 3D scene. When the window
 * opens it draws what is already known, asks the fleet service for the boss, draws again and then
 * starts the countdown. ShowBoss may run at any time, since it leaves out the model while the
 * boss, its ship or the scene's point is missing. The base window's BuildMarkers leads to it as
 * well.
 */
#include "ui/fleet_boss/fleet_boss_scene_window.h"

#include "config/localized_units.h"
#include "config/ship_info_raw.h"
#include "framework/assets/asset_paths.h"
#include "scenes/battle_mode_map.h"
#include "services/fleet/fleet_service.h"
#include "services/service_manager.h"
#include "ui/fleet_boss/fleet_boss_window.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_FleetBoss_Scene_Main.h"
#include "ui/lobby/lobby_window.h"
#include "ui/modes/back_to_page.h"

namespace {

// Gives null both when the scene's collector does not exist and when the index is past its points,
// so callers need one check only.
BattleModeScenePointConfig* PointOfScene(size_t index) {
    const auto* scene = FleetBossPointCollector::Instance();
    return scene && index < scene->Points.size() ? static_cast<BattleModeScenePointConfig*>(scene->Points[index])
                                                 : nullptr;
}

// Returns the highest difficulty that the fleet has unlocked.
const FleetBossDifficultyData* HighestBoss() {
    const FleetBossDifficultyData* highest = nullptr;
    // The last unlocked entry wins, so the list must run from the lowest difficulty to the
    // highest. With two unlocked and a third locked, the second is returned. If all are locked the
    // first one is kept, and null is left for an empty list.
    for (const auto& boss : Service<FleetService>().FleetBossDataManager().FleetBossDifficultyDataList())
        if (!boss.IsLocked || !highest) highest = &boss;
    return highest;
}

}  // namespace

void UIFleetBossSceneWindow::Show() { UIWindowManager::Instance().NavToShowWindow<UIFleetBossSceneWindow>(); }

void UIFleetBossSceneWindow::BackShow() { BackToPage<UIFleetBossSceneWindow>(); }

LobbyCommonTopBar UIFleetBossSceneWindow::TopBar() {
    return LobbyCommonTopBar().SetLocId("LOC_MODE_FLEET_BOSS", Guard(this, &UIFleetBossSceneWindow::Back));
}

std::string UIFleetBossSceneWindow::GetLoadSceneName() const { return GlobalDefine::FLEETBOSS_SCENE_NAME; }

void UIFleetBossSceneWindow::Init() {
    UIMapWindow::Init();
    mMain->m_Btn_Base->onClick.Add(this, [] { UIWindowManager::Instance().NavBackToShowWindow<UILobbyWindow>(); });
    mMain->m_Boss1Enter->onClick.Add(this, [] { UIWindowManager::Instance().NavToShowWindow<UIFleetBossWindow>(); });
}

void UIFleetBossSceneWindow::OnShow() {
    UIMapWindow::OnShow();
    // Draws the known state at once, so the window is not blank while LoadBossInfo waits for its
    // answer.
    ShowBoss();
    LoadBossInfo();
}

Task<> UIFleetBossSceneWindow::LoadBossInfo() {
    co_await Service<FleetService>().SendQueryFleetBossInfo(false);
    ShowBoss();
    // Started after the answer, so the countdown does not begin with the time from before the
    // query.
    Every(1000, &UIFleetBossSceneWindow::UpdateTimer);
}

void UIFleetBossSceneWindow::ShowBoss() {
    using Page = lobby::UI_FleetBoss_Scene_Item::Page_c3;
    // The bool serves as the page index: 0 without a reward, 1 with one.
    mMain->m_Boss1Enter->m_ShowRedPoint->SetSelectedIndex(Service<FleetService>().HasReward());
    mMain->m_Boss1Enter->m_c3->SetSelectedPage(Service<FleetService>().IsBossAvailable() ? Page::member : Page::alone);
    const FleetBossDifficultyData* boss = HighestBoss();
    const ship_info_raw* ship = boss ? boss->CurrentShipRaw() : nullptr;
    // The point is looked up only if there is a ship to put on it. Only the first point gets a
    // model.
    if (BattleModeScenePointConfig* point = ship ? PointOfScene(0) : nullptr)
        point->LoadModelPrefab(GlobalDefine::UI_FLEET_BOSS_PREFAB_PATH + ship->prefab_name);
}

void UIFleetBossSceneWindow::UpdateTimer() {
    const int64_t left = Service<FleetService>().FleetBossDataManager().NextRefreshLeftTimeSec();
    mMain->m_Boss1Enter->m_Timer->SetText(HotfixUtils::TimeToLocString(left));
}

// Pairs each button with the scene point of the same index. A button whose point is missing or
// inactive is not moved.
void UIFleetBossSceneWindow::PlaceMarkers() {
    const std::array<ui::Object*, 2> entries{mMain->m_Boss1Enter, mMain->m_Boss2Enter};
    for (size_t i = 0; i < entries.size(); ++i)
        if (const auto* point = PointOfScene(i); point && point->Owner().IsActive())
            PlaceOverPoint(*entries[i], *point);
}

WINDOW(UIFleetBossSceneWindow)
