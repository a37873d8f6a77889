/*
 * Registers the help windows with the manager it is given, so that each window type is tied to the
 * URL of its layout and to a layer.
 */
#include "ui/help/help_table.h"

#include "ui/framework/ui_window_manager.h"
#include "ui/help/help_windows.h"

// The layer of the UIHelp windows is also stated in the WINDOW lines of help_windows.cpp, so
// change both together. A new help window needs an entry here, a WINDOW line there and a struct in
// help_windows.h.
void AddHelpWindows(UIWindowManager& manager) {
    // The one window here on the DEFAULT layer. JumpGuideController::CloseWindowsInTheWay treats
    // that layer differently from POP: it hides such windows one by one and spares overlays.
    manager.AddWindow<UIAttributesInfoWindow>({"ui://jazmt9m8bbh31rl9yji", UILayerOrder::DEFAULT, true});
    manager.AddWindow<UIHelpBattlePassWindow>({"ui://jazmt9m8ae3j1rl9z03", UILayerOrder::POP, true});
    manager.AddWindow<UIHelpBlessingWindow>({"ui://jazmt9m8o9p61rl9yyv", UILayerOrder::POP, true});
    manager.AddWindow<UIHelpDoomTowerWindow>({"ui://jazmt9m8w1rw1rl9yxa", UILayerOrder::POP, true});
    manager.AddWindow<UIHelpEquipmentWindow>({"ui://jazmt9m87rof1rl9ypo", UILayerOrder::POP, true});
    manager.AddWindow<UIHelpExpertiseWindow>({"ui://jazmt9m8buq61rl9ysu", UILayerOrder::POP, true});
    manager.AddWindow<UIHelpFactionWindow>({"ui://jazmt9m8u5eg1rl9ysw", UILayerOrder::POP, true});
    manager.AddWindow<UIHelpFleetBossWindow>({"ui://jazmt9m8tyid1rl9yt2", UILayerOrder::POP, true});
    manager.AddWindow<UIHelpForgeWindow>({"ui://jazmt9m8kxjr1rl9yws", UILayerOrder::POP, true});
    manager.AddWindow<UIHelpFragmentWindow>({"ui://jazmt9m8fy8n1rl9yta", UILayerOrder::POP, true});
    manager.AddWindow<UIHelpFusionWindow>({"ui://jazmt9m8f7qt1rl9yre", UILayerOrder::POP, true});
    manager.AddWindow<UIHelpGreatHallWindow>({"ui://jazmt9m8nozn1rl9yt4", UILayerOrder::POP, true});
    manager.AddWindow<UIHelpRaidWindow>({"ui://jazmt9m8eul31rl9ysy", UILayerOrder::POP, true});
    manager.AddWindow<UIHelpShipMasteryWindow>({"ui://jazmt9m8lmt41rl9ysn", UILayerOrder::POP, true});
    manager.AddWindow<UIHelpShipTrainWindow>({"ui://jazmt9m8lfpf1rl9yt0", UILayerOrder::POP, true});
    manager.AddWindow<UIHelpStrengthenWindow>({"ui://jazmt9m8ppbo1rl9ypm", UILayerOrder::POP, true});
}
