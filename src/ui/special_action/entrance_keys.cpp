#include "ui/special_action/entrance_keys.h"

#include "config/system_config.h"
#include "services/bag/universal_bag_service.h"
#include "services/service_manager.h"
#include "services/special_action/special_action_service.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/lobby_top_bar_window.h"

void ShowEntranceKeys(int actionId) {
    auto* bar = UIWindowManager::Instance().GetWindow<UILobbyTopBarWindow>();
    if (!bar || !bar->IsLoaded() || !SpecialActionService::IsIronTwins(actionId)) return;
    const int key = SystemConfig::IronTwinsEntranceKeyItemType;
    bar->AddResourceItem(key, Service<UniversalBagService>().Data().GetItemAmount(key),
                         SystemConfig::IronTwinsEntranceKeyRecoverNumber, false, false);
}
