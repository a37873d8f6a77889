/*
 * Ties the nation war to helpers shared with other modes, for leaving a window when the mode is
 * over and for showing energy as keys in the top bar.
 */
#include "ui/nation_war/nation_at_war.h"

#include "config/system_config.h"
#include "services/nation_war/nation_war_service.h"
#include "services/service_manager.h"
#include "ui/framework/while_shown.h"
#include "ui/modes/end_of_mode.h"
#include "ui/modes/keys_of_mode.h"

bool IsAtWar(int nationId) {
    int64_t seconds = 0;
    // The service also reports a number of seconds, which is not needed here.
    return Service<NationWarService>().CheckIsOpened(nationId, seconds);
}

void WatchEndOfWar(WhileShown& window, int nationId, const Callback<void()>& leave) {
    // The id is captured by value, so the condition can still be tested after this function has
    // returned.
    LeaveWhenOver(window, Unguarded([nationId] { return IsAtWar(nationId); }), "LOC_NATIONWAR_EXPIRED", leave);
}

void ShowEnergyInTopBar(const NationWarData& nation) {
    ShowKeysInTopBar(SystemConfig::NationWarDummyEnergyItemType, nation.LeftEnergy(),
                     SystemConfig::NationWarEnergyRecoverNumber);
}
