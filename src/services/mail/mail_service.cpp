/*
 * Keeps the player's mail and unread numbers in step with the server. The Send methods only make
 * requests; the handlers registered in RegisterResponseMessages change mData when the answers
 * arrive and then raise the matching event. Mail is loaded page by page for each sender type, and
 * handlers touch only lists that have been requested before. Logout drops all of this state, so an
 * answer may find no list.
 */
#include "services/mail/mail_service.h"

#include <algorithm>
#include <numeric>

#include "engine/uri.h"
#include "items/common_item_data.h"
#include "items/item_packages.h"
#include "services/analytics/track_analysis_manager.h"
#include "services/service_manager.h"

namespace {

// A page with fewer mails is the last. 45 mails end with the 5 on page 3, while 40 fill two pages
// and need a third request to find the end.
constexpr int kMailsOfFullPage = 20;

void MarkRead(protocol::Mail& mail) {
    // Set before tracking, which reports the flag from the same brief.
    mail.mutable_mail_brief()->set_is_read(true);
    const auto& brief = mail.mail_brief();
    TrackAnalysisManager::Instance().TrackReceivedEmail(brief.mail_id(), GetAttachment(brief.attachments()),
                                                        brief.is_read(), brief.awarded());
}

void MarkClaimed(protocol::Mail& mail) {
    // Has to precede MarkRead, so that tracking reports the mail as awarded. Claimed mail thereby
    // counts as read too.
    mail.mutable_mail_brief()->set_awarded(true);
    MarkRead(mail);
}

// Does nothing if the mail is not in the list. The mails are shared, so a holder of another
// pointer can still use a removed one.
void RemoveMail(MailService::MailListQuery& query, uint64_t mailId) {
    std::erase_if(query.Mails, [=](const auto& mail) { return mail->mail_brief().mail_id() == mailId; });
}

}  // namespace

bool IsLinkMail(const protocol::Mail& mail) { return IsAbsoluteUri(mail.link()); }

CommonItemList GetAttachment(const protocol::MailAttachments& attachments) {
    CommonItemList items;
    // This assignment replaces the list, so it has to come before the loop that appends the single
    // items.
    if (!attachments.mail_packages().empty())
        items = ItemsOfPackage(static_cast<int>(attachments.mail_packages(0).cfg_id()));
    // Items for which CreateCommonItemData returns null are left out.
    for (const protocol::MailAttachmentItem& attached : attachments.mail_items())
        if (auto item = CommonItemData::CreateCommonItemData(static_cast<int>(attached.cfg_id()),
                                                             static_cast<int>(attached.count())))
            items.push_back(std::move(item));
    return items;
}

void MailService::RegisterResponseMessages() {
    RegisterOnMessageReceived(&MailService::OnLoadMailsAckMsg);
    RegisterOnMessageReceived(&MailService::OnSetMailReadAckMsg);
    RegisterOnMessageReceived(&MailService::OnGetMailAttachmentsAckMsg);
    RegisterOnMessageReceived(&MailService::OnOnekeyGetMailAttachmentsAckMsg);
    RegisterOnMessageReceived(&MailService::OnDelMailAckMsg);
    RegisterOnMessageReceived(&MailService::OnOnekeyDelMailAckMsg);
    RegisterOnMessageReceived(&MailService::OnUnreadMailNumAckMsg);
    RegisterOnMessageReceived(&MailService::OnNewMailNtfMsg);
    RegisterOnMessageReceived(&MailService::OnSvrMailLoadedFinishNtfMsg);
}

// --- Loading

const MailService::MailListQuery* MailService::GetLoadMails(int mailType) const {
    const auto found = mData.MailQueryList.find(mailType);
    return found == mData.MailQueryList.end() ? nullptr : &found->second;
}

MailService::MailListQuery* MailService::FindQuery(int mailType) {
    // Casting const away is allowed here, because this method is not const and so mData can be
    // changed.
    return const_cast<MailListQuery*>(GetLoadMails(mailType));
}

// The list owns the result, so do not keep the pointer beyond a change of the list. Null if the
// mail or its sender type has not been loaded.
protocol::Mail* MailService::FindMail(int mailType, uint64_t mailId) {
    if (const MailListQuery* query = FindQuery(mailType))
        for (const auto& mail : query->Mails)
            if (mail->mail_brief().mail_id() == mailId) return mail.get();
    return nullptr;
}

void MailService::SendLoadMailsReqMsg(int mailType, Callback<void(const MailListQuery&)> callback) {
    // Creates the entry on the first request. Without it the handler of the answer would find no
    // query and discard the mail.
    MailListQuery& query = mData.MailQueryList[mailType];
    query.MailType = mailType;
    if (query.IsAllReceived) return callback(query);
    query.OnReceived.push_back(std::move(callback));
    // Only the first waiting callback starts a request, and later ones share its page. A new query
    // has ReceivedPage 0 and so begins with page 1. After a failed load the number is unchanged,
    // so the next call asks for the same page again.
    if (query.OnReceived.size() == 1) LoadPage(mailType, query.ReceivedPage + 1);
}

Task<> MailService::LoadPage(int mailType, int page) {
    protocol::LoadMailsReqMsg request;
    request.set_sender_type(mailType);
    request.set_page(page);
    // The answer is not read here, as OnLoadMailsAckMsg puts it into the query.
    co_await Send<protocol::LoadMailsAckMsg>(request);
    // Looked up again because a logout during the wait removes the query. The callbacks are taken
    // out before they run, so one of them can request the next page and be the first in an empty
    // list again.
    if (MailListQuery* query = FindQuery(mailType))
        for (const auto& callback : std::exchange(query->OnReceived, {})) callback(*query);
}

void MailService::OnLoadMailsAckMsg(const protocol::LoadMailsAckMsg& answer) {
    MailListQuery* query = FindQuery(answer.sender_type());
    if (!query) return;
    // The requested page was beyond the end, so later requests are answered from the list at once.
    if (answer.ret() == protocol::RcNoMail) query->IsAllReceived = true;
    if (answer.ret() != protocol::RcOk) return;
    query->IsAllReceived = answer.mail_size() < kMailsOfFullPage;
    query->ReceivedPage = answer.page();
    for (const protocol::Mail& mail : answer.mail()) {
        // Avoid duplicates: new mail moves older mail to the next page, so it may arrive again.
        RemoveMail(*query, mail.mail_brief().mail_id());
        query->Mails.push_back(std::make_shared<protocol::Mail>(mail));
    }
}

void MailService::OnNewMailNtfMsg(const protocol::NewMailNtfMsg& notice) {
    const int mailType = notice.mail().mail_brief().sender_type();
    // If this sender type was never requested, the mail is not stored, but the unread number still
    // goes up.
    if (MailListQuery* query = FindQuery(mailType))
        query->Mails.insert(query->Mails.begin(), std::make_shared<protocol::Mail>(notice.mail()));
    SetUnreadMailNum(mailType, GetUnreadMailNum(mailType) + 1);
    OnNewMailNtfMsgRsp.Raise(notice);
}

// --- Reading

int MailService::GetUnreadMailNum(int mailSenderType) const {
    const std::vector<int>& nums = mData.UnreadMailNum;
    // For the numbers 0, 3 and 2, kAllSenders gives 5, sender type 2 gives 2 and sender type 5
    // gives 0.
    if (mailSenderType == kAllSenders) return std::accumulate(nums.begin(), nums.end(), 0);
    return mailSenderType > 0 && mailSenderType < std::ssize(nums) ? nums[mailSenderType] : 0;
}

void MailService::SetUnreadMailNum(int senderType, int num) {
    // Until the server has sent the numbers the list is empty, so changes are ignored and no event
    // is raised.
    if (senderType < 0 || senderType >= std::ssize(mData.UnreadMailNum)) return;
    // Keeps the number from falling below 0 when it is counted down.
    mData.UnreadMailNum[senderType] = std::max(num, 0);
    OnUnreadMailNumUpdate.Raise();
}

void MailService::SendUnreadMailNumReqMsg() {
    SendUntilGranted<protocol::UnreadMailNumAckMsg>(protocol::UnreadMailNumReqMsg()).WithoutWaiting();
}

void MailService::OnUnreadMailNumAckMsg(const protocol::UnreadMailNumAckMsg& answer) {
    mData.UnreadMailNum.assign(answer.nums().begin(), answer.nums().end());
    OnUnreadMailNumUpdate.Raise();
}

Reply<protocol::SetMailReadAckMsg> MailService::SendSetMailReadReqMsg(int mailType, uint64_t mailId) {
    protocol::SetMailReadReqMsg request;
    request.set_sender_type(mailType);
    request.set_mail_id(mailId);
    return SendUntilAnswered<protocol::SetMailReadAckMsg>(request);
}

void MailService::OnSetMailReadAckMsg(const protocol::SetMailReadAckMsg& answer) {
    if (answer.ret() == protocol::RcOk) {
        if (protocol::Mail* mail = FindMail(answer.sender_type(), answer.mail_id())) MarkRead(*mail);
        // Counts down even if the mail itself is not loaded, since the number covers all mail of
        // the sender type.
        SetUnreadMailNum(answer.sender_type(), GetUnreadMailNum(answer.sender_type()) - 1);
    }
    OnSetMailReadAckMsgRsp.Raise(answer);
}

// --- Claiming

Reply<protocol::GetMailAttachmentsAckMsg> MailService::SendGetMailAttachmentsReqMsg(int mailType, uint64_t mailId) {
    protocol::GetMailAttachmentsReqMsg request;
    request.set_sender_type(mailType);
    request.set_mail_id(mailId);
    return Send<protocol::GetMailAttachmentsAckMsg>(request);
}

void MailService::OnGetMailAttachmentsAckMsg(const protocol::GetMailAttachmentsAckMsg& answer) {
    protocol::Mail* mail = FindMail(answer.sender_type(), answer.mail_id());
    // Without a loaded mail there is nothing to mark, but listeners still get the answer.
    if (answer.ret() == protocol::RcOk && mail) MarkClaimed(*mail);
    OnGetMailAttachmentsAckMsgRsp.Raise(answer);
}

Reply<protocol::OnekeyGetMailAttachmentsAckMsg> MailService::SendOnekeyGetMailAttachmentsReqMsg(int mailType) {
    protocol::OnekeyGetMailAttachmentsReqMsg request;
    request.set_sender_type(mailType);
    return Send<protocol::OnekeyGetMailAttachmentsAckMsg>(request);
}

void MailService::OnOnekeyGetMailAttachmentsAckMsg(const protocol::OnekeyGetMailAttachmentsAckMsg& answer) {
    if (answer.ret() == protocol::RcOk) {
        if (const MailListQuery* query = FindQuery(answer.sender_type()))
            for (const auto& mail : query->Mails)
                if (!IsLinkMail(*mail)) MarkClaimed(*mail);
        SetUnreadMailNum(answer.sender_type(), 0);
    }
    OnOnekeyGetMailAttachmentsAckMsgRsp.Raise(answer);
}

// --- Deleting

Reply<protocol::DelMailAckMsg> MailService::SendDelMailReqMsg(int mailType, uint64_t mailId) {
    protocol::DelMailReqMsg request;
    request.set_sender_type(mailType);
    request.set_mail_id(mailId);
    return Send<protocol::DelMailAckMsg>(request);
}

void MailService::OnDelMailAckMsg(const protocol::DelMailAckMsg& answer) {
    MailListQuery* query = FindQuery(answer.sender_type());
    if (answer.ret() == protocol::RcOk && query) RemoveMail(*query, answer.mail_id());
    OnDelMailAckMsgRsp.Raise(answer);
}

Reply<protocol::OnekeyDelMailAckMsg> MailService::SendOnekeyDelMailReqMsg(int mailType) {
    protocol::OnekeyDelMailReqMsg request;
    request.set_sender_type(mailType);
    return Send<protocol::OnekeyDelMailAckMsg>(request);
}

void MailService::OnOnekeyDelMailAckMsg(const protocol::OnekeyDelMailAckMsg& answer) {
    MailListQuery* query = FindQuery(answer.sender_type());
    if (answer.ret() == protocol::RcOk && query) {
        // The server decides which mails were deleted, so only the ids it lists are removed.
        for (const uint64_t mailId : answer.del_mails()) RemoveMail(*query, mailId);
        SendUnreadMailNumReqMsg();  // the server may also have deleted unread mail that had expired
    }
    OnOnekeyDelMailAckMsgRsp.Raise(answer);
}

SERVICE(MailService, 50)
