/*
 * Titles the result of a campaign battle with the names of the chapter and the level, both found
 * through the latest campaign battle's info.
 */
#include "config/campaign_info_raw.h"
#include "config/campaign_level_raw.h"
#include "config/loc.h"
#include "services/battle/battle_info_manager.h"
#include "ui/battle/UI_Campaign_Result.h"
#include "ui/battle/result/pve_result_view.h"

namespace {

class CampaignResultView : public PveResultView {
    void InitializeLevelTitle() override {
        const auto* info = BattleInfoManager::Instance().LatestCampaignPveBattleInfo();
        // If there is no battle info, or the config lacks the chapter, the title is left as it
        // was.
        if (const auto* chapter = info ? campaign_info_raw::GetData(info->CampaignLevelData->campaign) : nullptr)
            mMain->m_LevelName->SetText(
                Loc("LOC_BATTLE_RESULT_LEVEL", chapter->LocName(), info->CampaignLevelData->LocName()));
    }
};

GATHERED(PveResultViews& views) { views.Add<CampaignResultView>(protocol::BattleModeCampaign); }

}  // namespace
