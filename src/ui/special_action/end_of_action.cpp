/*
 * Ties a window to the opening state of a special action and calls leave when it is over.
 */
#include "ui/special_action/end_of_action.h"

#include "services/service_manager.h"
#include "services/special_action/special_action_service.h"
#include "ui/modes/end_of_mode.h"
#include "ui/special_action/special_action_window_proxy.h"

void WatchEndOfAction(WhileShown& window, const special_action_info_raw* action, const Callback<void()>& leave) {
    if (!action) return;
    const bool isLimited = IsLimitTimeAction(*action);
    // A limited action needs a running activity and an open state from the service; other actions
    // need only the latter.
    const auto isOpen = [action, isLimited] {
        return (!isLimited || RunningActivityOf(*action)) &&
               Service<SpecialActionService>().IsSpecialActionOpen(*action).isOpen;
    };
    LeaveWhenOver(window, Unguarded(isOpen),
                  isLimited ? "LOC_SPECIAL_ACTION_LIMITED_CLOSED" : "LOC_SPECIAL_ACTION_FINISHED", leave);
}
