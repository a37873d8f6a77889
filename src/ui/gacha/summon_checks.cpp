/*
 * Checks, before a summon, whether the player has the item and enough berths, and shows the price
 * on the button. TryShowSummonItemLacking and TryShowNoRoomForShips return false when nothing
 * stands in the way, so a caller can stop at the first true. PlayerRisksExtraShip is the question
 * left for the case where the ships just fit.
 */
#include "ui/gacha/summon_checks.h"

#include "config/system_config.h"
#include "items/item_kinds.h"
#include "protocol/item/item_types.pb.h"
#include "services/activities/activity_service.h"
#include "services/bag/universal_bag_service.h"
#include "services/hangar/ship_bag_service.h"
#include "services/service_manager.h"
#include "services/tasks/welfare_service.h"
#include "ui/bag/get_item_window.h"
#include "ui/common/item_tips/lack_item_window.h"
#include "ui/common/player_agrees.h"
#include "ui/common/prices/price_buttons.h"
#include "ui/common/toast.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/hangar/buy_ship_window.h"
#include "ui/shop/shopping_center_window.h"

namespace {

const ShipBagService& SummonBerths() { return Service<ShipBagService>(); }

void TellThatItemIsRare(const std::string& message) {
    CommonMessageBoxData()
        .SetLocId("LOC_GACHA_TOKEN_LEGEND_TIPS_TITLE", message, CommonMessageBoxType::ConfirmOkAndClose)
        .Show();
}

}  // namespace

int64_t AmountHeld(const UniversalItemData& item) {
    return Service<UniversalBagService>().Data().GetItemAmount(item.CfgId());
}

void ShowSummonCosts(common::UI_Button_Combat& button, const std::shared_ptr<UniversalItemData>& item,
                     const std::shared_ptr<UniversalItemData>& money) {
    // A money amount of 0 is passed as null, so the button gets the item as its sole cost.
    button.SetMultiUniversalItem(item, money->Amount > 0 ? money : nullptr);
    button.SetUseCustomButtonClick(true);
    button.CheckMultiUniversalItemEnough();
}

bool TryShowSummonItemLacking(const GachaItemModel& pool, const std::shared_ptr<UniversalItemData>& cost,
                              ColorfulItemHint hint) {
    if (AmountHeld(*cost) >= cost->Amount) return false;
    switch (cost->ItemSubType()) {
        case protocol::ItemSubMysteryShard:
        case protocol::ItemSubAncientShard: UIGetItemWindow::ShowWaysTo({cost->ItemBaseData()}, OPType::Gacha); break;
        case protocol::ItemSubVoidShard: CommonWithValueButtonController::TryShowResNotEnoughTips(cost); break;
        case protocol::ItemSubSacredShard: TellThatItemIsRare("LOC_GACHA_TOKEN_LEGEND_TIPS_DESC"); break;
        // Ways to get the item are listed if the welfare service knows one, or if it is active and
        // a suitable activity exists. Otherwise a message box explains the lack.
        case protocol::ItemSubWelfareShard:
            if (Service<WelfareService>().IsWayToItem(cost->CfgId()) ||
                (Service<WelfareService>().IsActivityValid() &&
                 Service<ActivityService>().TryFindMostSuitableActivity(cost->ItemSubType()).activityId != 0))
                UIGetItemWindow::ShowWaysTo({cost->ItemBaseData()}, OPType::Gacha);
            else TellThatItemIsRare("LOC_GACHA_TOKEN_NOVICE_TIPS_DESC");
            break;
        default:
            if (pool.IsColorfulGacha && hint == ColorfulItemHint::Ways) {
                UIGetItemWindow::ShowWaysTo({cost->ItemBaseData()}, OPType::Gacha);
            } else if (pool.IsColorfulGacha) {
                UIShoppingCenterWindow::OpenFor(protocol::ItemSubColorfulShard);
            } else if (pool.IsGoldGacha) {
                UILackItemWindow::ShowFor(*cost);
            }
    }
    return true;
}

std::string BerthsText() {
    return fmt::format("{}/{}", SummonBerths().GetShipNum(), SummonBerths().GetShipSlotMaxNum());
}

bool TryShowNoRoomForShips(int count) {
    // The absolute limit comes first, because buying berths can't help beyond it. With a limit of
    // 500, 495 ships and a summon of 10, the 5 places left are too few and the toast appears.
    // Below the limit, a lack of owned berths opens the purchase window instead.
    if (SystemConfig::ShipSlotMaxNum - SummonBerths().GetShipNum() < count) Toast::ShowLocId("LOC_NO_SHIP_SLOT");
    else if (SummonBerths().GetRemainingSlotNum() < count) UIWindowManager::Instance().ShowWindow<UIBuyShipWindow>();
    else return false;
    return true;
}

Task<bool> PlayerRisksExtraShip(std::shared_ptr<GachaItemModel> pool, int count) {
    // Compares for equality: for a summon of 10, 10 free berths lead to the question, while 11
    // leave room for one bonus ship. Fewer than 10 is the case TryShowNoRoomForShips handles.
    if (pool->ExtraSummonActivityInfos.empty() || SummonBerths().GetRemainingSlotNum() != count) co_return true;
    co_return co_await PlayerAgrees("LOC_TEMP_BAG_SHIP_SLOT_FULL_GACHA_EXTRA");
}
