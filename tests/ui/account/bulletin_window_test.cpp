/*
 * Opens the bulletin window and taps it like a player: a link must open its address and leave the
 * window open, while the confirm button closes it.
 */
#include "ui/account/bulletin_window.h"

#include "engine/ui/rich_text.h"
#include "framework/web/opened_addresses.h"
#include "game_fixture.h"
#include "ui/common/UI_Button_Brass.h"
#include "ui/login/UI_Bulletin_Content.h"
#include "ui/login/UI_Bulletin_Main.h"

using BulletinWindow = GameTest;

TEST_F(BulletinWindow, StaysOpenWhenALinkIsFollowed) {
    // Must exist before the tap, whose address it records.
    const OpenedAddresses opened;
    UIBulletinWindow::Show(
        {"News", "[url=https://example.com/regatta]All about the summer regatta, its rules and its prizes[/url]"});
    Step();
    // Looks the window up each time, since a kept pointer would say nothing about whether it is
    // still open.
    const auto window = [] { return UIWindowManager::Instance().GetWindow<UIBulletinWindow>(); };
    ASSERT_TRUE(window());
    auto* main = window()->GetComponent<login::UI_Bulletin_Main>();
    Tap(*main->m_Content->m_Desc);
    EXPECT_EQ(opened, std::vector<std::string>{"https://example.com/regatta"});

    std::string text;
    // Thirty lines replace the short text, to show the window with long content.
    for (int day = 1; day <= 30; ++day) text += fmt::format("Day {}: the harbour is closed until noon.\n", day);
    main->m_Content->m_Desc->SetText(text);
    Shot("bulletin");
    EXPECT_TRUE(window());
    Tap(*main->m_Button_Confirm);
    // The closing is checked after a further step.
    Step();
    EXPECT_FALSE(window());
}
