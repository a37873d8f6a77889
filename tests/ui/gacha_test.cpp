// Cases of the portal that content/scripts/gacha.txt does not test: the requests of summons, links to the portal, and
// unusual pools.
#include "protocol/operator_data/recharge_shop_config.pb.h"
#include "rules/gacha_odds.h"
#include "sandbox/books/books.h"
#include "sandbox/data_host.h"
#include "sandbox/published.h"
#include "services/activities/activity_service.h"
#include "services/operator_data/backstage_data_manager.h"
#include "services/owner_test.h"
#include "services/settings/system_config_manager.h"
#include "ui/gacha/gacha_chance_view.h"
#include "ui/gacha/gacha_panel_view_proxy.h"
#include "ui/gacha/gacha_slapface_window.h"
#include "ui/gacha/portal_window.h"
#include "ui/lobby/lobby_window.h"
#include "ui/pop_window/notification_pop_window_manager.h"

namespace {

// One note for each summon request, in the order of arrival. It outlives a test, so EnterAs
// empties it before anything else.
std::vector<std::string> sSummonRequests;

// Records the pool, one or ten, and the activities. An answer without ships starts no animation.
void NoteSummon(sandbox::Player&, const protocol::GachaReqMsg& request, protocol::GachaAckMsg&) {
    // The pool comes first, and a consume_cfg_id other than 0 marks ten draws: pool 331003 with
    // one gives "331003 x10", without it "331003 x1".
    std::string note = fmt::format("{} x{}", request.gacha_cfg_id(), request.consume_cfg_id() ? 10 : 1);
    // An id of 0 adds nothing. Since tests compare whole notes, an offer that should not have been
    // sent fails them just as a missing one does.
    const auto add = [&](const char* name, int id) { note += id ? fmt::format(" {}={}", name, id) : ""; };
    for (const int id : request.gacha_activity_id()) add("boost", id);
    for (const int id : request.gacha_extra_ship_activity_id()) add("ship", id);
    for (const int id : request.gacha_extra_draw_activity_id()) add("draw", id);
    add("ten", request.gacha_ten_times_draw_must_give_activity_id());
    add("new", request.gacha_new_player_draw_activity_id());
    add("new_ten", request.gacha_new_player_ten_times_draw_must_give_activity_id());
    add("advert", request.ads_cfg_id());
    sSummonRequests.push_back(note);
}

struct GachaWindowsTest : OwnerTest {
    using Notes = std::vector<std::string>;

    // CheckVersion reads the tables from the sandbox's data host before the player enters. A test
    // that publishes a table of its own therefore has to do so before this call.
    void EnterAs(const std::string& player) {
        sSummonRequests.clear();
        Handle(NoteSummon);
        Finish(BackstageDataManager::Instance().CheckVersion({.DataHost = sandbox.dataHost.Url(), .ServerId = 1}));
        Enter(player);
        // Pop-ups queued so far are dropped before the lobby opens, so that none gets between a
        // test and its windows.
        NotificationPopWindowManager::Instance().Clear();
        UIWindowManager::Instance().NavToShowWindow<UILobbyWindow>();
        Do("see Button_Mail \n allow error \"GachaScene_2\"");  // these tests have no scenes
    }

    // The result of find is used without a check, so the pool must be in the list that
    // UpdateGachaList builds. For event pools this means choosing their tab first.
    static void Choose(GachaPanelViewProxy& proxy, int gachaId) {
        proxy.UpdateGachaList();
        proxy.SelectGacha(*std::ranges::find(proxy.Model.GachaItemModels, gachaId, &GachaItemModel::Id));
    }

    // Fills berths with ships until the given number is free: with 25 left and free = 10, it
    // grants 15. The number must not be above what is left now, and the player must be "summoner",
    // who is looked up by name.
    void LeaveBerths(int free) {
        sandbox.Do([&] {
            sandbox::Player& player = *sandbox.FindPlayer("summoner");
            sandbox::Grant(player, {{1101, Ships().GetRemainingSlotNum() - free}}, protocol::IcsGacha);
        });
        // The next call counts the free berths on the client, so this grant has to arrive there
        // first.
        Settle();
    }
};

TEST_F(GachaWindowsTest, ASummonRequestContainsOnlyTheOffersOfItsPool) {
    EnterAs("summoner");
    // A reference to the live setting, not a copy. The three summons of ten below raise it from 0
    // to 3, and the single summon after them puts it back to 0.
    int& tens = SystemConfigManager::Instance().AppRateSetting().TenDrawsTime = 0;
    GachaPanelViewProxy proxy("test");
    for (const int pool : {331003, 331002, 331004}) {
        Choose(proxy, pool);
        proxy.TenSummonButtonClick();
        Settle();
    }
    EXPECT_EQ(tens, 3);
    Choose(proxy, 331003);
    proxy.OneSummonButtonClick();
    Settle();
    EXPECT_EQ(tens, 0);
    Choose(proxy, 331001);
    // The end of the advert sends the summon without a tap on a button, and its id 2 appears in
    // the request.
    proxy.OnLookAdsFinish(2);
    Settle();
    // Offer 32001 goes with ten draws of pool 331003 but not with a single draw, while its boosts
    // go with both. The other offers appear only with the pool they belong to.
    EXPECT_EQ(sSummonRequests,
              (Notes{"331003 x10 boost=11001 boost=11002 ten=32001", "331002 x10 ship=12001",
                     "331004 x10 boost=11002 draw=13001", "331003 x1 boost=11001 boost=11002", "331001 x1 advert=2"}));
}

TEST_F(GachaWindowsTest, ANewPlayerOnlyGetsNewPlayerOffers) {
    EnterAs("mirren");
    GachaPanelViewProxy proxy("test");
    Choose(proxy, 331001);
    EXPECT_TRUE(proxy.Model.CurrSelectedGacha->IsHasNewPlayerGachaActivity);
    proxy.TenSummonButtonClick();
    Settle();
    Choose(proxy, 331002);
    // The summoner of the test above got ship offer 12001 in this pool; for a new player the list
    // is empty.
    EXPECT_TRUE(proxy.Model.CurrSelectedGacha->GachaExtraShipConfigs.empty());
    proxy.OneSummonButtonClick();
    Settle();
    // Offer 14001 goes with both requests, in two different pools, but 33001 only with the ten
    // draws.
    EXPECT_EQ(sSummonRequests, (Notes{"331001 x10 new=14001 new_ten=33001", "331002 x1 new=14001"}));
}

TEST_F(GachaWindowsTest, TheSelectedPoolStaysSelectedAndAnEndedPoolSendsNothing) {
    EnterAs("summoner");
    // Each proxy keeps a selection of its own. The first updates its list after the pools have
    // changed, the second does not.
    GachaPanelViewProxy proxy("test"), late("late");
    for (GachaPanelViewProxy* each : {&proxy, &late}) each->SetGachaTabType(GachaPanelViewModel::kEventPools);
    Choose(proxy, 334001);
    Choose(late, 333001);
    EXPECT_EQ(proxy.Model.CurrSelectedGacha->TabIndex, 2);
    Do("pass 3 days");
    // With an earlier pool gone, 334001 moves from tab 2 to tab 1. The selection has to follow the
    // id, because the old index would now mean another place in the list.
    proxy.UpdateGachaList();
    EXPECT_EQ(proxy.Model.CurrSelectedGacha->Id(), 334001);
    EXPECT_EQ(proxy.Model.CurrSelectedGacha->TabIndex, 1);
    // This list is three days old and still holds the ended pool, so the click itself has to
    // notice the end and show the tip instead of sending.
    late.OneSummonButtonClick();
    Do("see LOC_EVENT_FINISHED_TIPS");
    EXPECT_EQ(sSummonRequests, Notes{});
}

TEST_F(GachaWindowsTest, FreeBerthsAreCheckedBeforeASummonIsSent) {
    EnterAs("summoner");
    Do("let summoner get 10 of item 23");
    // Ten free berths are just enough for ten draws, yet the window asks first. Cancel sends
    // nothing, and Confirm sends one request.
    LeaveBerths(10);
    UIPortalWindow::Show(protocol::ItemSubSacredShard);
    Do(R"(tap Button_Ten
          see LOC_TEMP_BAG_SHIP_SLOT_FULL_GACHA_EXTRA
          tap LOC_CANCEL)");
    EXPECT_EQ(sSummonRequests, Notes{});
    Do("tap Button_Ten \n tap LOC_CONFIRM");
    EXPECT_EQ(sSummonRequests.size(), 1u);
    // The answer above brought no ships, so ten berths are still free and this fills one. With
    // nine, the window to buy berths opens and the count of requests stays at 1.
    LeaveBerths(9);
    Do("tap Button_Ten \n see BuyShipSlot_Main");
    EXPECT_EQ(sSummonRequests.size(), 1u);
}

TEST_F(GachaWindowsTest, LinksAndPopUpsOpenTheirPool) {
    EnterAs("summoner");
    // The first entry is spelled as std::pair because it gives the list its type; the others are
    // converted to it. An id that is not a number, such as x, must still open the portal.
    for (const auto& [link, name] : {std::pair{"page=gacha,gacha_item=22", "Bell of the Deep"},
                                     {"page=gacha,gacha_item=26", "Harbour Welcome"},
                                     {"page=event_gacha,gacha_item=1", "Golden Dawn"},
                                     {"page=gacha,gacha_item=1,gacha_event=36001", "Northern Lights"},
                                     {"page=gacha,gacha_item=x", "Northern Lights"},
                                     {"page=gacha,gacha_item=21", "Horn of the Fleet"}}) {
        EXPECT_TRUE(JumpUI::Exexute(std::string("ui://portal?") + link));
        Do(fmt::format("expect Gacha_Panel/Name reads \"{}\"", name));
    }
    for (const auto& [activity, name] : {std::pair{36001, "Northern Lights"}, {11002, "Song of Legends"}}) {
        // Going back to the lobby each time makes sure that the tap on the pop-up opens the
        // portal, and that the name is not one left from the round before.
        UIWindowManager::Instance().NavBackToShowWindow<UILobbyWindow>();
        Do("see Button_Mail");
        Show<UIGachaSlapfaceWindow>(Service<ActivityService>().GetActivityInfo(activity));
        Do(fmt::format("tap clickArea \n expect Gacha_Panel/Name reads \"{}\"", name));
    }
}

TEST_F(GachaWindowsTest, AFeaturedPoolShowsItsShipAndGuarantee) {
    auto published = sandbox::Published().Record<protocol::ResidentConfig>("resident_config");
    for (auto& gacha : *published.mutable_gacha_info_raws())
        if (gacha.id() == 333001) {
            gacha.set_is_gacha_event(0);
            gacha.set_window_bg_path(gacha.window_bg_path() + "_a");
        }
    // Has to come before EnterAs, whose version check fetches the tables.
    sandbox.dataHost.Publish("resident_config_ver", "resident_list_{}.data", "2", published);
    EnterAs("summoner");
    // After 39 summons without the ship, "certain: 1" below means that one more summon, the 40th,
    // is sure to bring it.
    Do(R"(allow error "ShipGacha/105"
          let summoner summon 39 times without ship 105)");
    UIPortalWindow::Show(protocol::ItemSubMysteryShard);
    // The last steps keep the window open while the event runs out. The portal must notice this by
    // itself, show the tip and go back to a pool that still runs.
    Do(R"(expect Gacha_Panel/Name reads "Coastal Call"
          expect no Button_Featured
          tap TabList/"Northern Lights"
          see "* certain: 1"
          tap Button_Featured
          see Gacha_MainShip/"Northern Oath - 1.00%"
          expect Gacha_MainShip/ShipStars has 6 rows
          see PanelBG/"Mythic - 0.5%"
          pass until activity 36001 has 5 seconds left
          see LOC_EVENT_FINISHED_TIPS
          expect Gacha_Panel/Name reads "Coastal Call"
          expect no PanelBG)");
}

TEST_F(GachaWindowsTest, AnExchangeOfAnEndedEventSendsNothing) {
    EnterAs("summoner");
    // The result tells whether an answer came, not whether the exchange was granted. Item 22 gives
    // true now and false ten days later, so only the passed time makes the difference.
    EXPECT_FALSE(Finish(Service<GachaService>().ReqGoldGachaExchange(41001, 21)));
    EXPECT_TRUE(Finish(Service<GachaService>().ReqGoldGachaExchange(41001, 22)));  // a refusal is an answer too
    Do("pass 10 days");
    EXPECT_FALSE(Finish(Service<GachaService>().ReqGoldGachaExchange(41001, 22)));
}

TEST_F(GachaWindowsTest, ShipsWithTheSameBoostShareARow) {
    const auto buff = [](int pool, int ship, int probability) {
        GachaActivityBuff made;
        made.Config.set_gacha_id(pool);
        made.Config.set_ship_id(ship);
        made.Config.set_probability(probability);
        return made;
    };
    // Ships 103 and 203 have 50 in both pools and share a row, while 204 has it only in pool 1 and
    // gets its own. Neither 205, whose boost is 0, nor the unknown ship 7777 adds a third row.
    const auto groups = GroupBoostedShips({buff(2, 103, 50), buff(1, 103, 50), buff(1, 203, 50), buff(2, 203, 50),
                                           buff(1, 204, 50), buff(1, 205, 0), buff(1, 7777, 50)});
    ASSERT_EQ(groups.size(), 2u);
    EXPECT_EQ(groups[0].ShipList[0]->ShipCfgId(), 204);
    EXPECT_EQ(groups[1].ShipList.size(), 2u);
    // The input names pool 2 first for ship 103, so the boosts of a row are put in the order of
    // their pools.
    EXPECT_EQ(groups[1].ShipBuffs[0].Config.gacha_id(), 1u);
}

TEST(GachaOdds, WithOnlyFeaturedShipsTheOthersHaveNoChance) {
    std::vector<protocol::GachaPoolInfoRaw> ships(7);
    GachaPoolShips pool;
    // The pool holds pointers to the rows, so the changes of weights below reach it without
    // building it again.
    for (auto& ship : ships) pool.push_back(&ship);
    // All weights are still 0 here, so the sum to divide by is 0 as well; the chance must be 0 and
    // not NaN.
    EXPECT_EQ(GetMainProb(100, pool), 0);
    EXPECT_EQ(GetProbWithoutMain(100, pool), 0);
    for (auto& ship : ships) ship.set_weight(1), ship.set_is_main(1);
    EXPECT_EQ(GetProbWithoutMain(100, pool), 0);
    ships[0].set_is_main(0);
    ships[0].set_weight(2);
    // Six featured ships of weight 1 and one other of weight 2 make 8 in total: 100 * 6 / 8 = 75,
    // and 100 * 2 / 8 = 25 for the other.
    EXPECT_FLOAT_EQ(GetMainProb(100, pool), 75);
    EXPECT_FLOAT_EQ(GetProbWithoutMain(100, pool), 25);
}

}  // namespace
