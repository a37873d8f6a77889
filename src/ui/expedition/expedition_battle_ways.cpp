// Where the player goes after a battle of the expedition.
#include "battle/records/pve_battle_infos.h"
#include "services/battle/battle_info_manager.h"
#include "ui/battle/battle_ways.h"
#include "ui/expedition/expedition_formation_window.h"
#include "ui/expedition/expedition_window.h"
#include "ui/modes/back_to_page.h"

namespace {

void OpenTeamFor(const novice_expedition_raw* level) { BackToPage<UIExpeditionFormaitonWindow>(level); }

void OpenNextLevel() {
    if (const auto* next = ExpeditionPveBattleInfo::NextLevelData()) OpenTeamFor(next);
}

void OpenTeam() { OpenTeamFor(BattleInfoManager::Instance().LatestExpeditionPveBattleInfo()->ExpeditionRawData); }

GATHERED(BattleWays& ways) {
    ways[protocol::BattleModeRookieCampaign] = {OpenNextLevel, OpenTeam, UIExpeditionWindow::BackShow,
                                                UIExpeditionWindow::BackShow};
}

}  // namespace
