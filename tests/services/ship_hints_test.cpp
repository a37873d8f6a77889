// The red dots and totals of the development screens, and the hangar's filter.
#include "services/hangar/ship_hints.h"

#include "config/buff_info_raw.h"
#include "config/ship_info_raw.h"
#include "sandbox/books/books.h"
#include "services/hangar/ship_filter.h"
#include "services/owner_test.h"
#include "services/profile/user_service.h"

namespace {

struct ShipHints : OwnerTest {
    void Give(int item, int amount) {
        Server([&](sandbox::Player& player) { sandbox::Grant(player, {{item, amount}}, {}); });
    }
};

TEST_F(ShipHints, TheTotalAttributeIncludesCrewsButTheShownBonusDoesNot) {
    EnterWith([](protocol::PlayerAssets& assets) {
        *assets.mutable_ships()->add_ships() = Ship(1, 101);  // 235 attack
        for (const uint32_t kind : {11011, 12011}) {          // a set: 12 % attack
            auto& post = *assets.mutable_crew_ship_infos()->add_crew_ships();
            post.set_ship_id(1);
            *post.mutable_crew() = Crew(kind, kind);
        }
        auto& line = *assets.mutable_hall_upgrade_info()->add_hall_upgrade_info();
        line.set_hall_upgrade_id(1);
        line.set_hall_upgrade_lv(2);  // 2 %
    });
    Service<UserService>().UpdatePlayerPvpScore(100, 100);  // 0.5 %
    const ShipItemData& ship = *Ships().GetShip(1);
    EXPECT_NEAR(GetPlayerShipTotalAttributeValue(ship, EnumShipInfoAttr::ATTACK), 235 * 1.145, 0.01);
    EXPECT_EQ(GetAdditionalAttrForUI(ship, EnumShipInfoAttr::ATTACK, 280, false), 6 + 1);  // 5.6 and 1.4
}

TEST_F(ShipHints, SkillsHaveARedDotWhileABookCanRaiseThem) {
    Enter("admiral");
    const ShipItemData& twin = *Ships().GetShipsByShipCfgId(201).front();  // a second one raises no skill
    const ShipItemData& epic = *Ships().GetShipsByShipCfgId(103).front();  // the player has books for it
    EXPECT_EQ(GetAvaSkillUpCount(twin), 8);                                // two of its three skills have four steps
    EXPECT_FALSE(IsShowSkillRedDot(twin));
    EXPECT_TRUE(IsShowSkillRedDot(epic));
    for (const auto& skill : epic.Skills()) skill->SetLevel(5);
    EXPECT_FALSE(IsShowSkillRedDot(epic));
}

TEST_F(ShipHints, AscensionHasADotWhenItCanBePaidAndTheRankAllowsIt) {
    auto ascended = Ship(3, 102, 2);
    ascended.set_ascension_lv(2);
    EnterWithShips({Ship(1, 101), Ship(2, 102, 2), ascended});
    EXPECT_FALSE(IsShowAscendRedDot(*Ships().GetShip(2)));
    for (const int item : {241, 242}) Give(item, 99);
    Give(2, 1'000'000);
    EXPECT_TRUE(IsShowAscendRedDot(*Ships().GetShip(2)));
    EXPECT_FALSE(IsShowAscendRedDot(*Ships().GetShip(1)));  // a common ship
    EXPECT_FALSE(IsShowAscendRedDot(*Ships().GetShip(3)));
}

TEST_F(ShipHints, TheShipFilterMatchesItsSelectedEntries) {
    ShipItemList all;
    for (const auto& [kind, rank] : {std::pair{101, 1}, {102, 2}, {202, 3}, {204, 5}, {305, 4}})
        all.push_back(std::make_shared<ShipItemData>(all.size() + 1, ShipDevelopment{.rank = rank},
                                                     ship_info_raw::GetData(kind), nullptr, false, false));
    const auto kept = [&](ShipFilterKind kind, const std::vector<int>& values) {
        ShipItemList ships = all;
        FilterShips(ships, kind, values);
        std::string ids;
        for (const auto& ship : ships) ids += std::to_string(ship->Id());
        return ids;
    };
    using enum ShipFilterKind;
    EXPECT_EQ(kept(Rank, {}), "12345");
    EXPECT_EQ(kept(Rank, {0}), "12");
    EXPECT_EQ(kept(Rank, {3, 1}), "34");
    EXPECT_EQ(kept(Rarity, {3}), "5");
    EXPECT_EQ(kept(Color, {0}), "13");
    EXPECT_EQ(kept(Tag, {4}), "45");
    EXPECT_EQ(kept(Halo, {4}), "5");  // critical chance
    EXPECT_EQ(kept(Halo, {6}), "4");  // resistance
    const int nation = std::exchange(ship_info_raw::GetData(101)->nation, 8);
    EXPECT_EQ(kept(Nation, {6, 2}), "15");
    ship_info_raw::GetData(101)->nation = nation;

    buff_info_raw fire;
    fire.icon = "Burn02";
    EXPECT_TRUE(CheckBuffAvailable(fire, {1082}));
    fire.overlap_type = 5;
    EXPECT_FALSE(CheckBuffAvailable(fire, {1082}));
    EXPECT_TRUE(CheckBuffAvailable(fire, {5}));
}

}  // namespace
