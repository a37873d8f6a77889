// The player's mail by sender type.
#pragma once

#include <map>
#include <memory>
#include <vector>

#include "items/item_list.h"
#include "protocol/mail/mail.pb.h"
#include "services/lobby_session_service.h"

// Whether the mail has a link. Its reward is claimed automatically after the link was opened.
bool IsLinkMail(const protocol::Mail& mail);

// Returns the attached items, and the contents of the first attached package.
CommonItemList GetAttachment(const protocol::MailAttachments& attachments);

struct MailServiceData {
    // The mail of one sender type that was loaded so far.
    struct MailListQuery {
        int MailType = 0;
        std::vector<std::shared_ptr<protocol::Mail>> Mails;  // in display order
        int ReceivedPage = 0;
        bool IsAllReceived = false;
        std::vector<Callback<void(const MailListQuery&)>> OnReceived;  // callbacks waiting for the current page
    };

    std::map<int, MailListQuery> MailQueryList;
    std::vector<int> UnreadMailNum;  // by sender type; empty until received from the server
};

class MailService : public LobbySessionService {
public:
    using MailListQuery = MailServiceData::MailListQuery;
    static constexpr int kAllSenders = 0;

    void ClearOnLogout() override { mData = {}; }

    // --- State
    const MailListQuery* GetLoadMails(int mailType) const;  // null if never requested
    int GetUnreadMailNum(int mailSenderType) const;         // also accepts kAllSenders
    void SetUnreadMailNum(int senderType, int num);
    Event<> OnUnreadMailNumUpdate;

    // --- Requests
    // Loads the next page. Always calls back, even after a refusal or timeout.
    void SendLoadMailsReqMsg(int mailType, Callback<void(const MailListQuery&)> callback = {});
    Reply<protocol::SetMailReadAckMsg> SendSetMailReadReqMsg(int mailType, uint64_t mailId);
    Reply<protocol::GetMailAttachmentsAckMsg> SendGetMailAttachmentsReqMsg(int mailType, uint64_t mailId);
    Reply<protocol::OnekeyGetMailAttachmentsAckMsg> SendOnekeyGetMailAttachmentsReqMsg(int mailType);
    Reply<protocol::DelMailAckMsg> SendDelMailReqMsg(int mailType, uint64_t mailId);
    Reply<protocol::OnekeyDelMailAckMsg> SendOnekeyDelMailReqMsg(int mailType);
    void SendUnreadMailNumReqMsg();

    // --- Raised after the state was updated, also for refusals
    Event<const protocol::SetMailReadAckMsg&> OnSetMailReadAckMsgRsp;
    Event<const protocol::GetMailAttachmentsAckMsg&> OnGetMailAttachmentsAckMsgRsp;
    Event<const protocol::OnekeyGetMailAttachmentsAckMsg&> OnOnekeyGetMailAttachmentsAckMsgRsp;
    Event<const protocol::DelMailAckMsg&> OnDelMailAckMsgRsp;
    Event<const protocol::OnekeyDelMailAckMsg&> OnOnekeyDelMailAckMsgRsp;
    Event<const protocol::NewMailNtfMsg&> OnNewMailNtfMsgRsp;

private:
    void RegisterResponseMessages() override;
    void OnLoadMailsAckMsg(const protocol::LoadMailsAckMsg& answer);
    void OnSetMailReadAckMsg(const protocol::SetMailReadAckMsg& answer);
    void OnGetMailAttachmentsAckMsg(const protocol::GetMailAttachmentsAckMsg& answer);
    void OnOnekeyGetMailAttachmentsAckMsg(const protocol::OnekeyGetMailAttachmentsAckMsg& answer);
    void OnDelMailAckMsg(const protocol::DelMailAckMsg& answer);
    void OnOnekeyDelMailAckMsg(const protocol::OnekeyDelMailAckMsg& answer);
    void OnUnreadMailNumAckMsg(const protocol::UnreadMailNumAckMsg& answer);
    void OnNewMailNtfMsg(const protocol::NewMailNtfMsg& notice);
    void OnSvrMailLoadedFinishNtfMsg(const protocol::SvrMailLoadedFinishNtfMsg&) { SendUnreadMailNumReqMsg(); }

    Task<> LoadPage(int mailType, int page);
    MailListQuery* FindQuery(int mailType);
    protocol::Mail* FindMail(int mailType, uint64_t mailId);

    MailServiceData mData;
};
