#include "items/ship_power.h"

#include <gtest/gtest.h>

#include "engine/test_folder.h"
#include "items/ship_power_cache.h"

TEST(ShipPower, ChangesOfPowerBelowOneAreNotSaved) {
    ShipPower power(uint64_t{7});
    EXPECT_TRUE(power.IsNeedUpdatePower);
    power.SetShipBasicPower(0.99f);
    EXPECT_FALSE(power.IsWaitSavePowerToLocalCache);
    power.SetShipBasicPower(100);
    power.SetShipCrewPower(20);
    power.UpdateTotalPower();
    EXPECT_TRUE(power.IsWaitSavePowerToLocalCache);
    EXPECT_EQ(power.TotalPower(), 120);

    power.SetShipRaidPower(1);
    power.SetShipMasteryPower(1);
    EXPECT_FALSE(ShipPower(power.Powers).IsNeedUpdatePower);  // power from crews and the Great Hall may be 0
}

TEST(ShipPower, IsThereInTheNextRun) {
    const TestFolder folder;
    ShipPowerCache cache;
    cache.playerPower.set_last_raid_rank(3);
    for (const uint64_t id : {11, 12}) {
        ShipPower ship(id);
        ship.SetTotalPower(50);
        cache.ships[id] = ship.Powers;
    }
    cache.UpdateTotalPowers({cache.ships[11], cache.ships[12]});
    cache.SaveData(5);
    DestroySingletons();

    folder.Use();
    cache.LoadData(5);
    EXPECT_EQ(cache.playerPower.player_total_power(), 100);
    EXPECT_EQ(cache.playerPower.last_raid_rank(), 3);
    EXPECT_EQ(cache.ships.at(12)->ship_total_power(), 50);
    cache.LoadData(6);
    EXPECT_TRUE(cache.ships.empty());
}
