/*
 * Prepares the formation screen for one level of a special action and starts its battle. Show
 * passes the level by pointer, and SetData stores it in mLevel, on which the other methods depend.
 * SetData then fills the shared formation model, the super raid view, the title and the keys. The
 * window leaves for the action's main window when the action ends, and going back leads to the
 * level selection.
 */
#include "ui/special_action/formation_window.h"

#include "config/l_levels_raw.h"
#include "config/special_action_info_raw.h"
#include "config/special_action_level_raw.h"
#include "framework/storage/storage_keys.h"
#include "items/item_kinds.h"
#include "protocol/battle/special_action_battle.pb.h"
#include "services/battle/super_raid_service.h"
#include "services/service_manager.h"
#include "services/special_action/special_action_service.h"
#include "ui/formation/boss_guide.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_SpecialAction_Formation_Main.h"
#include "ui/special_action/end_of_action.h"
#include "ui/special_action/entrance_keys.h"
#include "ui/special_action/level_select_window.h"
#include "ui/special_action/special_action_window.h"
#include "ui/special_action/special_action_window_proxy.h"

void UISpecialActionFormationWindow::Show(const special_action_level_raw& level) {
    // Only the address is passed on, so the level must outlive the window.
    UIWindowManager::Instance().NavToShowWindow<UISpecialActionFormationWindow>(&level);
}

std::string UISpecialActionFormationWindow::BackPageUrl() const {
    return UIWindowManager::Instance().GetUrl<UISpecialActionLevelSelectWindow>();
}

void UISpecialActionFormationWindow::Init() {
    using Layout = lobby::UI_Formation_Main;
    UIFormationWindow::Init();
    Layout& formation = *mMain->m_Formation;
    formation.m_c2->SetSelectedPage(Layout::Page_c2::special_action);
    formation.m_IsBoss->SetSelectedPage(Layout::Page_IsBoss::yes);
    EmbedFormationView(&formation);
    // The address is built inside the callback because Init does not set a level; SetData does.
    // Campaign 3 and level 5 give type=3&idx=5.
    BindBossGuide(*formation.m_Button_BossGuide, Guard(this, [this] {
        return fmt::format("SpecialActions/index.html?type={}&idx={}", mLevel->campaign, mLevel->level);
    }));
}

void UISpecialActionFormationWindow::OnShow() {
    UIFormationWindow::OnShow();
    BeginBattlesOf(Service<SpecialActionService>().OnSpecialActionBattleStartRsp,
                   &BattleInfoManager::StartSpecialActionBattle);
    // Also called by SetData. Without a level Action is null and WatchEndOfAction returns at once,
    // so the order of showing and setting data does not matter.
    WatchEnd();
    Watch(
        [this] {
            // A change of this activity redraws the super raid part only, not the whole formation.
            return mLevel ? Service<ActivityService>().GetSpecialActionSuperRaidActivity(mLevel->campaign).activity
                          : nullptr;
        },
        &UISpecialActionFormationWindow::ShowSuperRaid);
}

const special_action_info_raw* UISpecialActionFormationWindow::Action() const {
    return mLevel ? special_action_info_raw::GetData(mLevel->campaign) : nullptr;
}

void UISpecialActionFormationWindow::WatchEnd() {
    WatchEndOfAction(*this, Action(),
                     Unguarded([] { UIWindowManager::Instance().NavBackToShowWindow<UISpecialActionWindow>(); }));
}

void UISpecialActionFormationWindow::SetData(std::any data) {
    // The cast needs exactly a pointer to a const level. Show and Refresh both pass that type;
    // another one would throw.
    mLevel = std::any_cast<const special_action_level_raw*>(data);
    const special_action_level_raw& level = *mLevel;
    ChooseAction(Need(Action(), "action of a level"));  // a task's link opens this window without choosing an action
    SetTerms(protocol::BattleModeSpecialAction, level,  // all levels of the action share its saved team
             GlobalDefine::SPECIAL_ACTION_FORMATION_CONFIG_PREFIX + std::to_string(level.campaign));
    BattleFormationViewModel& model = Model();
    model.LevelRawData = &level;
    model.NeedRes = std::make_shared<UniversalItemData>(level.energy_type, level.energy_cost);
    model.OnStartBattleClick = Guard(this, &UISpecialActionFormationWindow::OnStartBattleClick);
    // Both shortcuts, multiple battles and super raids, need the level to have been won once.
    model.CanUseMultiBattle = model.CanUseSuperRaid = Service<SpecialActionService>().IsLevelWon(level);
    ShowSuperRaid();
    ShowLevel(Loc<l_levels_raw>(level.name));
    WatchEnd();
    ShowEntranceKeys(level.campaign);
}

void UISpecialActionFormationWindow::ShowSuperRaid() {
    // The service must select this campaign's activity before the view is set up again. mLevel
    // must be set here.
    Service<SuperRaidService>().InitCurrentSuperRaidActivity(protocol::AsrstSpecialAction, mLevel->campaign);
    mBattleFormationView->InitSuperRaidView();
}

void UISpecialActionFormationWindow::Refresh() {
    // Runs the whole of SetData again for the same level, which also updates the cost, the won
    // state and the keys.
    if (mLevel) SetData(mLevel);
}

void UISpecialActionFormationWindow::OnStartBattleClick(const BattleFormationViewModel& model) {
    AskServer(
        Service<SpecialActionService>().SendChallengeSpecialActionStartReqMsg(*mLevel, model.GetTeamInfo(), false),
        OnRefusal::Ignore);
}

void UISpecialActionFormationWindow::OnShowBackNavigationWindow(UINavigationWindow* window) {
    auto* levels = dynamic_cast<UISpecialActionLevelSelectWindow*>(window);
    // Hands the level's action to the selection window, which may not have it if a link opened
    // this window directly. The cast gives null for other windows, and they are left alone.
    if (const special_action_info_raw* action = Action(); levels && action) levels->SetData(*action);
}

WINDOW(UISpecialActionFormationWindow, .fullScreen = true, .needsPreload = true)
