// The player's mail, by sender type: loaded page by page, read, claimed and deleted. What a mail held reaches the bags
// by their own notices.
#pragma once

#include <map>
#include <memory>
#include <vector>

#include "items/item_list.h"
#include "protocol/mail/mail.pb.h"
#include "services/lobby_session_service.h"

// Its reward is claimed by itself, after the link was opened.
bool IsLinkMail(const protocol::Mail& mail);

CommonItemList GetAttachment(const protocol::MailAttachments& attachments);  // of packages only the first

struct MailServiceData {
    // What has been loaded of one sender type.
    struct MailListQuery {
        int MailType = 0;
        std::vector<std::shared_ptr<protocol::Mail>> Mails;  // as they are shown; windows share them
        int ReceivedPage = 0;
        bool IsAllReceived = false;
        std::vector<Callback<void(const MailListQuery&)>> OnReceived;  // who waits for the page that is under way
    };

    std::map<int, MailListQuery> MailQueryList;
    std::vector<int> UnreadMailNum;  // by sender type; empty until the server has told
};

class MailService : public LobbySessionService {
public:
    using MailListQuery = MailServiceData::MailListQuery;
    static constexpr int kAllSenders = 0;

    void ClearOnLogout() override { mData = {}; }

    // --- State
    const MailListQuery* GetLoadMails(int mailType) const;  // null when it was never asked for
    int GetUnreadMailNum(int mailSenderType) const;         // or of kAllSenders
    void SetUnreadMailNum(int senderType, int num);         // of a type that the server has counted
    Event<> OnUnreadMailNumUpdate;

    // --- Requests
    // The next page. Calls back at once when there is no further one, and also after a refusal or silence.
    void SendLoadMailsReqMsg(int mailType, Callback<void(const MailListQuery&)> callback = {});
    Reply<protocol::SetMailReadAckMsg> SendSetMailReadReqMsg(int mailType, uint64_t mailId);
    Reply<protocol::GetMailAttachmentsAckMsg> SendGetMailAttachmentsReqMsg(int mailType, uint64_t mailId);
    Reply<protocol::OnekeyGetMailAttachmentsAckMsg> SendOnekeyGetMailAttachmentsReqMsg(int mailType);
    Reply<protocol::DelMailAckMsg> SendDelMailReqMsg(int mailType, uint64_t mailId);
    Reply<protocol::OnekeyDelMailAckMsg> SendOnekeyDelMailReqMsg(int mailType);
    void SendUnreadMailNumReqMsg();

    // --- What the server has said, once the state follows it. Refusals too.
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
