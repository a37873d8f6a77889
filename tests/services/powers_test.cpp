#include "protocol/player/great_hall.pb.h"
#include "protocol/ship/ship_bag.pb.h"
#include "services/great_hall/hall_service.h"
#include "services/hangar/ship_power_calculator.h"
#include "services/owner_test.h"
#include "services/profile/role_info.h"
#include "services/profile/user_service.h"

namespace {

// Power of a Greywake of level 1 without skills: each attribute of its row times its weight.
constexpr float kGreywake = 185 + 282 + 148 + 565 + 18 + 3 + 47.5f + 24 + 60 + 150 + 15 + 15;
constexpr float kItsAttack = 282, kItsHp = 185;

struct Powers : OwnerTest {
    static int Due() {
        return static_cast<int>(std::ranges::count_if(
            Ships().GetAllShip(), [](const auto& ship) { return ship->Powers()->IsNeedUpdatePower; }));
    }

    void EnterWithGreywakes(uint32_t count) {
        std::vector<protocol::ShipInfo> ships;
        for (uint32_t id = 1; id <= count; ++id) ships.push_back(Ship(id, 101));
        EnterWithShips(ships);
        Step();
    }

    static protocol::HallUpgradeInfo::Info RedAttack(int level) {
        protocol::HallUpgradeInfo::Info line;
        line.set_hall_upgrade_id(1);
        line.set_hall_upgrade_lv(level);
        return line;
    }
};

TEST_F(Powers, ComeFromShipCrewsHallRankAndMasteries) {
    EnterWith([](protocol::PlayerAssets& assets) {
        auto master = Ship(2, 101);
        master.add_nature_scrolls();
        master.add_natures(131);  // 3 % attack, and 2 % more from sets
        *assets.mutable_ships()->add_ships() = Ship(1, 101);
        *assets.mutable_ships()->add_ships() = master;
        for (const uint32_t kind : {11011, 12011}) {  // a set: 12 % attack
            auto& post = *assets.mutable_crew_ship_infos()->add_crew_ships();
            post.set_ship_id(2);
            *post.mutable_crew() = Crew(kind, kind);
        }
        *assets.mutable_hall_upgrade_info()->add_hall_upgrade_info() = RedAttack(2);  // 2 %
    });
    Service<UserService>().UpdatePlayerPvpScore(100, 100);  // 0.5 % of attack and hit points
    const float crew = kItsAttack * 0.12f, hall = kItsAttack * 0.02f, raid = (kItsAttack + kItsHp) * 0.005f;
    const float mastery = kItsAttack * 0.03f + crew * 0.02f;
    const float k = 1 + 4 * (crew + hall + raid + mastery) / 30'000;
    const auto& parts = *Ships().GetShip(2)->Powers()->Powers;
    EXPECT_NEAR(parts.ship_total_power(), (kGreywake + crew + hall + raid + mastery) * k, 0.01);
    EXPECT_NEAR(parts.ship_crew_power(), crew * k, 0.05);  // changes below 1 are not stored
    EXPECT_NEAR(parts.ship_great_hall_power(), hall * k, 0.05);
    EXPECT_NEAR(parts.ship_raid_power(), raid * k, 0.01);
    EXPECT_NEAR(parts.ship_mastery_power(), mastery * k, 0.05);
    EXPECT_EQ(Ships().GetShip(1)->Powers()->Powers->ship_mastery_power(), 0);  // calculated right after the other one

    ShipItemData robot(std::make_shared<protocol::ShipInfo>(Ship(2, 101)));
    ShipPowerCalculator::GetTempShipPowerCalculator().CalcNpcShipAttrPower(robot, 100);
    EXPECT_NEAR(robot.TotalPower(), kGreywake + raid, 0.01);  // includes nothing from the player's ship with that id

    const ShipItemList team{Ships().GetShip(1), nullptr, Ships().GetShip(2)};
    EXPECT_EQ(ShipBagService::GetTeamPowerInt(1, team, nullptr), team[0]->TotalPowerInt() + team[2]->TotalPowerInt());
}

TEST_F(Powers, FivePowersAreCalculatedPerFrame) {
    EnterWithGreywakes(12);
    ASSERT_EQ(Due(), 0);
    Service<UserService>().PlayerCardInfo()->DefenceTeamData = {};  // defenders are updated together
    Ships().UpdateAllShipPower(3);
    EXPECT_EQ(Due(), 0);  // the ships are red
    Ships().UpdateAllShipPower(1);
    EXPECT_EQ(Due(), 7);
    Step(0.02);
    EXPECT_EQ(Due(), 2);

    Ships().UpdateAllShipPower(0);  // during the update
    EXPECT_EQ(Due(), 12);
    protocol::ShipRemoveNtfMsg lost;
    for (uint32_t id = 2; id <= 11; ++id) lost.add_ship_id(id);
    Tell(lost);
    EXPECT_EQ(Due(), 0);
    EXPECT_NEAR(GetPower(Service<UserService>().Data().UserInfo.role(), protocol::PlayerPower), 2 * kGreywake, 1);
}

TEST_F(Powers, AreNotLostWhenThePlayerLeavesEarly) {
    EnterWithGreywakes(12);
    ServiceManager::Instance().ClearOnLogout();  // before the cache was saved
    Step(6);
    EnterGame(kPlayer);
    EXPECT_NEAR(Ships().GetShip(1)->TotalPower(), kGreywake, 0.01);
    Settle();

    for (const auto& ship : Ships().GetAllShip()) ship->NeedPowers().SetTotalPower(7);
    Ships().UpdateAllShipPower(0);
    ServiceManager::Instance().ClearOnLogout();  // before the last seven were calculated
    Enter();
    Step();
    EXPECT_NEAR(Ships().GetShip(1)->TotalPower(), kGreywake, 0.01);
}

TEST_F(Powers, PowersOfLostShipsAreRemovedFromTheCache) {
    EnterWithGreywakes(3);
    ServiceManager::Instance().ClearOnLogout();
    EnterWithGreywakes(1);
    ShipPowerCache stored;
    stored.LoadData(Service<UserService>().Data().UserInfo.player_id());
    EXPECT_EQ(stored.ships.size(), 1u);
}

TEST_F(Powers, TheDefenceTeamsPowerFollowsItsShips) {
    EnterWithGreywakes(3);
    auto& user = Service<UserService>();
    user.UpdatePlayerCardDefendFormation({{0, Ships().GetShip(1)}, {1, nullptr}, {2, Ships().GetShip(3)}});
    protocol::ShipInfoChgNtfMsg notice;
    notice.set_id(3);
    notice.set_rank(1);
    notice.set_lv(9);
    Tell(notice);
    EXPECT_EQ(GetPower(user.Data().UserInfo.role(), protocol::PvpTeamPower),
              1512 + Ships().GetShip(3)->TotalPowerInt());
}

TEST_F(Powers, GrowWithTheGreatHallForShipsOfItsColour) {
    Handle(+[](sandbox::Player&, const protocol::HallUpgradeReqMsg& request, protocol::HallUpgradeAckMsg& answer) {
        *answer.mutable_upgrade_info() = request.upgrade_info();
    });
    EnterWithShips({Ship(1, 101), Ship(2, 201)});
    auto& hall = Service<HallService>();
    const auto hallPowerOf = [](int id) { return Ships().GetShip(id)->Powers()->Powers->ship_great_hall_power(); };
    for (const int level : {1, 2}) Finish(hall.SendHallUpgradeReqMsg(RedAttack(level), {}));
    sandbox.RefuseNext("HallUpgrade");
    Finish(hall.SendHallUpgradeReqMsg(RedAttack(3), {}));
    EXPECT_EQ(hall.GetUpgradeData(1)->UpgradeLevel(), 2);
    EXPECT_NEAR(hallPowerOf(1), kItsAttack * 0.02f, 0.01);  // the levels do not add up
    EXPECT_EQ(hallPowerOf(2), 0);

    protocol::HallUpgradeInfo opponent;
    *opponent.add_hall_upgrade_info() = RedAttack(3);
    HallAttrModifiers::sInitTempForPvpOpponent(opponent);
    const HallAttrModifiers& his = HallAttrModifiers::sTempHallShipAttrModifiers();
    EXPECT_FLOAT_EQ(his.GetShipAttrPercentModifier(1, 1), 0.03f);
    EXPECT_EQ(his.GetShipAttrPercentModifier(5, 1) + his.GetShipAttrPercentModifier(1, 14), 0);
    HallAttrModifiers::sInitTempForPvpOpponent({});
    EXPECT_EQ(his.GetShipAttrPercentModifier(1, 1), 0);
}

}  // namespace
