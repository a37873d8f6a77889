/*
 * Puts the player's current key amount and the recover number in the top bar, but only for one
 * kind of action.
 */
#include "ui/special_action/entrance_keys.h"

#include "config/system_config.h"
#include "services/bag/universal_bag_service.h"
#include "services/service_manager.h"
#include "services/special_action/special_action_service.h"
#include "ui/modes/keys_of_mode.h"

void ShowEntranceKeys(int actionId) {
    // Other actions return early and leave the top bar as it is.
    if (!SpecialActionService::IsIronTwins(actionId)) return;
    const int key = SystemConfig::IronTwinsEntranceKeyItemType;
    ShowKeysInTopBar(key, Service<UniversalBagService>().Data().GetItemAmount(key),
                     SystemConfig::IronTwinsEntranceKeyRecoverNumber);
}
