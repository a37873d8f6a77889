/*
 * Prepares the team window for one level of the nation war. Show passes the level's table row to
 * SetData, which keeps it in mLevel, looks up the nation and the progress on that level, and fills
 * the battle model from them. A click on start sends the team from the model to the service, and
 * the service event bound in OnShow leads into the battle. The click handlers and the way back
 * read mLevel, so they rely on SetData having run.
 */
#include "ui/nation_war/formation_window.h"

#include "config/l_levels_raw.h"
#include "config/nation_war_level_raw.h"
#include "config/system_config.h"
#include "framework/storage/storage_keys.h"
#include "items/item_kinds.h"
#include "services/nation_war/nation_war_service.h"
#include "services/service_manager.h"
#include "ui/formation/boss_guide.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_NationWar_Formation_Main.h"
#include "ui/nation_war/detail_window.h"
#include "ui/nation_war/level_select_window.h"
#include "ui/nation_war/nation_at_war.h"
#include "ui/nation_war/nation_war_window.h"

void UINationWarFormationWindow::Show(const nation_war_level_raw& level) {
    // SetData unpacks exactly this pointer type, const included; std::any_cast throws for any
    // other type.
    UIWindowManager::Instance().NavToShowWindow<UINationWarFormationWindow>(&level);
}

std::string UINationWarFormationWindow::BackPageUrl() const {
    return UIWindowManager::Instance().GetUrl<UINationWarLevelSelectWindow>();
}

void UINationWarFormationWindow::Init() {
    using Layout = lobby::UI_Formation_Main;
    UIFormationWindow::Init();
    Layout& formation = *mMain->m_Formation;
    formation.m_c2->SetSelectedPage(Layout::Page_c2::nation_war);
    EmbedFormationView(&formation);
    formation.m_n103->onClick.Add(this, [] { UIWindowManager::Instance().ShowWindow<UINationWarDetailWindow>(); });
    // The url is built in a callback, so it can follow the level that SetData stores later.
    BindBossGuide(*formation.m_Button_BossGuide, Guard(this, [this] {
        return fmt::format("NationWars/index.html?nation={}&idx={}", mLevel->nation_war, mLevel->level);
    }));
}

void UINationWarFormationWindow::OnShow() {
    UIFormationWindow::OnShow();
    BeginBattlesOf(Service<NationWarService>().OnNationWarBattleStartRsp, &BattleInfoManager::StartNationWarBattle);
}

void UINationWarFormationWindow::SetData(std::any data) {
    auto& war = Service<NationWarService>();
    // Comes before the nation is read, so that a new day's energy is already counted in what is
    // shown below.
    war.TryResetNationWarKeys();
    mLevel = std::any_cast<const nation_war_level_raw*>(data);
    const nation_war_level_raw& level = *mLevel;
    const NationWarData& nation = Need(war.GetNationWarData(level.nation_war), "nation at war");
    const NationWarLevelData& progress = Need(nation.GetLevelDataById(level.id), "level of a nation");
    mMain->m_Formation->m_IsBoss->SetSelectedIndex(level.isboss);

    // The key ends in the nation's id, so the levels of one nation share it while another nation
    // has its own.
    SetTerms(protocol::BattleModeNationWar, level,
             GlobalDefine::NATION_WAR_FORMATION_CONFIG_PREFIX + std::to_string(level.nation_war));
    BattleFormationViewModel& model = Model();
    model.LevelRawData = &level;
    model.NeedRes = std::make_shared<UniversalItemData>(SystemConfig::NationWarDummyEnergyItemType, level.energy_cost);
    model.OnStartBattleClick = Guard(this, &UINationWarFormationWindow::OnStartBattleClick);
    model.StarNum = static_cast<int>(progress.Star());
    // Several battles at once are offered only after the level has been passed.
    model.CanUseMultiBattle = progress.IsPassed();
    model.SetShipLimitation(level.nation_war);
    ShowLevel(Loc<l_levels_raw>(level.name));
    ShowEnergyInTopBar(nation);
    // Leaves for the map of nations, not the level list, because that list belongs to the same war
    // and is left at its end too.
    WatchEndOfWar(*this, level.nation_war,
                  Unguarded([] { UIWindowManager::Instance().NavBackToShowWindow<UINationWarWindow>(); }));
}

void UINationWarFormationWindow::Refresh() {
    // Runs SetData again with the same row to pick up changed energy and progress. Before the
    // first SetData there is no level, so nothing happens.
    if (mLevel) SetData(mLevel);
}

void UINationWarFormationWindow::OnStartBattleClick(const BattleFormationViewModel& model) {
    AskServer(Service<NationWarService>().SendNationWarBattleStart(*mLevel, model.GetTeamInfo(), false),
              OnRefusal::Ignore);
}

void UINationWarFormationWindow::OnShowBackNavigationWindow(UINavigationWindow* window) {
    // The level list needs its nation's id again, since its SetData is what redraws energy, states
    // and stars after a battle.
    if (auto* levels = dynamic_cast<UINationWarLevelSelectWindow*>(window)) levels->SetData(mLevel->nation_war);
}

WINDOW(UINationWarFormationWindow, .fullScreen = true, .needsPreload = true)
