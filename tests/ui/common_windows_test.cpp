#include <gmock/gmock.h>

#include "config/l_items_raw.h"
#include "engine/assets/assets.h"
#include "engine/scene/prefab.h"
#include "engine/ui/button.h"
#include "engine/ui/controller.h"
#include "engine/ui/graph.h"
#include "engine/ui/list.h"
#include "engine/ui/rich_text.h"
#include "engine/ui/stage.h"
#include "engine/ui/touches.h"
#include "framework/assets/game_setting.h"
#include "framework/web/opened_addresses.h"
#include "game_fixture.h"
#include "items/item_kinds.h"
#include "protocol/mail/mail.pb.h"
#include "services/service_manager.h"
#include "ui/common/UI_Button_Brass.h"
#include "ui/common/UI_Button_Common.h"
#include "ui/common/UI_Component_ItemMessageBox.h"
#include "ui/common/UI_Component_Loading.h"
#include "ui/common/UI_Component_MessageBox.h"
#include "ui/common/UI_Component_MessageTips_Transition.h"
#include "ui/common/UI_SceneLoading.h"
#include "ui/common/common_item_message_box.h"
#include "ui/common/email_util.h"
#include "ui/common/prices/price_buttons.h"
#include "ui/common/toast.h"
#include "ui/common/ui_common_screen_fade_window.h"
#include "ui/common/ui_loading.h"
#include "ui/common/ui_scene_loading_window.h"
#include "ui/help/help_windows.h"

namespace {

using CommonWindows = GameTest;

TEST_F(CommonWindows, TheBusyIndicatorCountsShowAndHideCalls) {
    const auto shown = [] {
        auto* window = UIWindowManager::Instance().GetWindow<UILoadingWindow>();
        return window && window->Visible();
    };
    UILoading::Hide();
    UILoading::Show();
    Step(0.3);
    EXPECT_TRUE(shown());
    auto* main = UIWindowManager::Instance().GetWindow<UILoadingWindow>()->GetComponent<common::UI_Component_Loading>();
    EXPECT_EQ(main->m_Visable->SelectedIndex(), 0);
    UILoading::ShowLocId("LOC_LOGGING_IN");
    Step(0.6);
    EXPECT_EQ(main->m_Visable->SelectedIndex(), 1);
    Shot("busy_indicator");
    UILoading::Hide();
    Step();
    EXPECT_TRUE(shown());
    UILoading::Hide();
    Step(0.1);
    EXPECT_FALSE(shown());

    UILoading::ShowEmptyUI();
    Step(1);
    EXPECT_TRUE(shown());
    EXPECT_EQ(main->m_Visable->SelectedIndex(), 0);
    Step(60);  // the answer never arrives
    EXPECT_FALSE(shown());
    EXPECT_FALSE(UILoading::IsShown());
}

TEST_F(CommonWindows, AToastTakesThePlaceOfTheLast) {
    UIToast::ShowWarning("The first");
    Step(1);
    Toast().Set("Not enough gold for this ship").Show();
    Step(1);
    auto* toast = UIWindowManager::Instance().GetWindow<UIToast>();
    EXPECT_TRUE(toast->Visible());
    EXPECT_EQ(toast->GetComponent<common::UI_Component_MessageTips_Transition>()->m_MessageTips->m_title->GetText(),
              "Not enough gold for this ship");
    Shot("toast");
    Step(0.6);
    EXPECT_FALSE(toast->Visible());
}

TEST_F(CommonWindows, AMessageBoxAnswersOnce) {
    EXPECT_FALSE(
        CommonMessageBoxData::TryShowServerErrorMessageBox<protocol::DelMailAckMsg>(protocol::RcOk, "LOC_ERROR"));
    Step();
    EXPECT_FALSE(UIWindowManager::Instance().GetWindow<UICommonMessageBox>());

    std::string answers;
    CommonMessageBoxData()
        .Set("", "Never seen", CommonMessageBoxType::Confirm, Unguarded([&] { answers += "first "; }))
        .Show();
    Step();
    EXPECT_TRUE(CommonMessageBoxData::TryShowServerErrorMessageBox<protocol::DelMailAckMsg>(
        protocol::RcBan, "LOC_ERROR", "", CommonMessageBoxType::ConfirmOkAndClose,
        Unguarded([&] { answers += "confirm "; }), Unguarded([&] { answers += "cancel "; })));
    Step();
    auto* box = UIWindowManager::Instance().GetWindow<UICommonMessageBox>();
    auto* main = box->GetComponent<common::UI_Component_MessageBox>();
    Shot("message_box");
    EXPECT_NE(main->m_Words->m_Error->GetText().find("DelMailAckMsg [Code:31 | Ext:RcBan] [UID: "), std::string::npos)
        << main->m_Words->m_Error->GetText();
    Tap(*main->m_Confirm);
    EXPECT_EQ(answers, "confirm ");
    EXPECT_FALSE(box->Visible());
}

TEST_F(CommonWindows, AMessageBoxIsAsHighAsItsTexts) {
    const auto frameOf = [](const std::string& message, double seconds, const std::string& title = "") {
        CommonMessageBoxData().Set(title, message, CommonMessageBoxType::ConfirmOkAndClose).Show();
        Step(seconds);
        auto* box = UIWindowManager::Instance().GetWindow<UICommonMessageBox>();
        auto* main = box->GetComponent<common::UI_Component_MessageBox>();
        const auto place = [](const ui::Object& part) { return part.LocalToStage(part.Bounds()); };
        const Rect frame = place(*main->m_Frame);
        EXPECT_GT(place(*main->m_Words).y, frame.y);
        EXPECT_LT(place(*main->m_Words).Bottom(), place(*main->m_Confirm).y);
        EXPECT_LT(place(*main->m_Confirm).Bottom(), frame.Bottom());
        EXPECT_GT(place(*main->m_Close).y, frame.y);
        EXPECT_LT(place(*main->m_Close).y, frame.y + 60);
        return frame;
    };
    std::string longText;
    for (int i = 0; i < 60; ++i) longText += "many words ";
    const Rect low = frameOf("Really?", 0.1);  // the next box replaces it while it is still appearing
    const Rect high = frameOf(longText, 1);
    EXPECT_GT(high.height, low.height + 300);
    EXPECT_NEAR(high.y + high.height / 2, ui::Stage::kDesignSize.y / 2, 1);
    EXPECT_NEAR(frameOf("Really?", 1).height, low.height, 1);
    for (int i = 0; i < 3; ++i) longText += longText;
    EXPECT_GT(frameOf(longText, 1, "Notice").y, 0);  // the rest can be scrolled to
    Shot("message_box_notice");
    const std::string oneLine = "Change the language? The game will sign you in again.";
    EXPECT_NEAR(frameOf(oneLine, 1, "Language").height, frameOf("Really?", 1, "Language").height, 1);
}

TEST_F(CommonWindows, ATapBesideTheBoxCancelsItWhenItMayBeClosed) {
    int cancelled = 0;
    const auto cancel = Unguarded([&] { ++cancelled; });
    const auto tapBeside = [] {
        Step(0.8);  // repeated taps close nothing
        ui::Touches::Instance().Begin(0, {100, 100});
        ui::Touches::Instance().End(0, {100, 100});
    };
    CommonMessageBoxData::ShowErrorMessageBox("HttpLoginCheck", -1, "LOC_NETWORK_UNSTABLE", "", "",
                                              CommonMessageBoxType::Confirm, {}, cancel);
    Step();
    auto* box = UIWindowManager::Instance().GetWindow<UICommonMessageBox>();
    auto* main = box->GetComponent<common::UI_Component_MessageBox>();
    EXPECT_FALSE(main->m_Words->m_Error->IsActiveInHierarchy());
    EXPECT_FALSE(main->m_title->IsActiveInHierarchy());
    tapBeside();
    EXPECT_TRUE(box->Visible());

    CommonMessageBoxData()
        .SetLocId<l_items_raw>("LOC_ITEM_1", "LOC_ITEM_1_DESC", CommonMessageBoxType::ConfirmOkAndClose, {}, cancel)
        .SetConfirmButtonLocText("LOC_RETRY")
        .Show();
    Step();
    EXPECT_EQ(main->m_title->GetText(), "Gold");
    EXPECT_EQ(main->m_Confirm->GetText(), "Try again");
    tapBeside();
    EXPECT_EQ(cancelled, 1);
    EXPECT_FALSE(box->Visible());
}

TEST_F(CommonWindows, TheBackButtonOnlyCancelsAMessageBoxThatCanBeCancelled) {
    UIWindow::UnlockDeviceBackButton();
    std::string answers;
    for (const auto type : {CommonMessageBoxType::Confirm, CommonMessageBoxType::ConfirmOkAndCancel,
                            CommonMessageBoxType::ConfirmOkAndClose}) {
        CommonMessageBoxData().Set("", "Really?", type, {}, Unguarded([&] { answers += "cancel "; })).Show();
        Step();
        UIWindowManager::Instance().OnClickDeviceBackButton();
        Step();
        answers += UIWindowManager::Instance().GetWindow<UICommonMessageBox>()->Visible() ? "open, " : "closed, ";
    }
    EXPECT_EQ(answers, "open, cancel closed, cancel closed, ");
}

TEST_F(CommonWindows, AnErrorBoxOpensAnEmailToSupport) {
    TextTypes::Instance().AddRecord<GameSettingAsset>("GameSettingAsset");
    Assets::Instance().Open(std::make_shared<FolderSource>(Folders::Instance().readOnly / "Resources/", "Resources/"));
    const OpenedAddresses opened;

    CommonMessageBoxData::ShowErrorMessageBox("DelMailAckMsg", 7, "LOC_SYSTEM_ERROR_MSG", "a|b");
    Step();
    auto* box = UIWindowManager::Instance().GetWindow<UICommonMessageBox>();
    Tap(*box->GetComponent<common::UI_Component_MessageBox>()->m_Contact);
    EXPECT_TRUE(box->Visible());
    ASSERT_EQ(opened.size(), 1u);
    EXPECT_TRUE(opened[0].starts_with(
        "mailto:support@example.com?subject=Brasswake%3A%20error%20report%20from%20Unknown%20ID%20%"
        "28DelMailAckMsg%29&body=%0A%0A"))
        << opened[0];
    EXPECT_THAT(opened[0], testing::HasSubstr("Error%20Details%3A%20a%7Cb%0A"));

    EmailUtil::SendContactEmail();
    ASSERT_EQ(opened.size(), 2u);
    EXPECT_THAT(opened[1], testing::Not(testing::HasSubstr("Error%20Details")));
}

TEST_F(CommonWindows, AMessageBoxWithAPriceOnlyConfirmsIfItIsAffordable) {
    int paid = 0;
    const auto pay = Unguarded([&] { ++paid; });
    const auto price = std::make_shared<UniversalItemData>(1, 300);
    CommonMessageBoxData()
        .SetCostMessageBox("LOC_RES_SUPPLY_TITLE", "Repair the Stormhold at once?", price, pay, {}, true, false)
        .Show();
    Step();
    auto* box = UIWindowManager::Instance().GetWindow<UICommonMessageBox>();
    auto* main = box->GetComponent<common::UI_Component_MessageBox>();
    Shot("message_box_price");
    Tap(*main->m_CostConfirm);
    EXPECT_EQ(paid, 0);
    EXPECT_TRUE(box->Visible());

    CommonMessageBoxData()
        .SetBuyMessageBox("LOC_RES_SUPPLY_TITLE", "LOC_RES_NOT_ENOUGH", pay)
        .Show(Unguarded([](UICommonMessageBox* shown) {
            shown->SetBuyConfirmButtonText("LOC_ACCESS_BUY", *item_raw::GetData(1), 20, true);
        }));
    Step();
    Tap(*main->m_CostConfirm);
    EXPECT_EQ(paid, 1);
    EXPECT_FALSE(box->Visible());
}

TEST_F(CommonWindows, AnItemMessageBoxShowsWhatIsMissing) {
    std::string answer;
    const CommonItemList items{CommonItemData::CreateCommonItemData(2, 12'000),
                               CommonItemData::CreateCommonItemData(215, 3),
                               CommonItemData::CreateCommonItemData(1203, 1)};
    CommonItemMessageBox()
        .SetLocId("LOC_ITEM_NOT_ENOUGTH", "LOC_COLLECT_MORE_RESOURCES_TIPS", items,
                  CommonMessageBoxType::ConfirmOkAndCancel, MessageBoxSubType::ItemNotEnough, {},
                  Unguarded([&] { answer = "cancel"; }))
        .Show();
    Step();
    auto* main = UIWindowManager::Instance()
                     .GetWindow<UICommonItemMessageBox>()
                     ->GetComponent<common::UI_Component_ItemMessageBox>();
    Shot("item_message_box");
    EXPECT_EQ(main->m_ItemList->ChildCount(), 2);
    EXPECT_EQ(main->m_ResList->ChildCount(), 1);
    Tap(*main->m_Cancel);
    Step();
    EXPECT_EQ(answer, "cancel");
    EXPECT_FALSE(UIWindowManager::Instance().GetWindow<UICommonItemMessageBox>());
}

TEST_F(CommonWindows, ScreenFadesThatChangeNothingEndAtOnce) {
    int calls = 0;
    const auto count = Unguarded([&] { ++calls; });
    UICommonScreenFadeWindow::FadeOut(count);
    EXPECT_EQ(calls, 1);
    UICommonScreenFadeWindow::FadeIn(count);
    Step(1);
    EXPECT_EQ(calls, 2);
    UICommonScreenFadeWindow::FadeIn(count);
    EXPECT_EQ(calls, 3);
    UICommonScreenFadeWindow::FadeOut(count);
    EXPECT_EQ(calls, 4);
    const auto isBlack = [] { return UIWindowManager::Instance().GetWindow<UICommonScreenFadeWindow>()->Visible(); };
    EXPECT_FALSE(isBlack());
    UICommonScreenFadeWindow::FadeInImmediately();
    EXPECT_TRUE(isBlack());
    UIWindowManager::Instance().OnStartLoadLevel("Port");
    EXPECT_FALSE(UIWindowManager::Instance().GetWindow<UICommonScreenFadeWindow>());

    // Called while the window is still loading.
    UICommonScreenFadeWindow::FadeIn(count);
    UICommonScreenFadeWindow::FadeIn(count);
    UICommonScreenFadeWindow::FadeOut(count);
    Step(1);
    EXPECT_EQ(calls, 7);
    EXPECT_FALSE(isBlack());
    UICommonScreenFadeWindow::FadeIn();
    EXPECT_TRUE(isBlack());

    // Pop-ups stay visible, unless everything must be black.
    const UIWindow* top = Show<UIHelpForgeWindow>();
    UICommonScreenFadeWindow::FadeInImmediately({}, UICommonScreenFadeWindow::kBelowPopUps);
    EXPECT_EQ(UIWindowManager::Instance().GetCurrentTopWindow(), top);
    UICommonScreenFadeWindow::FadeInImmediately();
    EXPECT_NE(UIWindowManager::Instance().GetCurrentTopWindow(), top);
}

TEST_F(CommonWindows, TheSceneLoadingScreenShowsItsProgress) {
    auto* window = Show<UISceneLoadingWindow>();
    window->SetProgress(0.456f);
    const auto* main = window->GetComponent<common::UI_SceneLoading>();
    EXPECT_EQ(main->m_title->GetText(), "46%");
    EXPECT_NEAR(main->m_ProgressBar->Value(), 45.6, 0.01);
    Shot("scene_loading");
    window->Hide();
    Show<UISceneLoadingWindow>();  // the next load starts at 0%
    EXPECT_EQ(main->m_title->GetText(), "0%");
}

}  // namespace
