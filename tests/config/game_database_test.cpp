// Tests the game's own tables.
#include "base/log_watch.h"
#include "base/singleton.h"
#include "config/attribute_raw.h"
#include "config/battle_npc_raw.h"
#include "config/campaign_level_raw.h"
#include "config/crew_enchant_info_raw.h"
#include "config/crews_attr_type_raw.h"
#include "config/crews_info_raw.h"
#include "config/fleet_boss_raw.h"
#include "config/force_init_tables.h"
#include "config/hall_upgrade_raw.h"
#include "config/nation_war_opentime_raw.h"
#include "config/record_classes.h"
#include "config/ship_ascend_stat_raw.h"
#include "config/ship_levelup_stat_raw.h"
#include "config/system_config.h"
#include "config/test_database.h"
#include "protocol/battle/battle_team.pb.h"

namespace {

TEST(GameDatabase, EveryTableLoads) {
    OpenGameDatabase();
    const auto records = AllRecordClasses();
    for (const RecordClass& record : records) EXPECT_NO_THROW(record.load()) << record.table->name;
    EXPECT_EQ(records.size(), 258u);
}

// Numbers that tables derive from their rows
std::vector<double> DerivedState() {
    const auto& fleetOfFirstLevel =
        *battle_npc_raw::GetNPCListByLevelId(campaign_level_raw::GetDataList().at(0)->id, protocol::BattleModeCampaign);
    EXPECT_EQ(fleetOfFirstLevel.front(),
              battle_npc_raw::GetData(fleetOfFirstLevel.front()->id));  // a row of this database
    const crews_info_raw& crew = *crews_info_raw::GetDataList().at(0);
    return {double(attribute_raw::GetBasicAttrRawList().size()),
            attribute_raw::sAttrPowerFactor[0],
            double(attribute_raw::GetShowInUpgradeViewAttrRawList().size()),
            double(ship_levelup_stat_raw::MaximumLevel),
            ship_ascend_stat_raw::GetAscendAttrsAddition(1, 1)->percent[0],
            double(hall_upgrade_raw::UPGRADE_TYPE_COUNT),
            double(hall_upgrade_raw::MAX_UPGRADE_LEVEL),
            double(crews_attr_type_raw::MainAttrTypes.size()),
            double(crews_attr_type_raw::MinorAttrTypes.size()),
            double(crews_info_raw::MaximumStars),
            double(crews_info_raw::HighestRarity),
            double(crews_info_raw::CrewSlotCount),
            double(crews_info_raw::AccessorySlotCount),
            double(crew.GetBuyPrice()),
            double(crew.GetSellPrice()),
            double(fleetOfFirstLevel.size()),
            double(crew_enchant_info_raw::EnchantTypeDesc().size()),
            double(nation_war_opentime_raw::MAX_ID),
            double(fleet_boss_raw::sFleetBossRawForAllDifficulties.size())};
}

TEST(GameDatabase, ReloadingTablesGivesTheSameDerivedData) {
    OpenGameDatabase();
    SystemConfig::Initialize();
    ExpectError("LevelUpCurve/");  // the growth curves are in bundles
    ExpectError("levelup_curve not found");
    ForceInitTables(true);
    const auto first = DerivedState();
    ForceInitTables(true);
    EXPECT_EQ(DerivedState(), first);
    OpenGameDatabase();  // simulates an update
    ForceInitTables(false);
    EXPECT_EQ(DerivedState(), first);
    for (const size_t index : {0, 3, 5, 6, 7, 9, 11, 13, 15, 16}) EXPECT_GT(first[index], 0) << index;
    DestroySingletons();
}

}  // namespace
