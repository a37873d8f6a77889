#include "ui/nation_war/nation_at_war.h"

#include "config/system_config.h"
#include "services/nation_war/nation_war_service.h"
#include "services/service_manager.h"
#include "ui/framework/while_shown.h"
#include "ui/modes/end_of_mode.h"
#include "ui/modes/keys_of_mode.h"

// Asks again when the time is up, since the next day or an event may keep her at war.
void WatchEndOfWar(WhileShown& window, int nationId, const Callback<void()>& leave) {
    int64_t seconds = 0;
    if (!Service<NationWarService>().CheckIsOpened(nationId, seconds))
        return LeaveWhenOver(window, 0, "LOC_NATIONWAR_EXPIRED", leave);
    window.After(seconds * 1000, [&window, nationId, leave] { WatchEndOfWar(window, nationId, leave); });
}

void ShowEnergyInTopBar(const NationWarData& nation) {
    ShowKeysInTopBar(SystemConfig::NationWarDummyEnergyItemType, nation.LeftEnergy(),
                     SystemConfig::NationWarEnergyRecoverNumber);
}
