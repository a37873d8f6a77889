/*
 * Stands between the mail window and the mail service: keeps the models and the selected sender
 * type, and tells the window of changes through events.
 */
#pragma once

#include "services/service_manager.h"
#include "ui/framework/while_shown.h"
#include "ui/mail/mail_window_model.h"

class MailWindowProxy : public ViewProxy {
public:
    using ViewProxy::ViewProxy;

    Event<const MailItemModels&> OnMailsUpdate;  // passes the mails of the current sender type
    // The index is the mail's place in the list of the current sender type.
    Event<int, const MailItemModel&> OnMailItemUpdate;

    int CurrentMailType() const { return mModel.CurrentMailType; }
    void MailTypeTabSelected(int mailType);
    void ClearMailTabSelected() { mModel.CurrentMailType = 0; }
    Task<> LoadNewMails();
    bool IsMailAllReceived() const;
    void MailTimerUpdate();

    void SetReadMail(MailItemModel& model);
    // Takes the pointer by value, so the mail survives the waits even if its list is rebuilt
    // meanwhile.
    Task<> ReceiveRewardButtonClick(std::shared_ptr<MailItemModel> model);
    Task<> ReadAndReceiveButtonClick();
    Task<> DeleteButtonClick(std::shared_ptr<MailItemModel> model);
    Task<> DeleteReadedButtonClick();

private:
    void OnViewHide() override;

    void OnMailListUpdate(const MailService::MailListQuery& query);
    void TellOfMails(int mailType);
    void TellOfMail(uint64_t mailId);

    MailWindowModel mModel;
    MailService& mMailService = Service<MailService>();
};
