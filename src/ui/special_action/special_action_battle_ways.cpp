// Defines which screen follows a battle of a special action.
#include "config/special_action_info_raw.h"
#include "config/special_action_level_raw.h"
#include "services/battle/battle_info_manager.h"
#include "services/service_manager.h"
#include "services/special_action/special_action_service.h"
#include "ui/battle/battle_ways.h"
#include "ui/modes/back_to_page.h"
#include "ui/special_action/formation_window.h"
#include "ui/special_action/level_select_window.h"
#include "ui/special_action/special_action_window.h"

namespace {

// Use only after a battle of a special action, since the latest battle info is dereferenced here.
const SpecialActionPveBattleInfo& LastBattle() {
    return *BattleInfoManager::Instance().LatestSpecialActionPveBattleInfo();
}

// After the last level there is no next one, and the call does nothing.
void OpenNextLevel() {
    if (const auto* next = LastBattle().GetNextLevel()) BackToPage<UISpecialActionFormationWindow>(next);
}

void OpenFormation() { BackToPage<UISpecialActionFormationWindow>(LastBattle().SpecialActionLevelData); }

void OpenLevels() {
    const int action = LastBattle().SpecialActionLevelData->campaign;
    UISpecialActionLevelSelectWindow::BackShow(Need(special_action_info_raw::GetData(action), "action of a level"));
}

// Null means that the action goes on and there is nothing to announce. The end of limited-time
// mode is tested first, so its text wins over the general one.
const char* TextOfEnd() {
    const auto& actions = Service<SpecialActionService>();
    if (actions.HasLimitTimeEnded()) return "LOC_SPECIAL_ACTION_LIMITED_CLOSED";
    const auto* action = special_action_info_raw::GetData(LastBattle().SpecialActionLevelData->campaign);
    // An action without a config row counts as finished, just like one that is no longer open.
    return action && actions.IsSpecialActionOpen(*action) ? nullptr : "LOC_SPECIAL_ACTION_FINISHED";
}

GATHERED(BattleWays& ways) {
    // The entries are matched by position. The first three share a signature, so swapping them
    // would still compile but lead to the wrong screen.
    ways[protocol::BattleModeSpecialAction] = {OpenNextLevel, OpenFormation, OpenLevels,
                                               UISpecialActionWindow::BackShow, TextOfEnd};
}

}  // namespace
