#include "ui/special_action/end_of_action.h"

#include "services/special_action/special_action_service.h"
#include "ui/common/common_message_box.h"
#include "ui/framework/while_shown.h"

void WatchEndOfAction(WhileShown& window, const special_action_info_raw* action, const Callback<void()>& leave) {
    if (!action) return;
    window.After(SpecialActionService::CalActionEndLeftTime(*action) * 1000, Unguarded([leave] {
                     CommonMessageBoxData()
                         .SetLocId("", "LOC_SPECIAL_ACTION_FINISHED", CommonMessageBoxType::Confirm, leave)
                         .Show();
                 }));
}
