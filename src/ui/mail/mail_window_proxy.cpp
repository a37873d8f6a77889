/*
 * Keeps a list of mail models for each sender type and changes it through the mail service.
 * Loading replaces the whole list of a type; claiming and deleting first ask the player where
 * needed, then the server, and touch the models after a successful answer. The window hears of
 * changes through two events, which are raised for the selected sender type, so an answer for
 * another tab updates its list silently. Models share their mail with the service, so flags set
 * there show up here without copying.
 */
#include "ui/mail/mail_window_proxy.h"

#include <algorithm>

#include "base/log.h"
#include "config/localized_units.h"
#include "framework/assets/asset_paths.h"
#include "framework/time_manager.h"
#include "items/common_item_data.h"
#include "protocol/mail/mail.pb.h"
#include "ui/bag/temp_bag_warning.h"
#include "ui/common/ask_server.h"
#include "ui/common/player_agrees.h"
#include "ui/common/rewards/claim_items_window.h"

namespace {

void UpdateTimeLeft(MailItemModel& model) {
    const int64_t left = static_cast<int64_t>(model.Brief().expired_time()) - ServerNow();
    // Expires at the very second: with an end of 1000, time 999 leaves 1 and is valid, while time
    // 1000 leaves 0. An expired mail keeps its last time text.
    model.Expired = left < 1;
    if (!model.Expired) model.ExpiredTimeText = HotfixUtils::TimeToLocString(left, TimeToStringType::ApproximatelyTime);
}

std::shared_ptr<MailItemModel> MakeMailModel(const std::shared_ptr<protocol::Mail>& mail) {
    const protocol::MailBrief& brief = mail->mail_brief();
    MailItemModel model{.Mail = mail,
                        .TitleText = brief.mail_title(),
                        .IconUrl = GlobalDefine::UI_MAIL_ICON_PATH + std::to_string(brief.mail_icon()),
                        .SendTimeText = HotfixUtils::ServerDateText(static_cast<int64_t>(brief.send_time())),
                        .Attachment = GetAttachment(brief.attachments())};
    UpdateTimeLeft(model);
    return std::make_shared<MailItemModel>(std::move(model));
}

void RemoveMailModel(MailItemModels& models, uint64_t mailId) {
    std::erase_if(models, [=](const auto& model) { return model->Brief().mail_id() == mailId; });
}

}  // namespace

void MailWindowProxy::OnViewHide() {
    ViewProxy::OnViewHide();
    mModel.IsRequestNewMails = false;  // LoadNewMails cannot reset this, because it stops when the view hides
}

// --- The list

void MailWindowProxy::MailTypeTabSelected(int mailType) {
    mModel.CurrentMailType = mailType;
    LoadNewMails();
}

Task<> MailWindowProxy::LoadNewMails() {
    // Lets one request run at a time; the flag is cleared by the answer or when the view hides.
    if (std::exchange(mModel.IsRequestNewMails, true)) co_return;
    const BusyIndicator busy;
    const auto* query = co_await WaitFor<const MailService::MailListQuery*>([&](auto done) {
        mMailService.SendLoadMailsReqMsg(
            CurrentMailType(), Unguarded([done](const MailService::MailListQuery& loaded) { done(&loaded); }));
    });
    // The pointer leads to the service's query, so it is used up before any further wait.
    OnMailListUpdate(*query);
}

void MailWindowProxy::OnMailListUpdate(const MailService::MailListQuery& query) {
    mModel.IsRequestNewMails = false;
    MailItemModels& models = mModel.MailList[query.MailType];
    models.clear();
    // A mail whose conversion throws adds no model, because push_back runs after MakeMailModel.
    for (const auto& mail : query.Mails) RunAndLogErrors([&] { models.push_back(MakeMailModel(mail)); });
    TellOfMails(query.MailType);
}

bool MailWindowProxy::IsMailAllReceived() const {
    const auto* query = mMailService.GetLoadMails(CurrentMailType());
    // Without a query nothing counts as left to load, so scrolling sends no request.
    return !query || query->IsAllReceived;
}

void MailWindowProxy::MailTimerUpdate() {
    for (const auto& model : mModel.MailList[CurrentMailType()]) UpdateTimeLeft(*model);
}

void MailWindowProxy::TellOfMails(int mailType) {
    if (mailType == CurrentMailType()) OnMailsUpdate.Raise(mModel.MailList[mailType]);
}

void MailWindowProxy::TellOfMail(uint64_t mailId) {
    const MailItemModels& models = mModel.MailList[CurrentMailType()];
    // Finds nothing if the player has moved to another sender type; then no event is raised.
    const auto found = std::ranges::find(models, mailId, [](const auto& model) { return model->Brief().mail_id(); });
    if (found != models.end()) OnMailItemUpdate.Raise(static_cast<int>(found - models.begin()), **found);
}

// --- Reading and claiming

// Marks the mail as read without waiting for the server's answer.
void MailWindowProxy::SetReadMail(MailItemModel& model) {
    const protocol::MailBrief& brief = model.Brief();
    if (brief.is_read()) return;
    mMailService.SendSetMailReadReqMsg(brief.sender_type(), brief.mail_id()).WithoutWaiting();
    // Set here at once, so that a second click sends no request and the row is redrawn as read.
    model.Mail->mutable_mail_brief()->set_is_read(true);
    TellOfMail(brief.mail_id());
}

Task<> MailWindowProxy::ReceiveRewardButtonClick(std::shared_ptr<MailItemModel> model) {
    if (!co_await PlayerRisksDeliveries(model->Attachment)) co_return;
    const protocol::MailBrief& brief = model->Brief();
    if (!co_await AskServer(mMailService.SendGetMailAttachmentsReqMsg(brief.sender_type(), brief.mail_id()))) co_return;
    // The model needs no change here, as the service updates the flags of the shared mail.
    TellOfMail(brief.mail_id());
    UIClaimItemsWindow::Show(model->Attachment);
}

Task<> MailWindowProxy::ReadAndReceiveButtonClick() {
    CommonItemList coming;
    // Collects unclaimed rewards from the loaded mails to warn the player about them; what was
    // really received comes from the answer below.
    for (const auto& model : mModel.MailList[CurrentMailType()])
        if (!model->Brief().awarded()) std::ranges::copy(model->Attachment, std::back_inserter(coming));
    const bool mayHoldMore = !IsMailAllReceived();  // mails that are not loaded yet may have rewards too
    if (!co_await PlayerRisksDeliveries(coming, mayHoldMore)) co_return;
    const auto answer = co_await AskServer(mMailService.SendOnekeyGetMailAttachmentsReqMsg(CurrentMailType()));
    if (!answer) co_return;
    CommonItemList items;
    for (const protocol::MailAttachments& attachments : answer->attachments())
        std::ranges::move(GetAttachment(attachments), std::back_inserter(items));
    CommonItemData::MergeItemDataList(items);
    UIClaimItemsWindow::Show(std::move(items));
    TellOfMails(CurrentMailType());
}

// --- Deleting

Task<> MailWindowProxy::DeleteButtonClick(std::shared_ptr<MailItemModel> model) {
    // The parameter keeps the mail alive, so brief stays valid after the model is removed from the
    // list.
    const protocol::MailBrief& brief = model->Brief();
    if (!brief.awarded() && !model->Expired)
        if (!co_await PlayerAgrees("LOC_MAIL_HAS_REWARD_DELETE_CONFIRM")) co_return;
    if (!co_await AskServer(mMailService.SendDelMailReqMsg(brief.sender_type(), brief.mail_id()))) co_return;
    RemoveMailModel(mModel.MailList[brief.sender_type()], brief.mail_id());
    TellOfMails(brief.sender_type());
}

Task<> MailWindowProxy::DeleteReadedButtonClick() {
    if (!co_await PlayerAgrees("LOC_MAIL_DELETE_CONFIRM")) co_return;
    const auto answer = co_await AskServer(mMailService.SendOnekeyDelMailReqMsg(CurrentMailType()));
    if (!answer) co_return;
    MailItemModels& models = mModel.MailList[CurrentMailType()];
    for (const uint64_t mailId : answer->del_mails()) RemoveMailModel(models, mailId);
    // Tell the player if the server has not deleted all read and expired mails.
    if (std::ranges::any_of(models, [](const auto& model) { return model->Brief().is_read() || model->Expired; }))
        CommonMessageBoxData().SetLocId("", "LOC_MAIL_DELETE_TIPS", CommonMessageBoxType::ConfirmOkAndClose).Show();
    // No event was raised for the removals; the reload rebuilds the list and tells the window.
    LoadNewMails();
}
