// The campaign's card in the selection of battle modes.
#include "config/campaign_level_raw.h"
#include "config/loc.h"
#include "services/campaign/campaign_service.h"
#include "services/lobby/system_unlock_service.h"
#include "services/service_manager.h"
#include "ui/campaign/campaign_formation_window.h"
#include "ui/campaign/campaign_window.h"
#include "ui/lobby/UI_Button_BattleMode_Item.h"
#include "ui/modes/battle_mode_card.h"

namespace {

// Adds a strip to the common card that leads straight to the formation window of the current
// level. The level is looked up again on each tap, so the strip opens the level that is current
// then, even if the card still shows an older name.
class CampaignViewImpl : public UIBattleModeItemViewController {
    static const campaign_level_raw* LastLevel() {
        return Service<CampaignService>().CampaignData().CurrentBattleLevel();
    }

    void UpdateItem(const mode_list_raw& mode, ListTransitionController& list) override {
        UIBattleModeItemViewController::UpdateItem(mode, list);
        const campaign_level_raw* level = LastLevel();
        // Without a current level, the strip gets neither texts nor a click handler.
        if (!level) return;
        mItem->m_c2->SetSelectedIndex(Service<SystemUnlockService>().IsSystemUnlocked(protocol::SysCampaignModeJump));
        lobby::UI_CampainLevel_Jump& strip = *mItem->m_CampainLevel_Jump;
        strip.onClick.Add(this, &CampaignViewImpl::OnCampaignJumpLastLevel);
        strip.m_HardName->SetText(Loc(fmt::format("LOC_CAMPAIGN_HARD_{}", level->hard)));
        strip.m_LevelName->SetText(Loc("LOC_CAMPAIGN_JUMP_LEVEL", level->campaign, level->level));
    }

    void OnCampaignJumpLastLevel(ui::EventContext& context) {
        const campaign_level_raw* level = LastLevel();
        if (!level) return;
        // Keeps the tap from also reaching the card around the strip. This comes after the null
        // check, so without a level the tap goes on to the card.
        context.StopPropagation();
        UICampaignFormationWindow::Show(level);
    }

    void TryShowWindow() override { UICampaignWindow::Show(); }
};

GATHERED(BattleModeCards& cards) { cards.Add<CampaignViewImpl>(protocol::BattleModeCampaign); }

}  // namespace
