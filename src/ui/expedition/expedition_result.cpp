/*
 * Adapts the shared result screen to expedition battles: it titles the screen with the latest
 * battle's level, if there is one, and selects the first_voyage page. Registering the view under
 * BattleModeRookieCampaign ties it to that battle mode.
 */
#include "config/l_levels_raw.h"
#include "config/loc.h"
#include "config/novice_expedition_raw.h"
#include "services/battle/battle_info_manager.h"
#include "ui/battle/UI_Campaign_Result.h"
#include "ui/battle/result/pve_result_view.h"

namespace {

class ExpeditionResultView : public PveResultView {
    void InitializeLevelTitle() override {
        if (const auto* info = BattleInfoManager::Instance().LatestExpeditionPveBattleInfo())
            mMain->m_LevelName->SetText(Loc<l_levels_raw>(info->ExpeditionRawData->name));
    }

    void SetModeController() override {
        mMain->m_c2->SetSelectedPage(battle::UI_Campaign_Result::Page_c2::first_voyage);
    }
};

GATHERED(PveResultViews& views) { views.Add<ExpeditionResultView>(protocol::BattleModeRookieCampaign); }

}  // namespace
