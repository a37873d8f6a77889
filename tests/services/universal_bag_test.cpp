/*
 * Fills the bag from a hand-made login answer, without a server, and checks amounts, limits and
 * updates. One item refills with time, so its amount depends on the server clock as well as on the
 * stored count.
 */
#include "framework/time_manager.h"
#include "game_fixture.h"
#include "items/item_kinds.h"
#include "protocol/item/item_bag.pb.h"
#include "protocol/player/login.pb.h"
#include "services/bag/universal_bag_service.h"

namespace {

constexpr int kSilver = 2, kOrders = 50;  // an order comes back every five minutes

struct UniversalBag : GameTest {
    void SetUp() override {
        protocol::PlayerLoginAckMsg login;
        auto* assets = login.mutable_player_assets();
        const auto add = [&](uint32_t id, int count, uint32_t limit) {
            auto* item = assets->mutable_item_bag()->add_info();
            item->set_cfg_id(id);
            item->set_count(count);
            item->set_limit(limit);
        };
        add(kSilver, 900, 0);
        add(kOrders, 0, 60);
        add(215, 0, 99);
        auto* refill = assets->mutable_item_refill()->add_refill_info();
        refill->set_item_cfg_id(kOrders);
        // 1,000,000 milliseconds ago, which is time for three orders of 300 seconds each, with 100
        // seconds left over.
        refill->set_last_refill_time(
            static_cast<uint64_t>(TimeManager::Instance().ServerMillisecondUtcTimestamp() - 1'000'000));
        Get<UniversalBagService>().InitOnLogin(login);
    }

    UniversalBagData& Bag() { return Get<UniversalBagService>().Data(); }
};

TEST_F(UniversalBag, CountsWhatThePlayerHas) {
    EXPECT_TRUE(Bag().IsItemCostEnough(UniversalItemData(kSilver, 900)));
    EXPECT_FALSE(Bag().IsItemCostEnough(UniversalItemData(kSilver, 901)));
    // The login gave a limit of 0, which means no limit.
    EXPECT_EQ(Bag().GetItemLimit(kSilver), INT32_MAX);
    // An item with a count of 0 is not kept, but its limit is.
    EXPECT_EQ(Bag().GetItem(215), nullptr);
    EXPECT_EQ(Bag().GetItemLimit(215), 99);
    EXPECT_EQ(Bag().GetItemAmount(kOrders), 3);  // came back in the last 1,000 seconds
    // Refilled orders are added when the amount is asked for; the stored amount stays as the
    // server sent it.
    EXPECT_EQ(Bag().GetItem(kOrders)->Amount, 0);

    // Setting an amount of 0 removes the item.
    Bag().UpdateItem(kSilver, 0);
    EXPECT_EQ(Bag().GetItem(kSilver), nullptr);
    Bag().UpdateItem(999'999, 5);  // no such item
    EXPECT_EQ(Bag().GetItemAmount(999'999), 0);
}

}  // namespace
