// A ship's bonuses in battle from its mastery, blessing and crews, and from its owner's hall and rank.
#include "battle/battle_test.h"
#include "config/crews_info_raw.h"
#include "config/hall_upgrade_raw.h"
#include "config/raid_rank_info_raw.h"
#include "items/ship_item_data.h"
#include "protocol/ship/ship_fusion.pb.h"
#include "services/great_hall/hall_attr_modifiers.h"

class ShipDevelopmentTest : public BattleTest {
protected:
    ShipDevelopmentTest() {
        Rows(R"(ship_info id=1 color_type=1 rank=1 hp=10000 skill1=1
                change_attributes id=1 attributes_id=1000 type=0 value=500
                change_attributes id=2 attributes_id=1000 type=1 value=0.1
                change_attributes id=3 attributes_id=1000 type=1 value=0.05
                change_attributes id=4 attributes_id=1000 type=1 value=0.03
                change_attributes id=5 attributes_id=1000 type=0 value=200
                change_attributes id=6 attributes_id=1000 type=1 value=0.02
                hall_upgrade id=1001 upgrade_id=1 upgrade_level=1 color=1 change_attr=1
                hall_upgrade id=2001 upgrade_id=2 upgrade_level=1 color=1 change_attr=2
                hall_upgrade id=3001 upgrade_id=3 upgrade_level=1 color=2 change_attr=2
                mastery_info id=1 change_attribute=3 skill=2
                raid_rank_info id=1 cup_num=0
                raid_rank_info id=2 cup_num=100 rank_bonuses=4
                ship_blessing_level id=101 blessing_id=1 level=1 skill_info_ids=3
                attribute id=1000 attr_name=hp
                item id=1
                item id=2 type=19 relate_id=1
                crews_info id=1 set_type=1
                crews_set_info id=11 set_type=1 crews_bonus=1 set_attr_bonus=5;6 set_passive_bonus1=5)");
        for (int id = 1; id <= 6; ++id) Rows(fmt::format("skill_info id={}", id));
        Begin({{}}, {{}});
        hall_upgrade_raw::ForceInit();
        HallAttrModifiers::sInitOnLogin();
        HallAttrModifiers::sTempHallShipAttrModifiers().UpdateAllColor({{1, 1}, {2, 1}, {3, 1}});

        ship = std::make_shared<ShipItemData>(0, ShipDevelopment{.blessingLvId = 101}, ship_info_raw::GetData(1),
                                              item_raw::GetData(1), false, false);
        protocol::ShipNatureUnlockAckMsg mastery;
        mastery.set_nature_id(1);
        ship->UpdateShipMasteryInfo(mastery);
        ship->SetCrews({std::make_shared<CrewItemData>(crews_info_raw::GetData(1), 1)});
    }
    ~ShipDevelopmentTest() override { HallAttrModifiers::sInitOnLogin(); }

    std::shared_ptr<ShipItemData> ship;
};

TEST_F(ShipDevelopmentTest, OnlyPlayersShipsHaveHallAndRankBonuses) {
    info->PlayerRaidRank = raid_rank_info_raw::GetData(2);
    const struct {
        const char* what;
        bool isPlayerShip;
        int cups;
        float hp;
    } cases[] = {
        {"an opponent's", true, 100, 500 + 200 + 12000},
        {"one without cups has not the player's rank", true, 0, 500 + 200 + 11700},
        {"the player's has not the opponent's hall", true, -1, 200 + 11000},
        {"nobody's", false, 100, 200 + 10700},
    };
    for (const auto& c : cases)
        EXPECT_FLOAT_EQ(BattleShipData(ship, {}, c.isPlayerShip, c.cups).GetShipBasicAttribute(Attr::HP), c.hp)
            << c.what;

    BattleShipData data(ship, {}, false, -1);
    data.SetCrews({});
    data.ReInitializeShipBattleAttr({}, false, -1);
    EXPECT_FLOAT_EQ(data.GetShipBasicAttribute(Attr::HP), 10500);
}

TEST_F(ShipDevelopmentTest, DevelopedSkillsFollowTheShipsOwn) {
    BattleShipData data(ship, {}, false, -1);
    ShipObject object(data, Own(0).Group(), 1);
    object.SkillManager().InitializeSkills();
    std::vector<int> ids;
    for (const BattleSkillData* skill : object.SkillManager().BattleSkills()) {
        ids.push_back(skill->Id());
        EXPECT_EQ(skill->IsNatureSkill, skill->Id() == 1);
    }
    EXPECT_EQ(ids, (std::vector{1, 2, 3, 5}));
    object.Dispose();
}
