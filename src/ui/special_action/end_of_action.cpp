#include "ui/special_action/end_of_action.h"

#include "services/service_manager.h"
#include "services/special_action/special_action_service.h"
#include "ui/modes/end_of_mode.h"

void WatchEndOfAction(WhileShown& window, const special_action_info_raw* action, const Callback<void()>& leave) {
    if (!action) return;
    LeaveWhenOver(window,
                  Unguarded([action] { return Service<SpecialActionService>().IsSpecialActionOpen(*action).isOpen; }),
                  "LOC_SPECIAL_ACTION_FINISHED", leave);
}
