/*
 * Prepares the player's formation for an attack on the fleet's boss and sends the request to start
 * the battle. The window is opened with a difficulty, from which SetData finds the boss and fills
 * the terms, the price and the start button of the shared formation window. The answer to the
 * request does not come back to the sender: it arrives at the fleet service's listener, where one
 * handler starts the battle and another leaves the window on a refusal.
 */
#include "ui/fleet_boss/formation_window.h"

#include "config/fleet_boss_raw.h"
#include "config/loc.h"
#include "config/ship_info_raw.h"
#include "framework/storage/storage_keys.h"
#include "items/item_kinds.h"
#include "protocol/battle/boss_and_raid_battle.pb.h"
#include "services/fleet/fleet_service.h"
#include "services/service_manager.h"
#include "ui/fleet_boss/fleet_boss_window.h"
#include "ui/formation/boss_guide.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_FleetBoss_Formation_Main.h"
#include "ui/modes/back_to_page.h"
#include "ui/modes/end_of_mode.h"

namespace {

// Show, BackShow and the guide all go through this, so a boss must have been selected in the data
// manager before they run.
FleetBossDifficultyData& CurrentBoss() {
    return Need(Service<FleetService>().FleetBossDataManager().GetCurrentBossDifficultyData(), "fleet boss");
}

// Difficulty 2 with no ship gives "FleetBosses/index.html?idx=2&c=0". BindBossGuide gets the
// function and not its result, so each call reads the boss that is current then.
std::string PageOfGuide() {
    const ship_info_raw* ship = CurrentBoss().CurrentShipRaw();
    return fmt::format("FleetBosses/index.html?idx={}&c={}", CurrentBoss().Difficulty(), ship ? ship->color_type : 0);
}

}  // namespace

void UIFleetBossFormationWindow::Show() {
    // The difficulty travels in a std::any, and SetData unpacks it as an int; another integer type
    // would make it throw.
    UIWindowManager::Instance().NavToShowWindow<UIFleetBossFormationWindow>(CurrentBoss().Difficulty());
}

void UIFleetBossFormationWindow::BackShow() { BackToPage<UIFleetBossFormationWindow>(CurrentBoss().Difficulty()); }

std::string UIFleetBossFormationWindow::BackPageUrl() const {
    return UIWindowManager::Instance().GetUrl<UIFleetBossWindow>();
}

void UIFleetBossFormationWindow::Init() {
    using Formation = lobby::UI_Formation_Main;
    UIFormationWindow::Init();
    mMain->m_Formation->m_c2->SetSelectedPage(Formation::Page_c2::fleet_boss);
    mMain->m_Formation->m_IsBoss->SetSelectedPage(Formation::Page_IsBoss::yes);
    EmbedFormationView(mMain->m_Formation);
    BindBossGuide(*mMain->m_Formation->m_Button_BossGuide, PageOfGuide);
}

// If the battle cannot start, returns to the boss's window, because the boss may have changed.
void UIFleetBossFormationWindow::OnShow() {
    UIFormationWindow::OnShow();
    auto& answers = Service<FleetService>().OnFleetBossBattleStartRspListener;
    // Two handlers share these answers: this one passes them to the battle manager, and the one
    // below deals with refusals alone.
    BeginBattlesOf(answers, &BattleInfoManager::StartFleetBossBattle);
    Listen(answers, [this](const protocol::ChallengeFleetBossStartAckMsg& answer, const FleetBossDifficultyData*) {
        if (answer.ret() != protocol::RcOk) Back();
    });
    // Ties the window to membership of a fleet, with the same way out as for a refused start.
    LeaveWhenOver(
        *this, [] { return Service<FleetService>().IsPlayerJoinFleet(); }, "LOC_FLEET_LEFT",
        Guard(this, &UIFleetBossFormationWindow::Back));
}

// The difficulty must be one that the data manager knows, because the result of the lookup is used
// without a check.
void UIFleetBossFormationWindow::SetData(std::any difficulty) {
    InitFormation(
        *Service<FleetService>().FleetBossDataManager().GetFleetBossDifficultyData(std::any_cast<int>(difficulty)));
}

void UIFleetBossFormationWindow::InitFormation(const FleetBossDifficultyData& boss) {
    // The fields are filled in order: difficulty, formation number, enemies. The inner braces make
    // a list with the boss's ship as its one entry, not a list of that length.
    const struct {
        int id, formation_num;
        std::vector<int32_t> show_enemy_formation;
    } terms{boss.Difficulty(), boss.RawData->formation_num, {boss.CurrentBossShipNpcId}};
    // The difficulty is part of the key, so each difficulty has a formation setting of its own:
    // difficulty 3 gives the prefix followed by "3".
    SetTerms(protocol::BattleModeFleetBoss, terms,
             GlobalDefine::FLEET_BOSS_FORMATION_CONFIG_PREFIX + std::to_string(boss.Difficulty()));
    BattleFormationViewModel& model = Model();
    model.NeedRes = AttackPriceData(boss);
    model.OnStartBattleClick = Guard(this, &UIFleetBossFormationWindow::OnStartBattleClick);
    // The request covers a single battle, so fighting several at once is turned off.
    model.CanUseMultiBattle = false;
    ShowLevel(Loc("LOC_FLEET_BOSS_TITLE"));
}

// Sends the request to start the battle. The listener in OnShow handles the answer.
void UIFleetBossFormationWindow::OnStartBattleClick(const BattleFormationViewModel& model) {
    // A refusal is ignored at this place because the listener already acts on it.
    AskServer(Service<FleetService>().SendChallengeFleetBossStartReqMsg(model.GetTeamInfo()), OnRefusal::Ignore);
}

WINDOW(UIFleetBossFormationWindow, .fullScreen = true, .needsPreload = true)
