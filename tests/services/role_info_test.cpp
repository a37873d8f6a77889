#include "services/profile/role_info.h"

#include <gtest/gtest.h>

TEST(RoleInfo, CountersBeyondTheListAreZero) {
    protocol::RoleInfo role;
    EXPECT_EQ(GetPower(role, protocol::PvpTeamPower), 0);
    EXPECT_EQ(GetInfo(role, protocol::HeadquarterLv), 0);

    role.add_other_infos(0);
    role.add_other_infos(12);
    EXPECT_EQ(GetInfo(role, protocol::HeadquarterLv), 1);  // a headquarter has at least this level
    EXPECT_EQ(GetInfo(role, protocol::ShipsTotalCount), 12);
    EXPECT_EQ(GetInfo(role, protocol::ShipMaxLv), 0);
}

TEST(RoleInfo, SettingAPowerGivesTheListItsFullLength) {
    protocol::RoleInfo role;
    role.add_powers(700);
    SetPower(role, protocol::PvpTeamPower, 90);
    EXPECT_EQ(role.powers_size(), 9);
    EXPECT_EQ(GetPower(role, protocol::PlayerPower), 700);
    EXPECT_EQ(GetPower(role, protocol::PvpTeamPower), 90);

    for (int i = 0; i < 3; ++i) role.add_powers(1);  // from a newer server
    SetPower(role, protocol::RaidLastRank, 4);
    EXPECT_EQ(role.powers_size(), 9);
}

TEST(RoleInfo, RobotsHaveTheLowestIds) {
    EXPECT_TRUE(IsPlayerNpc(0));
    EXPECT_TRUE(IsPlayerNpc(10000));
    EXPECT_FALSE(IsPlayerNpc(10001));
    EXPECT_FALSE(IsPlayerNpc((uint64_t{1} << 32) + 1));
}
