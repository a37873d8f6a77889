/*
 * Unpacks the bodies of notifications and opens the matching window or dialog.
 */
#include "spare/commands/show_commands.h"

#include "items/common_item_data.h"
#include "ui/campaign/campaign_stories.h"
#include "ui/common/rewards/ship_presentation.h"

void ShowReceiveItemsWindowCommand::Execute(const Notification& notification) {
    // SINGLE wraps its one item in a list, so the rest handles both forms alike.
    CommonItemList items = notification.type == SINGLE
                               ? CommonItemList{std::any_cast<std::shared_ptr<CommonItemData>>(notification.body)}
                               : std::any_cast<CommonItemList>(notification.body);
    if (notification.type == MERGE) CommonItemData::MergeItemDataList(items);
    ShipPresentation::Show(std::move(items), notification.type == BUILD_SHIP);
}

void ShowCampaignDialogCommand::Execute(const Notification& notification) {
    // The cast needs exactly this type: a pointer to non-const would throw std::bad_any_cast.
    ShowCampaignDialog(*std::any_cast<const campaign_info_raw*>(notification.body));
}
