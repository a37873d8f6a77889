#include "ui/mail/mail_red_points.h"

#include "services/bag/temp_bag_service.h"
#include "services/mail/mail_service.h"
#include "services/service_manager.h"

namespace {
MailService& Mailbox() { return *ServiceManager::Instance().GetService<MailService>(); }
}  // namespace

int MailButtonRedPointController::GetNum() { return Mailbox().GetUnreadMailNum(mMailType); }

void MailButtonRedPointController::OnRegister() {
    Mailbox().OnUnreadMailNumUpdate.Add(this, &MailButtonRedPointController::Refresh);
}

void MailButtonRedPointController::OnRemove() {
    RedPointBaseController::OnRemove();
    Mailbox().OnUnreadMailNumUpdate.Remove(this);
}

bool TempBagRedPointController::GetVisible() {
    return ServiceManager::Instance().GetService<TempBagService>()->IsHasNewTempBagItem();
}

void MailAndTempBagRedPointController::OnRegister() {
    AddChild(std::make_unique<MailButtonRedPointController>(MailService::kAllSenders));
    AddChild(std::make_unique<TempBagRedPointController>());
}
