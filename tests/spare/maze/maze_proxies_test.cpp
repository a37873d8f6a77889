/*
 * Feeds server answers into a maze service and checks what two window proxies make of them: the
 * models of the map cells and the list of shop offers. The proxies get a pointer to the service of
 * the fixture and follow its messages, and they also build their data when shown. The tests use
 * both ways in, because some results depend on which one was taken.
 */
#include "protocol/maze/maze_events.pb.h"
#include "services/owner_test.h"
#include "spare/maze/maze_exchange_shop_proxy.h"
#include "spare/maze/maze_window_proxy.h"

using namespace protocol;

namespace {

constexpr int CellAt(int row, int column) { return row * 100'000 + column; }

struct MazeProxyTest : OwnerTest {
    MazeProxyTest() { Enter(); }

    template <class Proxy>
    std::unique_ptr<Proxy> Hosted() {
        // The service is handed over before Init. The proxy keeps using a member of the fixture,
        // so it must not outlive the test; the returned pointer sees to that.
        auto proxy = std::make_unique<Proxy>("maze");
        proxy->SetData(&maze);
        proxy->Init();
        return proxy;
    }

    MazeService maze;
};

// The player is at (1, 1) of four rows. Row 3 contains a fleet and a market.
TEST_F(MazeProxyTest, TheMapShowsNearbyFleetsShopsAndTheBoss) {
    MazeInfo info;
    MazeFloorInfo& floor = *info.mutable_floor_info();
    floor.set_floor(1);
    const std::pair<int, MazeEventType> cells[] = {
        {CellAt(1, 1), MevtNpc}, {CellAt(1, 3), MevtNpc},  {CellAt(2, 2), MevtNpc},    {CellAt(2, 0), MevtHeal},
        {CellAt(4, 1), MevtNpc}, {CellAt(4, 3), MevtShop}, {CellAt(5, 2), MevtBossNpc}};
    for (const auto& [id, type] : cells) {
        floor.add_cells()->set_cell_id(id);
        floor.mutable_cells()->rbegin()->set_event_type(type);
        floor.mutable_cells()->rbegin()->set_event_id(type == MevtShop ? 3 : 2);
    }
    // The player stands on a finished cell, so the choice of the next one is open.
    floor.set_cur_cell(CellAt(1, 1));
    info.add_done_cells(CellAt(1, 1));
    // A time far ahead, so that no refresh falls due during the test.
    info.set_next_refresh_time(2'000'000'000);
    maze.SetMazeInfo(info);
    const auto hosted = Hosted<MazeWindowProxy>();
    MazeWindowProxy& proxy = *hosted;
    proxy.Show();

    const auto shown = [&](int cell) { return proxy.GetMazeGridItemModel(cell)->IsEventPrefabActive; };
    EXPECT_EQ(proxy.GetMazeGridItemModel(CellAt(1, 3)), nullptr);  // skipped by the player
    // The event of a finished cell is hidden, even where the player stands.
    EXPECT_FALSE(shown(CellAt(1, 1)));
    EXPECT_TRUE(shown(CellAt(2, 2)));
    EXPECT_FALSE(shown(CellAt(4, 1)));  // too far away for a normal fleet
    // The market and the boss are shown from three and four rows away, where a normal fleet is
    // not.
    EXPECT_TRUE(shown(CellAt(4, 3)) && shown(CellAt(5, 2)));
    EXPECT_EQ(proxy.GetMazeGridItemModel(CellAt(2, 2))->PrefabPath, "Event2Here");
    EXPECT_EQ(proxy.GetMazeGridItemModel(CellAt(4, 3))->Title, "Floating market");
    EXPECT_EQ(proxy.GetMazeFinalRewardGridItemModel()->CellInfo.cell_id(), CellAt(5, 2));

    SelectNextCellAckMsg answer;
    answer.set_cell(CellAt(2, 2));
    // First the server confirms (2, 2), which puts (2, 0) out of reach and lets it vanish with an
    // animation. Then the window is shown again: the cell stays hidden, but the animation must not
    // be repeated.
    for (const bool isAnswer : {true, false}) {
        if (isAnswer) maze.OnSelectNextCellAckMsg(answer);
        else proxy.Show();
        EXPECT_EQ(proxy.GetMazeGridItemModel(CellAt(2, 0))->IsNeedPlayDisappearAnimation, isAnswer);
        EXPECT_TRUE(shown(CellAt(2, 2)) && !shown(CellAt(2, 0)));
    }
}

TEST_F(MazeProxyTest, TheExchangeShopListsSortedOffersOnceItIsOpen) {
    int lists = 0;
    const Tracked listener;
    const auto hosted = Hosted<MazeExchangeShopWindowProxy>();
    MazeExchangeShopWindowProxy& shop = *hosted;
    shop.OnShopItemListUpdate.Add(&listener, [&](const auto&) { ++lists; });
    RefreshMazeExchangeShopAckMsg offers;
    // The tabs come out of order, so the list has to be sorted to 1, 2, 3.
    for (const int tab : {3, 1, 2}) {
        offers.add_exchange_shop_items()->set_tab(tab);
        offers.mutable_exchange_shop_items()->rbegin()->set_item_id(2);
        offers.mutable_exchange_shop_items()->rbegin()->set_need_item(1);
    }
    maze.OnRefreshMazeExchangeShopAckMsg(offers);
    maze.OnRefreshMazeExchangeShopAckMsg(offers);
    EXPECT_EQ(lists, 0);
    // Offers that arrive before the window is open are kept without a notice. Two answers and one
    // opening thus give a single update.
    shop.Show();
    EXPECT_EQ(lists, 1);
    EXPECT_EQ(shop.ShopItemModelList()[0].ShopItem->tab(), 1);

    std::vector<int> bought;
    shop.OnShopItemUpdate.Add(&listener, [&](int place, const MazeShopItemModel& model) {
        bought = {place, model.ShopItem->bought_times()};
    });
    BuyMazeExchangeShopItemAckMsg answer;
    // No offer has tab 9, so the answer must pass without an update.
    answer.set_tab(9);
    maze.OnBuyMazeExchangeShopItemAckMsg(answer);
    EXPECT_TRUE(bought.empty());
    answer.set_tab(3);
    maze.OnBuyMazeExchangeShopItemAckMsg(answer);
    // The place refers to the sorted list: tab 3 is at index 2 there, though it was received
    // first. The purchase raises its count from 0 to 1.
    EXPECT_EQ(bought, (std::vector{2, 1}));

    // A failed answer leads to an error message.
    answer.set_ret(RcErr);
    maze.OnBuyMazeExchangeShopItemAckMsg(answer);
    Do("see Component_MessageBox/LOC_ERROR");
}

}  // namespace
