// Defines which screen follows a battle of the expedition.
#include "battle/records/pve_battle_infos.h"
#include "services/battle/battle_info_manager.h"
#include "services/expedition/expedition_service.h"
#include "services/service_manager.h"
#include "ui/battle/battle_ways.h"
#include "ui/expedition/expedition_formation_window.h"
#include "ui/expedition/expedition_window.h"
#include "ui/modes/back_to_page.h"

namespace {

// The parameter must remain a pointer to const, because the window's SetData unpacks exactly that
// type from its std::any.
void OpenFormationFor(const novice_expedition_raw* level) { BackToPage<UIExpeditionFormaitonWindow>(level); }

void OpenNextLevel() {
    // After the last level there is no next row, and no window is opened.
    if (const auto* next = ExpeditionPveBattleInfo::NextLevelData()) OpenFormationFor(next);
}

void OpenFormation() {
    OpenFormationFor(BattleInfoManager::Instance().LatestExpeditionPveBattleInfo()->ExpeditionRawData);
}

const char* ReplayWarning() {
    // Needs a recorded expedition battle, as OpenFormation does, because the record is
    // dereferenced at once.
    const auto& level = *BattleInfoManager::Instance().LatestExpeditionPveBattleInfo()->ExpeditionRawData;
    // A null result means that the replay needs no warning. The text is the one StartBattle uses
    // when a won level is started from the formation window.
    return Service<ExpeditionService>().ExpeditionData().IsWon(level) ? kVoyageBringsNothing : nullptr;
}

GATHERED(BattleWays& ways) {
    ways[protocol::BattleModeRookieCampaign] = {.nextLevel = OpenNextLevel,
                                                .team = OpenFormation,
                                                .levels = UIExpeditionWindow::BackShow,
                                                .map = UIExpeditionWindow::BackShow,
                                                .replayWarning = ReplayWarning};
}

}  // namespace
