#include "ui/bag/temp_bag_warning.h"

#include "services/bag/temp_bag_service.h"
#include "services/service_manager.h"
#include "ui/common/common_message_box.h"

bool TryShowTempBagFullMessageBox(Callback<void()> onConfirm, Callback<void()> onCancel) {
    const char* warning = Service<TempBagService>().WarningOfFullBags();
    if (!warning) return false;
    CommonMessageBoxData()
        .SetLocId("", warning, CommonMessageBoxType::ConfirmOkAndCancel, std::move(onConfirm), std::move(onCancel))
        .Show();
    return true;
}
