/*
 * Gives the help windows their common behaviour: a back button that closes them, and a panel that
 * shrinks to fit its text. UIHelpWindow::Init does this for all the types listed at the end, which
 * differ only in their layout. It finds the parts by child name and type, so the layouts must keep
 * these for the window to work.
 */
#include "ui/help/help_windows.h"

#include <algorithm>

#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_Help_Battlepass_Main.h"
#include "ui/lobby/UI_Help_Blessing_Main.h"
#include "ui/lobby/UI_Help_DoomTower_Main.h"
#include "ui/lobby/UI_Help_Equipment_Main.h"
#include "ui/lobby/UI_Help_Expertise_Main.h"
#include "ui/lobby/UI_Help_Faction_Main.h"
#include "ui/lobby/UI_Help_FleetBoss_Main.h"
#include "ui/lobby/UI_Help_Forge_Main.h"
#include "ui/lobby/UI_Help_Fragment_Main.h"
#include "ui/lobby/UI_Help_Fusion_Main.h"
#include "ui/lobby/UI_Help_GreatHall_Main.h"
#include "ui/lobby/UI_Help_Mastery_Main.h"
#include "ui/lobby/UI_Help_Page.h"
#include "ui/lobby/UI_Help_Raid_Main.h"
#include "ui/lobby/UI_Help_Strengthen_Main.h"
#include "ui/lobby/UI_Help_Title.h"
#include "ui/lobby/UI_Help_Train_Main.h"

void UIHelpWindow::Init() {
    UIWindow::Init();
    auto* title = dynamic_cast<lobby::UI_Help_Title*>(mComponent->GetChild("TitleHelp"));
    // Without a title of the expected type, the window gets neither the back button nor the
    // fitting.
    if (!title) return;
    HideOnClick({title->m_Back});
    FillTexts(Guard(this, [this, title] {  // adapts the panel's height to its text, also after a change of language
        for (ui::Object* child : mComponent->Children())
            if (auto* page = dynamic_cast<lobby::UI_Help_Page*>(child)) {
                // With a page designed 800 high and text of 500, spare is 300: the page becomes
                // 500 high, and a title designed 1000 high becomes 700. Text of 900 gives 0, so
                // both keep their designed height and never grow.
                const float spare = std::max(0.0f, page->SourceSize().y - page->m_title->Height());
                // Starting from the designed size, not the current height, keeps repeated runs
                // from shrinking the panel further each time.
                page->SetHeight(page->SourceSize().y - spare);
                title->SetHeight(title->SourceSize().y - spare);
            }
    }));
}

WINDOW(UIHelpBattlePassWindow, .layer = UILayerOrder::POP, .blurred = true)
WINDOW(UIHelpBlessingWindow, .layer = UILayerOrder::POP, .blurred = true)
WINDOW(UIHelpDoomTowerWindow, .layer = UILayerOrder::POP, .blurred = true)
WINDOW(UIHelpEquipmentWindow, .layer = UILayerOrder::POP, .blurred = true)
WINDOW(UIHelpExpertiseWindow, .layer = UILayerOrder::POP, .blurred = true)
WINDOW(UIHelpFactionWindow, .layer = UILayerOrder::POP, .blurred = true)
WINDOW(UIHelpFleetBossWindow, .layer = UILayerOrder::POP, .blurred = true)
WINDOW(UIHelpForgeWindow, .layer = UILayerOrder::POP, .blurred = true)
WINDOW(UIHelpFragmentWindow, .layer = UILayerOrder::POP, .blurred = true)
WINDOW(UIHelpFusionWindow, .layer = UILayerOrder::POP, .blurred = true)
WINDOW(UIHelpGreatHallWindow, .layer = UILayerOrder::POP, .blurred = true)
WINDOW(UIHelpRaidWindow, .layer = UILayerOrder::POP, .blurred = true)
WINDOW(UIHelpShipMasteryWindow, .layer = UILayerOrder::POP, .blurred = true)
WINDOW(UIHelpShipTrainWindow, .layer = UILayerOrder::POP, .blurred = true)
WINDOW(UIHelpStrengthenWindow, .layer = UILayerOrder::POP, .blurred = true)
