#include "config/system_config.h"

#include "base/log.h"
#include "config/test_database.h"
#include "items/item_kinds.h"
#include "items/prices.h"

TEST(SystemConfig, FillsWhatItFinds) {
    OpenTestDatabase(
        "insert into system_config_raw (id, value) values (201, 25), (10000, 1000), (710, 30), (20000, 2), (20001, 5),"
        " (3001, 351), (3004, 10), (100006, 160), (203, 15), (206, 10)");
    std::string log;
    const auto oldSink = std::exchange(logSink, [&](LogLevel, const std::string& line) { log += line + "\n"; });
    SystemConfig::Initialize();
    logSink = oldSink;

    EXPECT_NE(log.find("system_config_raw has no row 222"), log.npos);
    EXPECT_EQ(log.find("no row 201"), log.npos);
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
