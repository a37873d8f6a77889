#include "items/item_kinds.h"
#include "protocol/item/item_bag.pb.h"
#include "protocol/item/temporary_bag.pb.h"
#include "protocol/ship/ship_levels.pb.h"
#include "sandbox/books/books.h"
#include "services/bag/temp_bag_service.h"
#include "services/bag/universal_bag_service.h"
#include "services/owner_test.h"
#include "ui/bag/temp_bag_warning.h"

using namespace std::chrono_literals;

namespace {

constexpr int kSilver = 2, kOrders = 50;  // one order is refilled every five minutes
constexpr int kDailyKeys = 52, kFragments = 2203, kEnchantment = 6011;

struct UniversalBag : OwnerTest {
    static UniversalBagData& Bag() { return Service<UniversalBagService>().Data(); }

    // Logs in without the sandbox, so that only the client refills.
    static void Begin(uint64_t playerId = 1) {
        protocol::PlayerLoginAckMsg login;
        login.mutable_base_info()->set_player_id(playerId);
        auto* assets = login.mutable_player_assets();
        for (const auto& [id, count, limit] : {std::tuple{kSilver, 900, 0},
                                               {kOrders, 0, 60},
                                               {kDailyKeys, 1, 4},
                                               {215, 0, 99},
                                               {987'654, 1, 0},
                                               {kFragments, 5, 0}}) {
            auto* item = assets->mutable_item_bag()->add_info();
            item->set_cfg_id(id);
            item->set_count(count);
            item->set_limit(limit);
        }
        for (const int id : {kOrders, kDailyKeys}) {
            auto* refill = assets->mutable_item_refill()->add_refill_info();
            refill->set_item_cfg_id(id);
            refill->set_last_refill_time(sandbox::Now() - 1'000'000);
        }
        Service<UniversalBagService>().InitOnLogin(login);
    }
};

TEST_F(UniversalBag, CountsWhatThePlayerHas) {
    Begin();
    EXPECT_TRUE(Bag().IsItemCostEnough(UniversalItemData(kSilver, 900)));
    EXPECT_FALSE(Bag().IsItemCostEnough(UniversalItemData(kSilver, 901)));
    EXPECT_EQ(Bag().GetItemLimit(kSilver), INT32_MAX);
    EXPECT_EQ(Bag().GetItem(215), nullptr);
    EXPECT_EQ(Bag().GetItemStockRemainingAmount(215), 99);
    EXPECT_EQ(Bag().GetItems(protocol::ITEM_TYPE_Refill).size(), 2u);
    EXPECT_EQ(Bag().GetItemsByTab(4).at(0)->CfgId(), kFragments);

    std::vector<ItemChange> told;
    Service<UniversalBagService>().onChangedItemExRsp.Add(
        &listener, [&](const auto&, const std::vector<ItemChange>& all) { told = all; });
    Service<UniversalBagService>().SendItemChangeLocalReq(kSilver, -5, protocol::IcsPkgUsing);
    EXPECT_EQ(Bag().GetItemAmount(kSilver), 895);
    EXPECT_EQ(told, (std::vector<ItemChange>{{kSilver, 0}}));
    Service<UniversalBagService>().SendItemChangeLocalReq(kSilver, -1000, protocol::IcsPkgUsing);
    EXPECT_EQ(Bag().GetItem(kSilver), nullptr);
    EXPECT_EQ(Bag().ChangeItem(987'654, 5), nullptr);  // no such item
}

TEST_F(UniversalBag, RefillsSteadilyOrOnceADay) {
    Begin();
    EXPECT_EQ(Bag().GetItemAmount(kOrders), 3);  // refilled in the last 1,000 seconds
    EXPECT_EQ(Bag().GetItem(kOrders)->Amount, 0);
    sandbox.PassTime(23h);
    EXPECT_EQ(Bag().GetItemAmount(kOrders), 60);
    EXPECT_TRUE(Bag().IsItemFull(kOrders));
    EXPECT_EQ(Bag().GetItemAmount(kDailyKeys), 1);
    sandbox.PassTime(1h);
    EXPECT_EQ(Bag().GetItemAmount(kDailyKeys), 4);
    Bag().UpdateItem(kDailyKeys, 0);
    EXPECT_EQ(Bag().GetItemAmount(kDailyKeys), 0);  // today's refill is done
    Bag().UpdateItem(kOrders, 75);
    EXPECT_EQ(Bag().GetItemAmount(kOrders), 75);  // rewards may exceed the limit
}

TEST_F(UniversalBag, AgreesWithTheServerOnRefills) {
    Enter("admiral");
    ASSERT_EQ(Bag().GetItemAmount(kOrders), 30);
    Step(2);
    ServiceManager::Instance().ClearOnLogout();
    sandbox.PassTime(52min);
    Enter("admiral");
    EXPECT_EQ(Bag().GetItemAmount(kOrders), 40);
    Do("pass 4 minutes");
    EXPECT_EQ(Bag().GetItemAmount(kOrders), 41);
    Step(2);  // until the server has refilled them too
    EXPECT_EQ(Bag().GetItem(kOrders)->Amount, 41);
    EXPECT_EQ(Bag().GetItemAmount(kOrders), 41);
}

TEST_F(UniversalBag, UsesAndMergesItems) {
    Enter("admiral");
    EXPECT_EQ(Finish(Service<UniversalBagService>().SendMergeItemReqMsg(1, 1))->ret(), protocol::RcOk);
    EXPECT_EQ(Bag().GetItemAmount(20), 9);
    EXPECT_EQ(Bag().GetItemAmount(21), 7);
    EXPECT_EQ(Finish(Service<UniversalBagService>().SendItemUseReqMsg(100, 3, protocol::IcsPkgUsing))->ret(),
              protocol::RcOk);
    EXPECT_EQ(Bag().GetItem(100), nullptr);
}

TEST_F(UniversalBag, RemembersWhatEachPlayerHasSeen) {
    Begin(1);
    Bag().ChangeItem(kEnchantment, 1);
    Bag().SaveFragmentAmount(kFragments);
    Bag().ChangeItem(kFragments, -3);
    EXPECT_EQ(Bag().LatestReceivedFragmentList, std::vector{kFragments});
    EXPECT_EQ(Bag().LatestFragmentItemData->Amount, 2);
    Bag().ChangeItem(kFragments, -2);
    EXPECT_TRUE(Bag().LatestReceivedFragmentList.empty());
    Begin(2);
    EXPECT_FALSE(Bag().HasNewCrewEnchant());
    EXPECT_EQ(Bag().GetLastFragmentAmount(kFragments), 0);
    Begin(1);
    EXPECT_TRUE(Bag().IsNewCrewEnchant(kEnchantment));
    EXPECT_EQ(Bag().GetLastFragmentAmount(kFragments), 5);
    Bag().ReadAllNewCrewEnchant();
    Begin(1);
    EXPECT_FALSE(Bag().HasNewCrewEnchant());
}

struct TemporaryBag : UniversalBag {
    static TempBagService& Waiting() { return Service<TempBagService>(); }
};

TEST_F(TemporaryBag, KeepsAShipUntilThereIsABerth) {
    Enter("hoarder");
    const auto id = static_cast<int>(Waiting().GetBagItemByBagCfgId(4)->id());
    EXPECT_EQ(dynamic_cast<ShipItemData&>(*Waiting().GetItemsByTemBagId(id).at(0)).ShipCfgId(), 303);
    EXPECT_NE(Finish(Waiting().SendGetTempBagItemReqMsg(id))->ret(), protocol::RcOk);
    EXPECT_FALSE(TryShowTempBagFullMessageBox(protocol::BattleModeNationWar, {}));  // this mode gives no ships or crews
    EXPECT_TRUE(TryShowTempBagFullMessageBox(protocol::BattleModeCampaign, {}));
    ExpectBox("LOC_TEMP_BAG_SHIP_CREW_FULL");

    Finish(Ships().SendShipBuySlotReqMsg(1));
    Finish(Waiting().SendGetTempBagItemReqMsg(id));
    EXPECT_EQ(Ships().GetShipsByShipCfgId(303).size(), 1u);
    EXPECT_TRUE(Waiting().GetItemsByTemBagId(id).empty());
    EXPECT_FALSE(TryShowTempBagFullMessageBox(protocol::BattleModeCampaign, {}));
}

TEST_F(TemporaryBag, OffersTheItemThatExpiresFirst) {
    Enter();
    protocol::AddTempBagItemsNtfMsg notice;
    for (const auto& [id, seconds] : {std::pair{901, 100}, {902, 0}, {903, 50}, {904, 50}}) {
        auto& entry = *notice.add_new_items();
        entry.set_id(id);
        entry.set_expire_time(sandbox::NowInSeconds() + seconds);
        entry.mutable_item_detail()->mutable_item_item()->set_item_id(id == 902 ? 300 : 102);
    }
    Tell(notice);
    EXPECT_EQ(Waiting().GetBagItemByItemID(102)->id(), 903u);
    EXPECT_FALSE(Waiting().IsExistItemByItemType(protocol::ITEM_TYPE_ExpGoldItem));
    EXPECT_TRUE(Waiting().IsNewTempBagItem(903));
    protocol::DeleteTempBagItemsNtfMsg gone;
    for (const int id : {903, 903, 5}) gone.add_del_ids(id);
    Tell(gone);
    EXPECT_FALSE(Waiting().IsNewTempBagItem(903));
    EXPECT_EQ(Waiting().GetBagItemByItemID(102)->id(), 904u);
}

TEST_F(TemporaryBag, EnergyRefillsAreUsedAutomatically) {
    Enter("admiral");
    std::vector<protocol::RetCode> codes;
    const auto note = Guard(this, [&](const protocol::GetTempBagItemAckMsg& answer) { codes.push_back(answer.ret()); });
    EXPECT_FALSE(Waiting().TryAutoUseEnergyRefillItem(987'654, note));
    Waiting().SendGetTempBagItemReqMsg(987'654).WithoutWaiting();  // refused before the other answer arrives
    EXPECT_TRUE(Waiting().TryAutoUseEnergyRefillItem(kOrders, note));
    Step(1);
    EXPECT_EQ(codes, std::vector{protocol::RcOk});
    EXPECT_GT(Bag().GetItemAmount(kOrders), 30);
}

}  // namespace
