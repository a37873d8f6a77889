#include "sandbox/features/mail.h"

#include "config/l_sysmail_raw.h"
#include "config/localization_manager.h"
#include "protocol/item/item_bag.pb.h"
#include "protocol/mail/mail.pb.h"
#include "sandbox/sandbox_test.h"

using namespace protocol;
using namespace std::chrono_literals;

namespace {

constexpr int kHarbourTab = 1;
constexpr int kForgotten = 4, kWeather = 5, kPatrol = 6, kSurvey = 7;  // rows of sys_mail

struct MailRequests : SandboxTest {
    LoadMailsAckMsg Page(int page) {
        LoadMailsReqMsg request;
        request.set_sender_type(kHarbourTab);
        request.set_page(page);
        return Ask<LoadMailsAckMsg>(request);
    }

    template <class Answer, class Request>
    Answer AskAbout(uint64_t id) {
        Request request;
        request.set_sender_type(kHarbourTab);
        if constexpr (requires { request.mail_id(); }) request.set_mail_id(id);
        return Ask<Answer>(request);
    }
    RetCode Read(uint64_t id) { return AskAbout<SetMailReadAckMsg, SetMailReadReqMsg>(id).ret(); }
    RetCode Claim(uint64_t id) { return AskAbout<GetMailAttachmentsAckMsg, GetMailAttachmentsReqMsg>(id).ret(); }
    RetCode Delete(uint64_t id) { return AskAbout<DelMailAckMsg, DelMailReqMsg>(id).ret(); }
    auto ClaimAll() { return AskAbout<OnekeyGetMailAttachmentsAckMsg, OnekeyGetMailAttachmentsReqMsg>(0); }
    std::vector<uint64_t> DeleteRead() {
        const auto answer = AskAbout<OnekeyDelMailAckMsg, OnekeyDelMailReqMsg>(0);
        return {answer.del_mails().begin(), answer.del_mails().end()};
    }
    std::vector<int> Waiting() {
        TakeNames();  // drops the counts sent before
        const auto answer = Ask<UnreadMailNumAckMsg>(UnreadMailNumReqMsg());
        return {answer.nums().begin(), answer.nums().end()};
    }

    uint64_t Receive(int row, const sandbox::Items& items = {}) {
        Do([&](sandbox::Player& player) { sandbox::SendMail(player, row, items); });
        return Await<NewMailNtfMsg>().mail().mail_brief().mail_id();
    }
};

}  // namespace

TEST_F(MailRequests, PagesMissNoMailWhateverComesOrGoesBetweenThem) {
    LogIn("admiral");
    Await<SvrMailLoadedFinishNtfMsg>();
    EXPECT_EQ(Waiting(), (std::vector{0, 24, 1, 2}));
    const auto first = Page(1);
    ASSERT_EQ(first.mail_size(), 20);
    EXPECT_EQ(first.mail(0).mail_brief().mail_title(), "You forgot something");
    EXPECT_EQ(first.mail(19).mail_brief().mail_id(), 22u);
    for (const uint64_t id : {41, 22, 30}) EXPECT_EQ(Delete(id), RcOk);
    Receive(kWeather);
    for (int again = 0; again < 2; ++again) {  // as after a lost answer
        const auto second = Page(2);
        ASSERT_EQ(second.mail_size(), 20);
        EXPECT_EQ(second.mail(0).mail_brief().mail_id(), 21u);
    }
    EXPECT_EQ(Page(3).mail_size(), 1);
    EXPECT_EQ(Page(4).mail_size(), 0);
    for (const int page : {0, 9}) EXPECT_EQ(Page(page).ret(), RcNoMail);
}

TEST_F(MailRequests, ARewardIsClaimedOnceAndOnlyInTime) {
    LogIn("brannock");
    const uint64_t lasting = Receive(kForgotten, {{kSilver, 300}}), expiring = Receive(kPatrol, {{kSilver, 40}});
    TakeNames();

    sandbox->RefuseNext("GetMailAttachments");
    const auto refused = AskAbout<GetMailAttachmentsAckMsg, GetMailAttachmentsReqMsg>(lasting);
    EXPECT_EQ(refused.ret(), RcErr);
    EXPECT_EQ(refused.mail_id(), lasting);
    EXPECT_EQ(TakeNames(), "");

    EXPECT_EQ(Claim(lasting), RcOk);
    EXPECT_EQ(received.at(0).MsgId, kMessageId<ItemChgNtfMsg>);  // before the answer
    RestartAndLogIn();
    EXPECT_EQ(Claim(lasting), RcMailAttachmentsAwarded);
    EXPECT_EQ(Read(lasting), RcAlready);
    EXPECT_EQ(Claim(99), RcNoMail);
    const int waiting = Waiting().at(kHarbourTab);
    sandbox->PassTime(7 * 24h);
    EXPECT_EQ(Claim(expiring), RcTime);
    EXPECT_EQ(Waiting().at(kHarbourTab), waiting - 1) << "nobody needs to look at what has expired";
    EXPECT_EQ(Count(kSilver), 5300);

    sandbox->PassTime(7 * 24h);
    RestartAndLogIn();
    EXPECT_EQ(Claim(lasting), RcMailAttachmentsAwarded);
    sandbox->PassTime(365 * 24h);
    RestartAndLogIn();
    EXPECT_EQ(Claim(expiring), RcTime) << "the clock may only have been ahead";
}

TEST_F(MailRequests, ClaimingAndDeletingAllSparesLinksAndUnclaimedRewards) {
    LogIn("brannock");
    const uint64_t expired = Receive(kPatrol, {{kSilver, 1}});
    sandbox->PassTime(8 * 24h);
    Take<NewMailNtfMsg>();  // from the fleet that accepted the player
    const uint64_t plain = Receive(kWeather), silver = Receive(kPatrol, {{kSilver, 20}}), link = Receive(kSurvey);
    const uint64_t package = Receive(1);  // with 5,000 silver and 100 gold
    EXPECT_EQ(Read(silver), RcOk);
    EXPECT_EQ(Read(plain), RcOk);
    EXPECT_EQ(Waiting().at(kHarbourTab), 3);  // the welcome mail, and those with something to claim
    EXPECT_EQ(DeleteRead(), (std::vector{plain, expired}));

    EXPECT_EQ(ClaimAll().attachments_size(), 2);
    EXPECT_EQ(ClaimAll().attachments_size(), 0);
    EXPECT_EQ(Count(kSilver), 10'020);
    EXPECT_EQ(Count(kGold), 300);
    EXPECT_EQ(Waiting().at(kHarbourTab), 1);
    EXPECT_EQ(DeleteRead(), (std::vector{package, silver}));
    EXPECT_EQ(Claim(link), RcOk);
    EXPECT_EQ(Count(kGold), 320);
}

// Mailboxes store the keys of texts, and these old mails have no arguments.
TEST_F(MailRequests, OldMailsWithoutArgumentsStayReadable) {
    LogIn("brannock");
    for (const std::string kind : {"SEASON", "TOURNAMENT", "EVENT", "PASS"})
        for (const std::string& key : {"LOC_SYSMAIL_" + kind, "LOC_SYSMAIL_" + kind + "_BODY"}) {
            const auto words = LocalizationManager::Instance().GetLocalizedString<l_sysmail_raw>(key);
            EXPECT_NE(words, key);
            EXPECT_EQ(words.find('{'), words.npos) << words;
        }
}
