/*
 * Adapts the shared result view to battles of the nation war and registers it for that battle
 * mode. Everything shown is derived from the latest nation war battle, which leads to its level
 * and from there to the nation. The buttons are priced in the nation's own energy, and parts of
 * the shared view that have no use here are overridden with empty bodies.
 */
#include "config/l_levels_raw.h"
#include "config/loc.h"
#include "config/nation_war_info_raw.h"
#include "config/nation_war_level_raw.h"
#include "config/system_config.h"
#include "items/common_item_data.h"
#include "services/battle/battle_info_manager.h"
#include "services/nation_war/nation_war_service.h"
#include "services/service_manager.h"
#include "ui/battle/UI_Campaign_Result.h"
#include "ui/battle/result/pve_result_view.h"
#include "ui/common/toast.h"

namespace {

class NationWarResultView : public PveResultView {
    // Looked up on each call and not stored, so the view keeps no pointer to a battle that a later
    // one replaces.
    const NationWarPveBattleInfo& Info() const {
        return Need(BattleInfoManager::Instance().LatestNationWarPveBattleInfo(), "battle of the nation war");
    }
    const nation_war_level_raw& Level() const { return *Info().NationWarLevelData; }
    // May be null, so each caller checks it before use.
    const NationWarData* Nation() const { return Service<NationWarService>().GetNationWarDataByLevelId(Level().id); }

    void InitializeLevelTitle() override {
        if (const NationWarData* nation = Nation())
            mMain->m_LevelName->SetText(Loc("LOC_BATTLE_RESULT_LEVEL", Loc<l_levels_raw>(nation->NationWarInfo->name),
                                            Loc<l_levels_raw>(Level().name)));
    }

    void SetModeController() override {
        mMain->m_c2->SetSelectedPage(battle::UI_Campaign_Result::Page_c2::nation_war);
        mMain->m_EnergyRes->m_Buy->SetSelectedIndex(0);  // this energy is not for sale
    }

    // Undoes the index set in SetModeController, so that hiding the buy button does not outlast
    // this view.
    void OnHide() override {
        PveResultView::OnHide();
        mMain->m_EnergyRes->m_Buy->SetSelectedIndex(1);
    }

    // --- Costs

    void ShowPrice(common::UI_Button_BattleWithValue& button, int amount) const {
        // If the nation is missing, the price is marked as not affordable.
        const NationWarData* nation = Nation();
        button.SetNationWarEnergyAmount(amount, nation && nation->LeftEnergy() >= amount);
    }

    void UpdateButtonsState() override {
        // The next level has its own price, and is priced only if it exists. Fighting again and
        // editing the team both lead to the same level, so they share one cost.
        if (mInfo->HasNextLevel()) ShowPrice(*mMain->m_BtnNextLevel, mInfo->GetNextLevelEnergyCost());
        ShowPrice(*mMain->m_BtnReFight, mInfo->GetEnergyCost());
        ShowPrice(*mMain->m_BtnEditFormation, mInfo->GetEnergyCost());
        UpdateCostRes();
    }

    void UpdateCostRes() override {
        const NationWarData* nation = Nation();
        if (const auto energy = CommonItemData::CreateCommonItemData(SystemConfig::NationWarDummyEnergyItemType, 1))
            mMain->m_EnergyRes->m_icon->SetUrl(energy->SmallIconPath());
        // Shows the energy left against the recovery number, such as 3/10, with 0 on the left if
        // the nation is missing.
        mMain->m_EnergyRes->m_title->SetText(
            fmt::format("{}/{}", nation ? nation->LeftEnergy() : 0, SystemConfig::NationWarEnergyRecoverNumber));
    }

    bool CheckEnergyEnough(bool isNext) override {
        // There may be no next level. In that case, or without a nation, the answer is false and
        // no toast appears.
        const nation_war_level_raw* row = isNext ? Info().NextLevelData() : &Level();
        const NationWarData* nation = Nation();
        if (!row || !nation) return false;
        const NationWarLevelData* level = nation->GetLevelDataById(row->id);
        if (nation->IsCostItemEnough(level)) return true;
        // The check itself tells the player what is lacking, so a caller need not show a message
        // of its own.
        Toast().Set(nation->GetLackingEnergyStr(level)).Show();
        return false;
    }

    // These overrides switch off the timer, the supply window, item clicks and boosts for this
    // mode.
    void OnTimerUpdate() override {}
    void ShowSupplyWindow() override {}
    void OnItemClick(ui::EventContext&) override {}
    bool OffersBoosts() const override { return false; }
};

GATHERED(PveResultViews& views) { views.Add<NationWarResultView>(protocol::BattleModeNationWar); }

}  // namespace
