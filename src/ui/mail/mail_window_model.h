// What the mail window shows: plain data, which its proxy makes of the service's records.
#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "items/item_list.h"
#include "services/mail/mail_service.h"

struct MailItemModel {
    std::shared_ptr<protocol::Mail> Mail;  // the service's own, so that its flags show here
    std::string TitleText, IconUrl, SendTimeText, ExpiredTimeText;
    CommonItemList Attachment;
    bool Expired = false;
    bool IsQuestCompleted = false;  // its link was opened

    const protocol::MailBrief& Brief() const { return Mail->mail_brief(); }
    bool WaitingToCompleteQuest() const { return IsLinkMail(*Mail) && !IsQuestCompleted; }
};
using MailItemModels = std::vector<std::shared_ptr<MailItemModel>>;

struct MailWindowModel {
    std::map<int, MailItemModels> MailList;  // by sender type
    int CurrentMailType = 0;                 // 0 while no mail is shown
    bool IsRequestNewMails = false;          // a page is under way
};
