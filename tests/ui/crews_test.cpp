// Cases of the crew screens that content/scripts/crews.txt does not test.
#include "sandbox/books/crews.h"

#include "client/script/things.h"
#include "config/crews_info_raw.h"
#include "engine/ui/list.h"
#include "engine/ui/packages.h"
#include "items/item_kinds.h"
#include "items/ship_item_data.h"
#include "sandbox/books/temporary_bag.h"
#include "services/bag/temp_bag_service.h"
#include "services/bag/universal_bag_service.h"
#include "services/crews/crew_bag_window_model.h"
#include "services/crews/crew_service.h"
#include "services/owner_test.h"
#include "ui/common/items/button_crew_item_s.h"
#include "ui/crews/accessory_tips_windows.h"
#include "ui/crews/crew_bag_window.h"
#include "ui/crews/crew_expertise_panel_view.h"
#include "ui/crews/crew_message_boxes.h"
#include "ui/crews/crew_sell_tips_window.h"
#include "ui/crews/crew_set_detail_window.h"
#include "ui/framework/ui_view_manager.h"
#include "ui/lobby/UI_CrewExpertise_Panel.h"

namespace {

constexpr int kSilver = 2;
using CrewIds = std::vector<uint64_t>;

struct CrewScreens : OwnerTest {
    static CrewService& Crews() { return Service<CrewService>(); }
    static int64_t Silver() { return Service<UniversalBagService>().Data().GetItemAmount(kSilver); }

    // Minor attributes are given by kind.
    static protocol::CrewInfo CrewWith(uint32_t id, int kind, const std::vector<int>& minors = {}, int level = 0) {
        const crews_info_raw& row = *crews_info_raw::GetData(kind);
        protocol::CrewInfo crew = Crew(id, kind);
        crew.set_lv(level);
        crew.add_main_attrs_type(row.main_attr_type.front());
        for (const int minor : minors) crew.add_minor_attr_cfg_ids(minor * 10 + row.star);
        return crew;
    }

    // Ship 1 belongs to Aldermark and ship 2 to Sunreach.
    void EnterWithCrews(const std::vector<protocol::CrewInfo>& bag,
                        const std::vector<std::pair<uint32_t, protocol::CrewInfo>>& aboard = {}) {
        EnterWithShips({Ship(1, 103, 5), Ship(2, 204, 5)});
        Server([&](sandbox::Player& player) {
            sandbox::Grant(player, {{kSilver, 10'000}}, protocol::IcsGm);
            for (const auto& crew : bag) sandbox::PutInCrewBag(player, crew);
            for (const auto& [shipId, crew] : aboard) sandbox::PutAboard(player, shipId, crew);
        });
    }

    UICrewBagWindow& OpenBag(bool isAccessory) {
        UICrewBagWindow& bag = *Show<UICrewBagWindow>();
        bag.SetShip(Ships().GetShip(1));
        isAccessory ? bag.InitAccessoryBag() : bag.InitCrewBag();
        return bag;
    }

    static CrewIds IdsOf(const std::vector<CrewItemModel>& cells) {
        CrewIds ids;
        for (const CrewItemModel& cell : cells) ids.push_back(cell.Crew->Id());
        return ids;
    }
};

TEST_F(CrewScreens, TheFilterTakesAnyMainAttributeButNeedsAllMinorOnes) {
    protocol::CrewInfo criticalEnsign = CrewWith(6, 1501911);
    criticalEnsign.set_main_attrs_type(0, 5);
    EnterWithCrews({CrewWith(1, 11033, {3, 4}), CrewWith(2, 12033, {4, 5}), CrewWith(3, 13011), CrewWith(5, 1501711),
                    criticalEnsign},
                   {{2, CrewWith(4, 11033, {3, 4})}});
    for (const uint64_t id : {1, 3}) Crews().ReadNewCrew(id);
    const CrewFilterViewModel::Options threeAndFour{{3, true}, {4, true}, {5, false}};
    const std::pair<CrewFilterViewModel, CrewIds> cases[] = {
        {{}, {1, 2, 3}},
        {{.MinorAttrItemModels = threeAndFour}, {1}},
        {{.MainAttrItemModels = threeAndFour}, {2}},
        {{.StarItemModels = threeAndFour, .SlotItemModels = {{2, true}, {3, true}}}, {2}},
        {{.RarityItemModels = {{1, true}}}, {3}},
        {{.IsEquipSelected = true}, {1, 2, 3, 4}},
        {{.IsEquipSelected = true, .EquipFilterEnable = false}, {1, 2, 3}},
        {{.IsEquipSelected = true, .IsRecentSelected = true}, {2}},
        {{.MainAttrItemModels = {{1, true}}, .IsAccessory = true}, {5}},
        {{.SlotItemModels = {{9, true}}, .MainAttrItemModels = {{1, true}}, .IsAccessory = true}, {6}},
    };
    for (const auto& one : cases) {
        CrewIds passed;
        for (const auto& crew : one.first.Filter(Crews().GetBagCrews(), Crews())) passed.push_back(crew->Id());
        EXPECT_EQ(passed, one.second) << "case " << &one - cases;
    }
}

TEST_F(CrewScreens, RebuiltListsKeepFoldedGroupsAndSelections) {
    EnterWithCrews({CrewWith(1, 32011), CrewWith(2, 31011), CrewWith(3, 31011, {}, 2), CrewWith(4, 31022),
                    CrewWith(5, 31011), CrewWith(6, 11011), CrewWith(7, 1504711), CrewWith(8, 1503711),
                    CrewWith(9, 1502711)});
    CrewBagWindowModel model;
    model.Ship = Ships().GetShip(1);
    model.BuildCrewList(Crews());
    auto& sets = model.CrewBagSetItemModelList;
    ASSERT_EQ(sets.size(), 2u);
    EXPECT_EQ(sets[0].SetName, "Powder Monkeys (2)");
    EXPECT_EQ(sets[1].SetName, "Tide Runners (2-4)");
    EXPECT_EQ(IdsOf(sets[1].CrewList), (CrewIds{4, 3, 2, 5, 1}));

    sets[1].IsFold = true;
    sets[1].CrewList[0].StateType = CrewItemStateType::Selected;
    sets[0].CrewList[0].IsSellSelected = true;
    model.UpdateSale(false);
    model.BuildCrewList(Crews());
    EXPECT_TRUE(sets[1].IsFold && !sets[0].IsFold);
    EXPECT_EQ(sets[1].CrewList[0].StateType, CrewItemStateType::Selected);
    EXPECT_EQ(model.Crews.SellPrice->Amount, 25);
    EXPECT_EQ(model.Crews.SellPrice->CfgId(), kSilver);

    model.BuildAccessoryList(Crews());
    const auto& nations = model.AccessoryBagNationItemModelList;
    ASSERT_EQ(nations.size(), 3u);
    EXPECT_TRUE(nations[0].IsCurrent && nations[0].AccessoryList.empty());
    EXPECT_TRUE(nations[1].IsOtherFirst && !nations[2].IsOtherFirst);
    EXPECT_EQ(IdsOf(nations[1].AccessoryList), CrewIds{9});
    EXPECT_EQ(IdsOf(model.AccessoryBagUniversalItemModelList.at(0).AccessoryList), CrewIds{7});
}

TEST_F(CrewScreens, ANewFilterClearsTheSaleSelection) {
    EnterWithCrews({CrewWith(1, 1501711), CrewWith(2, 1504711)});
    OpenBag(true);
    Do(R"(tap CrewBag_Main/Button_Sell
          tap AccessoryList/4/list/1
          expect SellTotalPrice reads "300"
          tap Button_Filter
          tap StarList/1
          expect Button_SelectAll is not selected
          expect CrewSell/Button_Sell is grey
          tap Button_SelectAll
          tap CrewSell/Button_Sell
          tap Component_MessageBox/LOC_CREW_SELL
          see CrewBag_Main/LOC_CREW_BAG_NO_MATCH)");
    EXPECT_EQ(Crews().GetCrewBagMapCount(), 0);
}

TEST_F(CrewScreens, SellingACrewAboardAsksAndUnequipsFirst) {
    EnterWithCrews({CrewWith(1, 12011)}, {{2, CrewWith(2, 11011)}, {1, CrewWith(3, 11011)}});
    const int64_t before = Silver();
    OpenBag(false);
    Do(R"(tap Button_Filter
          tap Equipped
          tap StarList/1
          expect CrewBag_Main/CrewNum/CrewNum reads "2"
          tap CrewBag_Main/Button_Sell
          tap Button_SelectAll
          expect SellTotalPrice reads "25"
          tap CrewBag_Main/list/2/list/1
          expect SellTotalPrice reads "50"
          expect Button_PutOn is grey
          tap CrewSell/Button_Sell
          see Component_MessageBox/"*costs 100 Silver."
          tap Component_MessageBox/LOC_CANCEL)");
    EXPECT_EQ(Silver(), before);
    EXPECT_EQ(Crews().GetShipCrews(2)->size(), 1u);
    Do(R"(refuse next UnequipShipCrew
          tap CrewSell/Button_Sell
          tap Component_MessageBox/LOC_CREW_SELL
          tap Component_MessageBox/LOC_CONFIRM)");
    EXPECT_EQ(Silver(), before + 25);
    EXPECT_EQ(Crews().GetShipCrews(2)->size(), 1u);
    Do(R"(tap CrewBag_Main/Button_Sell
          tap CrewBag_Main/list/2/list/1
          tap CrewSell/Button_Sell
          tap Component_MessageBox/LOC_CREW_SELL)");
    EXPECT_EQ(Silver(), before + 25 - 100 + 25);
    EXPECT_EQ(Crews().GetShipCrews(1)->size(), 1u);
}

TEST_F(CrewScreens, ALongListOnlyCreatesVisibleRows) {
    EnterWith([](protocol::PlayerAssets& assets) {
        *assets.mutable_ships()->add_ships() = Ship(1, 103);
        for (uint32_t id = 1; id <= 1999; ++id) *assets.mutable_crews()->add_crews() = CrewWith(id, 11011);
        *assets.mutable_crews()->add_crews() = CrewWith(2000, 16066);
    });
    OpenBag(false);
    Do("expect CrewBag_Main/list has 335 rows \n tap CrewBag_Main/list/-1/list/2 \n see PreCrewLoader/LOC_RARITY_6");
    EXPECT_LE(dynamic_cast<ui::List&>(*Thing("CrewBag_Main/list").Shown()).ChildCount(), 9);
}

TEST_F(CrewScreens, CrewsCanBeSwappedWhenTheBagIsFull) {
    std::vector<protocol::CrewInfo> bag;
    for (uint32_t id = 100; id < 400; ++id) bag.push_back(CrewWith(id, 11011));
    EnterWithCrews(bag, {{1, CrewWith(1, 11011)}, {2, CrewWith(2, 11011)}, {2, CrewWith(3, 12022)}});
    ASSERT_TRUE(Crews().IsCrewBagFull());
    Show<UICrewChangeMessageBoxWindow>()->SetData(Ships().GetShip(1), Crews().GetShipSlotCrew(1, 1),
                                                  Crews().GetBagCrew(100));
    Do("tap ConfirmButton");
    EXPECT_EQ(Crews().GetCrewShip(100), 1u);

    const auto moveToFirstShip = [&](int post) {
        Show<UICrewReplaceMessageBoxWindow>()->SetData(Ships().GetShip(1), Crews().GetShipSlotCrew(1, post),
                                                       Crews().GetShipSlotCrew(2, post));
        Do("tap ConfirmButton");
    };
    moveToFirstShip(2);  // vacant
    EXPECT_EQ(Crews().GetCrewShip(3), 1u);
    moveToFirstShip(1);
    Do("see LOC_CREW_FULL \n see ConfirmButton");
    EXPECT_EQ(Crews().GetCrewShip(2), 2u);
}

TEST_F(CrewScreens, UsingUpAShipAsksWhetherToSaveItsCrews) {
    EnterWithCrews({}, {{1, CrewWith(1, 11011)}, {1, CrewWith(2, 12022)}, {1, CrewWith(3, 13033)}});
    const int64_t before = Silver();
    std::string heard;
    const auto ask = [&](const std::string& taps) {
        auto& box = *Show<UICrewEatShipMessageBoxWindow>();
        box.SetCrews(*Crews().GetShipCrews(1));
        box.OnConfirm = Guard(this, [&](bool areSaved) { heard += areSaved ? "saved " : "lost "; });
        box.OnCancel = Guard(this, [&] { heard += "cancel "; });
        Do("expect Button_RemoveAndPut/Text_Amount reads \"600\" \n" + taps);
    };
    ask("shot crews_eat_ship \n tap Button_Close");
    ask("tap Button_Put");
    ask("tap Button_RemoveAndPut");
    EXPECT_EQ(heard, "cancel lost saved ");
    EXPECT_EQ(Crews().GetCrewBagMapCount(), 0);  // nothing was changed yet
    EXPECT_EQ(Silver(), before);
}

TEST_F(CrewScreens, ACrewFromLootIsSoldOnlyIfTheServerAgrees) {
    EnterWithCrews({CrewWith(1, 1501766, {2, 3, 4, 5})});
    Server([](sandbox::Player& player) { sandbox::Pay(player, {{kSilver, Silver()}}, protocol::IcsGm); });
    ui::Component& board = Board();
    auto* button = ui::CreateAs<common::UI_Button_CrewItem_S>(common::UI_Button_CrewItem_S::kUrl);
    board.AddChild(button);
    button->SetCommonItemData(Crews().GetBagCrew(1));
    button->SetCommonItemTipsType(CommonItemTipsType::BattleResult);
    Tap(*button);
    Do(R"(see CrewSellTips
          shot crews_sell_tips
          refuse next CrewSell
          tap Button_Sell
          quickly tap Component_MessageBox/LOC_CREW_SELL
          quickly see Component_MessageBox/LOC_ERROR
          expect no LOC_SOLD
          tap Component_MessageBox/Confirm
          tap Button_Sell
          quickly tap Component_MessageBox/LOC_CREW_SELL
          see LOC_SOLD
          see no CrewSellTips)");
    EXPECT_EQ(Silver(), 10'800);
}

TEST_F(CrewScreens, SellingFromTheTemporaryBagSellsTheDisplayedCrew) {
    EnterWithCrews({});
    Server([](sandbox::Player& player) {
        for (const int minor : {3, 4, 5}) sandbox::LeaveInTemporaryBag(player, CrewWith(minor, 11022, {minor}));
    });
    const auto offer = [&](const protocol::CrewInfo& crew) {
        Show<UICrewSellTipsWindow>(std::make_shared<CrewItemData>(crew))->SetWindowType(true, false);
        Do("tap Button_Sell");
        CrewIds left;
        for (const auto& entry : Service<TempBagService>().Data().TempBagInfo.bag_items())
            left.push_back(entry.item_detail().item_crew().crew().id());
        return left;
    };
    EXPECT_EQ(offer(CrewWith(0, 11022, {4})), (CrewIds{3, 5}));
    EXPECT_EQ(offer(CrewWith(0, 12022, {4})), (CrewIds{3, 5}));
    Do("see CrewSellTips");
}

TEST_F(CrewScreens, TheBuyButtonOnlyCallsItsListener) {
    EnterWithCrews({CrewWith(1, 11011)});
    const int64_t before = Silver();
    int bought = 0, closed = 0;
    auto& tips = *Show<UICrewSellTipsWindow>(Crews().GetBagCrew(1));
    tips.SetWindowType(false, false);
    tips.OnClickBuyButtonListener.Add(this, [&] { ++bought; });
    tips.OnWindowClose.Add(this, [&] { ++closed; });
    Do("tap Button_Sell/LOC_BUY \n see CrewSellTips \n shot crews_offer \n tap LOC_CANCEL");
    EXPECT_EQ(bought, 1);
    EXPECT_EQ(closed, 1);
    EXPECT_EQ(Silver(), before);
    EXPECT_EQ(Crews().GetCrewBagMapCount(), 1);
}

TEST_F(CrewScreens, ReachedTiersOfACrewSetAreMarked) {
    EnterWithCrews({CrewWith(9, 33011)}, {{1, CrewWith(1, 31011)},
                                          {1, CrewWith(2, 32011)},
                                          {1, CrewWith(3, 13011)},
                                          {1, CrewWith(4, 14011)},
                                          {1, CrewWith(5, 15011)},
                                          {1, CrewWith(6, 16011)}});
    const auto marks = [] {
        std::string pages;
        for (const ui::Object* line : dynamic_cast<ui::List&>(*Thing("Variable_SetInfo_Item/list").Shown()).Children())
            pages += dynamic_cast<const ui::Component&>(*line).GetController("c2")->SelectedPage() + " ";
        return pages;
    };
    auto& window = *Show<UICrewSetDetailWindow>();
    window.SetCrew(*Crews().GetBagCrew(9));
    EXPECT_EQ(marks(), "open open ");
    window.SetCrew(*Crews().GetShipSlotCrew(1, 1));
    EXPECT_EQ(marks(), "reached open ");

    window.SetData(CrewItemData::GetSetInfos(*Crews().GetShipCrews(1)));
    Do("expect SetDetailPanel/list has 3 rows \n expect no Variable_SetInfo_Item/list \n tap Variable_SetInfo_Item");
    EXPECT_EQ(marks(), "reached open ");
    Do("shot crews_sets \n tap 100,100 \n see no SetDetailPanel");
}

TEST_F(CrewScreens, TheTipOfARandomAccessoryNamesItsSlot) {
    Enter();
    Show<UIAccessoryBoxTipsWindow>(std::make_shared<GenerationCrewItemData>(5011, 1));
    Do("see LOC_ACCESSORY_SLOT_OPENS_7 \n shot crews_accessory_box");
}

TEST_F(CrewScreens, OnlyExpertiseBooksThatImproveTheCrewCanBeSelected) {
    // The crew's expertise is 4 % of hull: the maximum for two stars, and more than the 2 % for one star, whose row has
    // a higher id.
    protocol::CrewInfo crew = CrewWith(1, 11044, {1, 3, 4});
    crew.add_enchant_infos()->set_enchant_cfg_id(6012);
    crew.mutable_enchant_infos(0)->set_attr_value(1003);
    EnterWithCrews({crew});
    Server([](sandbox::Player& player) {
        sandbox::Grant(player, {{6021, 2}, {6011, 1}, {6012, 1}, {6013, 1}, {6015, 1}}, protocol::IcsGm);
    });
    OpenBag(false).ForceClose();  // opening the bag loads the layouts
    auto* panel = ui::CreateAs<lobby::UI_CrewExpertise_Panel>(lobby::UI_CrewExpertise_Panel::kUrl);
    Board().AddChild(panel);
    auto& view = UIViewManager::Instance().CreateView<UICrewExpertisePanelView>(panel);
    view.SetCrew(Crews().GetBagCrew(1));
    Do(R"(quickly tap CrewExpertise_Panel/list/1/list/1
          see "*crew of at least 5 stars*"
          quickly tap CrewExpertise_Panel/list/1/list/3
          see LOC_CREW_EXPERTISE_NA_TEXT_3
          quickly tap CrewExpertise_Panel/list/1/list/4
          see LOC_CREW_EXPERTISE_NA_TEXT_3
          quickly tap CrewExpertise_Panel/list/2/list/1
          see LOC_CREW_EXPERTISE_NA_TEXT_2)");
    EXPECT_EQ(view.SelectedCrewEnchantItemData(), nullptr);

    Do("tap CrewExpertise_Panel/list/1/list/2 \n shot crews_expertise");
    view.RefreshGlyphStorage();
    ASSERT_NE(view.SelectedCrewEnchantItemData(), nullptr);
    EXPECT_EQ(view.SelectedCrewEnchantItemData()->CfgId(), 6013);
    Server([](sandbox::Player& player) { sandbox::Pay(player, {{6013, 1}}, protocol::IcsGm); });
    view.RefreshGlyphStorage();
    EXPECT_EQ(view.SelectedCrewEnchantItemData(), nullptr);
}

}  // namespace
