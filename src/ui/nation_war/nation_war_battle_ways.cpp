// Defines which screen follows a battle of the nation war.
#include "config/nation_war_level_raw.h"
#include "services/battle/battle_info_manager.h"
#include "ui/battle/battle_ways.h"
#include "ui/modes/back_to_page.h"
#include "ui/nation_war/formation_window.h"
#include "ui/nation_war/level_select_window.h"
#include "ui/nation_war/nation_at_war.h"
#include "ui/nation_war/nation_war_window.h"

namespace {

// Requires a nation war battle to have been recorded, since the pointer is dereferenced directly.
// The functions below all rely on this.
const NationWarPveBattleInfo& LastFront() { return *BattleInfoManager::Instance().LatestNationWarPveBattleInfo(); }

void OpenNextFront() {
    // After the last level there is no next one, and no page is opened.
    if (const auto* next = LastFront().GetNextLevel()) BackToPage<UINationWarFormationWindow>(next);
}

void OpenFormationOfFront() { BackToPage<UINationWarFormationWindow>(LastFront().NationWarLevelData); }
// Passes the nation's id instead of the level's row, because the level list unpacks an int.
void OpenFronts() { BackToPage<UINationWarLevelSelectWindow>(LastFront().NationWarLevelData->nation_war); }

const char* TextOfEndOfWar() {
    // Null means that the war is still on and there is nothing to announce.
    return IsAtWar(LastFront().NationWarLevelData->nation_war) ? nullptr : "LOC_NATIONWAR_EXPIRED";
}

GATHERED(BattleWays& ways) {
    // The order matters: next level, formation of the same level, level list, map of nations, and
    // the text for a war that is over.
    ways[protocol::BattleModeNationWar] = {OpenNextFront, OpenFormationOfFront, OpenFronts, UINationWarWindow::BackShow,
                                           TextOfEndOfWar};
}

}  // namespace
