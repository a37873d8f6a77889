#include "ui/nation_war/nation_at_war.h"

#include "config/system_config.h"
#include "services/nation_war/nation_war_service.h"
#include "services/service_manager.h"
#include "ui/modes/end_of_mode.h"
#include "ui/modes/keys_of_mode.h"

void WatchEndOfWar(WhileShown& window, const NationWarData& nation, const Callback<void()>& leave) {
    int64_t seconds = 0;
    const bool isOpen = Service<NationWarService>().CheckIsOpened(nation.NationId(), seconds);
    LeaveWhenOver(window, isOpen ? seconds : 0, "LOC_NATIONWAR_EXPIRED", leave);
}

void ShowEnergyInTopBar(const NationWarData& nation) {
    ShowKeysInTopBar(SystemConfig::NationWarDummyEnergyItemType, nation.LeftEnergy(),
                     SystemConfig::NationWarEnergyRecoverNumber);
}
