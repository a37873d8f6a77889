#include "config/force_init_tables.h"

#include "config/attribute_raw.h"
#include "config/battle_npc_raw.h"
#include "config/crew_enchant_info_raw.h"
#include "config/crew_price_raw.h"
#include "config/crews_attr_type_raw.h"
#include "config/crews_info_raw.h"
#include "config/fleet_boss_raw.h"
#include "config/fleet_boss_reward_raw.h"
#include "config/hall_upgrade_raw.h"
#include "config/nation_war_opentime_raw.h"
#include "config/ship_ascend_stat_raw.h"
#include "config/ship_levelup_stat_raw.h"

void ForceInitTables(bool forceInit) {
    static int initializedFrom = 0;
    if (initializedFrom == openedConfigDatabases && !forceInit) return;
    attribute_raw::ForceInit();  // first, because other tables need it
    ship_levelup_stat_raw::ForceInit();
    ship_ascend_stat_raw::ForceInit();
    hall_upgrade_raw::ForceInit();
    crews_attr_type_raw::ForceInit();
    crews_info_raw::ForceInit();
    crew_price_raw::ForceInit();
    fleet_boss_raw::ForceInit();
    fleet_boss_reward_raw::ForceInit();
    battle_npc_raw::ForceInit();
    nation_war_opentime_raw::ForceInit();
    crew_enchant_info_raw::ForceInit();
    initializedFrom = openedConfigDatabases;
}
