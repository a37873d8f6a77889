#include <gtest/gtest.h>

#include "base/log_watch.h"
#include "config/crews_info_raw.h"
#include "config/item_package_raw.h"
#include "config/ship_info_raw.h"
#include "engine/ui/controller.h"
#include "engine/ui/list.h"
#include "engine/ui/loader.h"
#include "engine/ui/text.h"
#include "engine/ui/touches.h"
#include "framework/assets/versions.h"
#include "game_fixture.h"
#include "items/crew_item_data.h"
#include "items/item_kinds.h"
#include "items/ship_item_data.h"
#include "protocol/player/player.pb.h"
#include "protocol/ship/ship.pb.h"
#include "services/crews/crew_service.h"
#include "services/hangar/ship_bag_service.h"
#include "ui/common/UI_Component_Tips_N.h"
#include "ui/common/UI_Component_Tips_N_Window.h"
#include "ui/common/item_tips/item_buy_tips_window.h"
#include "ui/common/items/common_item_base_toast.h"
#include "ui/common/items/common_item_view.h"
#include "ui/common/items/component_res.h"
#include "ui/common/items/crew_button_wrappers.h"
#include "ui/common/items/defence_team.h"
#include "ui/common/items/item_button_wrappers.h"
#include "ui/common/items/scrolling_text.h"
#include "ui/common/items/ship_button_wrappers.h"

namespace {

struct ItemButtons : GameTest {
    // Adds the button that lists use for this item, at the next free place of the screen.
    ICommonItemView* Add(const std::shared_ptr<CommonItemData>& item, const std::string& url) {
        ui::Component& board = Board();
        auto* button = dynamic_cast<ui::Component*>(ui::Packages::Instance().Create(url));
        button->SetPosition(place);
        board.AddChild(button);
        place = place.x > 1600 ? Vector2(40, place.y + 200) : place + Vector2(180, 0);
        auto* view = dynamic_cast<ICommonItemView*>(button);
        view->SetCommonItemData(item);
        return view;
    }
    ICommonItemView* Add(int itemId, int amount = 1) {
        const auto item = CommonItemData::CreateCommonItemData(itemId, amount);
        return Add(item, item->CommonItemViewUrl());
    }

    Vector2 place{40, 40};
};

std::string Amount(ICommonItemView* view) {
    return dynamic_cast<common::UI_Button_Item_S*>(view)->m_text_num->GetText();
}

TEST_F(ItemButtons, EveryItemHasItsPictures) {
    for (item_raw* row : item_raw::GetDataList()) {
        const auto item = CommonItemData::CreateCommonItemData(row, 1);
        if (!item) continue;
        for (const std::string& path : {item->IconPath(), item->SmallIconPath()})
            EXPECT_TRUE(Versions::Instance().Contains(path + ".png")) << row->id << ": " << path;
    }
}

TEST_F(ItemButtons, ShowAmountsStarsAndLevels) {
    EXPECT_EQ(Amount(Add(2, 9'999)), "9,999");
    EXPECT_EQ(Amount(Add(1, 10'000)), "10K");
    EXPECT_EQ(Amount(Add(2, 10'000'000)), "10M");
    Add(215, 3);
    Add(401)->SetStyleType(ItemStyleType::NoNum);
    auto* ticket = dynamic_cast<common::UI_Button_Item_S*>(Add(5051));
    ticket->SetStyleType(ItemStyleType::Icon);
    EXPECT_EQ(ticket->m_c1->SelectedIndex(), 13);
    Add(23, 12)->SetStyleType(ItemStyleType::ItemNotEnough);
    Add(52, 5)->SetStyleType(ItemStyleType::SpecialDrop);
    for (const int ship : {1101, 1102, 1202, 1103, 1203, 1205, 1105, 1304, 2204}) Add(ship, 12);
    for (const int crew : {5001, 5002, 5011, 111022, 114066, 143033}) Add(crew, 2);

    auto* ship = dynamic_cast<common::UI_Button_Ship_S*>(Add(1103));
    const auto data = std::make_shared<ShipItemData>(
        0, ShipDevelopment{.level = 30, .rank = 3, .ascensionLevel = 2, .blessingLvId = 10101},
        ship_info_raw::GetData(103), item_raw::GetShipItem(103), false, false);
    ship->SetCommonItemData(data);
    ASSERT_EQ(ship->m_ShipStars->ChildCount(), 3);
    const auto star = [&](int index) {
        return ui::Packages::Instance().ReadableUrl(ship->m_ShipStars->GetChildAt(index)->Url());
    };
    EXPECT_EQ(star(0), "ui://CommonRGBA/star03");
    EXPECT_EQ(star(1), "ui://CommonRGBA/star01");
    EXPECT_EQ(star(2), "ui://CommonRGBA/star00");

    protocol::CrewInfo info;
    info.set_cfg_id(12055);
    info.set_lv(5);
    auto* crew = dynamic_cast<common::UI_Button_CrewItem_S*>(
        Add(std::make_shared<CrewItemData>(info), common::UI_Button_CrewItem_S::kUrl));
    EXPECT_EQ(crew->m_text_num->GetText(), "+5");
    // Only accessories of this set have different icons for each nation.
    crews_info_raw::GetData(12055)->set_type = 500;
    AllowError("CrewJobIcon");
    AllowError("CrewSetIcon");
    crew->m_ShipPosterLoader->SetUrl(data->IconPath());
    crew->SetCommonItemData(std::make_shared<CrewItemData>(info));
    EXPECT_TRUE(crew->m_crew_career->GetUrl().ends_with("/500_2")) << crew->m_crew_career->GetUrl();
    EXPECT_EQ(crew->m_ShipPosterLoader->GetUrl(), "");  // it has no post on ships

    for (const ItemStateType state :
         {ItemStateType::Hint, ItemStateType::Locked, ItemStateType::Received, ItemStateType::ResFull,
          ItemStateType::Redpoint, ItemStateType::New, ItemStateType::Training, ItemStateType::SellSelect}) {
        const auto item = CommonItemData::CreateCommonItemData(state == ItemStateType::SellSelect ? 113033
                                                               : state == ItemStateType::Training ? 1301
                                                                                                  : 222,
                                                               2);
        dynamic_cast<ICommonItemStateView*>(Add(item, item->CommonItemStateViewUrl()))->SetStateType(state);
    }
    auto* silver = dynamic_cast<common::UI_Component_Res*>(
        Add(CommonItemData::CreateCommonItemData(2, 123'456), std::string(common::UI_Component_Res::kUrl)));
    EXPECT_EQ(silver->m_title->GetText(), "123,456");
    silver->SetTitleColor(common::UI_Component_Res::TitleColor::Red);
    Step();
    Shot("item_buttons");
}

TEST_F(ItemButtons, ACrewShowsTheShipThatItServesOn) {
    EnterGame("admiral");
    const auto ship = Service<ShipBagService>().GetAllShip().at(0);
    const auto* crew = dynamic_cast<common::UI_Button_CrewItem_S*>(
        Add(Service<CrewService>().GetShipCrews().at(ship->Id()).at(0), common::UI_Button_CrewItem_S::kUrl));
    EXPECT_EQ(crew->m_ShipPosterLoader->GetUrl(), ship->IconPath());
}

TEST_F(ItemButtons, ADefenceTeamIsListedWithoutEmptySlots) {
    ui::Component& board = Board();
    auto* list = ui::Make<ui::List>();
    list->itemUrl = CommonItemData::CreateCommonItemData(1103, 1)->CommonItemViewUrl();
    list->SetLayout({.flow = ui::Flow::Row, .gap = 20});
    list->SetSize({1200, 200});
    board.AddChild(list);
    protocol::PlayerBriefInfo player;
    for (const uint32_t ship : {103u, 0u, 101u, 999'999u}) {
        auto& brief = *player.add_defence_brief_info();
        brief.set_cfg_id(ship);
        brief.set_lv(30);
        brief.set_rank(3);
    }
    for (int i = 0; i < 2; ++i) ShowDefenceTeamInGList(player, *list);
    ASSERT_EQ(list->ChildCount(), 2);
    const auto name = [&](int index) {
        return dynamic_cast<common::UI_Button_Ship_S*>(list->GetChildAt(index))->m_ShipName->GetText();
    };
    EXPECT_EQ(name(0), ship_info_raw::GetData(103)->LocalizationName());
    EXPECT_EQ(name(1), ship_info_raw::GetData(101)->LocalizationName());
    Step();
    Shot("defence_team");
}

TEST_F(ItemButtons, ATapShowsATipAboutTheItem) {
    const auto notice = [] { return UIWindowManager::Instance().GetWindow<UICommonItemBaseToast>(); };
    auto* left = dynamic_cast<common::UI_Button_Item_S*>(Add(102, 12'345));
    place = {900, 500};
    auto* middle = dynamic_cast<common::UI_Button_Item_S*>(Add(401));
    int parentClicks = 0, told = 0;
    Board().onClick.Add(&listener, [&] { ++parentClicks; });

    left->SetCommonItemTipsType(CommonItemTipsType::None);
    Tap(*left);
    Step();
    EXPECT_FALSE(notice());
    EXPECT_EQ(parentClicks, 1);

    left->SetCommonItemTipsType(CommonItemTipsType::Default);
    left->AddShowCommonItemTipsListener(
        Unguarded([&](CommonItemTipsType, UIWindow* window) { told += window == notice(); }));
    Tap(*left);
    Step();
    ASSERT_TRUE(notice() && notice()->Visible());
    EXPECT_EQ(parentClicks, 1);
    EXPECT_EQ(told, 1);
    auto* panel = notice()->GetComponent<common::UI_Component_Tips_N_Window>()->m_message_box;
    EXPECT_EQ(panel->m_ItemNum->GetText(), "x12,345");
    EXPECT_GT(panel->X(), left->X() + left->Width());  // there is no room on its left
    Shot("item_notice");

    Tap(*panel);  // the tap passes through to what is behind it
    EXPECT_FALSE(notice()->Visible());
    EXPECT_EQ(parentClicks, 2);
    middle->SetCommonItemTipsType(CommonItemTipsType::BattleResult);
    Tap(*middle);
    Step();
    EXPECT_TRUE(notice()->Visible());
    EXPECT_LT(panel->Y() + panel->Height() / 2, middle->Y());
    Shot("item_notice_above");
    Step(5);
    EXPECT_FALSE(notice()->Visible());

    // Gacha tickets open a window in battles.
    auto* ticket = dynamic_cast<common::UI_Button_Item_S*>(Add(20));
    UIWindow* opened = nullptr;
    ticket->SetCommonItemTipsType(CommonItemTipsType::SpecialAction);
    ticket->AddShowCommonItemTipsListener(Unguarded([&](CommonItemTipsType, UIWindow* window) { opened = window; }));
    Tap(*ticket);
    Step();
    ASSERT_TRUE(opened);
    EXPECT_EQ(opened, UIWindowManager::Instance().GetWindow<UIItemBuyTipsWindow>());
    opened->Hide();
    Step();

    auto* fragments = dynamic_cast<common::UI_Button_Ship_S*>(Add(2204));
    Tap(*fragments);
    Step();
    EXPECT_TRUE(notice()->Visible());
    EXPECT_EQ(parentClicks, 2);
    notice()->Hide();
    Step();

    ui::Touches::Instance().Begin(0, middle->LocalToStage(middle->Size() / 2.0f));
    Step(8);
    EXPECT_TRUE(notice()->Visible());  // as long as the finger stays
    ui::Touches::Instance().End(0, middle->LocalToStage(middle->Size() / 2.0f));
    Step(4);
    EXPECT_TRUE(notice()->Visible());
    Step(1.5);
    EXPECT_FALSE(notice()->Visible());
}

TEST_F(ItemButtons, ItemTipsShowContentsAndAmounts) {
    place = {900, 500};
    const auto* target = dynamic_cast<ui::Object*>(Add(401));
    UICommonItemBaseToast::ShowFor(CommonItemData::CreateCommonItemData(401, 1), *target);
    Step();
    auto* notice = UIWindowManager::Instance().GetWindow<UICommonItemBaseToast>();
    const auto& panel = *notice->GetComponent<common::UI_Component_Tips_N_Window>()->m_message_box;
    const auto tell = [&](int itemId, int amount = 1) {
        notice->SetCommonItemData(*CommonItemData::CreateCommonItemData(itemId, amount));
        notice->SetTargetObject(target);
        return panel.m_ItemName->GetText();
    };
    EXPECT_EQ(tell(401), "Silver x 1000,Red logbook x 1,Common manual x 1");
    tell(215);
    EXPECT_FALSE(panel.m_ItemNum->IsActiveInHierarchy());
    tell(215, 2);
    EXPECT_TRUE(panel.m_ItemNum->IsActiveInHierarchy());
    EXPECT_EQ(panel.m_ItemNum->GetText(), "x2");

    item_raw& coin = *item_raw::GetData(300);
    const std::string threeDays = tell(300);
    coin.p1 = 86'399;
    const std::string aDay = tell(300);
    EXPECT_NE(aDay, threeDays);
    coin.p1 = 0;
    EXPECT_EQ(tell(300), aDay);

    tell(5011);
    Step();
    Shot("item_notice_accessory");
    auto& package = *item_package_raw::GetData(401);
    package.item1_id = 111022;
    package.item2_id = 114066;
    package.item3_id = 143033;
    tell(401);
    EXPECT_EQ(panel.m_CrewItemList->ChildCount(), 3);
    Step();
    Shot("item_notice_crews");
}

}  // namespace
