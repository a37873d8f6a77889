/*
 * Unpacks the notification's body into a list, merges equal items on request and hands the list to
 * ShipPresentation.
 */
#include "ui/common/rewards/show_receive_items_command.h"

#include "items/common_item_data.h"
#include "ui/common/rewards/ship_presentation.h"

void ShowReceiveItemsWindowCommand::Execute(const Notification& notification) {
    // any_cast throws std::bad_any_cast if the body's type does not fit the notification's type.
    CommonItemList items = notification.type == SINGLE
                               ? CommonItemList{std::any_cast<std::shared_ptr<CommonItemData>>(notification.body)}
                               : std::any_cast<CommonItemList>(notification.body);
    if (notification.type == MERGE) CommonItemData::MergeItemDataList(items);
    ShipPresentation::Show(std::move(items), notification.type == BUILD_SHIP);
}
