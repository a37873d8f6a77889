/*
 * Checks how the client's ship bag keeps, sorts, locks and changes ships while it talks to a
 * sandbox server. A test usually enters as a player, changes something through a request, a pushed
 * notice or a change on the server's side, and then reads the result back from the service. Where
 * the server's answer matters, the test installs its own handler, which also checks what the
 * client sent. The restart tests instead build two runs one after the other over the same files,
 * to see what outlives the first.
 */
#include "config/fragment_info_raw.h"
#include "config/ship_info_raw.h"
#include "framework/time_manager.h"
#include "items/item_kinds.h"
#include "protocol/player/level_rewards.pb.h"
#include "protocol/player/player_types.pb.h"
#include "protocol/ship/ship_bag.pb.h"
#include "protocol/ship/ship_blessing.pb.h"
#include "protocol/ship/ship_fusion.pb.h"
#include "protocol/ship/ship_levels.pb.h"
#include "sandbox/books/books.h"
#include "sandbox/books/ships.h"
#include "services/bag/universal_bag_service.h"
#include "services/owner_test.h"
#include "services/profile/user_service.h"
#include "startup/hotfix_game_start.h"
#include "ui/common/ui_loading.h"

namespace {

using ShipIds = std::vector<uint64_t>;

// Keeps the order of the list, so comparing the result checks the sorting as well as the contents.
ShipIds IdsOf(const ShipItemList& ships) {
    ShipIds ids;
    for (const auto& ship : ships) ids.push_back(ship->Id());
    return ids;
}

struct Hangar : OwnerTest {
    // Returns the ship's id.
    uint32_t Receive(int kind) {
        // The callback fills this variable by reference, so Receive depends on Server having run
        // it before it returns.
        uint32_t id = 0;
        Server([&](sandbox::Player& player) {
            id = ReceiveShip(player, sandbox::NewShip(*ship_info_raw::GetData(kind))).id();
        });
        return id;
    }

    static std::shared_ptr<CommonItemData> Item(int id, int amount) {
        return CommonItemData::CreateCommonItemData(id, amount);
    }
};

// A run of client and sandbox with the files of the previous run.
struct HangarRun : OwnerTest {
    // An object of this type is built by hand inside a test, so GoogleTest does not call its SetUp
    // or TearDown, and whatever a run needs has to come from the constructors.
    explicit HangarRun(const std::filesystem::path& files) : OwnerTest(Start::WithoutScenes, files) {}
    // Needed only to make the type concrete, because TestBody is pure virtual in the base class.
    void TestBody() override {}
};

TEST(HangarRestart, KeepsLockFavouriteAndPowerForTheirPlayerOnly) {
    // The folder is declared outside the inner block so that it outlives both runs. Its path is
    // copied before the first run starts and handed to each of them.
    const TestFolder device;
    const std::filesystem::path files = Folders::Instance().writable;
    // Holds the function and not the service, so each ships() asks again and the checks after the
    // block reach the service of the second run.
    const auto ships = OwnerTest::Ships;
    float power = 0, total = 0;
    {
        HangarRun run(files);
        run.Enter("admiral");
        ships().SetShipLock(2, true);
        // Ship 2 gets a battle time here, which must put it first in the LAST_BATTLE_TIME order
        // after the restart.
        ships().SaveShipServiceTime(2);
        ships().SaveShipServiceTime();
        run.Step(6);
        ships().SetShipLike(1, true);  // not saved along with another change
        // The run ends after this second and a half, so the like has to be stored within that
        // time.
        run.Step(1.5);
        power = ships().GetShip(1)->TotalPower();
        total = ships().PlayerPowerLocalCache().player_total_power();
        ASSERT_GT(power, 0);
        const protocol::RoleInfo& role = run.sandbox.FindPlayer("admiral")->Role();
        // The server holds the total as a whole number, and the cast cuts off the fraction: a
        // total of 1234.7 would be compared as 1234.
        EXPECT_EQ(role.powers(protocol::PlayerPower), static_cast<uint32_t>(total));
    }
    HangarRun run(files);
    // EnterGame without Settle leaves the client in the state right after the login. What it knows
    // of power at this point comes from the files, and the locks are still to come.
    run.EnterGame("admiral");
    EXPECT_EQ(ships().GetShip(1)->TotalPower(), power);  // before any calculation
    EXPECT_EQ(ships().PlayerPowerLocalCache().player_total_power(), total);
    EXPECT_FALSE(ships().IsShipLocked(2));  // the server's records have not arrived yet
    ships().SetShipLock(3, true);           // and must not replace this
    Settle();
    EXPECT_TRUE(ships().IsShipLocked(2));
    EXPECT_TRUE(ships().IsShipLocked(3));
    EXPECT_TRUE(ships().IsShipLiked(1));
    EXPECT_FALSE(ships().IsShipLiked(2));
    EXPECT_EQ(ships().GetAllShip(ShipsOrderType::LAST_BATTLE_TIME).front()->Id(), 2u);

    // Changes the player within the same run. Since the ids are equal, anything stored by ship id
    // alone would now show the admiral's values, so power and battle time have to start at zero.
    ServiceManager::Instance().ClearOnLogout();
    run.EnterGame("brannock");  // this player's ships have the same ids
    EXPECT_EQ(ships().GetShip(1)->TotalPower(), 0);
    EXPECT_EQ(ships().GetShip(2)->TimeStamp, 0);
    Settle();
    EXPECT_FALSE(ships().IsShipLocked(2));
    EXPECT_FALSE(ships().IsShipLiked(1));
    EXPECT_LT(ships().GetShip(1)->TotalPower(), power);
}

TEST(HangarRestart, KeepsWhatChangedInTheLastFrame) {
    const TestFolder device;
    const std::filesystem::path files = Folders::Instance().writable;
    const auto ships = OwnerTest::Ships;
    float power = 0, total = 0;
    {
        HangarRun run(files);
        run.Enter("admiral");
        run.Step(6);
        const float before = ships().GetShip(9)->TotalPower();
        // The experience is added on the server's side, and Settle lets the client receive it and
        // calculate the new power before the values are noted.
        run.sandbox.Do([&] { AddShipExperience(*run.sandbox.FindPlayer("admiral"), 9, 5000); });
        Settle();
        power = ships().GetShip(9)->TotalPower();
        total = ships().PlayerPowerLocalCache().player_total_power();
        ASSERT_GT(power, before);
        // No time is stepped between these changes and the quit, so nothing that waits for a later
        // frame can store them. OnApplicationQuit has to do it while the run still exists.
        ships().SetShipLock(2, true);
        ships().SetShipLike(1, true);
        HotfixGameStart::Instance().OnApplicationQuit();
    }
    HangarRun run(files);
    // Read before anyone enters in the second run, so the total can only have been sent by the
    // first one.
    EXPECT_EQ(run.sandbox.FindPlayer("admiral")->Role().powers(protocol::PlayerPower), static_cast<uint32_t>(total));
    run.Enter("admiral");
    EXPECT_TRUE(ships().IsShipLocked(2));
    EXPECT_TRUE(ships().IsShipLiked(1));
    EXPECT_EQ(ships().GetShip(9)->TotalPower(), power);
}

TEST_F(Hangar, PowerIsCalculatedDespiteMissingTableRows) {
    // The ship and its crew refer to ids such as 777 and 77701 in blessing, skin, flags, natures,
    // skill and enchantments. A lookup that finds no row must leave the rest of the calculation
    // standing, so the power is still above zero.
    EnterWith([](protocol::PlayerAssets& assets) {
        auto& ship = *assets.mutable_ships()->add_ships() = Ship(1, 101);
        ship.set_ascension_lv(1);
        ship.set_ship_blessing_lv_id(77701);
        ship.set_skin_cfg_id(777);
        ship.add_flags(777);
        ship.add_nature_scrolls();
        ship.add_natures(777);
        ship.add_skill()->set_idx(77);
        auto& post = *assets.mutable_crew_ship_infos()->add_crew_ships();
        // Ties the crew to ship 1, so that the crew's odd ids belong to the ship whose power is
        // checked.
        post.set_ship_id(1);
        auto& crew = *post.mutable_crew() = Crew(1, 11011);
        crew.set_lv(4);
        crew.add_main_attrs_type(777);
        crew.add_minor_attr_cfg_ids(777);
        crew.add_enchant_infos()->set_enchant_cfg_id(777);
        auto& line = *assets.mutable_hall_upgrade_info()->add_hall_upgrade_info();
        line.set_hall_upgrade_id(777);
        line.set_hall_upgrade_lv(777);
    });
    EXPECT_GT(Ships().GetShip(1)->TotalPower(), 0);
}

TEST_F(Hangar, LocksPreciousShipsWhenTheyCome) {
    Enter();
    // The lock depends on the kind and on what came before: the first 104 is locked and the second
    // is not, while both ships of kind 204 are. A 102 stays open.
    const std::pair<int, bool> arrivals[] = {{102, false}, {104, true}, {104, false}, {204, true}, {204, true}};
    for (const auto& [kind, isLocked] : arrivals) {
        const uint32_t id = Receive(kind);
        EXPECT_EQ(Ships().IsShipLocked(id), isLocked) << kind;
        EXPECT_TRUE(Ships().IsNewReceivedShip(id));
        EXPECT_GT(Ships().GetShip(id)->TotalPower(), 0);
    }
    const auto locked = static_cast<uint32_t>(Ships().GetShipsByShipCfgId(204).at(0)->Id());
    Ships().SetShipLock(locked, false);
    Settle();
    // Both figures are taken while the ship still exists. Its removal must lower the total by just
    // its own power, within 0.1 for the rounding of floats.
    const float before = Ships().PlayerPowerLocalCache().player_total_power();
    const float lost = Ships().GetShip(locked)->TotalPower();
    sandbox::ShipIds food;
    food.Add(locked);
    Server([&](sandbox::Player& player) { UseUpShips(player, food); });  // a request would refuse the locked ship
    EXPECT_FALSE(Ships().IsExist(locked));
    EXPECT_FALSE(Ships().IsNewReceivedShip(locked));
    EXPECT_NEAR(Ships().PlayerPowerLocalCache().player_total_power(), before - lost, 0.1);
}

TEST_F(Hangar, KeepsTheCollectionAndTheOrderOfArrival) {
    EnterWithShips({Ship(1, 101), Ship(2, 102), Ship(3, 201)});
    // Kinds 101 and 102 belong to nation 1 and kind 201 to nation 2, which gives a count of 2.
    EXPECT_EQ(Ships().GetUnlockNationCount(1), 2);  // the server was sent the missing kinds
    EXPECT_FALSE(Ships().IsNewShip(301));
    int reads = 0;
    Ships().OnReadNewShip.Add(&listener, [&] { ++reads; });
    // Reading the same kind again must not raise the event a second time. Nation 2 then has
    // nothing new left, while 101 and 102 are still unread in nation 1.
    Ships().ReadNewShip(201);
    Ships().ReadNewShip(201);
    EXPECT_EQ(reads, 1);
    EXPECT_TRUE(Ships().IsNewShipByNation(1));
    EXPECT_FALSE(Ships().IsNewShipByNation(2));

    protocol::CreateShipNtfMsg notice;
    // The first notice reuses id 2 with another kind and must replace that ship in its place. The
    // second brings a kind without a table row and must be dropped, so the bag stays at three
    // ships.
    for (const auto& ship : {Ship(2, 301), Ship(4, 987'654)}) {
        *notice.mutable_new_ship() = ship;
        Tell(notice);
    }
    EXPECT_EQ(IdsOf(Ships().GetAllShip()), (ShipIds{1, 2, 3}));
    EXPECT_EQ(Ships().GetAllShip()[1]->ShipCfgId(), 301);
}

TEST_F(Hangar, SortsInEveryOrder) {
    // kind: nation, colour, rarity.  101: 1, 1, 1   104: 1, 3, 3   205: 2, 4, 5   302: 3, 2, 3
    auto blessed = Ship(4, 302, 3, 5);
    blessed.set_ship_blessing_lv_id(10102);
    EnterWithShips(
        {Ship(1, 101), Ship(2, 104, 3, 30), Ship(3, 205, 5, 2), blessed, Ship(5, 101), Ship(6, 101), Ship(7, 101)});
    Ships().SetShipLike(7, true);
    Ships().SetShipLock(6, true);
    Ships().SaveShipServiceTime(5);
    // Sets the powers by hand so that the POWER order does not depend on the tables: ship 1 leads
    // with 900, and the others tie at 500.
    for (const auto& ship : Ships().GetAllShip()) ship->NeedPowers().SetTotalPower(ship->Id() == 1 ? 900 : 500);
    using enum ShipsOrderType;
    // Ships 1, 5, 6 and 7 are of one kind and show how ties are broken: the liked 7 first, then
    // the locked 6, then by id. Ships 2 and 4 share rank 3, so level 30 goes before level 5. An
    // order outside the enumeration leaves the ships as they arrived.
    const std::pair<ShipsOrderType, ShipIds> orders[] = {
        {RANK, {3, 2, 4, 7, 6, 1, 5}},
        {LEVEL, {2, 4, 3, 7, 6, 1, 5}},
        {RARITY, {3, 2, 4, 7, 6, 1, 5}},
        {COLOR, {3, 2, 4, 7, 6, 1, 5}},
        {LAST_BATTLE_TIME, {5, 3, 2, 4, 7, 6, 1}},
        {NATION, {2, 7, 6, 1, 5, 3, 4}},
        {FAVORITE, {7, 3, 2, 4, 6, 1, 5}},
        {BLESSING, {4, 3, 2, 7, 6, 1, 5}},
        {POWER, {1, 3, 2, 4, 7, 6, 5}},
        {INDEX, {3, 4, 2, 7, 6, 1, 5}},
        {ShipsOrderType(10), {1, 2, 3, 4, 5, 6, 7}},
    };
    for (const auto& [order, ids] : orders) EXPECT_EQ(IdsOf(Ships().GetAllShip(order)), ids) << static_cast<int>(order);

    // Above, RANK, RARITY and COLOR give the same sequence and cannot be told apart. Here ship 8
    // has the highest rank, 6, but the lowest rarity and colour, so it must come last in both
    // sortings. Ships 9 and 10 change places between them.
    ShipItemList lowRanks{std::make_shared<ShipItemData>(std::make_shared<protocol::ShipInfo>(Ship(8, 101, 6))),
                          std::make_shared<ShipItemData>(std::make_shared<protocol::ShipInfo>(Ship(9, 104, 3))),
                          std::make_shared<ShipItemData>(std::make_shared<protocol::ShipInfo>(Ship(10, 204, 5)))};
    SortShipItem(lowRanks, RARITY);
    EXPECT_EQ(IdsOf(lowRanks), (ShipIds{10, 9, 8}));
    SortShipItem(lowRanks, COLOR);
    EXPECT_EQ(IdsOf(lowRanks), (ShipIds{9, 10, 8}));
}

TEST_F(Hangar, HasMoreBerthsOnlyAfterAPurchase) {
    Enter("hoarder");
    EXPECT_EQ(Ships().GetShipSlotMaxNum(), 66);  // 60, plus 2 for every ten levels
    EXPECT_TRUE(Ships().IsSlotFull());
    // Refuses just the next request. The bag must still be full after it, because berths count
    // only once the server has agreed, and the same purchase then succeeds and leaves five free.
    sandbox.RefuseNext("ShipBuySlot");
    Finish(Ships().SendShipBuySlotReqMsg(1));
    EXPECT_TRUE(Ships().IsSlotFull());
    Finish(Ships().SendShipBuySlotReqMsg(1));
    EXPECT_EQ(Ships().GetRemainingSlotNum(), 5);
    // Clears what the client knows, so the bought berths have to come back with the player's data
    // on the next login.
    ServiceManager::Instance().ClearOnLogout();
    Enter("hoarder");
    EXPECT_EQ(Ships().GetRemainingSlotNum(), 5);
    EXPECT_EQ(Ships().BuySlotTimes, 1);
}

TEST_F(Hangar, TellsWhenBoostsRunOut) {
    Enter();
    const auto now = static_cast<uint32_t>(TimeManager::Instance().ServerSecondUtcTimestamp());
    std::vector<bool> hadDoubleExp;
    Ships().OnDoubleXPChanged.Add(&listener, [&] { hadDoubleExp.push_back(Ships().IsExistXpBoostsBuff()); });
    protocol::ShipDoubleExpNtfMsg doubleExp;
    // Each notice raises the event once with an active boost. If the first timer went on beside
    // the second, the list would get a further entry after three seconds.
    for (const int seconds : {3, 6}) {  // the second timer replaces the first
        doubleExp.set_expire(static_cast<int>(now) + seconds);
        Tell(doubleExp);
    }
    protocol::AwardExpGoldItemNtfMsg silver;
    for (const auto& [item, seconds] : {std::pair{987'654, 4}, {300, 100}}) {
        silver.mutable_new_item()->set_item_cfg_id(item);
        silver.mutable_new_item()->set_expired_ts(now + seconds);
        Tell(silver);
    }
    // While item 987654 is running, the factor stays at 1. Its four seconds are over after the
    // step below, and item 300, which lasts a hundred, then gives 1.2.
    EXPECT_EQ(Ships().GetCurrentExpGoldBuff(), 1);
    EXPECT_EQ(Ships().GetExpGoldItem(2), nullptr);
    // Eight seconds are enough for the ends at 3, 4 and 6 seconds, but far too few for item 300.
    Step(8);
    EXPECT_EQ(hadDoubleExp, (std::vector{true, true, false}));
    EXPECT_FLOAT_EQ(Ships().GetCurrentExpGoldBuff(), 1.2f);
    EXPECT_TRUE(Ships().IsSingleExpGoldBuff());
}

TEST_F(Hangar, HintsAtFragmentsUntilTheirShipIsBuilt) {
    // Only repeats the id and takes no fragments away, so the hint has to vanish because the ship
    // is built and not because the fragments are gone.
    Handle(+[](sandbox::Player&, const protocol::ShipFragmentReqMsg& request, protocol::ShipFragmentAckMsg& answer) {
        answer.set_fragment_id(request.fragment_id());
    });
    Enter();
    // New fragments show the hint by themselves. Removing that mark leaves the question of whether
    // a ship can be built: with 99 fragments it cannot, and one more makes it possible.
    const auto gain = [&](int count) {
        Server([=](sandbox::Player& player) { Grant(player, {{2203, count}}, protocol::IcsPkgUsing); });
        EXPECT_TRUE(Ships().IsFragmentRedDotShow());
        Service<UniversalBagService>().Data().RemoveLatestReceivedFragment(2203);
    };
    gain(99);
    EXPECT_FALSE(Ships().IsFragmentRedDotShow());
    gain(1);
    EXPECT_TRUE(Ships().IsFragmentRedDotShow());
    Finish(Ships().SendShipFragmentReqMsg(1));
    EXPECT_TRUE(Ships().IsFragmentShipBuilt(203));
    EXPECT_FALSE(Ships().IsFragmentRedDotShow());

    for (const int other : {2, 3}) Finish(Ships().SendShipFragmentReqMsg(other));
    EXPECT_FALSE(Ships().IsAllFragmentShipBuilt()) << "each can be built again";
    // Changes the loaded rows themselves through their pointers, so the service sees recipes that
    // can be built only once, and all three are now done.
    for (fragment_info_raw* recipe : fragment_info_raw::GetDataList()) recipe->if_repeat = 0;
    EXPECT_TRUE(Ships().IsAllFragmentShipBuilt());
}

TEST_F(Hangar, LevelsUpWithShipsAndItems) {
    Handle(+[](sandbox::Player& player, const protocol::ShipLvUpReqMsg& request, protocol::ShipLvUpAckMsg&) {
        ASSERT_EQ(request.ship_food_size(), 1);
        ASSERT_EQ(request.item_food_size(), 1);
        EXPECT_EQ(request.item_food(0).item_id(), 201u);
        UseUpShips(player, request.ship_food());
        protocol::ShipInfoChgNtfMsg notice;
        notice.set_id(request.id());
        notice.set_rank(1);
        // Uses the amount of the item as the new level. The client owns 12 but chooses 7, so level
        // 7 at the end shows that the chosen amount was sent.
        notice.set_lv(request.item_food(0).cnt());
        player.Send(notice);
    });
    EnterWithShips({Ship(1, 101), Ship(2, 201)});
    // The bag updates this same object, so the pointer stays useful after the level-up, while the
    // old power has to be copied beforehand.
    const auto ship = Ships().GetShip(1);
    const float before = ship->TotalPower();
    float told = 0;
    Ships().OnShipAttrChanged.Add(&listener,
                                  [&](const ShipBagService::Ship& changed) { told = changed->TotalPower(); });
    Finish(Ships().SendShipLvUpReqMsg(*ship, {{Ships().GetShip(2)}, {Item(201, 12), 7}}));
    EXPECT_EQ(ship->LevelRankAttribute().Level(), 7);
    EXPECT_GT(told, before);
    EXPECT_EQ(Ships().PlayerPowerLocalCache().player_total_power(), told);  // the only ship left
}

TEST_F(Hangar, BlessingAShipSendsTheChosenShipsAndItems) {
    Handle(+[](sandbox::Player&, const protocol::ShipBlessingReqMsg& request, protocol::ShipBlessingAckMsg& answer) {
        // The client has to sort the mixed food list: ship 2 goes in as a ship, items 250 and 251
        // add up to 2 + 3 = 5, and the two stacks of 15000105 to 4 + 6 = 10. Item 201 is counted
        // in neither sum.
        EXPECT_EQ(std::vector(request.ship_food().begin(), request.ship_food().end()), std::vector{2u});
        EXPECT_EQ(request.food_item_cnt(), 5u);
        EXPECT_EQ(request.special_item_id(), 15000105u);
        EXPECT_EQ(request.special_item_cnt(), 10u);
        answer.set_ship_id(request.ship_id());
        answer.set_ship_blessing_lv_id(request.ship_blessing_lv_id());
    });
    Handle(+[](sandbox::Player&, const protocol::ShipBlessingChangeReqMsg& request,
               protocol::ShipBlessingChangeAckMsg& answer) {
        // Filled in before the refusal, so the test can read from the answer which blessing the
        // client asked for.
        answer.set_ship_id(request.ship_id());
        answer.set_ship_blessing_lv_id(request.ship_blessing_lv_id());
        sandbox::Refuse(protocol::RcErr, "not today");
    });
    EnterWithShips({Ship(1, 105, 5), Ship(2, 105, 5)});
    const auto ship = Ships().GetShip(1);
    ShipItemList told;
    const auto note = [&](const auto&, const ShipBagService::Ship& changed) { told.push_back(changed); };
    Ships().OnShipBlessing.Add(&listener, note);
    Ships().OnShipBlessingChanged.Add(&listener, note);

    const CommonItemList food{Item(250, 2), Item(15000105, 4), Ships().GetShip(2),
                              Item(251, 3), Item(15000105, 6), Item(201, 9)};
    Finish(Ships().SendShipBlessingReqMsg(*ship, food, 10102));
    // The ship holds 10102 and the test asks for 10201, yet 10202 is sent: the client carries the
    // reached step over to the other blessing. The refusal leaves the ship at 10102.
    EXPECT_EQ(Finish(Ships().SendShipBlessingChangeReqMsg(*ship, 10201))->ship_blessing_lv_id(), 10202u);
    EXPECT_EQ(ship->BlessingLvId(), 10102);
    // A refused change raises its event too, with a null ship, so listeners have to expect one.
    EXPECT_EQ(told, (ShipItemList{ship, nullptr}));
}

TEST_F(Hangar, ARefusedRankUpCanBeRepeated) {
    Handle(
        +[](sandbox::Player&, const protocol::ShipOnekeyRankLvUpReqMsg& request, protocol::ShipOnekeyRankLvUpAckMsg&) {
            // The three lists of the call run in parallel: ship 1 gets item 211 and no ships, ship
            // 2 gets ship 4 and no items. The handler checks that they are not mixed up.
            EXPECT_EQ(request.req_infos(1).ship_food(0), 4u);
            EXPECT_EQ(request.req_infos(0).item_food(0), 211u);
        });
    Enter();
    int successes = 0;
    Ships().OnShipImmediateRankUpSuccess.Add(&listener, [&] { ++successes; });
    const auto rankUp = [&] { Finish(Ships().SendRankUpShipsImmediatelyReq({1, 2}, {{}, {4}}, {{211}, {}})); };
    // Only the first attempt is refused. The second sends the same ships and food again and must
    // get through, so a refusal may not leave them blocked or used up.
    sandbox.RefuseNext("ShipOnekeyRankLvUp");
    rankUp();
    EXPECT_EQ(successes, 0);
    rankUp();
    EXPECT_EQ(successes, 1);
}

}  // namespace
