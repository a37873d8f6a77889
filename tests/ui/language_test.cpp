// The language of the texts on the screen.
#include <gtest/gtest.h>

#include <cstdlib>

#include "config/l_common_raw.h"
#include "config/language_raw.h"
#include "config/localization_manager.h"
#include "engine/preferences.h"
#include "engine/text/fonts.h"
#include "engine/ui/rich_text.h"
#include "game_fixture.h"
#include "items/common_item_data.h"
#include "ui/common/UI_ItemBuyTips_Main.h"
#include "ui/common/UI_ItemBuyTips_Main_Transition.h"
#include "ui/common/UI_Panel.h"
#include "ui/common/item_tips/item_buy_tips_window.h"
#include "ui/help/help_windows.h"
#include "ui/lobby/UI_Help_Title.h"

namespace {

using Language = GameTest;

TEST_F(Language, ThePlayersChoiceComesBeforeTheDevicesLanguage) {
    auto& texts = LocalizationManager::Instance();
    setenv("LC_ALL", "zh_CN.UTF-8", 1);
    texts.InitCurrentLanguage();
    EXPECT_EQ(texts.CurrentLanguage, E_LANGUAGE::CHS);
    EXPECT_EQ(texts.SystemLanguage, 40);
    EXPECT_FALSE(texts.SetCurrentLanguage(E_LANGUAGE::FR));  // not available
    EXPECT_TRUE(texts.SetCurrentLanguage(E_LANGUAGE::EN));
    texts.InitCurrentLanguage();
    EXPECT_EQ(texts.CurrentLanguage, E_LANGUAGE::EN);  // the player's choice

    Preferences::Instance().SetInt(LocalizationManager::PreferredLanguageKey, 99);
    setenv("LC_ALL", "fr_FR.UTF-8", 1);
    texts.InitCurrentLanguage();
    EXPECT_EQ(texts.CurrentLanguage, E_LANGUAGE::EN);
    EXPECT_EQ(Preferences::Instance().GetInt(LocalizationManager::PreferredLanguageKey), 1);
    unsetenv("LC_ALL");
    EXPECT_EQ(texts.GetLocalizedCrewSetString(500), "");
    EXPECT_EQ(texts.GetLocalizedCrewSetString(2), "Bulkhead Guild");
}

TEST_F(Language, AChangeUpdatesOpenWindows) {
    const auto title = [] {
        return UIWindowManager::Instance().GetWindow<UIHelpForgeWindow>()->GetComponent()->GetChild("TitleHelp");
    };
    Show<UIHelpForgeWindow>();
    EXPECT_EQ(dynamic_cast<lobby::UI_Help_Title*>(title())->m_title->GetText(), "Forge");
    EXPECT_TRUE(LocalizationManager::Instance().SetCurrentLanguage(E_LANGUAGE::CHS));
    EXPECT_EQ(dynamic_cast<lobby::UI_Help_Title*>(title())->m_title->GetText(), "锻炉");
    const auto task = LocalizationManager::Instance().InitFont();
    Step();
    EXPECT_TRUE(task.IsDone());
    Shot("help_forge");

    // This also works for texts composed of several others.
    LocalizationManager::Instance().SetCurrentLanguage(E_LANGUAGE::EN);
    const auto* item = Show<UIItemBuyTipsWindow>();
    UIWindowManager::Instance().GetWindow<UIItemBuyTipsWindow>()->SetItemInfo(
        CommonItemData::CreateCommonItemData(2, 1));
    const auto* tips = item->GetComponent<common::UI_ItemBuyTips_Main_Transition>()->m_ItemBuyTips_Main;
    EXPECT_EQ(tips->m_Bg->m_title->GetText(), "Silver");
    LocalizationManager::Instance().SetCurrentLanguage(E_LANGUAGE::CHS);
    EXPECT_EQ(tips->m_Bg->m_title->GetText(), "银币");

    const auto japanese = Fonts::Instance().Faces("default", false);
    language_raw::GetData(5)->enabled = 1;
    LocalizationManager::Instance().SetCurrentLanguage(E_LANGUAGE::JA);
    LocalizationManager::Instance().InitFont();
    Step();
    EXPECT_NE(Fonts::Instance().Faces("default", false), japanese);  // other shapes for the same characters
}

}  // namespace
