// Every kind of window opens where the player has tapped, and the same touch does not close it again.
#include <gtest/gtest.h>

#include "game_fixture.h"
#include "items/item_kinds.h"
#include "items/ship_skill_data.h"
#include "services/service_manager.h"
#include "ui/bag/strengthen_tips_window.h"
#include "ui/common/UI_Button_Brass.h"
#include "ui/common/common_item_message_box.h"
#include "ui/common/common_message_box.h"
#include "ui/common/item_tips/des_tips_window.h"
#include "ui/common/item_tips/icon_toast.h"
#include "ui/common/item_tips/item_buy_tips_window.h"
#include "ui/common/item_tips/lack_item_window.h"
#include "ui/common/items/common_item_base_toast.h"
#include "ui/common/rewards/claim_items_window.h"
#include "ui/common/skill_tips/common_ship_skill_tips_window.h"
#include "ui/common/toast.h"
#include "ui/common/ui_scene_loading_window.h"
#include "ui/help/help_windows.h"
#include "ui/tasks/task_complete_tips_window.h"
#include "ui/tournaments/new_rank_tips_window.h"

namespace {

struct Taps : GameTest {
    template <class Window>
    void Open(Callback<void(ui::Object& clicked)> onTap) {
        auto* button = ui::CreateAs<common::UI_Button_Brass>(common::UI_Button_Brass::kUrl);
        button->SetText("Open");
        button->SetPosition(800, 960);
        board.AddChild(button);
        button->onClick.Add(button, [=] { onTap(*button); });
        Tap(*button);
        Step();
        const std::string name = ClassName<Window>();
        const Window* window = UIWindowManager::Instance().GetWindow<Window>();
        EXPECT_TRUE(window && window->VisibleInHierarchy()) << name;
        EXPECT_TRUE(UIWindowManager::Instance().IsTouchable()) << name;
        Shot("tap_" + name);
        UIWindowManager::Instance().OnStartLoadLevel("");
        button->Dispose();
        Step(0.1);
        EXPECT_FALSE(UIWindowManager::Instance().GetWindow<Window>()) << name;
    }
    template <class Window>
    void OpenWith(Callback<void(Window*)> fill = {}) {
        Open<Window>(Unguarded([fill](ui::Object&) { UIWindowManager::Instance().ShowWindow<Window>(fill); }));
    }

    template <class Banner>
    void ExpectNoLockBy() {
        const auto expectTouches = [](const char* when) {
            for (int frame = 0; frame < 10; ++frame, Step(0.05))
                EXPECT_TRUE(UIWindowManager::Instance().IsTouchable()) << ClassName<Banner>() << when;
        };
        UIWindowManager::Instance().ShowWindow<Banner>();
        expectTouches(" comes");
        UIWindowManager::Instance().GetWindow<Banner>()->TransitionHide();
        expectTouches(" goes");
    }

    ui::Component& board = Board();
};

TEST_F(Taps, OpenEveryKindOfWindow) {
    const auto silver = std::make_shared<UniversalItemData>(2, 1'500);
    const auto skill = ShipSkillData::CreateShipSkillData(10102, 3, 0);
    Open<UIToast>(Unguarded([](ui::Object&) { Toast::ShowLocId("LOC_CANT_SELECT_MORE"); }));
    Open<UICommonMessageBox>(
        Unguarded([](ui::Object&) { CommonMessageBoxData().SetLocId("LOC_ERROR", "LOC_NETWORK_DISCONNECT").Show(); }));
    Open<UICommonItemMessageBox>(Unguarded([=](ui::Object&) {
        CommonItemMessageBox().SetLocId("LOC_ITEM_NOT_ENOUGTH", "LOC_COLLECT_MORE_RESOURCES_TIPS", {silver}).Show();
    }));
    Open<UIIconToast>(
        Unguarded([=](ui::Object& clicked) { UIIconToast::Show(clicked, *silver, silver->LocalizationDesc()); }));
    Open<UICommonItemBaseToast>(
        Unguarded([=](ui::Object& clicked) { UICommonItemBaseToast::ShowFor(silver, clicked); }));
    Open<UIDesTipsWindow>(Unguarded([=](ui::Object& clicked) {
        UIWindowManager::Instance().ShowWindow<UIDesTipsWindow>(Unguarded([&clicked](UIDesTipsWindow* tip) {
            tip->SetDesc("Silver pays for most things in the harbour.");
            tip->SetPosition(clicked, {0, 0}, {0, 1});
        }));
    }));
    Open<UIClaimItemsWindow>(Unguarded([=](ui::Object&) { UIClaimItemsWindow::Show(silver, false); }));
    OpenWith<UICommonShipSkillTipsWindow>(
        Unguarded([=](UICommonShipSkillTipsWindow* tips) { tips->SetSkill(*skill); }));
    OpenWith<UIItemBuyTipsWindow>(Unguarded([=](UIItemBuyTipsWindow* tips) { tips->SetItemInfo(silver); }));
    OpenWith<UILackItemWindow>(Unguarded([=](UILackItemWindow* window) { window->SetItem(*silver); }));
    OpenWith<UISceneLoadingWindow>();
    OpenWith<UIHelpForgeWindow>();
}

TEST_F(Taps, AreNotBlockedByBanners) {
    ExpectNoLockBy<UITaskCompleteTipsWindow>();
    ExpectNoLockBy<UIStrengthenTipsWindow>();
    ExpectNoLockBy<UITournamentNewRankTipsWindow>();
}

}  // namespace
