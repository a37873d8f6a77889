#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "items/item_list.h"
#include "services/mail/mail_service.h"

struct MailItemModel {
    std::shared_ptr<protocol::Mail> Mail;  // shared with the service, which updates its flags
    std::string TitleText, IconUrl, SendTimeText, ExpiredTimeText;
    CommonItemList Attachment;
    bool Expired = false;
    bool IsQuestCompleted = false;  // whether the link in the mail was opened

    const protocol::MailBrief& Brief() const { return Mail->mail_brief(); }
    bool WaitingToCompleteQuest() const { return IsLinkMail(*Mail) && !IsQuestCompleted; }
};
using MailItemModels = std::vector<std::shared_ptr<MailItemModel>>;

struct MailWindowModel {
    std::map<int, MailItemModels> MailList;  // by sender type
    int CurrentMailType = 0;                 // 0 if no mail is shown
    bool IsRequestNewMails = false;          // true while waiting for the next mails
};
