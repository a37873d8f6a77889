#include "sandbox/books/books.h"

#include "base/log_watch.h"
#include "config/crews_info_raw.h"
#include "config/item_raw.h"
#include "config/role_levelup_raw.h"
#include "engine/device_date.h"
#include "items/crew_item_data.h"
#include "protocol/activity/checkin_and_shop.pb.h"
#include "protocol/crew/crew.pb.h"
#include "protocol/item/item_bag.pb.h"
#include "protocol/item/market.pb.h"
#include "protocol/item/mine.pb.h"
#include "protocol/item/temporary_bag.pb.h"
#include "protocol/mail/mail.pb.h"
#include "protocol/player/player_card.pb.h"
#include "protocol/player/promo_code.pb.h"
#include "protocol/player/role.pb.h"
#include "protocol/player/system_function.pb.h"
#include "protocol/player/tutorial.pb.h"
#include "protocol/ship/ship_bag.pb.h"
#include "protocol/ship/ship_levels.pb.h"
#include "protocol/shop/adverts.pb.h"
#include "protocol/task/task_refresh.pb.h"
#include "sandbox/books/crews.h"
#include "sandbox/books/deeds.h"
#include "sandbox/books/ships.h"
#include "sandbox/handlers.h"
#include "sandbox/sandbox_test.h"
#include "sandbox/saved_file.h"

using namespace protocol;
using namespace std::chrono_literals;

namespace {

constexpr int kExperience = 14, kOrders = 50, kRaidOrders = 51, kGoldKey = 54, kPackOfOrders = 102;

struct Books : SandboxTest {
    const PlayerAssets& Assets() { return Player().Assets(); }
    const auto& Waiting() { return Assets().temp_bag_info().bag_items(); }

    RetCode Buy(int offer, int times = 1) {
        BuyShopItemReqMsg request;
        request.set_id(offer);
        request.set_num(times);
        return Ask<BuyShopItemAckMsg>(request).ret();
    }
    RetCode BuyBerths(int item) {
        ShipBuySlotReqMsg request;
        request.set_use_item_id(item);
        return Ask<ShipBuySlotAckMsg>(request).ret();
    }
    GetTempBagItemAckMsg ClaimWaiting(uint32_t id) {
        GetTempBagItemReqMsg request;
        request.set_id(id);
        return Ask<GetTempBagItemAckMsg>(request);
    }
    RetCode Merge(int recipe, int times) {
        MergeItemReqMsg request;
        request.set_consume_id(recipe);
        request.set_num(times);
        return Ask<MergeItemAckMsg>(request).ret();
    }
    RetCode Use(int item, int count) {
        UseItemReqMsg request;
        request.set_item_id(item);
        request.set_item_num(count);
        return Ask<UseItemAckMsg>(request).ret();
    }
    RetCode Rename(const std::string& name) {
        RoleRenameReqMsg request;
        request.set_name(name);
        return Ask<RoleRenameAckMsg>(request).code();
    }
    RetCode Wear(int avatarItem, int frame) {
        RoleChgIconReqMsg request;
        request.set_icon_item_cfg_id(avatarItem);
        request.set_avatar_frame_cfg_id(frame);
        return Ask<RoleChgIconAckMsg>(request).code();
    }
    RetCode Redeem(const std::string& code) {
        ExchangePromoCodeReqMsg request;
        request.set_code(code);
        return Ask<ExchangePromoCodeAckMsg>(request).ret();
    }
    void Spend(const sandbox::Items& price) {
        Do([&](sandbox::Player& player) { sandbox::Pay(player, price, IcsGm); });
    }
};

const ItemInfo& InLogin(const PlayerLoginAckMsg& login, uint32_t item) {
    const auto& bag = login.player_assets().item_bag().info();
    const auto found = std::ranges::find(bag, item, &ItemInfo::cfg_id);
    return found == bag.end() ? ItemInfo::default_instance() : *found;
}

bool Unlocks(const google::protobuf::RepeatedField<int32_t>& features, SystemFunctionType feature) {
    return std::ranges::count(features, feature) == 1;
}

}  // namespace

TEST_F(Books, PredefinedPlayersMatchTheirDescription) {
    const auto fresh = LogIn("fresh");
    EXPECT_TRUE(Unlocks(fresh.sys_id(), SysCampaign));
    EXPECT_FALSE(Unlocks(fresh.sys_id(), SysChat));
    EXPECT_EQ(InLogin(fresh, kOrders).limit(), 60u);
    EXPECT_EQ(fresh.player_assets().item_refill().refill_info_size(), 7);

    const auto admiral = LogIn("admiral");
    EXPECT_TRUE(Unlocks(admiral.sys_id(), SysFleetSiege));
    EXPECT_EQ(InLogin(admiral, kOrders).limit(), 101u);
    EXPECT_EQ(admiral.player_assets().ships().ships(0).skill_size(), 5);

    const auto collector = LogIn("collector").player_assets();
    EXPECT_EQ(collector.ships().ships_size(), 300);
    EXPECT_EQ(collector.crews().crews_size() + collector.crew_ship_infos().crew_ships_size(), 2000);
    EXPECT_EQ(collector.tujian_infos().tujian_ship().unlock_ships_size(), 15);

    const auto hoarder = LogIn("hoarder");
    EXPECT_FALSE(sandbox::HasFreeBerth(Player()));
    for (const int kind : {11011, 1501711})
        EXPECT_FALSE(sandbox::HasRoomForCrew(Player(), *crews_info_raw::GetData(kind)));
    EXPECT_EQ(Waiting().size(), 100);
    EXPECT_EQ(InLogin(hoarder, kOrders).limit(), Count(kOrders));

    LoadPlayerCardReqMsg request;
    request.add_player_ids(20018);
    const auto card = Ask<LoadPlayerCardAckMsg>(request).cards(0);
    EXPECT_EQ(card.brief().role_info().name(), "Vask");
    EXPECT_EQ(card.pvp_defence_team().defence_size(), 5);
}

TEST_F(Books, TheClientCanReadEveryCrewThatIsRolled) {
    LogIn("fresh");
    for (const crews_info_raw* kind : crews_info_raw::GetDataList()) {
        const CrewItemData crew(sandbox::NewCrew(Player(), *kind, 16));
        const int first = std::min(kind->rarity - 1, 4);
        EXPECT_EQ(crew.MainAttrList().size(), 1u) << kind->id;
        EXPECT_EQ(std::ssize(crew.MinorAttrList()), std::max(first, 4)) << kind->id;
    }
}

TEST_F(Books, EveryItemCanBeGranted) {
    LogIn("fresh");
    sandbox::Items all;
    for (const item_raw* item : item_raw::GetDataList()) all.push_back({item->id, 2});
    Give(all);
    EXPECT_EQ(Assets().ships().ships_size(), 40);
    EXPECT_EQ(Assets().ships().skins_size(), 2);
    EXPECT_EQ(Assets().exp_gold_item_infos().infos(1).expired_ts(), kFirstDate + 2 * 259'200);
    for (const int opened : {100, 401, 410, 5001, 5050, 1101, 3201, 300}) EXPECT_EQ(Count(opened), 0) << opened;
}

TEST_F(Books, PaymentIsAllOrNothing) {
    LogIn("fresh");
    for (const sandbox::Items& price : {sandbox::Items{{kSilver, 10}, {kGold, 201}},
                                        sandbox::Items{{kGold, 150}, {kGold, 150}}, sandbox::Items{{kGold, -5}}})
        EXPECT_ANY_THROW(Spend(price));
    EXPECT_TRUE(Take<ItemChgNtfMsg>().empty());
    Spend({{kGold, 150}, {0, 7}, {kGold, 50}, {kSilver, 0}});
    const auto notice = Await<ItemChgNtfMsg>();
    ASSERT_EQ(notice.count_change_size(), 1);
    EXPECT_EQ(notice.count_change(0).change(), -200);
    EXPECT_EQ(notice.count_change(0).cnt(), 0u);
    EXPECT_EQ(Count(kSilver), 5000);
}

TEST_F(Books, RandomItemsMatchTheirOddsAndRepeatWithTheSeed) {
    LogIn("fresh");
    sandbox->SetSeed(3);
    const auto first = Give({{410, 1000}});  // half of the crates contain 500 silver, one in fifty a crew
    const auto silver = std::ranges::find(first.items, kSilver, &sandbox::Item::id);
    EXPECT_NEAR(silver->count / 500, 500, 60);
    EXPECT_NEAR(first.crews.size(), 20, 15);
    sandbox->SetSeed(3);
    EXPECT_EQ(Give({{410, 1000}}).items, first.items);
    EXPECT_NE(Give({{410, 1000}}).items, first.items);
}

TEST_F(Books, ExperienceRaisesTheLevelAndUnlocksFeatures) {
    LogIn("fresh");
    Give({{kExperience, role_levelup_raw::GetData(2)->exp + role_levelup_raw::GetData(3)->exp + 7}});
    const auto level = Await<RoleInfoLvChgNtfMsg>();
    EXPECT_EQ(level.lv(), 3u);
    EXPECT_EQ(level.exp(), 7u);
    const auto opened = Await<SystemUnlockIDNtfMsg>().sys_id();
    EXPECT_TRUE(Unlocks(opened, SysChat) && !Unlocks(opened, SysCampaign));
    EXPECT_EQ(Count(kGold), 210);
    EXPECT_EQ(Count(kOrders), 80);  // above their limit
    EXPECT_EQ(InLogin(RestartAndLogIn(), kOrders).limit(), 62u);
    Give({{kExperience, 1'000'000'000}});
    EXPECT_EQ(Player().Level(), 60);
}

TEST_F(Books, OrdersRefillOnlineAndOfflineUpToTheirLimit) {
    LogIn("fresh");
    sandbox->PassTime(1h + 100s);
    Spend({{kOrders, 20}, {kGoldKey, 7}});
    TakeNames();
    sandbox->PassTime(299s);
    EXPECT_TRUE(Take<ItemChgNtfMsg>().empty());
    sandbox->PassTime(311s);
    EXPECT_EQ(Await<LastRefillTimeChgNtfMsg>().last_refill_time(), (kFirstDate + 3700 + 600) * uint64_t{1000});
    EXPECT_EQ(Await<ItemChgNtfMsg>().count_change(0).cnt(), 42u);

    LogIn("admiral");
    sandbox->PassTime(890s);
    const auto login = LogIn("fresh");
    EXPECT_EQ(InLogin(login, kOrders).count(), 45);
    EXPECT_EQ(InLogin(login, kGoldKey).count(), 3);
    sandbox->PassTime(13h);  // after midnight
    EXPECT_EQ(Count(kOrders), 60);
    EXPECT_EQ(Count(kGoldKey), 10);
}

TEST_F(Books, RefillsAndDailyTasksGoOnAfterTheClockIsSetBack) {
    for (const std::chrono::days ahead : {std::chrono::days(365), std::chrono::days(18'250)}) {
        LogIn("fresh");
        sandbox->PassTime(ahead);
        Spend({{kOrders, 20}});
        const int64_t left = Count(kOrders);
        Stop();
        Start();
        DeviceDate::Instance().Advance(-std::chrono::milliseconds(ahead).count());
        LogIn("fresh");
        sandbox->PassTime(10min);
        EXPECT_EQ(Count(kOrders), left + 2);
        sandbox->PassTime(24h);
        EXPECT_EQ(Ask<RefreshDailyTaskAckMsg>(RefreshDailyTaskReqMsg()).ret(), RcOk);
    }
}

TEST_F(Books, EventsAndTheMineGoOnAfterTheClockIsSetBack) {
    const auto runningEvents = [&] {
        const auto login = LogIn("admiral");
        return std::ranges::count_if(login.player_assets().activity_infos().activity_infos(), [](const auto& event) {
            return event.activity_head().start_time() <= sandbox::NowInSeconds();
        });
    };
    const auto useAll = [&] {
        RefreshMarketReqMsg market;
        market.set_is_auto(true);
        AdLookFinishReqMsg advert;
        advert.set_ad_id(1);
        return std::vector{Ask<RefreshMarketAckMsg>(market).ret(), Ask<AdLookFinishAckMsg>(advert).ret(),
                           Ask<BuildingMineCollectAckMsg>(BuildingMineCollectReqMsg()).ret()};
    };
    const auto before = runningEvents();
    Ask<BuildingMineLvUpAckMsg>(BuildingMineLvUpReqMsg());
    // Simulates a game saved before the last seen day was stored.
    const auto makeSavedGameOld = [&] {
        sandbox::SavedFile file(folder.path, Unguarded([] {}));
        sandbox::SavedGame game = file.Load();
        std::string& calendar = game.records.at("calendar");
        auto fields = sandbox::Decode<std::map<std::string, std::string>>(calendar);
        EXPECT_EQ(fields.erase("seenLast"), 1u);
        calendar = sandbox::Encode(fields);
        file.Write(game);
        EXPECT_TRUE(file.WaitUntilWritten());
    };
    for (const auto& [ahead, isOldGame] : {std::pair{std::chrono::days(3), false}, {std::chrono::days(10), true}}) {
        sandbox->PassTime(ahead);
        LogIn("admiral");
        EXPECT_EQ(useAll(), std::vector(3, RcOk));
        Stop();
        if (isOldGame) makeSavedGameOld();
        Start();
        DeviceDate::Instance().Advance(-std::chrono::milliseconds(ahead).count());
        EXPECT_GE(runningEvents(), before);
        sandbox->PassTime(7h);
        EXPECT_EQ(useAll(), std::vector(3, RcOk)) << ahead.count();
    }
}

TEST_F(Books, DoomTowerWorksBeforeItsFirstRotation) {
    constexpr std::chrono::milliseconds kTooEarly = std::chrono::days(15'000);
    const auto timesOf = [&](const std::string& account) {
        return sandbox->FindPlayer(account)->Assets().doom_tower_info().time_info();
    };
    Start();
    DeviceDate::Instance().Advance(-kTooEarly.count());
    LogIn("warden");
    EXPECT_GT(Assets().doom_tower_info().tower_info().tower_difficulty_infos_size(), 0);
    EXPECT_LE(timesOf("warden").end_time(), sandbox::NowInSeconds() + 14 * sandbox::kSecondsOfDay);

    DeviceDate::Instance().Advance(kTooEarly.count());
    LogIn("warden");
    EXPECT_GT(timesOf("warden").autoid(), 0);
    EXPECT_EQ(timesOf("teodor").autoid(), timesOf("warden").autoid());
}

TEST_F(Books, TheDoomTowerIsNotResetBeforeItsFirstRotation) {
    Start();
    DeviceDate::Instance().Advance(-std::chrono::milliseconds(std::chrono::days(13)).count());
    LogIn("warden");
    const auto tower = [&] { return sandbox->FindPlayer("warden")->Assets().mutable_doom_tower_info(); };
    EXPECT_EQ(tower()->time_info().autoid(), 0);
    sandbox->Do([&] { tower()->mutable_tower_info()->set_last_battle_time(1); });
    sandbox->PassTime(1min);
    EXPECT_EQ(tower()->tower_info().last_battle_time(), 1);
}

TEST_F(Books, AShipWithoutABerthWaitsUntilOneIsBought) {
    LogIn("hoarder");
    const int before = Waiting().size();
    Give({{1104}});
    EXPECT_EQ(Waiting().size(), before + 1);  // although the bag was full
    const uint32_t entry = Await<AddTempBagItemsNtfMsg>().new_items(0).id();
    EXPECT_EQ(ClaimWaiting(entry).ret(), RcMaxSlot);
    EXPECT_EQ(ClaimWaiting(2).ret(), RcMaxSlot);  // a crew
    EXPECT_EQ(BuyBerths(20), RcItemNotFound);
    EXPECT_EQ(BuyBerths(kGold), RcOk);
    EXPECT_EQ(BuyBerths(kSilver), RcOk);
    EXPECT_EQ(Count(kGold), 950);
    EXPECT_EQ(Count(kSilver), 90'000);
    TakeNames();
    EXPECT_EQ(ClaimWaiting(entry).ship().id(), 67u);
    EXPECT_EQ(TakeNames(), "AddTujianShipNtfMsg CreateShipNtfMsg UpdateAchievementTasksNtfMsg");
    EXPECT_EQ(ClaimWaiting(entry).ret(), RcNotFound);

    TempBagSellItemReqMsg sale;
    sale.set_id(2);
    EXPECT_EQ(Ask<TempBagSellItemAckMsg>(sale).ret(), RcOk);
    EXPECT_GT(Count(kSilver), 90'000);

    Give({{kSilver, 100'000'000}});
    while (BuyBerths(kSilver) == RcOk) {}
    EXPECT_EQ(sandbox::BerthsOf(Player()), 501);
}

TEST_F(Books, ItemsOverTheirLimitGoToTheTemporaryBag) {
    LogIn("admiral");  // with 8 of 10 raid orders, and a pack of 5 as entry 3 of the temporary bag
    EXPECT_EQ(ClaimWaiting(3).reward_items(0).cfg_id(), 51u);
    EXPECT_EQ(Count(kRaidOrders), 10);
    EXPECT_EQ(Buy(kRaidOrders), RcBuyLimit);
    EXPECT_EQ(Count(kGold), 2500);
    Give({{kRaidOrders, 3}, {kPackOfOrders, 2}, {kSilver, INT32_MAX}});
    std::vector<std::pair<int, int>> waiting;
    for (const auto& notice : Take<AddTempBagItemsNtfMsg>()) {
        const auto& item = notice.new_items(0).item_detail().item_item();
        waiting.emplace_back(item.item_id(), item.item_cnt());
    }
    EXPECT_EQ(waiting, (std::vector<std::pair<int, int>>{{51, 3}, {2, 420'000}, {102, 1}, {102, 1}}));

    sandbox->PassTime(2h);
    EXPECT_EQ(Await<DeleteTempBagItemsNtfMsg>().del_ids(0), 1u);
    EXPECT_EQ(ClaimWaiting(1).ret(), RcNotFound);
}

TEST_F(Books, BuyingMergingAndOpeningItemsIsPaidPerPiece) {
    LogIn("admiral");
    for (const int times : {0, -1, INT32_MAX}) EXPECT_EQ(Buy(kOrders, times), RcErr);
    EXPECT_EQ(Buy(7), RcShopCfg);
    EXPECT_EQ(Buy(kOrders, 101), RcItemNotEnough);
    EXPECT_EQ(Buy(kOrders, 2), RcOk);
    EXPECT_EQ(Count(kOrders), 70);
    EXPECT_EQ(Count(kGold), 2450);

    EXPECT_EQ(Merge(11, 4), RcItemNotEnough);
    EXPECT_EQ(Merge(11, 3), RcOk);
    EXPECT_EQ(Count(211), 1);
    EXPECT_EQ(Count(212), 7);
    EXPECT_EQ(Count(kSilver), 418'500);

    TakeNames();
    EXPECT_EQ(Use(100, 4), RcItemNotEnough);
    EXPECT_EQ(Use(kGold, 1), RcErr);
    EXPECT_EQ(Use(100, 2), RcOk);
    const auto notices = Take<ItemChgNtfMsg>();
    ASSERT_EQ(notices.size(), 1u);
    EXPECT_EQ(notices[0].source(), IcsPkgUsing);
    EXPECT_EQ(notices[0].count_change(1).change(), 2000);
    EXPECT_EQ(Count(100), 1);

    LogIn("fresh");
    EXPECT_EQ(Merge(1, 1), RcUnlock);
}

TEST_F(Books, ALockedShipIsNotUsedUpAndCrewsGoWithTheirShip) {
    LogIn("admiral");
    ShipLockNtfMsg lock;
    lock.set_ship_id(2);
    lock.set_lock(true);
    Tell(lock);
    RestartAndLogIn();
    const auto remove = [&](std::vector<uint32_t> ids) {
        Do([&](sandbox::Player& player) { sandbox::UseUpShips(player, {ids.begin(), ids.end()}); });
    };
    EXPECT_ANY_THROW(remove({1, 2}));
    EXPECT_ANY_THROW(remove({1, 1}));
    remove({1});
    EXPECT_EQ(Take<RemoveShipCrewNtfMsg>().size(), 6u);
    EXPECT_TRUE(sandbox::CrewsAboard(Player(), 1).empty());
}

TEST_F(Books, RenamingCostsACardOrElseGold) {
    LogIn("admiral");
    EXPECT_EQ(Rename("ab"), RcErr);
    EXPECT_EQ(Rename("Vask"), RcNameDuplicate);
    EXPECT_EQ(Rename("海军上将"), RcOk);
    EXPECT_EQ(Count(61), 0);
    EXPECT_EQ(Count(kGold), 2500);
    EXPECT_EQ(Rename("Hartwood"), RcOk);
    EXPECT_EQ(Count(kGold), 2300);
    EXPECT_EQ(RestartAndLogIn().base_info().role().name(), "Hartwood");
}

TEST_F(Books, AvatarAndFrameCanBeChangedSeparately) {
    LogIn("fresh");
    const auto look = [&] {
        const IconInfo& icon = Player().data.base_info().icon();
        return std::pair<int, int>(icon.icon(), icon.icon_frame().frame());
    };
    EXPECT_EQ(Wear(3005, 0), RcItemNotFound);
    EXPECT_EQ(Wear(0, 101), RcItemNotFound);
    Give({{3101}});
    EXPECT_EQ(Wear(0, 101), RcOk);
    EXPECT_EQ(look(), std::pair(1, 101));
    EXPECT_EQ(Wear(3003, 0), RcOk);
    EXPECT_EQ(look(), std::pair(3, 101));
    EXPECT_EQ(Wear(0, 0), RcOk);
    EXPECT_EQ(look(), std::pair(3, 0));
}

TEST_F(Books, APromoCodeWorksOnceAndWrongCodesStartACooldown) {
    LogIn("fresh");
    EXPECT_EQ(Redeem("HARBOUR"), RcOk);
    EXPECT_EQ(Redeem("FAIRWINDS"), RcTime);
    sandbox->PassTime(5s);
    EXPECT_EQ(Redeem("HARBOUR"), RcPlayerAlreadyUsed);
    EXPECT_EQ(Count(kSilver), 5100);
    for (int i = 0; i < 3; ++i) EXPECT_EQ(Redeem("GUESS"), RcCodeNotExist);
    EXPECT_EQ(Redeem("FAIRWINDS"), RcInErrTimesCd);
    sandbox->PassTime(600s);
    EXPECT_EQ(Redeem("FAIRWINDS"), RcOk);
}

TEST_F(Books, ListenersReceiveSpendingAndGains) {
    Start();
    static std::string heard;
    heard.clear();
    sandbox::Handlers handlers;
    RunGathered(handlers);
    handlers.AddListener(
        +[](sandbox::Player&, const sandbox::Spent& deed) { heard += fmt::format("-{} ", deed.count); });
    handlers.AddListener(
        +[](sandbox::Player&, const sandbox::Gained& deed) { heard += fmt::format("+{} ", deed.count); });
    handlers.AddListener(
        +[](sandbox::Player&, const sandbox::GotShip& deed) { heard += fmt::format("ship {} ", deed.ship.id()); });
    sandbox::World world(handlers, {});
    world.Do([&] {
        sandbox::Player& rival = *world.FindPlayer("brannock");
        sandbox::Grant(rival, {{1101}}, IcsGm);
        BuyShopItemReqMsg request;
        request.set_id(kOrders);
        request.set_num(1);
        world.Act(rival, request);
    });
    EXPECT_EQ(heard, "ship 5 -25 +20 ");  // the player had four
}

TEST_F(Books, ASavedGameThatNamesRowsWhichAreGoneStillLoads) {
    LogIn("admiral");
    Do([](sandbox::Player& player) {
        PlayerAssets& assets = player.Assets();
        assets.mutable_ships()->mutable_ships(0)->set_cfg_id(777);  // with six crews aboard
        assets.mutable_crews()->mutable_crews(0)->set_cfg_id(777);
        assets.mutable_item_bag()->mutable_info(0)->set_cfg_id(777);
        auto& waiting = *assets.mutable_temp_bag_info()->mutable_bag_items();
        waiting[0].mutable_item_detail()->mutable_item_item()->set_item_id(777);
        waiting[1].set_cfg_id(777);
        player.data.mutable_base_info()->mutable_icon()->set_icon(777);
        // The newest mail contains 30 gold: an attachment of item 1.
        std::string& mail = player.records.kept.at("mail");
        mail.replace(mail.find("\x08\x01\x10\x1e"), 2, "\x08\x7f");
    });
    const auto login = RestartAndLogIn();
    EXPECT_TRUE(WasLogged("row 777 of ship_info_raw"));
    EXPECT_EQ(login.player_assets().ships().ships_size(), 8);
    EXPECT_EQ(login.player_assets().crews().crews_size(), 7 - 1 + 6);
    EXPECT_EQ(InLogin(login, 777).count(), 0);
    EXPECT_EQ(login.base_info().icon().icon(), 1u);
    EXPECT_EQ(Waiting().size(), 4);
    EXPECT_EQ(ClaimWaiting(2).ret(), RcOk);
    OnekeyGetMailAttachmentsReqMsg all;
    all.set_sender_type(1);
    EXPECT_EQ(Ask<OnekeyGetMailAttachmentsAckMsg>(all).ret(), RcOk);
    EXPECT_TRUE(WasLogged("row 127 of item_raw"));
}

TEST_F(Books, ShipsOfASavedGameGetSkillsAddedSince) {
    LogIn("admiral");
    Do([](sandbox::Player& player) {
        auto& skills = *player.Assets().mutable_ships()->mutable_ships(0)->mutable_skill();
        skills.RemoveLast();
        skills.RemoveLast();
    });
    const auto login = RestartAndLogIn();
    const ShipInfo& ship = login.player_assets().ships().ships(0);
    ASSERT_EQ(ship.skill_size(), 5);
    EXPECT_GT(ship.skill(0).lv(), 1u);
    EXPECT_EQ(ship.skill(4).idx(), 4u);
    EXPECT_EQ(ship.skill(4).lv(), 1u);
}
