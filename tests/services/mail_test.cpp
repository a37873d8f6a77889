// Parts of the mail service that content/scripts/mail.txt cannot test: pages, and counts that the server has not sent.
#include "sandbox/features/mail.h"
#include "protocol/mail/mail.pb.h"

#include "services/mail/mail_service.h"
#include "services/owner_test.h"

namespace {

struct MailServiceTest : OwnerTest {
    static constexpr int kHarbour = 1, kFleet = 2;
    static MailService& Mails() { return Service<MailService>(); }

    static protocol::LoadMailsAckMsg Page(int page, std::initializer_list<uint64_t> ids) {
        protocol::LoadMailsAckMsg answer;
        answer.set_sender_type(kFleet);
        answer.set_page(page);
        for (const uint64_t id : ids) answer.add_mail()->mutable_mail_brief()->set_mail_id(id);
        return answer;
    }

    static std::vector<uint64_t> Ids(int mailType) {
        std::vector<uint64_t> ids;
        for (const auto& mail : Mails().GetLoadMails(mailType)->Mails) ids.push_back(mail->mail_brief().mail_id());
        return ids;
    }
};

TEST_F(MailServiceTest, SimultaneousCallersShareOnePageOfMail) {
    Enter("admiral");
    std::vector<std::string> heard;
    const auto load = [&](std::string who) {
        Mails().SendLoadMailsReqMsg(kHarbour, Guard(this, [&heard, who](const MailService::MailListQuery& query) {
                                        heard.push_back(who + std::to_string(query.Mails.size()));
                                    }));
    };
    load("a");
    load("b");
    Settle();
    sandbox.RefuseNext("LoadMails");
    for (const char* who : {"refused", "c", "d"}) {
        load(who);
        Settle();
    }
    load("at once");
    EXPECT_EQ(heard, (std::vector<std::string>{"a20", "b20", "refused20", "c40", "d41", "at once41"}));
}

TEST_F(MailServiceTest, AMailThatComesAgainIsListedOnce) {
    Enter();
    Mails().SendLoadMailsReqMsg(kFleet);
    Settle();
    Tell(Page(1, {9, 8, 7}));
    Tell(Page(2, {8, 6}));
    EXPECT_EQ(Ids(kFleet), (std::vector<uint64_t>{9, 7, 8, 6}));
}

TEST_F(MailServiceTest, NewMailIsCountedAndAddedToLoadedLists) {
    Enter();
    Mails().SendLoadMailsReqMsg(kHarbour);
    Settle();
    Server([](sandbox::Player& player) {
        sandbox::SendMail(player, 5);  // from the harbour
        sandbox::SendMail(player, 8);  // from the fleet
    });
    EXPECT_EQ(Ids(kHarbour), (std::vector<uint64_t>{2, 1}));
    EXPECT_EQ(Mails().GetLoadMails(kFleet), nullptr);
    EXPECT_EQ(Mails().GetUnreadMailNum(kFleet), 1);
    EXPECT_EQ(Mails().GetUnreadMailNum(MailService::kAllSenders), 3);
}

TEST_F(MailServiceTest, UnreadMailCountsNeverBecomeNegative) {
    Enter();
    for (const int mailType : {-1, kFleet, 7}) {
        protocol::SetMailReadAckMsg read;
        read.set_sender_type(mailType);
        Tell(read);
        EXPECT_EQ(Mails().GetUnreadMailNum(mailType), 0) << mailType;
    }
    EXPECT_EQ(Mails().GetUnreadMailNum(MailService::kAllSenders), 1);
}

}  // namespace
