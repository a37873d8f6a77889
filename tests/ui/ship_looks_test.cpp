/*
 * Checks which flags and skins a ship may wear and when a new scene is marked with a red dot.
 * FlagFits is tested directly on a flag built by hand. The service tests send requests to the
 * sandbox server and compare its return codes, and the scene test follows the lists that a window
 * proxy publishes while notices arrive.
 */
#include "config/ship_flag_raw.h"
#include "config/ship_info_raw.h"
#include "protocol/player/scene.pb.h"
#include "rules/ship_flags.h"
#include "sandbox/books/books.h"
#include "services/hangar/ship_customization_service.h"
#include "services/hangar/ship_scene_service.h"
#include "services/owner_test.h"
#include "ui/hangar/looks/ship_scene_window_proxy.h"

namespace {

struct ShipLooksWindowsTest : OwnerTest {};

TEST_F(ShipLooksWindowsTest, AFlagIsLimitedToItsSlotAndShips) {
    const ship_info_raw& ship = *ship_info_raw::GetData(103);
    ship_flag_raw flag{};
    // Hang points count from 1 and the slots passed to FlagFits from 0, so point 2 is slot 1.
    flag.hang_point = {2};
    EXPECT_FALSE(FlagFits(flag, ship, 0));
    EXPECT_TRUE(FlagFits(flag, ship, 1));
    flag.nation_limit = {2, 3};
    EXPECT_FALSE(FlagFits(flag, ship, 1));
    // A limit to this very ship overrides the nations, which had just ruled it out. The slot still
    // has to match, and other ships stay excluded.
    flag.ship_limit = 103;
    EXPECT_TRUE(FlagFits(flag, ship, 1));
    EXPECT_FALSE(FlagFits(flag, ship, 2));
    EXPECT_FALSE(FlagFits(flag, *ship_info_raw::GetData(203), 1));
}

TEST_F(ShipLooksWindowsTest, AShipOnlyWearsOwnedSkinsAndFlagsThatFit) {
    EnterWithShips({Ship(1, 104), Ship(2, 202)});
    EXPECT_EQ(Finish(Service<ShipCustomizationService>().SendShipSkinChgReqMsg(1, 1))->ret(),
              protocol::RcShipSkinNotFound);
    // Before this grant the server does not find skin 1; afterwards it accepts the skin for ship 1
    // and rejects it for ship 2, which is of another kind.
    Server([](sandbox::Player& player) { sandbox::Grant(player, {{3201}, {3302}}, protocol::IcsGm); });
    EXPECT_EQ(Finish(Service<ShipCustomizationService>().SendShipSkinChgReqMsg(2, 1))->ret(), protocol::RcShipNotMatch);
    EXPECT_EQ(Finish(Service<ShipCustomizationService>().SendShipSkinChgReqMsg(1, 1))->ret(), protocol::RcOk);
    EXPECT_EQ(Finish(Service<ShipCustomizationService>().SendShipFlagChgReqMsg(2, {0, 2, 0}))->ret(),
              protocol::RcShipNotMatch);
    // The list holds one flag per slot, with 0 for an empty one. Flag 1 is not owned, and that
    // fails the whole request although flag 2 is owned.
    EXPECT_EQ(Finish(Service<ShipCustomizationService>().SendShipFlagChgReqMsg(1, {1, 2, 0}))->ret(),
              protocol::RcShipFlagNotFound);
    for (const uint32_t flag : {2, 5})  // the first is already owned, the second not for sale
        EXPECT_EQ(Finish(Service<ShipCustomizationService>().SendBuyShipFlagReqMsg(flag))->ret(), protocol::RcErr);
    EXPECT_EQ(Service<ShipCustomizationService>().Flags, std::vector{2});

    EXPECT_TRUE(Service<ShipCustomizationService>().IsNewSkin(1));
    Service<ShipCustomizationService>().ClearOnLogout();
    EXPECT_FALSE(Service<ShipCustomizationService>().IsHasNewSkin());
}

TEST_F(ShipLooksWindowsTest, ANewSceneHasARedDotUnlessItIsOnDisplay) {
    using Type = ShipSceneWindowModel::SceneItemType;
    Enter();
    ShipSceneMainWindowProxy proxy("scenes");
    std::vector<ShipSceneMainWindowProxy::Entry> entries;
    // Listening starts before Show, so that the first list is received too; entries holds the
    // latest one from then on.
    proxy.OnUpdateSceneItemModeList.Add(&listener, [&](const auto& listed) { entries = listed; });
    proxy.Show();
    // The second scene is put on display before its notice arrives. It therefore stays Normal,
    // while the third gets the red dot.
    proxy.SetCurrentItemMode(entries.at(1));
    for (const int scene : {2, 3}) {
        protocol::GetNewSceneNtfMsg notice;
        notice.set_scene_id(scene);
        Tell(notice);
    }
    const auto types = [&] {
        std::vector<Type> all;
        for (const auto& entry : entries) all.push_back(entry->ItemType);
        return all;
    };
    EXPECT_EQ(types(), (std::vector{Type::Using, Type::Normal, Type::RedDot, Type::Locked}));
    // Closing the window counts as having seen the scenes: the dot goes, and the service reports
    // nothing new.
    proxy.Hide();
    EXPECT_EQ(types(), (std::vector{Type::Using, Type::Normal, Type::Normal, Type::Locked}));
    EXPECT_FALSE(Service<ShipSceneService>().IsHasNewScene());
}

}  // namespace
