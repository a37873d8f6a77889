// A page that explains a feature of the game, over the screen that it belongs to.
#pragma once

#include "ui/framework/ui_window.h"

class UIHelpWindow : public UIWindow {
public:
    using UIWindow::UIWindow;

private:
    void Init() override;
};

struct UIAttributesInfoWindow : UIHelpWindow {
    using UIHelpWindow::UIHelpWindow;
};
struct UIHelpBattlePassWindow : UIHelpWindow {
    using UIHelpWindow::UIHelpWindow;
};
struct UIHelpBlessingWindow : UIHelpWindow {
    using UIHelpWindow::UIHelpWindow;
};
struct UIHelpDoomTowerWindow : UIHelpWindow {
    using UIHelpWindow::UIHelpWindow;
};
struct UIHelpEquipmentWindow : UIHelpWindow {
    using UIHelpWindow::UIHelpWindow;
};
struct UIHelpExpertiseWindow : UIHelpWindow {
    using UIHelpWindow::UIHelpWindow;
};
struct UIHelpFactionWindow : UIHelpWindow {
    using UIHelpWindow::UIHelpWindow;
};
struct UIHelpFleetBossWindow : UIHelpWindow {
    using UIHelpWindow::UIHelpWindow;
};
struct UIHelpForgeWindow : UIHelpWindow {
    using UIHelpWindow::UIHelpWindow;
};
struct UIHelpFragmentWindow : UIHelpWindow {
    using UIHelpWindow::UIHelpWindow;
};
struct UIHelpFusionWindow : UIHelpWindow {
    using UIHelpWindow::UIHelpWindow;
};
struct UIHelpGreatHallWindow : UIHelpWindow {
    using UIHelpWindow::UIHelpWindow;
};
struct UIHelpRaidWindow : UIHelpWindow {
    using UIHelpWindow::UIHelpWindow;
};
struct UIHelpShipMasteryWindow : UIHelpWindow {
    using UIHelpWindow::UIHelpWindow;
};
struct UIHelpShipTrainWindow : UIHelpWindow {
    using UIHelpWindow::UIHelpWindow;
};
struct UIHelpStrengthenWindow : UIHelpWindow {
    using UIHelpWindow::UIHelpWindow;
};
