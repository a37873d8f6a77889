// The automatic selection on each page that offers it, for a player with 300 ships and 1,000 crews.
#include "sandbox/books/books.h"
#include "sandbox/books/crews.h"
#include "services/crews/crew_service.h"
#include "services/owner_test.h"
#include "services/profile/player_card_info_data.h"
#include "services/profile/user_service.h"
#include "ui/crews/crew_bag_window.h"
#include "ui/formation/team_presets.h"
#include "ui/hangar/upgrade/immediate_rank_up_window.h"
#include "ui/hangar/upgrade/level_up_proxy.h"

namespace {

struct AutomaticChoices : OwnerTest {
    static constexpr uint32_t kSpare = 100, kShips = 300, kCrews = 1000;

    // The first hundred ships are unchanged. Each of the others has something that the player would miss.
    static protocol::ShipInfo ShipOf(uint32_t id) {
        protocol::ShipInfo ship = Ship(id, id % 2 ? 101 : 201);
        if (id <= kSpare) return ship;
        if (id == kShips) return Ship(id, 105, 5);          // to be levelled up
        if (id == kShips - 1) return Ship(id, 101, 1, 10);  // ready for the next rank
        if (id == kShips - 2) return Ship(id, 203, 4, 40);  // this one too
        if (id % 10 == 0) ship.set_lv(3);
        if (id % 10 == 1) ship.set_ascension_lv(1);
        if (id % 10 == 2) ship.set_ship_blessing_lv_id(10101);
        if (id % 10 == 3) ship.add_skill()->set_lv(2);
        if (id % 10 == 4) ship.set_rank(2);
        return id % 10 == 5 ? Ship(id, 203, 4) : ship;  // a rare one
    }

    void Enlist() {
        std::vector<protocol::ShipInfo> ships;
        for (uint32_t id = 1; id <= kShips; ++id) ships.push_back(ShipOf(id));
        EnterWithShips(ships);
        Service<UserService>().PlayerCardInfo()->DefenceTeamData = {};
        TeamPresets presets;
        LoadTeamPresets(Guard(this, [&](TeamPresets loaded) { presets = std::move(loaded); }));
        Server([](sandbox::Player& player) {
            sandbox::Grant(player, {{2, 10'000'000}}, protocol::IcsGm);
            for (uint32_t id = 1; id <= kCrews; ++id)
                sandbox::PutInCrewBag(player, Crew(id, id < kCrews ? 11011 : 11055));
            for (uint32_t ship = kSpare + 6; ship < kShips; ship += 10)
                sandbox::PutAboard(player, ship, Crew(kCrews + ship, 11011));
        });
        for (uint32_t tens = kSpare; tens < kShips; tens += 10) {
            Ships().SetShipLock(tens + 7, true);
            Ships().SetShipLike(tens + 8, true);
            AddToPreset(*presets->mutable_teams(tens / 10 % 5), *Ships().GetShip(tens + 9));
        }
        Settle();
    }
};

TEST_F(AutomaticChoices, NeverUseValuableShipsOrCrewsWithoutAsking) {
    Enlist();
    const auto isAllThere = [] {
        for (uint32_t id = kSpare + 1; id <= kShips; ++id)
            if (!Ships().IsExist(id)) return testing::AssertionFailure() << "ship " << id << " is gone";
        return testing::AssertionSuccess();
    };
    ShipLvUpViewProxy levels("");
    levels.SetShip(Ships().GetShip(kShips));
    levels.SetIsOneKeyLvUp(true);
    Settle();
    Finish(levels.SendLvUpAck());
    EXPECT_EQ(Ships().GetShipNum(), kShips - kSpare);
    EXPECT_TRUE(isAllThere());

    Show<UIShipImmediateRankUpWindow>();
    Do(R"(tap RankUpButton
          see "Levelled up: *"
          tap Component_MessageBox/Cancel
          tap TabList/4
          tap RankUpButton
          see "Epic or better: *"
          tap Component_MessageBox/Cancel
          tap Immdiate_RankUp_Panel_Transition/Button_Close)");
    EXPECT_TRUE(isAllThere());

    UICrewBagWindow& bag = *Show<UICrewBagWindow>();
    bag.SetShip(Ships().GetShip(kShips));
    bag.InitCrewBag();
    Do(R"(tap CrewBag_Main/Button_Sell
          tap Button_Filter
          tap StarList/1
          tap StarList/5
          tap Button_SelectAll
          tap CrewSell/Button_Sell
          see "*Precious or trained among them:*Gunner*"
          tap Component_MessageBox/LOC_CANCEL)");
    EXPECT_EQ(Service<CrewService>().GetCrewBagMapCount(), kCrews);
}

}  // namespace
