#include "config/system_config.h"

#include "base/log_watch.h"
#include "config/test_database.h"
#include "items/item_kinds.h"
#include "items/prices.h"

TEST(SystemConfig, ReadsExistingRowsAndReportsMissingOnes) {
    OpenTestDatabase(
        "insert into system_config_raw (id, value) values (201, 25), (10000, 1000), (710, 30), (20000, 2), (20001, 5),"
        " (3001, 351), (3004, 10), (100006, 160), (203, 15), (206, 10)");
    ExpectError("system_config_raw has no row");
    SystemConfig::Initialize();

    EXPECT_TRUE(WasLogged("system_config_raw has no row 222"));
    EXPECT_FALSE(WasLogged("no row 201"));
    EXPECT_EQ(SystemConfig::RecoverPercentageOnBattleRoundEnd, 0.25f);
    EXPECT_EQ(SystemConfig::MaxTimeToActInBattle, 1000);
    EXPECT_EQ(SystemConfig::PvpOpponentRecordDiffMin, -30);
    EXPECT_EQ(ShipLvUpXpItemCost()->CfgId(), 2);
    EXPECT_EQ(SystemConfig::ScrollIdArray[1], 351);
    EXPECT_EQ(SystemConfig::ScrollMaxCountArray[1], 10);
    EXPECT_EQ(SystemConfig::ShipRarity_SkillBasicPower_Map.at(6), 160);
    EXPECT_EQ(SystemConfig::PlayerPowerTypeCount, 9);
    EXPECT_EQ(SystemConfig::BattleModeCount, 12);
    EXPECT_EQ(SystemConfig::ShipColorTypeCount, 5);

    using enum ShipColorAgainstEffectType;
    EXPECT_EQ(SystemConfig::CalculateShipColorTypeEffectExtraCritRate(ColorEffectStrong), 0.15f);
    EXPECT_EQ(SystemConfig::CalculateShipColorTypeEffectExtraCritRate(ColorEffectWeak), -0.1f);
    EXPECT_EQ(SystemConfig::CalculateShipColorTypeEffectExtraCritRate(ColorEffectNormal), 0);
}
