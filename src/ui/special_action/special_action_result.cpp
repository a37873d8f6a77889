// The result of a battle in a special action.
#include "config/l_levels_raw.h"
#include "config/loc.h"
#include "config/special_action_info_raw.h"
#include "config/special_action_level_raw.h"
#include "config/system_config.h"
#include "items/item_kinds.h"
#include "services/bag/universal_bag_service.h"
#include "services/battle/battle_info_manager.h"
#include "services/battle/super_raid_service.h"
#include "services/service_manager.h"
#include "services/special_action/special_action_service.h"
#include "services/tournaments/tournament_service.h"
#include "ui/battle/UI_Campaign_Result.h"
#include "ui/battle/result/pve_result_view.h"

namespace {

// An amount of 0 also works when the caller needs just the item's icon.
std::shared_ptr<UniversalItemData> CostOf(int itemId, int64_t amount) {
    return std::make_shared<UniversalItemData>(itemId, amount);
}

// Fills the shared PvE result view for a special action. Most of it branches on HasTwoCosts(): a
// campaign with one cost falls back to the base class, while one with two costs shows and checks a
// second item beside the energy.
class SpecialActionResultView : public PveResultView {
    using Layout = battle::UI_Campaign_Result;

    // Asks the manager again at each call, so no pointer to the battle record is kept between
    // calls.
    const SpecialActionPveBattleInfo& Info() const {
        return Need(BattleInfoManager::Instance().LatestSpecialActionPveBattleInfo(), "battle of a special action");
    }
    const special_action_level_raw& Level() const { return *Info().SpecialActionLevelData; }
    bool HasTwoCosts() const { return SpecialActionService::IsIronTwins(Level().campaign); }

    // Without a config row for the campaign the title keeps its text, but the tournament score
    // below is still handled.
    void InitializeLevelTitle() override {
        if (const auto* action = special_action_info_raw::GetData(Level().campaign))
            mMain->m_LevelName->SetText(
                Loc("LOC_BATTLE_RESULT_LEVEL", Loc<l_levels_raw>(action->name), Loc<l_levels_raw>(Level().name)));
        if (Service<TournamentService>().HasLightingTournamentGetScore) OnLightingTournamentGetScoreEnd();
    }

    // Shows how many turns the battle took, and the fewest that the player has needed.
    void OnLightingTournamentGetScoreEnd() {
        mMain->m_hasLighting->SetSelectedPage(Layout::Page_hasLighting::yes);
        mMain->m_LightingBestRoundNum->SetText(Loc("LOC_BATTLE_BEST_TURNS", Info().GetBestTurnCount()));
        mMain->m_LightingRoundNum->SetText(Loc("LOC_BATTLE_ROUND_NUM", Info().BattleResult->BattleTurnCount));
        // The flag is consumed here, so a later result doesn't show the score again unless the
        // flag is set anew.
        Service<TournamentService>().HasLightingTournamentGetScore = false;
    }

    void SetModeController() override {
        mMain->m_c2->SetSelectedPage(Layout::Page_c2::special_action);
        // The bool serves as the page index: 0 for one cost, 1 for two.
        mMain->m_hasExtraNeedRes->SetSelectedIndex(HasTwoCosts());
        if (!HasTwoCosts()) return;
        const int key = SystemConfig::IronTwinsEntranceKeyItemType;
        mMain->m_ExtraRes->m_icon->SetUrl(CostOf(Level().special_cost_item, 0)->SmallIconPath());
        // Shows the owned keys against the recovery number; 2 keys with a recovery number of 5
        // read "2/5".
        mMain->m_ExtraRes->m_title->SetText(fmt::format("{}/{}", mBagService->Data().GetItemAmount(key),
                                                        SystemConfig::IronTwinsEntranceKeyRecoverNumber));
    }

    // Returns the rate for this level and for the next one. The raid activity has to be chosen for
    // this campaign first, because GetActualRate takes just the statistics and no campaign.
    // Without a next level the second rate is 1.
    Rates CheckSuperRaidRate() override {
        auto& raids = Service<SuperRaidService>();
        const auto& actions = Service<SpecialActionService>();
        raids.InitCurrentSuperRaidActivity(protocol::AsrstSpecialAction, Level().campaign);
        const special_action_level_raw* next = Info().NextLevelData();
        return {raids.GetActualRate(actions.GetStatisticsInfo(Level())),
                next ? raids.GetActualRate(actions.GetStatisticsInfo(*next)) : 1};
    }

    void UpdateButtonsState() override {
        if (!HasTwoCosts()) return PveResultView::UpdateButtonsState();
        const UniversalItemData need = mInfo->BattleNeedRes();
        const int extra = Level().special_cost_item;
        // The amounts are set before the check, so that the check judges the new costs and not the
        // previous ones.
        const auto show = [&](common::UI_Button_BattleWithValue& button, int64_t energy, int64_t extraAmount) {
            button.SetMultiUniversalItem(CostOf(need.CfgId(), energy), CostOf(extra, extraAmount));
            button.CheckMultiUniversalItemEnough();
        };
        // Has to be stored before UpdateCostRes() at the end, which takes no arguments.
        mCostRes = CostOf(need.CfgId(), need.Amount);
        if (mInfo->HasNextLevel())
            show(*mMain->m_BtnNextLevel, mInfo->GetNextLevelEnergyCost(), Info().GetNextLevelExtraCost());
        // Fighting again and editing the formation both lead back to the same level, so they share
        // its costs.
        show(*mMain->m_BtnReFight, need.Amount, Level().special_cost_amount);
        show(*mMain->m_BtnEditFormation, need.Amount, Level().special_cost_amount);
        UpdateCostRes();
    }

    void OnTimerUpdate() override {
        PveResultView::OnTimerUpdate();
        UpdateButtonsState();  // the costs change when a super raid begins or ends
    }

    // With two costs the bag must cover both. If it holds enough energy but too few of the special
    // item, the result is false. For the next level the amounts change, while the item ids still
    // come from the level just fought.
    bool CheckEnergyEnough(bool isNext) override {
        if (!HasTwoCosts()) return PveResultView::CheckEnergyEnough(isNext);
        const UniversalItemData need = mInfo->BattleNeedRes();
        UniversalBagData& bag = mBagService->Data();
        return bag.IsItemCostEnough(need.CfgId(), isNext ? mInfo->GetNextLevelEnergyCost() : need.Amount) &&
               bag.IsItemCostEnough(Level().special_cost_item,
                                    isNext ? Info().GetNextLevelExtraCost() : Level().special_cost_amount);
    }

    void OnHide() override {
        PveResultView::OnHide();
        // Nothing else in this class turns the score page off, so without this it would still be
        // selected when the view is shown again.
        mMain->m_hasLighting->SetSelectedPage(Layout::Page_hasLighting::no);
    }
};

GATHERED(PveResultViews& views) { views.Add<SpecialActionResultView>(protocol::BattleModeSpecialAction); }

}  // namespace
