/*
 * Registers the shared windows of the UI, such as loading screens, message boxes, toasts and item
 * tips, with the window manager it is given. An entry ties a window class to the address of its
 * layout and usually to a layer, with an optional flag as the third value. Nothing is shown here:
 * other code asks the manager for a window by its class, so the class is the key and its address
 * must be that of the layout the class expects.
 */
#include "ui/common/common_table.h"

#include "ui/common/assets_loading/assets_loading_mini_window.h"
#include "ui/common/assets_loading/assets_loading_pop_window.h"
#include "ui/common/common_item_message_box.h"
#include "ui/common/common_message_box.h"
#include "ui/common/item_tips/des_tips_window.h"
#include "ui/common/item_tips/icon_toast.h"
#include "ui/common/item_tips/item_buy_tips_window.h"
#include "ui/common/item_tips/lack_item_window.h"
#include "ui/common/items/common_item_base_toast.h"
#include "ui/common/notices/server_maintenance_ntf_window.h"
#include "ui/common/rewards/claim_cards_window.h"
#include "ui/common/rewards/claim_items_window.h"
#include "ui/common/skill_tips/common_ship_skill_tips_window.h"
#include "ui/common/toast.h"
#include "ui/common/ui_common_screen_fade_window.h"
#include "ui/common/ui_loading.h"
#include "ui/common/ui_scene_loading_window.h"
#include "ui/framework/ui_window_manager.h"

// The entries are sorted by class name, which makes a missing or doubled one easy to spot. Their
// order says nothing about which window covers another; that is the business of the layer.
void AddCommonWindows(UIWindowManager& manager) {
    manager.AddWindow<UIAssetsLoadingMiniWindow>({"ui://jdqkc2r1m5yg1rl9yt0", UILayerOrder::LOADING});
    manager.AddWindow<UIAssetsLoadingPopWindow>({"ui://jdqkc2r1m5yg1rl9ysx", UILayerOrder::POP});
    manager.AddWindow<UIClaimCrewsWindow>({"ui://jazmt9m8u9ep1rl9ywp", UILayerOrder::POP, true});
    // Claimed items use MESSAGE_BOX, whereas the windows for claimed crews and ships use POP and
    // set the flag, so the three entries can't be treated as copies of one another.
    manager.AddWindow<UIClaimItemsWindow>({"ui://jdqkc2r1v8ak1rl9yfa", UILayerOrder::MESSAGE_BOX});
    manager.AddWindow<UIClaimShipsWindow>({"ui://jazmt9m8l1gnrqfz9w", UILayerOrder::POP, true});
    manager.AddWindow<UICommonItemBaseToast>({"ui://jdqkc2r1fdjy1a5axt8", UILayerOrder::POP});
    manager.AddWindow<UICommonItemMessageBox>({"ui://jdqkc2r1akrffz3y", UILayerOrder::POP, true});
    manager.AddWindow<UICommonMessageBox>({"ui://jdqkc2r1k3o50", UILayerOrder::MESSAGE_BOX, true});
    manager.AddWindow<UICommonScreenFadeWindow>({"ui://jdqkc2r1ivq2fzdl", UILayerOrder::MESSAGE_BOX});
    // With just an address given, the layer and the flag keep the defaults of the descriptor.
    manager.AddWindow<UICommonShipSkillTipsWindow>({"ui://jdqkc2r1qgzhfz75"});
    manager.AddWindow<UIDesTipsWindow>({"ui://jdqkc2r1kory1rl9yke", UILayerOrder::POP});
    manager.AddWindow<UIIconToast>({"ui://jdqkc2r1it5qfz2s", UILayerOrder::POP});
    manager.AddWindow<UIItemBuyTipsWindow>({"ui://jdqkc2r1eill1rl9yfe", UILayerOrder::POP});
    manager.AddWindow<UILackItemWindow>({"ui://jdqkc2r1nors1rl9yf4", UILayerOrder::POP, true});
    manager.AddWindow<UILoadingWindow>({"ui://jdqkc2r1ol89fz7g", UILayerOrder::LOADING});
    manager.AddWindow<UISceneLoadingWindow>({"ui://jdqkc2r1amurf", UILayerOrder::LOADING});
    manager.AddWindow<UIServerMaintenanceNtfWindow>({"ui://jdqkc2r1rb6r1rl9ysr", UILayerOrder::MESSAGE_BOX});
    manager.AddWindow<UIToast>({"ui://jdqkc2r1slmsfz7u", UILayerOrder::POP});
}
