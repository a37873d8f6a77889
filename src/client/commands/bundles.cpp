// Commands for offers that otherwise only appear in certain situations:
//
//     advertise bundle 51008
//     offer item 25 from tab 7
#include "client/script/command.h"
#include "protocol/operator_data/bundle_shop_config.pb.h"
#include "services/activities/activity_service.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/shop/bundles/bundle_advertise_window.h"
#include "ui/shop/item_recharge_shop_window.h"

// Registers two script commands that show shop offers directly. The first looks up the bundle's
// configuration and stops with an error if there is none; the second passes the item and the tab
// to the window as whole numbers, without a lookup of its own.
GATHERED(ScriptCommands& commands) {
    commands.Add("advertise bundle ID", [](const Arguments& say) {
        const auto bundle = ActivityService::GetRechargeShopActivityConfig(say.Whole(0));
        if (!bundle) throw std::runtime_error("it is not published");
        ShowBundleWindow(bundle);
    });
    commands.Add("offer item ID from tab TYPE", [](const Arguments& say) {
        UIWindowManager::Instance().ShowWindow<UIItemRechargeShopWindow>(
            UIItemRechargeShopWindowModel{.itemCid = say.Whole(0), .rechargeShopType = say.Whole(1)});
    });
}
