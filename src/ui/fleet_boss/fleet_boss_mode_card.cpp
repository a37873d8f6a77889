// The fleet boss's card in the selection of battle modes.
#include "services/fleet/fleet_service.h"
#include "services/service_manager.h"
#include "ui/fleet_boss/fleet_boss_scene_window.h"
#include "ui/lobby/UI_Button_BattleMode_Item.h"
#include "ui/modes/battle_mode_card.h"

namespace {

class FleetBossViewImpl : public UIBattleModeItemViewController {
    // Adds the red point to what the base class draws.
    void UpdateItem(const mode_list_raw& mode, ListTransitionController& list) override {
        UIBattleModeItemViewController::UpdateItem(mode, list);
        // The bool serves as the page index: 1 when a reward is waiting, otherwise 0.
        mItem->m_ShowRedPoint->SetSelectedIndex(Service<FleetService>().HasReward());
    }

    void TryShowWindow() override { UIFleetBossSceneWindow::Show(); }
};

// Registers the card under the fleet boss's battle mode, the key by which its controller is
// chosen.
GATHERED(BattleModeCards& cards) { cards.Add<FleetBossViewImpl>(protocol::BattleModeFleetBoss); }

}  // namespace
