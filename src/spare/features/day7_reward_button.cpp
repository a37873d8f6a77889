/*
 * Shows or hides the lobby button depending on whether the login gifts are still offered, and
 * checks again when an activity expires while the lobby is open.
 */
#include "spare/features/day7_reward_button.h"

#include "services/activities/activity_service.h"
#include "services/service_manager.h"
#include "ui/check_in/login_gifts.h"

void UIDay7RewardButton::OnLobbyWindowShow() {
    Service<ActivityService>().OnActivityInfoExpired.Add(this, [this](const ActivityInfo& activity) {
        // A button that is still locked must not appear just because the activity expired.
        if (activity.GetActivityType() == protocol::AtLogin && mUnlockButtonController.IsUnlock()) ShowUnlocked();
    });
    mUnlockButtonController.RefreshUnlockState();
}

void UIDay7RewardButton::OnLobbyWindowHide() { Service<ActivityService>().OnActivityInfoExpired.Remove(this); }

void UIDay7RewardButton::ShowUnlocked() {
    mUIButton->SetVisible(IsStillOffered(Service<ActivityService>().GetLoginDay7CheckInActivity()));
}
