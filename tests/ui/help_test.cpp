/*
 * Opens each help page and closes it again with the back button in its own title, then checks that
 * the window is gone. Only the first page is also saved as a picture.
 */
#include <gtest/gtest.h>

#include "game_fixture.h"
#include "ui/common/UI_Button_Close.h"
#include "ui/help/help_windows.h"
#include "ui/lobby/UI_Help_Title.h"

namespace {

struct Help : GameTest {
    template <class Window>
    void ShowAndClose(const std::string& shot) {
        Window* window = Show<Window>();
        ASSERT_TRUE(window) << shot;
        if (!shot.empty()) Shot(shot);
        const auto* title = dynamic_cast<lobby::UI_Help_Title*>(window->GetComponent()->GetChild("TitleHelp"));
        ASSERT_TRUE(title);
        Tap(*title->m_Back);
        EXPECT_FALSE(UIWindowManager::Instance().GetWindow<Window>());
    }
    // The comma fold runs the pages one after another, so each is closed before the next opens. A
    // failed ASSERT leaves only ShowAndClose, and the remaining pages are still tried.
    template <class... Windows>
    void ShowAll() {
        (ShowAndClose<Windows>(""), ...);
    }
};

TEST_F(Help, EveryPageOpensAndCloses) {
    ShowAndClose<UIHelpStrengthenWindow>("help");
    ShowAll<UIHelpBattlePassWindow, UIHelpBlessingWindow, UIHelpDoomTowerWindow, UIHelpEquipmentWindow,
            UIHelpExpertiseWindow, UIHelpFactionWindow, UIHelpFleetBossWindow, UIHelpForgeWindow, UIHelpFragmentWindow,
            UIHelpFusionWindow, UIHelpGreatHallWindow, UIHelpRaidWindow, UIHelpShipMasteryWindow,
            UIHelpShipTrainWindow>();
}

}  // namespace
