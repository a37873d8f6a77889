/*
 * Ties red points to the mail and temporary bag services. A service event calls Refresh, while
 * GetNum and GetVisible read the service's current state, so no controller keeps a count of its
 * own.
 */
#include "ui/mail/mail_red_points.h"

#include "services/bag/temp_bag_service.h"
#include "services/mail/mail_service.h"
#include "services/service_manager.h"

int MailButtonRedPointController::GetNum() { return Service<MailService>().GetUnreadMailNum(mMailType); }

void MailButtonRedPointController::OnRegister() {
    Service<MailService>().OnUnreadMailNumUpdate.Add(this, &MailButtonRedPointController::Refresh);
}

// Remove(this) matches the pointer passed to Add in OnRegister; the two must stay paired.
void MailButtonRedPointController::OnRemove() {
    RedPointBaseController::OnRemove();
    Service<MailService>().OnUnreadMailNumUpdate.Remove(this);
}

bool TempBagRedPointController::GetVisible() { return Service<TempBagService>().IsHasNewTempBagItem(); }

void TempBagRedPointController::OnRegister() {
    Service<TempBagService>().OnUpdateTempBag.Add(this, &TempBagRedPointController::Refresh);
}

void TempBagRedPointController::OnRemove() {
    RedPointBaseController::OnRemove();
    Service<TempBagService>().OnUpdateTempBag.Remove(this);
}

void MailAndTempBagRedPointController::OnRegister() {
    // The children are made without a red point of their own, since redPoint defaults to null.
    AddChild(std::make_unique<MailButtonRedPointController>(MailService::kAllSenders));
    AddChild(std::make_unique<TempBagRedPointController>());
}
