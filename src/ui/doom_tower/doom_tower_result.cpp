/*
 * Adapts the PvE result screen to the tower: the floor's title, the best number of rounds, the
 * prices on the buttons and the energy counter. The methods read the latest tower battle through
 * Info and Level. Prices on the buttons and the check in CheckEnergyEnough both rest on
 * EnergyOfFloor, so they agree on what a floor costs.
 */
#include "config/doomtower_level_raw.h"
#include "config/loc.h"
#include "items/item_kinds.h"
#include "services/bag/universal_bag_service.h"
#include "services/battle/battle_info_manager.h"
#include "services/service_manager.h"
#include "ui/battle/UI_Campaign_Result.h"
#include "ui/battle/result/pve_result_view.h"
#include "ui/doom_tower/floor_energy.h"
#include "ui/doom_tower/floor_name.h"

namespace {

class DoomTowerResultView : public PveResultView {
    using Layout = battle::UI_Campaign_Result;

    // Looks the battle up on each call instead of keeping a reference to it.
    const DoomTowerPveBattleInfo& Info() const {
        return Need(BattleInfoManager::Instance().LatestDoomTowerPveBattleInfo(), "battle in the tower");
    }
    const doomtower_level_raw& Level() const { return *Info().DoomTowerLevelData; }

    void InitializeLevelTitle() override { mMain->m_LevelName->SetText(NameOfFloor(Level())); }
    void SetModeController() override {
        mMain->m_c2->SetSelectedPage(Layout::Page_c2::doom_tower);
        mMain->m_BtnNextLevel->m_Caption->SetText(Loc("LOC_DOOMTOWER_NEXT_FLOOR"));
        // The keys are refilled daily, so hide the button to buy them.
        mMain->m_EnergyRes->m_Buy->SetSelectedPage(common::UI_Component_Res::Page_Buy::no);
    }

    void ShowPvePassTime(bool isWin, const PveBattleLevelInfo& info) override {
        PveResultView::ShowPvePassTime(isWin, info);
        const int turns = info.BattleResult->BattleTurnCount, best = info.GetBestTurnCount();
        mMain->m_RoundNum->SetText(Loc("LOC_BATTLE_ROUND_NUM", turns));
        // A best below 1 means no earlier victory and must not enter the minimum. With a best of
        // 10, a win in 8 turns shows 8 and a loss shows 10. With a best of 0, the same win shows 8
        // and a loss leaves the text empty.
        const int shown = !isWin ? best : best < 1 ? turns : std::min(best, turns);  // only victories set a best result
        mMain->m_BestRoundNum->SetText(shown < 1 ? "" : Loc("LOC_BATTLE_BEST_ROUND_NUM", shown));
    }

    // --- Costs

    static void ShowPrice(common::UI_Button_BattleWithValue& button, const doomtower_level_raw& level) {
        const auto cost = EnergyOfFloor(level);
        // A free floor has no cost object and is passed as amount 0 and id 0.
        button.SetDoomTowerEnergyAmount(cost ? static_cast<int>(cost->Amount) : 0, cost ? cost->CfgId() : 0);
        // Index 1 marks a price the bag cannot cover; a free or affordable floor gets 0.
        button.m_cost_state->SetSelectedIndex(cost && !Service<UniversalBagService>().Data().IsItemCostEnough(*cost));
    }

    void UpdateButtonsState() override {
        // After the last floor there is no next price, and this button is left as it was.
        if (const doomtower_level_raw* next = Info().NextLevelData()) ShowPrice(*mMain->m_BtnNextLevel, *next);
        // Both buttons lead to a battle on the same floor, so they carry the same price.
        ShowPrice(*mMain->m_BtnReFight, Level());
        ShowPrice(*mMain->m_BtnEditFormation, Level());
        UpdateCostRes();
    }

    void UpdateCostRes() override {
        const bool isDone = Info().GetBestTimeSec() > 0;
        // A beaten floor without a repeat type falls back to the first type. With a first type of
        // 5 and a repeat type of 0, the counter still shows item 5, although EnergyOfFloor treats
        // the repeat as free.
        const int type =
            isDone && Level().repeat_energy_type >= 1 ? Level().repeat_energy_type : Level().first_energy_type;
        mMain->m_EnergyRes->SetVisible(type != 0);
        if (type == 0) return;
        // This holds the amount the player owns, not the price of a battle.
        mCostRes = std::make_shared<UniversalItemData>(type, mBagService->Data().GetItemAmount(type));
        mMain->m_EnergyRes->SetCommonItemData(mCostRes);
    }

    // More than a query: when the energy is lacking, the call also shows a toast. A missing next
    // floor gives false without one.
    bool CheckEnergyEnough(bool isNext) override {
        const doomtower_level_raw* level = isNext ? Info().NextLevelData() : &Level();
        return level && !TellIfFloorCostsTooMuch(*level);
    }

    // The empty bodies leave timer updates, the supply window and item clicks without effect on
    // this screen.
    void OnTimerUpdate() override {}
    void ShowSupplyWindow() override {}
    void OnItemClick(ui::EventContext&) override {}
};

GATHERED(PveResultViews& views) { views.Add<DoomTowerResultView>(protocol::BattleModeDoomTower); }

}  // namespace
