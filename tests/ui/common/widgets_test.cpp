#include <gtest/gtest.h>

#include "client/script/hands.h"
#include "config/ship_info_raw.h"
#include "engine/ui/controller.h"
#include "engine/ui/list.h"
#include "engine/ui/loader.h"
#include "engine/ui/slider.h"
#include "engine/ui/stage.h"
#include "engine/ui/text.h"
#include "game_fixture.h"
#include "items/ship_item_data.h"
#include "protocol/battle/battle_settings.pb.h"
#include "services/chat/chat_message.h"
#include "ui/chat/sys_msg_item.h"
#include "ui/common/UI_Button_Small.h"
#include "ui/common/UI_CheckBox.h"
#include "ui/common/UI_Slider.h"
#include "ui/common/widgets/amount_setting.h"
#include "ui/common/widgets/amount_slider.h"
#include "ui/common/widgets/ascend_filter_item.h"
#include "ui/common/widgets/auto_skill_lists.h"
#include "ui/common/widgets/avatar_group.h"
#include "ui/common/widgets/filter_sort_panel.h"
#include "ui/common/widgets/input_box.h"
#include "ui/common/widgets/option_auto_sell.h"
#include "ui/common/widgets/rank_num.h"
#include "ui/common/widgets/ship_info.h"
#include "ui/framework/ui_ab_package.h"

namespace {

struct Widgets : GameTest {
    template <class Widget>
    Widget* Add() {
        ui::Component& board = Board();
        auto* widget = Widget::CreateInstance();
        if (place.y + widget->Height() > 1060) place = {place.x + 900, 30};
        widget->SetPosition(place);
        board.AddChild(widget);
        place.y += widget->Height() + 30;
        return widget;
    }

    Vector2 place{60, 30};
};

TEST_F(Widgets, ALongChatLineIsCutToOneRow) {
    auto* item = Add<common::UI_Sys_MsgItem>();
    ChatMessage message;
    message.Content.set_name("Lone Bastian");
    message.Content.set_txt("We are close to the chest. Two more of you and it is ours!");
    for (int width = 300; width < 800; ++width) {
        item->SetWidth(static_cast<float>(width));
        item->SetChatMessage(message);
        const TextLayout& layout = item->m_title->Layout();
        EXPECT_GT(layout.places.size(), 15u) << width;
        EXPECT_EQ(std::ranges::count(layout.places, 0, &TextPlace::line), std::ssize(layout.places)) << width;
    }
}

TEST_F(Widgets, AmountsStayWithinTheirLimits) {
    auto* setting = Add<common::UI_AmountSetting>();
    setting->Init(20, 2, -1);
    EXPECT_EQ(setting->CurrentAmount(), 20);
    Tap(*setting->m_Button_Add);
    EXPECT_EQ(setting->CurrentAmount(), 20);
    Tap(*setting->m_Button_Minus);
    EXPECT_EQ(setting->CurrentAmount(), 19);
    ui::Stage& stage = ui::Stage::Instance();
    ui::Input& input = *setting->m_AmountInput->m_InputText;
    Tap(input);
    for (const auto& [typed, text, amount] :
         {std::tuple("x", "19", 19), {"", "", 2}, {"1", "1", 2}, {"2", "12", 12}, {"0", "20", 20}}) {
        if (*typed) stage.Type(typed);
        else stage.Press(ui::Key::Cut);
        EXPECT_EQ(input.GetText(), text);
        EXPECT_EQ(setting->CurrentAmount(), amount);
    }
    stage.Press(ui::Key::Cut);
    Tap(*setting->m_Button_Add);
    EXPECT_EQ(input.GetText(), "3");  // an empty box counts as the minimum, 2

    std::vector<int> told;
    const auto tell = Unguarded([&](int amount) { told.push_back(amount); });
    auto* slider = Add<common::UI_AmountSlider>();
    const float wholeBar = slider->m_Slider->Bar().length;
    slider->Init(10, 4, tell, true);
    EXPECT_NEAR(slider->m_Slider->Bar().length, 0.9f * wholeBar, 1);
    Tap(*slider->m_Button_Max);
    Tap(*slider->m_Button_Max);
    Tap(*slider->m_Button_Minus);
    EXPECT_EQ(told, (std::vector{10, 9}));
    const auto tapBesideGrip = [&](float distance) {
        const ui::Object& grip = *slider->m_Slider->GetChild("grip");
        TapAt(grip.LocalToStage(grip.Size() * 0.5f) + Vector2(distance, 0));
        return grip.X();
    };
    EXPECT_EQ(tapBesideGrip(-15), tapBesideGrip(15));  // less than half a step away
    EXPECT_EQ(told, (std::vector{10, 9}));
    auto* single = Add<common::UI_AmountSlider>();
    single->Init(1, 1, tell, true);
    Tap(*single->m_Button_Add);
    Tap(*single->m_Button_Minus);
    EXPECT_EQ(told, (std::vector{10, 9, 0}));

    told.clear();
    auto* filter = Add<common::UI_AscendFilter_Item>();
    filter->InitData(0, 3, 2, tell);
    EXPECT_TRUE(filter->AddValue());
    EXPECT_FALSE(filter->AddValue());
    EXPECT_EQ(filter->m_c1->SelectedIndex(), 2);
    auto* nothingToChoose = Add<common::UI_AscendFilter_Item>();
    nothingToChoose->InitData(5, 5, 5, tell);
    EXPECT_FALSE(nothingToChoose->Visible());
    nothingToChoose->InitData(6, 5, 5, tell);
    EXPECT_EQ(told, (std::vector{2, 3, 5}));

    auto* sell = Add<common::UI_OptionAutoSell>();
    sell->Init({1, 3, 7});
    EXPECT_EQ(sell->GetSelectedList(), (std::vector<uint32_t>{1, 3}));
    Tap(*sell->m_btn_all);
    EXPECT_EQ(sell->GetSelectedList().size(), 6u);
    Tap(*sell->m_star2);
    EXPECT_FALSE(sell->m_btn_all->Selected());

    int asked = 0;
    auto* order = Add<common::UI_Filter_SortPanel>();
    order->InitData(RankUpFilterRarityType::Rare, 2,
                    Unguarded([&](RankUpFilterRarityType, int from, int to) { asked = from * 10 + to; }));
    Tap(*order->m_SortList->GetChild("5"));
    EXPECT_EQ(asked, 25);
    Step();
    Shot("widgets_amounts");
}

TEST_F(Widgets, SkillInstructionListSelectsOneRow) {
    UIABPackage::Instance().AddPackage("Lobby", {});
    Board();
    protocol::AutoBattleSkillInfo skill;
    skill.set_instruction_type(1);
    skill.set_target_type(2);
    std::vector<int> chosen;
    const auto choose = Unguarded([&](int index) { chosen.push_back(index); });
    auto* instructions = Add<lobby::UI_Component_SkillInstructionList>();
    instructions->InitData(skill, choose);
    Add<lobby::UI_Component_SkillTargetList>()->InitData(skill, choose);
    const auto mark = [&](int index) {
        return dynamic_cast<ui::Component*>(instructions->m_List->GetChildAt(index))
            ->GetControllerAt(0)
            ->SelectedIndex();
    };
    EXPECT_EQ(mark(1), 1);
    Tap(*instructions->m_List->GetChildAt(2));
    EXPECT_EQ(chosen, std::vector{2});
    EXPECT_EQ(mark(1), 0);
    EXPECT_EQ(mark(2), 1);

    auto* box = Add<common::UI_InputBOX>();
    box->SetInputTipsLocId("LOC_NICKNAME");
    box->SetInputLengthLimit(3);
    Shot("widgets_choices");
    Tap(*box);
    ui::Stage::Instance().Type("Jane");
    EXPECT_EQ(box->m_InputText->GetText(), "Jan");
}

TEST_F(Widgets, ShipCardsShowExperienceAndAvatarsHideExpiredFrames) {
    const ShipDevelopment development{.level = 28, .rank = 5, .ascensionLevel = 3, .blessingLvId = 10102, .exp = 300};
    const auto ship = std::make_shared<ShipItemData>(0, development, ship_info_raw::GetData(105),
                                                     item_raw::GetShipItem(105), false, false);
    Add<common::UI_ShipInformation>()->SetShipInfo(*ship);
    Add<common::UI_ShipInfoItem>()->SetData(*ship);
    auto* card = Add<common::UI_ShipCardWithExp>();
    card->SetShipData(ship, 120);
    EXPECT_EQ(card->m_AddExp->GetText(), "120");

    for (const uint32_t rank : {1u, 2u, 3u, 12u}) Add<common::UI_RankNum>()->SetRank(rank);
    place = {960, 30};
    protocol::PlayerBriefInfo player;
    player.mutable_role_info()->set_lv(34);
    player.mutable_icon()->set_icon(4);
    player.mutable_icon()->mutable_icon_frame()->set_frame(102);
    auto* captain = Add<common::UI_UserAvatarWithLv>();
    captain->SetData(player);
    EXPECT_EQ(captain->m_Avatar->m_icon_frm->GetUrl(), "");  // it has expired
    auto* tried = Add<common::UI_AvatarGroup>();
    tried->SetData(player.icon(), true);
    EXPECT_NE(tried->m_icon_frm->GetUrl(), "");
    Step();
    Shot("widgets_ships");
}

}  // namespace
