/*
 * Shows the siege on its card in the list of battle modes. UpdateItem sets the red point and then
 * calls OnTimerUpdate, which rewrites the stage and the countdown from the service's current data.
 * Nothing is cached between updates, so the card follows a siege that appears, changes stage or
 * goes away.
 */
#include "config/loc.h"
#include "config/localized_units.h"
#include "config/system_config.h"
#include "framework/time_manager.h"
#include "protocol/battle/battle_team.pb.h"
#include "services/service_manager.h"
#include "services/siege/fleet_siege_helper.h"
#include "services/siege/fleet_siege_service.h"
#include "ui/lobby/UI_Button_BattleMode_Item.h"
#include "ui/modes/battle_mode_card.h"
#include "ui/siege/fleet_siege_window.h"

namespace {

// Returns null without siege data or a battle. The service's data owns the object, so the pointer
// is fetched again for each update.
FleetSiegeData::BattleData* CurrentSiege() {
    const auto& siege = Service<FleetSiegeService>().Data();
    return siege ? siege->Battle.get() : nullptr;
}

class FleetSiegeImpl : public UIBattleModeItemViewController {
    void UpdateItem(const mode_list_raw& mode, ListTransitionController& list) override {
        UIBattleModeItemViewController::UpdateItem(mode, list);
        mItem->m_ShowRedPoint->SetSelectedIndex(FleetSiegeHelper::HasReward() && FleetSiegeHelper::CanTakeReward());
        OnTimerUpdate();
    }

    void OnTimerUpdate() override {
        FleetSiegeData::BattleData* siege = CurrentSiege();
        const auto stage = siege ? siege->Stage() : protocol::FbstNone;
        const bool isOver = stage == protocol::FbstNone || stage == protocol::FbstEnd;
        const int64_t end = siege ? siege->CurrentStageEndTime() : 0;
        // Without a siege, end is 0 and this gives 0 instead of a negative time.
        const int64_t left = std::max<int64_t>(end - ServerNow(), 0);
        // Only a wait between sieges can be far away. With a limit of 3600, 7200 seconds left
        // hides the countdown, while exactly 3600 still shows it.
        const bool isFarAway = isOver && left > SystemConfig::FleetSiegeNxtShowTime;
        mItem->m_Desc->SetText(Loc(fmt::format("LOC_FLEET_SIEGE_STAGE_{}", static_cast<int>(stage))));
        mItem->m_n50->SetText(Loc(isFarAway ? "LOC_FLEET_SIEGE_STAGE_5"
                                  : isOver  ? "LOC_SIEGE_NEXT_SIEGE"
                                            : "LOC_SIEGE_TIMER_NEXT_PHASE"));
        mItem->m_siegeCountDown->SetText(isFarAway ? "" : HotfixUtils::TimeToLocString(left));
    }

    void TryShowWindow() override { UIFleetSiegeWindow::Show(); }
};

GATHERED(BattleModeCards& cards) { cards.Add<FleetSiegeImpl>(protocol::BattleModeFleetBattle); }

}  // namespace
