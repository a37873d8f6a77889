/*
 * Warns the player at two moments when a full temporary bag matters: before a battle and before
 * claiming items. The first check shows a message box and reports through callbacks, while the
 * second is a coroutine that waits for the player's answer.
 */
#include "ui/bag/temp_bag_warning.h"

#include <algorithm>

#include "battle/records/battle_info.h"
#include "config/item_raw.h"
#include "items/common_item_data.h"
#include "protocol/item/item_types.pb.h"
#include "services/bag/temp_bag_service.h"
#include "services/service_manager.h"
#include "ui/common/player_agrees.h"
#include "ui/mail/temp_bag_room.h"

namespace {

// Packs of items that refill over time, such as energy, always go to the deliveries (the temporary bag).
bool AlwaysGoesToDeliveries(const std::shared_ptr<CommonItemData>& item) {
    // Only a resource pack has its p1 read as an item id. Anything else gives null and therefore
    // false.
    const item_raw* content =
        item->ItemType() == protocol::ITEM_TYPE_ResPkg ? item_raw::GetData(item->ItemBaseData()->p1) : nullptr;
    return content && content->type == protocol::ITEM_TYPE_Refill;
}

}  // namespace

bool TryShowTempBagFullMessageBox(protocol::BattleModeType mode, Callback<void()> onConfirm,
                                  Callback<void()> onCancel) {
    const bool canBringCrews =
        BattleModeTypeExtension::IsCampaignOrSpecialAction(mode) || mode == protocol::BattleModeDoomTower;
    const char* warning = canBringCrews ? Service<TempBagService>().WarningOfFullBags() : nullptr;
    // Returning false also means that neither callback will run, so the caller must go on by
    // itself.
    if (!warning) return false;
    CommonMessageBoxData()
        .SetLocId("", warning, CommonMessageBoxType::ConfirmOkAndCancel, std::move(onConfirm), std::move(onCancel))
        .Show();
    return true;
}

// The list is taken by value so that the coroutine owns it while it waits.
Task<bool> PlayerRisksDeliveries(CommonItemList coming, bool hasDeliveries) {
    const bool isRisk = Service<TempBagService>().IsBagFull() &&
                        (hasDeliveries || !IsRoomForAll(coming) || std::ranges::any_of(coming, AlwaysGoesToDeliveries));
    // Without a risk the answer is true at once and no question appears.
    co_return !isRisk || co_await PlayerAgrees("LOC_TEMP_BAG_FULL");
}
