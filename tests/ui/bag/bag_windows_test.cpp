// Windows of the bag that no screen opens yet, and rules that content/scripts/bag.txt does not test.
#include "config/item_merge_info_raw.h"
#include "config/system_config.h"
#include "config/temp_bag_raw.h"
#include "engine/ui/packages.h"
#include "game_fixture.h"
#include "items/item_kinds.h"
#include "protocol/crew/crew.pb.h"
#include "protocol/fleet/fleet_boss.pb.h"
#include "protocol/raid/raid.pb.h"
#include "protocol/raid/raid_season.pb.h"
#include "sandbox/books/temporary_bag.h"
#include "sandbox/sandbox.h"
#include "services/bag/universal_bag_service.h"
#include "services/crews/crew_service.h"
#include "services/hangar/ship_bag_service.h"
#include "ui/bag/item_merge_window.h"
#include "ui/bag/open_box_window.h"
#include "ui/bag/potion_tips_window.h"
#include "ui/bag/strengthen_tips_window.h"
#include "ui/bag/supply_tips_window.h"
#include "ui/common/UI_Button_Item_S_add.h"
#include "ui/common/item_tips/item_view_adapter.h"
#include "ui/common/prices/common_with_value_button_controller.h"
#include "ui/hangar/buy_ship_window.h"
#include "ui/lobby/UI_OpenBox_Main.h"

namespace {

struct BagWindows : GameTest {
    BagWindows() { EnterGame("admiral"); }
    static int64_t Owned(int item) { return Service<UniversalBagService>().Data().GetItemAmount(item); }
};

TEST_F(BagWindows, MissingOrdersAreSuppliedFromTheTemporaryBag) {
    temp_bag_raw::GetData(6)->count_down = 3600;  // single orders that expire before the admiral's pack
    sandbox.Do([&] { sandbox::LeaveInTemporaryBag(*sandbox.FindPlayer("admiral"), {50, 7}); });
    Step();
    int supplied = 0;
    const UniversalItemData cost(50, 60);
    for (const int expected : {50, 57}) {
        CommonWithValueButtonController::ShowResNotEnoughTips(&cost, Guard(this, [&] { ++supplied; }));
        Do("tap SupplyTips_Main/Button_Confirm \n see no ClaimItems");
        EXPECT_EQ(Owned(50), expected);
    }
    EXPECT_EQ(supplied, 2);

    UISupplyTipsWindow::ShowFor(*item_raw::GetData(52));
    Do("see LOC_SUPPLY_NONE \n expect no Button_Buy");
}

TEST_F(BagWindows, BuyingTwiceInOneFramePaysOnce) {
    UISupplyTipsWindow* window = Show<UISupplyTipsWindow>();
    window->SetItem(*item_raw::GetData(50));
    window->SetBuyInfo();
    window->OnBuyButtonClick();
    window->OnBuyButtonClick();
    Do("see ClaimItems \n wait 2");
    EXPECT_EQ(Owned(1), 2475);
}

TEST_F(BagWindows, FurtherBerthsCostTheLastListedPrice) {
    Service<ShipBagService>().BuySlotTimes = 17;
    Show<UIBuyShipWindow>();
    Do("expect Buy_UseSliver/Text_Amount reads \"25,000\" \n expect Buy_UseGold/Text_Amount reads \"250\"");
}

TEST_F(BagWindows, AnUnaffordableBerthShowsTheMissingGold) {
    sandbox.Do([&] { sandbox::Pay(*sandbox.FindPlayer("admiral"), {{1, 2490}}, protocol::IcsGm); });
    Show<UIBuyShipWindow>();
    Do("tap Buy_UseGold \n see \"Missing: Gold x40\" \n tap LackItem_Main_Transition/Button_Cancel \n see Buy_UseGold");
    EXPECT_EQ(Owned(1), 10);
}

TEST_F(BagWindows, AMergeableCostItemOpensItsRecipe) {
    item_merge_info_raw::GetData(13)->row = 5;  // leaves a gap in the grid
    ui::Component& board = Board();
    auto* cell = ui::CreateAs<common::UI_Button_Item_S_add>(common::UI_Button_Item_S_add::kUrl);
    board.AddChild(cell);
    ConsumeItemCostViewAdapter adapter;
    adapter.SetShowMergeWindow(static_cast<int>(MergeInfoType::Item));
    adapter.SetData(*cell, std::make_shared<UniversalItemData>(213, 2));
    Tap(*cell);
    Do("see LOC_ITEM_MERGE_TITLE_1 \n expect ItemMerge_Main/List has 4 rows \n see NullSlot \n"
       "expect ItemMerge_Main/List/2 is selected \n expect ConsumeItem/ItemNum reads \"3\" \n"
       "tap ItemMerge_Main/List/1 \n expect MergeNum/MergeNum reads \"1/3\" \n"
       "drag Slider/grip by 600,0 \n expect ConsumeItem/ItemNum reads \"6\"");
    Shot("bag_merge_crests");
}

TEST_F(BagWindows, TheSeasonBoxDependsOnScoreAndRank) {
    UIOpenBoxWindow* window = Show<UIOpenBoxWindow>();
    auto& shown = *window->GetComponent<lobby::UI_OpenBox_Main>();
    const int last = SystemConfig::PvpRankMemberNum;
    const struct {
        int score, rank;
        const char* box;
        const char* tips;
    } cases[] = {{350, 3, "LOC_RAID_BOX_3", ""},
                 {2800, 0, "LOC_RAID_BOX_8", ""},
                 {2800, last + 1, "LOC_RAID_BOX_7", ""},
                 {9000, 2, "LOC_RAID_BOX_8", "Place 2"}};
    protocol::TakePvpSeasonAwardAckMsg award;
    award.set_avatar(3002);
    award.add_items()->set_cfg_id(1);
    award.mutable_items(0)->set_cnt(300);
    for (const uint32_t id : {71, 72}) {
        protocol::CrewInfo& crew = *award.add_crew_infos();
        crew.set_id(id);
        crew.set_cfg_id(12033);
    }
    for (const auto& [score, rank, box, tips] : cases) {
        award.set_score(score);
        award.set_rank(rank);
        window->SetBoxData(award);
        Do(fmt::format("expect ReceiveText reads {}", box));
        EXPECT_EQ(shown.m_Tips->GetText(), tips);
    }
    Step(1);
    Shot("bag_open_box");

    protocol::CrewSellAckMsg sold;
    sold.add_del_ids(72);
    sold.add_del_ids(5);
    Service<CrewService>().OnCrewSellAckMsgRsp.Raise(sold, false);
    int closed = 0;
    window->OnCloseListener = Guard(this, [&] { ++closed; });
    Do("expect GotItemList has 3 rows \n tap 100,100 \n see no OpenBox_Main");
    EXPECT_EQ(closed, 1);
}

TEST_F(BagWindows, RewardBoxesOmitUnknownItems) {
    UIOpenBoxWindow* window = Show<UIOpenBoxWindow>();
    protocol::FleetBossRewardAckMsg award;
    award.set_boss_reward_cfg_id(12);
    for (const int id : {2, 987'654, 20}) {
        protocol::Items& item = *award.add_rewards();
        item.set_cfg_id(id);
        item.set_cnt(3);
    }
    window->SetBoxData(award);
    Do("expect GotItemList has 2 rows");
    EXPECT_TRUE(window->GetComponent<lobby::UI_OpenBox_Main>()->m_Icon->GetUrl().ends_with("FleetBossRewardIcon/Box2"));
    Shot("bag_boss_box");
    award.mutable_rewards()->RemoveLast();
    window->SetFragmentReward(award.rewards());
    Do("expect GotItemList has 1 rows");
    Shot("bag_fragments");
}

TEST_F(BagWindows, PotionTipsShowTheStock) {
    UIPotionTipsWindow* window = Show<UIPotionTipsWindow>();
    window->SetItemData(std::make_shared<UniversalItemData>(22, 1));
    Do("see LOC_POTION_STOCK_NONE");
    window->SetItemData(std::make_shared<UniversalItemData>(20, 1));
    Do("expect StockList has 1 rows \n see StockList/\"x15\" \n expect no LOC_POTION_STOCK_NONE");
    Shot("bag_potion");
}

TEST_F(BagWindows, TheAdviceBannerIgnoresOtherEventsThanDefeats) {
    UIStrengthenTipsWindow* window = Show<UIStrengthenTipsWindow>();
    const auto ship = Service<ShipBagService>().GetAllShip().front();
    window->SetData(TipsEvent{TipsEventType::BATTLE_FAILED, StrengthenTipsData{ship, false}});
    window->SetData(TipsEvent{TipsEventType::MISSIONS, StrengthenTipsData{ship, true}});
    Do("see LOC_STRENGTHEN_TIPS_DEVELOP");
    Shot("bag_strengthen");
}

}  // namespace
