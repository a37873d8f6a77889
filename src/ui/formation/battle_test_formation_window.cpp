/*
 * Sets up the formation screen for a test battle and starts that battle from a bundled level.
 * OnShow fills the model that the base window works with; its start callback passes the chosen
 * team to StartBattle, which asks the server, loads the level and then hands both to
 * BattleInfoManager.
 */
#include "ui/formation/battle_test_formation_window.h"

#include "battle/data/local_level_configs.h"
#include "framework/assets/asset_paths.h"
#include "framework/assets/bundled_asset.h"
#include "items/item_kinds.h"
#include "items/orders_item.h"
#include "services/battle/battle_info_manager.h"
#include "services/campaign/campaign_service.h"
#include "services/service_manager.h"
#include "ui/battle/battle_ways.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_BattleTest_Formation_Main.h"
#include "ui/modes/battle_mode_window.h"

void UIBattleTestFormationWindow::Init() {
    UIFormationWindow::Init();
    EmbedFormationView(mMain->m_n0);
}

void UIBattleTestFormationWindow::OnShow() {
    UIFormationWindow::OnShow();
    BattleFormationViewModel& model = Model();
    // The cost is an item with amount 0 rather than null, so readers of NeedRes still find an
    // item.
    model.NeedRes = std::make_shared<UniversalItemData>(kOrdersItem, 0);
    model.PlayerFormationMaxNum = 5;
    // With an empty key, SetFormationData would stop before building the player's slots.
    model.FormationSaveConfigKey = "BattleTest_Formation_Config";
    model.BattleModeType = protocol::BattleModePveTest;
    model.OnStartBattleClick =
        Guard(this, [this](const BattleFormationViewModel& chosen) { StartBattle(chosen.GetTeamInfo()); });
    model.CanUseMultiBattle = false;
    ShowLevel(Loc("LOC_MODE_BATTLE_TEST"));
}

Task<> UIBattleTestFormationWindow::StartBattle(BattleTeam team) {
    const auto answer = co_await AskServer(Service<CampaignService>().SendPveTestBattleStart(team));
    // Without an answer the window stays open with the team as it was.
    if (!answer) co_return;
    const auto level = BundledAsset::LoadAsync(GlobalDefine::BATTLE_PREFAB_BASE_PATH + std::string("TestLevel.asset"));
    co_await Done(level);
    // Held by a shared pointer, so the config can outlive the local `level`.
    const auto config = std::make_shared<TestModeConfigAsset>(Need(level->Get<TestModeConfigAsset>(), "test level"));
    BattleInfoManager::Instance().StartPveTestBattle(*answer, config);
    Hide();
}

namespace {

void OpenTestTeam() { UIWindowManager::Instance().NavBackToShowWindow<UIBattleTestFormationWindow>(); }
void OpenModes() { UIWindowManager::Instance().NavBackToShowWindow<UIBattleModeWindow>(); }

GATHERED(BattleWays& ways) {
    // Both levels and map lead to the mode window.
    ways[protocol::BattleModePveTest] = {.team = OpenTestTeam, .levels = OpenModes, .map = OpenModes};
}

}  // namespace

WINDOW(UIBattleTestFormationWindow, .fullScreen = true)
