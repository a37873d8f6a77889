#include "config/nation.h"
#include "config/state_tags.h"
#include "config/weapon_kinds.h"

#include <gtest/gtest.h>

TEST(WeaponKinds, EachWeaponHasItsGroup) {
    // guns, torpedoes, bombers, torpedo planes, missiles, lasers
    const std::string groups = "gggt-bbbpppmmmlll-";
    for (int i = -1; i <= 18; ++i) {
        const auto weapon = AttackWeaponType(i);
        const char group = i < 0 || i >= static_cast<int>(groups.size()) ? '-' : groups[i];
        EXPECT_EQ(IsGunType(weapon), group == 'g') << i;
        EXPECT_EQ(IsTorpedoType(weapon), group == 't') << i;
        EXPECT_EQ(IsAirStrikeType(weapon), group == 'b') << i;
        EXPECT_EQ(IsTorpedoPlaneType(weapon), group == 'p') << i;
        EXPECT_EQ(IsAirPlane(weapon), group == 'b' || group == 'p') << i;
        EXPECT_EQ(IsMissileType(weapon), group == 'm') << i;
        EXPECT_EQ(IsLaserType(weapon), group == 'l') << i;
    }
}

TEST(StateTags, EachHasABitOfItsOwn) {
    EXPECT_EQ(ToStateTagMask(StateTagType::None), 1);
    EXPECT_EQ(ToStateTagMask(StateTagType::CantSteal), uint64_t{1} << 22);
    EXPECT_EQ(ToStateTagMask(StateTagType::Taunt), uint64_t{1} << 59);
}

TEST(Nations, OnlyNumbers1To48AreRealNations) {
    for (const int real : {1, 8, 48}) EXPECT_TRUE(IsNormalNation(ENation(real))) << real;
    for (const int other : {-1, 0, 49, 50, 90}) EXPECT_FALSE(IsNormalNation(ENation(other))) << other;
}
