// What the mail window shows: plain data, which its proxy makes of the services' records.
#pragma once

#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "items/item_list.h"
#include "protocol/item/temporary_bag.pb.h"
#include "services/mail/mail_service.h"

struct temp_bag_raw;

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

struct TempBagItemModel {
    protocol::TempBagItem TempBagItem;
    const temp_bag_raw* TempBagRaw = nullptr;  // never null in the lists
    std::shared_ptr<CommonItemData> ItemData;  // null when the tables do not know it
    std::string Title;
    int64_t EnterBagTime = 0;
    bool IsNew = false;

    bool IsExpired() const;
};

struct MailWindowModel {
    // Where a delivery came from: the column tag_type, and the line in the filter.
    enum class TempBagType { All, Ship, Crew, Shop, FreeBundle, TaskReward, OnlineReward };

    std::map<int, MailItemModels> MailList;  // by sender type
    int CurrentMailType = 0;                 // 0 on the tab of the temporary bag
    bool IsRequestNewMails = false;          // a page is under way

    std::vector<TempBagItemModel> TempBagItemModelList;
    std::vector<TempBagItemModel> CurrentBagItemModelList;  // filtered and sorted
    TempBagType CurrentTempBagTag = TempBagType::All;
    bool IsNewestFirst = true;
    std::set<uint32_t> ClaimedTempBagIds;  // asked for here, and not answered yet
};
