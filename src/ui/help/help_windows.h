/*
 * Declares one window type for each help topic. The types add no code of their own: WindowOf joins
 * a layout class to UIHelpWindow, whose Init sets up the back button and the height of the panel.
 * Behaviour for all topics therefore belongs in UIHelpWindow.
 */
#pragma once

#include "ui/framework/ui_window.h"

namespace lobby {
// Forward declarations are enough to name the layouts here; help_windows.cpp includes their full
// definitions.
class UI_Help_Battlepass_Main;
class UI_Help_Blessing_Main;
class UI_Help_DoomTower_Main;
class UI_Help_Equipment_Main;
class UI_Help_Expertise_Main;
class UI_Help_Faction_Main;
class UI_Help_FleetBoss_Main;
class UI_Help_Forge_Main;
class UI_Help_Fragment_Main;
class UI_Help_Fusion_Main;
class UI_Help_GreatHall_Main;
class UI_Help_Mastery_Main;
class UI_Help_Raid_Main;
class UI_Help_Strengthen_Main;
class UI_Help_Train_Main;
}  // namespace lobby

class UIHelpWindow : public UIWindow {
public:
    using UIWindow::UIWindow;

private:
    // Private, but still reached through the virtual Init of UIWindow, so the topic types need no
    // override.
    void Init() override;
};

struct UIHelpBattlePassWindow : WindowOf<lobby::UI_Help_Battlepass_Main, UIHelpWindow> {};
struct UIHelpBlessingWindow : WindowOf<lobby::UI_Help_Blessing_Main, UIHelpWindow> {};
struct UIHelpDoomTowerWindow : WindowOf<lobby::UI_Help_DoomTower_Main, UIHelpWindow> {};
struct UIHelpEquipmentWindow : WindowOf<lobby::UI_Help_Equipment_Main, UIHelpWindow> {};
struct UIHelpExpertiseWindow : WindowOf<lobby::UI_Help_Expertise_Main, UIHelpWindow> {};
struct UIHelpFactionWindow : WindowOf<lobby::UI_Help_Faction_Main, UIHelpWindow> {};
struct UIHelpFleetBossWindow : WindowOf<lobby::UI_Help_FleetBoss_Main, UIHelpWindow> {};
struct UIHelpForgeWindow : WindowOf<lobby::UI_Help_Forge_Main, UIHelpWindow> {};
struct UIHelpFragmentWindow : WindowOf<lobby::UI_Help_Fragment_Main, UIHelpWindow> {};
struct UIHelpFusionWindow : WindowOf<lobby::UI_Help_Fusion_Main, UIHelpWindow> {};
struct UIHelpGreatHallWindow : WindowOf<lobby::UI_Help_GreatHall_Main, UIHelpWindow> {};
struct UIHelpRaidWindow : WindowOf<lobby::UI_Help_Raid_Main, UIHelpWindow> {};
// The layout's name is shorter than the window's here and in UIHelpShipTrainWindow, so one cannot
// be derived from the other.
struct UIHelpShipMasteryWindow : WindowOf<lobby::UI_Help_Mastery_Main, UIHelpWindow> {};
struct UIHelpShipTrainWindow : WindowOf<lobby::UI_Help_Train_Main, UIHelpWindow> {};
struct UIHelpStrengthenWindow : WindowOf<lobby::UI_Help_Strengthen_Main, UIHelpWindow> {};
