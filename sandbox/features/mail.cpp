// Mail: the client loads each tab in pages, and reads, claims and deletes mails.
//
// Every feature's file has the same four parts: its records, its rules, its handlers, and the block that registers
// them. A handler first copies the ids of the request to its answer, then checks everything that it may refuse, and
// then changes the state. It neither saves nor undoes anything, and the functions in sandbox/books notify the client of
// changed items.
#include "sandbox/features/mail.h"

#include <fmt/args.h>

#include "base/entries.h"
#include "base/text.h"
#include "config/item_package_raw.h"
#include "config/item_raw.h"
#include "config/l_sysmail_raw.h"
#include "config/loc.h"
#include "config/sys_mail_raw.h"
#include "protocol/mail/mail.pb.h"
#include "sandbox/books/deeds.h"
#include "sandbox/books/temporary_bag.h"
#include "sandbox/handlers.h"

namespace sandbox {
namespace {

using protocol::Mail;

constexpr int kMailsOfPage = 20;
// Seconds from a mail's expiry to its deletion. Unclaimed rewards stay longer, in case the device's clock was wrong.
constexpr int64_t kExpiredMailStays = 7 * kSecondsOfDay, kExpiredRewardStays = 2 * 365 * kSecondsOfDay;
constexpr char kBeforeArgument = '\x1f';

// --- Records

struct Mailbox {
    static constexpr char kName[] = "mail";
    std::vector<Mail> mails;  // newest first; texts are stored as keys followed by their arguments
    uint64_t lastId = 0;

    // By tab: the id of the last mail on each page that the client has loaded.
    std::map<int, std::vector<uint64_t>> pageEnds;

    FIELDS(mails, lastId, pageEnds)
};

// --- Rules

bool IsExpired(const Mail& mail) { return mail.mail_brief().expired_time() <= NowInSeconds(); }

bool HasUnclaimed(const Mail& mail) {
    const auto& attachments = mail.mail_brief().attachments();
    const bool hasAttachments = !attachments.mail_items().empty() || !attachments.mail_packages().empty();
    return hasAttachments && !mail.mail_brief().awarded();
}

bool HoldsReward(const Mail& mail) { return HasUnclaimed(mail) && !IsExpired(mail); }

// Returns whether the client marks the mail with a red dot: it has not expired, and is unread or has a reward to claim.
bool Waits(const Mail& mail) { return !IsExpired(mail) && (!mail.mail_brief().is_read() || HoldsReward(mail)); }

Items RewardOf(const Mail& mail) {
    Items items;
    for (const auto& package : mail.mail_brief().attachments().mail_packages())
        std::ranges::copy(ItemsOfPackage(package.cfg_id()), std::back_inserter(items));
    for (const auto& item : mail.mail_brief().attachments().mail_items())
        items.push_back({item.cfg_id(), item.count()});
    return items;
}

std::string InWords(const std::string& keyAndArguments) {
    const auto parts = Split(keyAndArguments, kBeforeArgument);
    const auto words = Loc<l_sysmail_raw>(std::string(parts[0]));
    if (parts.size() == 1) return words;
    fmt::dynamic_format_arg_store<fmt::format_context> arguments;
    for (size_t i = 1; i < parts.size(); ++i) arguments.push_back(std::string(parts[i]));
    return FormatArgs(words, arguments);
}

// Replaces text keys by texts, because the client shows them as sent. Marks expired mails as read, so that they get no
// red dot.
Mail InWords(Mail mail) {
    auto& brief = *mail.mutable_mail_brief();
    if (IsExpired(mail)) brief.set_is_read(true);
    brief.set_sender_name(InWords(brief.sender_name()));
    brief.set_mail_title(InWords(brief.mail_title()));
    mail.set_mail_content(InWords(mail.mail_content()));
    return mail;
}

std::vector<Mail*> MailsOfTab(Player& player, int tab) {
    std::vector<Mail*> mails;
    for (Mail& mail : player.Record<Mailbox>().mails)
        if (mail.mail_brief().sender_type() == tab) mails.push_back(&mail);
    return mails;
}

Mail& MailOrRefuse(Player& player, int tab, uint64_t id) {
    for (Mail* mail : MailsOfTab(player, tab))
        if (mail->mail_brief().mail_id() == id) return *mail;
    Refuse(protocol::RcNoMail, "tab {} has no mail {}", tab, id);
}

void MarkClaimed(Mail& mail) {
    mail.mutable_mail_brief()->set_is_read(true);
    mail.mutable_mail_brief()->set_awarded(true);
}

void RemoveMail(Player& player, uint64_t id) {
    std::erase_if(player.Record<Mailbox>().mails, [&](const Mail& mail) { return mail.mail_brief().mail_id() == id; });
}

Mail& AddMail(Player& player, const sys_mail_raw& row, Items items, const std::vector<std::string>& arguments,
              uint32_t time) {
    std::string behindKey;
    for (const std::string& argument : arguments) behindKey += kBeforeArgument + argument;
    Mailbox& box = player.Record<Mailbox>();
    Mail& mail = *box.mails.emplace(box.mails.begin());
    mail.set_mail_content(row.body + behindKey);
    mail.set_link(row.link);
    auto& brief = *mail.mutable_mail_brief();
    brief.set_mail_id(++box.lastId);
    brief.set_sys_mail_id(row.id);
    brief.set_sender_type(row.type);
    brief.set_mail_icon(row.type);
    brief.set_sender_name(row.sender);
    brief.set_mail_title(row.title + behindKey);
    brief.set_send_time(time);
    brief.set_expired_time(time + row.count_down);
    if (row.reward != 0) brief.mutable_attachments()->add_mail_packages()->set_cfg_id(row.reward);
    std::ranges::copy(ItemsOfText(row.items), std::back_inserter(items));
    auto& attachments = *brief.mutable_attachments()->mutable_mail_items();
    for (const Item& item : items) {
        const uint32_t id = RowOrRefuse<item_raw>(item.id).id;
        auto& attachment = FindOrAddEntry(attachments, id, &protocol::MailAttachmentItem::cfg_id,
                                          &protocol::MailAttachmentItem::set_cfg_id);
        attachment.set_count(attachment.count() + item.count);
    }
    return mail;
}

// --- Handlers

void CountWaitingMails(Player& player, const protocol::UnreadMailNumReqMsg&, protocol::UnreadMailNumAckMsg& answer) {
    for (const sys_mail_raw* row : sys_mail_raw::GetDataList())
        while (answer.nums_size() <= row->type)
            answer.add_nums(std::ranges::count_if(MailsOfTab(player, answer.nums_size()),
                                                  [](const Mail* mail) { return Waits(*mail); }));
}

// Sends the numbers for the client's red dots. The client's own count is wrong if a read mail still has a reward to
// claim.
void TellWaitingMails(Player& player) {
    protocol::UnreadMailNumAckMsg counts;
    CountWaitingMails(player, {}, counts);
    player.SendAfterAnswer(counts);
}

void LoadMailPage(Player& player, const protocol::LoadMailsReqMsg& request, protocol::LoadMailsAckMsg& answer) {
    answer.set_sender_type(request.sender_type());
    answer.set_page(request.page());
    std::vector<uint64_t>& ends = player.Record<Mailbox>().pageEnds[request.sender_type()];
    if (request.page() < 1 || request.page() > std::ssize(ends) + 1)
        Refuse(protocol::RcNoMail, "page {} is not the next one", request.page());
    ends.resize(request.page() - 1);
    for (const Mail* mail : MailsOfTab(player, request.sender_type()))
        if (answer.mail_size() < kMailsOfPage && (ends.empty() || mail->mail_brief().mail_id() < ends.back()))
            *answer.add_mail() = InWords(*mail);
    if (!answer.mail().empty()) ends.push_back(answer.mail().rbegin()->mail_brief().mail_id());
}

void ReadMail(Player& player, const protocol::SetMailReadReqMsg& request, protocol::SetMailReadAckMsg& answer) {
    answer.set_sender_type(request.sender_type());
    answer.set_mail_id(request.mail_id());
    auto& brief = *MailOrRefuse(player, request.sender_type(), request.mail_id()).mutable_mail_brief();
    // Refuse to mark a mail as read twice, because the client would subtract it from its count again.
    if (brief.is_read()) Refuse(protocol::RcAlready, "it is read");
    brief.set_is_read(true);
    TellWaitingMails(player);
}

void ClaimMail(Player& player, const protocol::GetMailAttachmentsReqMsg& request,
               protocol::GetMailAttachmentsAckMsg& answer) {
    answer.set_sender_type(request.sender_type());
    answer.set_mail_id(request.mail_id());
    Mail& mail = MailOrRefuse(player, request.sender_type(), request.mail_id());
    if (mail.mail_brief().awarded()) Refuse(protocol::RcMailAttachmentsAwarded, "it is claimed");
    if (IsExpired(mail)) Refuse(protocol::RcTime, "it has expired");
    MarkClaimed(mail);
    TellWaitingMails(player);
    // Grant the reward last, because this may send more mail, which invalidates the reference `mail`.
    Grant(player, RewardOf(mail), protocol::IcsGetMailAttachments);
}

// Skips mails with a link: they are claimed one by one, after opening it.
void ClaimAllMails(Player& player, const protocol::OnekeyGetMailAttachmentsReqMsg& request,
                   protocol::OnekeyGetMailAttachmentsAckMsg& answer) {
    answer.set_sender_type(request.sender_type());
    Items reward;
    for (Mail* mail : MailsOfTab(player, request.sender_type())) {
        if (!mail->link().empty()) continue;
        if (HoldsReward(*mail)) {
            *answer.add_attachments() = mail->mail_brief().attachments();
            std::ranges::copy(RewardOf(*mail), std::back_inserter(reward));
        }
        MarkClaimed(*mail);
    }
    TellWaitingMails(player);
    Grant(player, reward, protocol::IcsOnekeyGetMailAttachments);
}

// Deletes even a mail with an unclaimed reward, because the player has confirmed it.
void DeleteMail(Player& player, const protocol::DelMailReqMsg& request, protocol::DelMailAckMsg& answer) {
    answer.set_sender_type(request.sender_type());
    answer.set_mail_id(request.mail_id());
    RemoveMail(player, MailOrRefuse(player, request.sender_type(), request.mail_id()).mail_brief().mail_id());
    TellWaitingMails(player);
}

void DeleteReadMails(Player& player, const protocol::OnekeyDelMailReqMsg& request,
                     protocol::OnekeyDelMailAckMsg& answer) {
    answer.set_sender_type(request.sender_type());
    for (const Mail* mail : MailsOfTab(player, request.sender_type()))
        if ((mail->mail_brief().is_read() || IsExpired(*mail)) && !HoldsReward(*mail))
            answer.add_del_mails(mail->mail_brief().mail_id());
    for (const uint64_t id : answer.del_mails()) RemoveMail(player, id);
}

void SendWelcomeMail(Player& player, const Registered&) { SendMail(player, letter::Welcome); }

void MailDeliveries(Player& player, const LeftDeliveries& left) { SendMail(player, letter::Forgotten, left.items); }

// Deletes old mails. Only at login, because there is no notification for it.
void OpenMailbox(Player& player, protocol::PlayerLoginAckMsg&) {
    auto& mails = player.Record<Mailbox>().mails;
    std::erase_if(mails, [](const Mail& mail) {
        const int64_t stays = HasUnclaimed(mail) ? kExpiredRewardStays : kExpiredMailStays;
        return mail.mail_brief().expired_time() + stays <= NowInSeconds();
    });
    player.SendAfterAnswer(protocol::SvrMailLoadedFinishNtfMsg());
}

void DropUnknownAttachments(Player& player) {
    for (Mail& mail : player.Record<Mailbox>().mails) {
        if (!mail.mail_brief().has_attachments()) continue;
        auto& attachments = *mail.mutable_mail_brief()->mutable_attachments();
        DropWhereRowIsGone<item_raw>(*attachments.mutable_mail_items(), &protocol::MailAttachmentItem::cfg_id);
        DropWhereRowIsGone<item_package_raw>(*attachments.mutable_mail_packages(),
                                             &protocol::MailAttachmentItemPackage::cfg_id);
    }
}

void AddStoredMail(Player& player, const StoredRow& row) {
    std::vector<std::string> arguments;
    if (!row.Text("arguments").empty())
        for (const std::string_view argument : Split(row.Text("arguments"), ';')) arguments.emplace_back(argument);
    Mail& mail = AddMail(player, RowOrRefuse<sys_mail_raw>(row.Number("mail")), ItemsOfText(row.Text("items")),
                         arguments, NowInSeconds() - row.Number("hours_ago") * 3600);
    mail.mutable_mail_brief()->set_is_read(row.Number("read"));
    if (row.Number("claimed")) MarkClaimed(mail);
}

GATHERED(Handlers& handlers) {
    handlers.Add(CountWaitingMails);
    handlers.Add(LoadMailPage);
    handlers.Add(ReadMail);
    handlers.Add(ClaimMail);
    handlers.Add(ClaimAllMails);
    handlers.Add(DeleteMail);
    handlers.Add(DeleteReadMails);
    handlers.AddListener(SendWelcomeMail);
    handlers.AddListener(MailDeliveries);
    handlers.onLogin.Add(OpenMailbox);
    handlers.onLoad.Add(DropUnknownAttachments);
    handlers.AddStoredRows("mail", AddStoredMail);
}

}  // namespace

void SendMail(Player& player, int rowId, const Items& items, const std::vector<std::string>& arguments) {
    const sys_mail_raw& row = RowOrRefuse<sys_mail_raw>(rowId);
    Mail& mail = AddMail(player, row, items, arguments, NowInSeconds());
    // Don't use NowInSeconds() here: it may return a past day, so that the mail would expire too early.
    mail.mutable_mail_brief()->set_expired_time(Present() + row.count_down);
    protocol::NewMailNtfMsg notice;
    *notice.mutable_mail() = InWords(mail);
    notice.set_total(MailsOfTab(player, row.type).size());
    player.Send(notice);
}

std::string WhetherLeft(const Items& left) {
    return left.empty() ? "[mail]LOC_SYSMAIL_NOTHING_LEFT[/mail]" : "[mail]LOC_SYSMAIL_LEFT[/mail]";
}

}  // namespace sandbox
