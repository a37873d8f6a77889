// Effects of auras and of an enemy's row on a ship's attributes.
#include "battle/battle_test.h"
#include "config/fleet_pvp_aura_raw.h"
#include "config/skill_aura_raw.h"

class ShipAurasTest : public BattleTest {
protected:
    // Ids of auras and their skills. Each adds 100 attack, except the last, which adds 20 % hit points.
    static constexpr int kFlagship = 1, kSuper = 2, kTeam = 3, kTeamHp = 4;
    static constexpr int kRaisesAuras = 11, kLowersAuras = 12;  // by 0.2 and 0.1

    void BeginWith(const std::vector<int>& auraIds, const std::vector<TestShip>& own, const TestShip& foe = {}) {
        Rows(R"(change_attributes id=1 attributes_id=1001 type=0 value=100
                change_attributes id=2 attributes_id=1000 type=1 value=0.2
                skill_aura id=1 aura_type=0 arua_effect=1
                skill_aura id=2 aura_type=0 arua_effect=1 super_aura_type=1
                skill_aura id=3 aura_type=1 arua_effect=1
                skill_aura id=4 aura_type=1 arua_effect=2
                skill_info id=4 type=2 aura_id=4
                skill_passive_enhance id=1 type=34 float_param1=0.2
                skill_passive_enhance id=2 type=35 float_param1=0.1
                skill_info id=11 type=1 passive_enhance=1
                skill_info id=12 type=1 passive_enhance=2)");
        Begin(own, {foe});
        for (ShipObject* ship : Own(0).OwnSide())
            ship->Data().ReInitializeShipBattleAttr(RowsOf<skill_aura_raw>(auraIds), false, -1);
        Own(0).Group().SetUpAuraAttribute(Foe(0).Group());
    }
};

TEST_F(ShipAurasTest, AurasAddUpAtTheStart) {
    const struct {
        const char* what;
        std::vector<int> auras;
        float gain;
    } cases[] = {
        {"the flagship's is raised and lowered", {kFlagship}, 108},
        {"twice", {kFlagship, kFlagship}, 216},
        {"a super aura is not", {kSuper}, 100},
        {"a team aura counts once in a row", {kTeam, kTeam}, 100},
        {"and again after another", {kTeam, kSuper, kTeam}, 300},
    };
    for (const auto& c : cases) {
        BeginWith(c.auras, {{.skills = {kRaisesAuras}}, {}}, {.skills = {kLowersAuras}});
        EXPECT_FLOAT_EQ(Own(1).GetShipAttribute(Attr::ATTACK), 100 + c.gain) << c.what;
    }
    BeginWith({kFlagship}, {{}, {.skills = {kRaisesAuras}}});
    EXPECT_EQ(Own(1).GetShipAttribute(Attr::ATTACK), 200) << "only the flagship raises it";
}

TEST_F(ShipAurasTest, ATeamAuraEndsWhenTheLastShipWithItSinks) {
    BeginWith({kTeamHp, kTeamHp}, {{}, {.skills = {kTeamHp}}, {.skills = {kTeamHp}}});
    Own(1).InstantKill();
    EXPECT_EQ(OwnHp(), (std::vector<float>{1200, 0, 1200}));
    Own(2).InstantKill();
    EXPECT_EQ(OwnHp(), (std::vector<float>{1000, 0, 0}));

    Own(2).ShipRevive(1, 0);
    Own(2).InstantKill();
    EXPECT_EQ(Own(0).GetRealMaxHp(), 1000);
}

TEST_F(ShipAurasTest, AWreckThatHasLeftTheFieldLosesATeamAuraToo) {
    Rows(
        "ship_info id=9 hp=500\n battle_npc id=1 battle_level_id=1 battle_mode=7 round_index=1 ship=9 ship_lv=1 "
        "ship_rank=1 summmon_group=2");
    BeginWith({kTeamHp}, {{}, {.skills = {kTeamHp}}, {.summonGroup = 1}});
    ShipObject& wreck = Own(2);
    wreck.InstantKill();
    Own(0).Group().SummonWarship(2, nullptr);
    ASSERT_NE(&Own(2), &wreck);
    Own(1).InstantKill();
    Own(2).InstantKill();
    Own(0).Group().SummonWarship(1, nullptr);
    EXPECT_EQ(wreck.GetCurrentHp(), 1000);
}

TEST_F(ShipAurasTest, AFleetAuraOnlyAppliesToMatchingShips) {
    const struct {
        const char* columns;
        float ownAttack, foeAttack;
    } cases[] = {
        {"nation=-1 color=-1", 150, 150},
        {"nation=-1 color=-1 active_team_side=1", 100, 150},
        {"nation=-1 color=-1 active_team_side=2", 150, 100},
        {"nation=3;4 color=-1", 150, 100},
        {"nation=-1", 100, 100},
    };
    for (const auto& c : cases) {
        Rows("change_attributes id=1 attributes_id=1001 type=1 value=0.5");
        Rows(fmt::format("fleet_pvp_aura id=1 change_attributes=1 ship_type=-1 rarity=-1 tag=-1 {}", c.columns));
        Begin({{.nation = 4}}, {{}});
        for (ShipObject* ship : {&Own(0), &Foe(0)})
            ship->Data().CalFleetAuraAttribute({fleet_pvp_aura_raw::GetData(1)}, ship->IsPlayerSide());
        EXPECT_EQ(Own(0).GetShipAttribute(Attr::ATTACK), c.ownAttack) << c.columns;
        EXPECT_EQ(Foe(0).GetShipAttribute(Attr::ATTACK), c.foeAttack) << c.columns;
    }
}

TEST_F(ShipAurasTest, AnEnemysRowSetsOrScalesItsAttributesOnce) {
    Rows("battle_npc id=1 npc_factor_hp=1.5 npc_fixed_attack=70 npc_factor_attack=9 npc_fixed_crit_rate=0.25");
    Begin({{}}, {{}});
    for (int time = 0; time < 2; ++time) Foe(0).Data().SetPveEnemyShipInfo({battle_npc_raw::GetData(1)});
    const std::map<Attr, float> expected{
        {Attr::HP, 1500}, {Attr::ATTACK, 70}, {Attr::SPEED, 100}, {Attr::CRIT, 0.25f}, {Attr::CRIT_DMG, 1.5f}};
    for (const auto& [attr, value] : expected) EXPECT_EQ(Foe(0).GetShipAttribute(attr), value);
}
