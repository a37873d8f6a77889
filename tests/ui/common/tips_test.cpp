/*
 * Opens the small windows that explain skills, items and prices, and checks their texts, their
 * place on the screen and which touches close them. The fixture supplies targets for a tip to
 * stand beside and a short touch at a given point. A test shows a window, fills it and steps a
 * frame before it reads positions or taps. A closed window can no longer be found by GetWindow, so
 * its pointer must not be used again; later parts fetch or show a new one.
 */
#include <gtest/gtest.h>

#include "config/crew_enchant_info_raw.h"
#include "engine/ui/controller.h"
#include "engine/ui/list.h"
#include "engine/ui/rich_text.h"
#include "engine/ui/touches.h"
#include "game_fixture.h"
#include "items/item_kinds.h"
#include "items/ship_skill_data.h"
#include "protocol/activity/activity_data.pb.h"
#include "protocol/operator_data/road_and_pass_config.pb.h"
#include "services/service_manager.h"
#include "ui/common/UI_Button_Brass.h"
#include "ui/common/UI_Button_Common.h"
#include "ui/common/UI_CommonShipSkillTips.h"
#include "ui/common/UI_Component_ItemTips.h"
#include "ui/common/UI_Component_Tips.h"
#include "ui/common/UI_ItemBuyTips_Main.h"
#include "ui/common/UI_ItemBuyTips_Main_Transition.h"
#include "ui/common/UI_LackItem_Main.h"
#include "ui/common/UI_LackItem_Main_Transition.h"
#include "ui/common/UI_ShipSkillTips.h"
#include "ui/common/UI_ShipSkillTips_Battle.h"
#include "ui/common/UI_TipsDesc_Main.h"
#include "ui/common/UI_TipsDesc_Main_Transition.h"
#include "ui/common/item_tips/des_tips_window.h"
#include "ui/common/item_tips/icon_toast.h"
#include "ui/common/item_tips/item_buy_tips_window.h"
#include "ui/common/item_tips/lack_item_window.h"
#include "ui/common/items/button_item_s.h"
#include "ui/common/prices/price_buttons.h"
#include "ui/common/skill_tips/common_ship_skill_tips_window.h"
#include "ui/common/skill_tips/ship_skill_tips_battle_view.h"
#include "ui/common/skill_tips/skill_buffs.h"
#include "ui/framework/ui_ab_package.h"
#include "ui/framework/ui_view_manager.h"

namespace {

struct Tips : GameTest {
    ui::Component* AddTarget(float x, float y) {
        auto* target = ui::Make<ui::Component>();
        target->SetSize(100, 60);
        target->SetPosition(x, y);
        // Makes the bare component take touches itself, as a real item button would.
        target->SetCatchesTouches(true);
        Board().AddChild(target);
        return target;
    }
    void TouchAt(float x, float y) {
        ui::Touches::Instance().Begin(0, {x, y});
        // The finger stays down for 0.04 s, and the Step after its release gives a window time to
        // react and close.
        Step(0.04);
        ui::Touches::Instance().End(0, {x, y});
        Step();
    }
};

TEST_F(Tips, SkillTipClosesOnlyByATapBesideIt) {
    auto* window = Show<UICommonShipSkillTipsWindow>();
    ASSERT_TRUE(window);
    const auto skill = ShipSkillData::CreateShipSkillData(10102, 3, 0);
    window->SetSkill(*skill);
    auto* tips = window->GetComponent<common::UI_CommonShipSkillTips>()->m_ShipSkillTips;
    EXPECT_EQ(tips->m_BuffList1->ChildCount(), 1);
    Step(0.1);
    // About a tenth of a second after opening, a touch beside the panel is still ignored. The same
    // touch closes the window further down.
    TouchAt(100, 900);
    EXPECT_TRUE(window->Visible());  // the touch that opened it has only just ended
    Shot("skill_tips");
    // The position of the list is relative to the panel, so both are added, and 20 more lands
    // inside the first card. The cards stand outside the panel but count as part of the tip.
    TouchAt(tips->X() + tips->m_BuffList1->X() + 20, tips->Y() + 20);  // a card beside the panel
    EXPECT_TRUE(window->Visible());
    TouchAt(100, 900);
    EXPECT_FALSE(UIWindowManager::Instance().GetWindow<UICommonShipSkillTipsWindow>());

    window = Show<UICommonShipSkillTipsWindow>();
    window->SetShipAscendSkill(*ShipSkillData::CreateShipSkillData(10504, 1, 0), true, false, false);
    Step();
    Shot("skill_tips_locked");
    TouchAt(100, 900);
    EXPECT_TRUE(window->Visible());
    // The touch has left the window open, so the test closes it itself before showing a fresh one.
    window->Hide();
    window = Show<UICommonShipSkillTipsWindow>();
    window->SetAuraSkills(
        {ShipSkillData::CreateShipSkillData(10309, 1, 0), ShipSkillData::CreateShipSkillData(10509, 1, 0)});
    Step();
    Shot("aura_tips");
}

TEST_F(Tips, SkillTipShowsTheCooldownOfItsLevel) {
    // A copy, so that the changes below do not reach the shared config table. ShipSkillData gets
    // the address of the row, which has to outlive it.
    skill_info_raw row = *skill_info_raw::GetData(10102);
    row.CD_turns = 3;
    row.skill_uprade = {3, 1, 3};  // upgrade 3 reduces it by one turn
    const auto turns = [&](int level) { return ShipSkillTipsViewBase::GetSkillLvCd(ShipSkillData(&row, level, 0)); };
    EXPECT_EQ(turns(1), 3);
    // A level has the upgrades before it: level 1 none, level 2 the first, level 4 all three. From
    // 3 turns, the first upgrade (3) gives 2, the second (1) changes nothing, and the third (3)
    // gives 1.
    EXPECT_EQ(turns(2), 2);
    EXPECT_EQ(turns(3), 2);
    EXPECT_EQ(turns(4), 1);
    row.skill_uprade.clear();
    // Without any upgrades a high level keeps the base cooldown and must not read past the end of
    // the empty list.
    EXPECT_EQ(turns(4), 3);
    // The 0 is left out and the repeated id counts once, so three parts give one buff.
    EXPECT_EQ(BuffsOfSkillParts({101022, 0, 101022}).size(), 1u);
}

TEST_F(Tips, BattleSkillTipsStayAboveTheButtons) {
    // The component comes from this package, so it is loaded before CreateAs.
    UIABPackage::Instance().AddPackage("Common", {});
    Step();
    auto* component = ui::CreateAs<common::UI_ShipSkillTips_Battle>(common::UI_ShipSkillTips_Battle::kUrl);
    Board().AddChild(component);
    auto& view = UIViewManager::Instance().CreateView<UIShipSkillTipsBattleView>(component);
    const auto skill = ShipSkillData::CreateShipSkillData(10302, 1, 0);
    view.SetPosition({500, 200});
    view.SetTipsType(true);
    view.SetSkill(*skill);
    Shot("battle_skill_tips");
    // High on the screen the list has room for its full content, so it needs no scrolling and lets
    // touches pass.
    const float needed = component->m_List->Height();
    EXPECT_FALSE(component->m_List->Touchable());
    view.SetPosition({500, 700});
    view.SetSkill(*skill);
    EXPECT_LT(component->m_List->Height(), needed);
    EXPECT_TRUE(component->m_List->Touchable());
    // Placed lower, the list is cut off at 1080 - 192 = 888 to keep clear of the buttons below. It
    // is then shorter than its content and must take touches to scroll.
    EXPECT_EQ(component->Y() + component->m_List->Y() + component->m_List->Height(), 1080 - 192);
}

TEST_F(Tips, ItemTipsAppearBesideTheItem) {
    const auto energy = std::make_shared<UniversalItemData>(102, 5);
    const ui::Object* corner = AddTarget(0, 20);
    const ui::Object* lower = AddTarget(900, 900);
    UIIconToast::Show(*corner, *energy, 500);
    Step();
    auto* tip = UIWindowManager::Instance().GetWindow<UIIconToast>();
    ASSERT_TRUE(tip);
    auto* panel = tip->GetComponent<common::UI_Component_ItemTips>()->m_message_box;
    // Captures panel by reference, so after panel is pointed at the second tip the same call
    // measures that one.
    const auto place = [&] { return panel->LocalToStage(panel->Bounds()); };
    // The target covers x 0 to 100 and y 20 to 80. The tip goes 20 below it, at 100, and is held
    // 20 from the screen's left edge, as centring it on 50 would push it further out.
    EXPECT_EQ(place().x, 20);
    EXPECT_EQ(place().y, 100);
    Shot("icon_tip");
    // This point lies inside the tip, so the touch does not close it; the next one, far away,
    // does.
    TouchAt(60, 130);
    EXPECT_TRUE(tip->Visible());
    TouchAt(1800, 800);
    EXPECT_FALSE(UIWindowManager::Instance().GetWindow<UIIconToast>());

    UIIconToast::Show(*lower, "Fog", "Ships in the fog are harder to hit.");
    Step();
    panel = UIWindowManager::Instance()
                .GetWindow<UIIconToast>()
                ->GetComponent<common::UI_Component_ItemTips>()
                ->m_message_box;
    // This target starts at y 900, too low for a tip underneath. The tip goes above, ending 20
    // higher at 880, and is centred on 900 + 100 / 2 = 950.
    EXPECT_EQ(place().Bottom(), 880);
    EXPECT_EQ(place().Center().x, 950);

    auto* description = Show<UIDesTipsWindow>();
    description->SetDesc("Silver pays for most things in the harbour.");
    description->SetPosition(*lower, {0, 0}, {0, 1});
    auto* text = description->GetComponent<common::UI_TipsDesc_Main_Transition>()->m_TipsDesc_Main;
    // The left edge matches the target's, and the panel grows upwards from a bottom edge at 925,
    // whatever the length of its text.
    EXPECT_EQ(text->X(), 900);
    EXPECT_EQ(text->Y() + text->Height(), 925);
    Shot("description_tip");
}

TEST_F(Tips, TheMissingItemTipShowsTheAmount) {
    auto* window = Show<UILackItemWindow>();
    auto* main = window->GetComponent<common::UI_LackItem_Main_Transition>()->m_LackItem_Main;
    window->SetItem(UniversalItemData(2, 1));
    // A single item is shown without a count. Searching for a bare 'x' works because the rest of
    // this text has none.
    EXPECT_EQ(main->m_Desc->GetText().find('x'), std::string::npos);
    window->SetItem(UniversalItemData(2, 1'500));
    EXPECT_NE(main->m_Desc->GetText().find("x1,500"), std::string::npos);
    Shot("lack_item");
    Tap(*main->m_Button_Cancel);
    EXPECT_FALSE(UIWindowManager::Instance().GetWindow<UILackItemWindow>());
}

TEST_F(Tips, AnItemCanBeBoughtFromItsTip) {
    auto* window = Show<UIItemBuyTipsWindow>();
    auto* main = window->GetComponent<common::UI_ItemBuyTips_Main_Transition>()->m_ItemBuyTips_Main;
    const auto amount = [&] { return main->m_Button_Item_S->m_text_num->GetText(); };
    const auto crate = CommonItemData::CreateCommonItemData(401, 1);
    window->SetScroll(crate, 1, 5);
    // Different bounds are shown as a range, equal ones as one number.
    EXPECT_EQ(amount(), "1-5");
    window->SetScroll(crate, 3, 3);
    EXPECT_EQ(amount(), "3");
    // Any entry of the table will do, as only the picture is taken.
    window->SetItemInfo(crew_enchant_info_raw::EnchantTypeDesc().begin()->second);
    Step();
    Shot("enchant_tips");

    protocol::ActivityShipRoadDetail road;
    // The player has 2 keys and 1,500,000 points. The first position costs 3 keys, which is too
    // many, so its button is grey. The second costs 1,200,000 points, which can be paid, so the
    // button is active and a tap reaches the listener.
    road.set_left_key_num(2);
    road.set_left_points(1'500'000);
    protocol::ShipRoadActivityInfoConfig config;
    config.set_need_key_id(2);
    protocol::ShipRoadActivityInfoRewardRaw position;
    position.set_position_type(1);
    position.set_unlock_key_num(3);
    position.set_need_points_num(1'200'000);
    window->SetShipRoad(road, config, position, CommonItemData::CreateCommonItemData(1203, 1));
    Step();
    Shot("ship_road_tips");
    EXPECT_EQ(main->m_Button_ShipRoad->m_Text_Amount->GetText(), "3");
    EXPECT_TRUE(main->m_Button_ShipRoad->Grayed());
    position.set_position_type(2);
    window->SetShipRoad(road, config, position, CommonItemData::CreateCommonItemData(2, 12'000));
    EXPECT_EQ(main->m_RewardAmount->GetText(), "12K");
    // Large amounts are shortened to thousands: 1,200,000 becomes "1,200K" and the reward of
    // 12,000 "12K".
    EXPECT_EQ(main->m_Button_ShipRoad->m_Text_Amount->GetText(), "1,200K");
    EXPECT_FALSE(main->m_Button_ShipRoad->Grayed());
    int taken = 0;
    window->OnClickShipRoadListener = Unguarded([&] { ++taken; });
    Tap(*main->m_Button_ShipRoad);
    EXPECT_EQ(taken, 1);

    int bought = 0;
    window->OnClickBuyListener = Unguarded([&] { ++bought; });
    window->SetBuyItemInfo(crate, std::make_shared<UniversalItemData>(2, 500));
    window->SetBuyItemButton("ui://LobbyRGBA/CritUp", 12'000, 500);
    Step();
    Shot("buy_tips");
    EXPECT_EQ(main->m_Button_Buy->m_Text_Amount->GetText(), "12K");
    // 500 is short of 12,000, so the price has the look of a missing amount. The tap still reaches
    // the listener, which has to deal with the shortage.
    EXPECT_EQ(main->m_Button_Buy->m_cost_state->SelectedIndex(), 1);
    Tap(*main->m_Button_Buy);
    EXPECT_EQ(bought, 1);
    Tap(*main->m_Button_Cancel);
    EXPECT_FALSE(UIWindowManager::Instance().GetWindow<UIItemBuyTipsWindow>());
}

}  // namespace
