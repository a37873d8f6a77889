// Defines which screen follows a battle of the campaign.
#include "config/campaign_level_raw.h"
#include "services/battle/battle_info_manager.h"
#include "ui/battle/battle_ways.h"
#include "ui/campaign/campaign_formation_window.h"
#include "ui/campaign/campaign_stories.h"
#include "ui/campaign/campaign_window.h"
#include "ui/campaign/level_select_window.h"
#include "ui/framework/ui_window_manager.h"

namespace {

// Call this only after a campaign battle, because the latest battle info and its level are
// dereferenced directly.
const campaign_level_raw& LastLevel() {
    return *BattleInfoManager::Instance().LatestCampaignPveBattleInfo()->CampaignLevelData;
}

// Returns to the formation window, or opens a new one.
Task<> OpenFormationFor(const campaign_level_raw* level) {
    co_await TellStoriesBefore(level->campaign);
    UIWindowManager::Instance().NavBackToShowWindow<UICampaignFormationWindow>(
        level, Unguarded([level](UICampaignFormationWindow* reached) {
            // Null means that there was no formation window to go back to. Show then also fetches
            // the level's saved team before it opens one.
            if (!reached) UICampaignFormationWindow::Show(level);
        }));
}

void OpenNextLevel() {
    // The last level has no successor, and then nothing opens.
    if (const auto* next = LastLevel().GetNextLevelRaw()) OpenFormationFor(next);
}

void OpenFormation() { OpenFormationFor(&LastLevel()); }

void OpenLevels() { UICampaignLevelSelectWindow::BackShow(LastLevel()); }

GATHERED(BattleWays& ways) {
    // The handlers are matched by position, so keep the order: next level, formation, level
    // selection, campaign window.
    ways[protocol::BattleModeCampaign] = {OpenNextLevel, OpenFormation, OpenLevels, UICampaignWindow::BackShow};
}

}  // namespace
