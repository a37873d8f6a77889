#include "services/market/market_data.h"

#include "config/market_goods_info_raw.h"
#include "game_fixture.h"

namespace {

struct Market : GameTest {
    static google::protobuf::RepeatedPtrField<protocol::MarketItemInfo> Offers(std::initializer_list<int> positions) {
        google::protobuf::RepeatedPtrField<protocol::MarketItemInfo> offers;
        for (const int position : positions) {
            auto& offer = *offers.Add();
            offer.set_item_pos(position);
            offer.set_cfg_id(position == 0 ? 1 : position);
        }
        return offers;
    }

    // o: open, n: the next that can be unlocked, l: locked
    std::string Locks() const {
        std::string locks;
        for (const MarketSlotData& slot : market.ItemSlotList)
            locks += slot.IsUnlocked ? 'o' : slot.CanUnlock ? 'n' : 'l';
        return locks;
    }

    MarketData market;
};

TEST_F(Market, SlotsAreLockedFromAPositionOn) {
    market.Update(Offers({1, 2, 3, 4}), 100, 0);
    EXPECT_EQ(Locks(), "llll");
    market.Update(Offers({1, 2, 3, 4, 5}), 100, 3);
    EXPECT_EQ(Locks(), "oonll");
    market.Update(Offers({1, 2}), 100, 0);
    EXPECT_EQ(Locks(), "oonll");
    market.UpdateOnUnlockSlot(4);
    EXPECT_EQ(Locks(), "ooonl");
    market.UpdateOnUnlockSlot(0);
    EXPECT_EQ(Locks(), "ooooo");
    market.UpdateOnUnlockSlot(2);
    market.Update(Offers({1, 2, 3, 4, 5}), 100, -1);
    EXPECT_EQ(Locks(), "ooooo");
}

TEST_F(Market, APositionBeyondTheSlotsMeansTheLastOne) {
    market.Update(Offers({1, 2}), 100, -1);
    market.UpdateOnItemSold(9);
    market.UpdateOnItemSold(0);
    EXPECT_FALSE(market.ItemSlotList[0].IsSoldOut());
    EXPECT_TRUE(market.ItemSlotList[1].IsSoldOut());
    market.Update(Offers({0, 7}), 100, -1);
    EXPECT_EQ(market.ItemSlotList[0].GoodInfoRaw->id, 1);
    EXPECT_EQ(market.ItemSlotList[1].GoodInfoRaw->id, 7);
}

}  // namespace
