/*
 * Checks that the lobby's rewards are paid at the right time and only once: for a level, for time
 * spent in the game and for mini games. Each test claims through a service, compares the answer's
 * code or the service's state, and tries a claim again. The first two rely on the sandbox's own
 * answers, while the mini games get handlers written in the test.
 */
#include "config/mini_game_chapter_reward_raw.h"
#include "services/bag/universal_bag_service.h"
#include "services/lobby/level_reward_service.h"
#include "services/lobby/online_reward_service.h"
#include "services/mini_game/mini_game_service.h"
#include "services/owner_test.h"

namespace {

struct LobbyRewards : OwnerTest {
    // Reads the client's bag, so a difference shows that the reward has arrived there too.
    static int64_t Owned(int item) { return Service<UniversalBagService>().Data().GetItemAmount(item); }
};

}  // namespace

TEST_F(LobbyRewards, ALevelPaysOnceAndOnlyWhenReached) {
    Enter("brannock");  // level 8
    auto& rewards = Service<LevelRewardService>();
    const int64_t before = Owned(20);
    // Level 10 is not reached yet, 7 has no reward, and 5 pays the first time only. Of the four
    // requests just one may add to the bag, hence the 2 more below.
    for (const auto& [level, code] :
         {std::pair{10, protocol::RcReward}, {7, protocol::RcConfig}, {5, protocol::RcOk}, {5, protocol::RcAlready}})
        EXPECT_EQ(Finish(rewards.SendTakeLvRewardReqMsg(level))->ret(), code) << level;
    EXPECT_EQ(Owned(20), before + 2);
    EXPECT_FALSE(rewards.IsHasReward());
    EXPECT_FALSE(rewards.IsClaimedLv(10));
}

TEST_F(LobbyRewards, TimeInTheGamePaysOnceADay) {
    Enter();
    auto& rewards = Service<OnlineRewardService>();
    int changes = 0;
    rewards.OnOnlineDataChange.Add(this, [&] { ++changes; });
    EXPECT_EQ(Finish(rewards.SendTakeOnlineRewardReq(1))->ret(), protocol::RcTime);

    Do("pass 61 minutes");
    EXPECT_EQ(rewards.GetLeftTime(), 0);
    EXPECT_EQ(changes, 1) << "an open window has to offer the last reward, too";
    EXPECT_EQ(Finish(rewards.SendTakeOnlineRewardReq(4))->ret(), protocol::RcOk);
    EXPECT_EQ(Finish(rewards.SendTakeOnlineRewardReq(4))->ret(), protocol::RcAlready);
    EXPECT_EQ(rewards.GotRewards(), std::vector{4});

    ExpectError("Backstage data load failed");  // for the new month's activities, because this client has no data host
    // A reset that compared only the number of the day would miss this change.
    Do("pass 31 days");                         // the same day of another month
    EXPECT_EQ(rewards.GetLeftTime(), 300);
    EXPECT_TRUE(rewards.GotRewards().empty());
    EXPECT_FALSE(rewards.IsRewardHint());
}

TEST_F(LobbyRewards, AMiniGameLeadsToTheNextAndToItsChaptersReward) {
    // The handlers are turned into plain function pointers by the + and so cannot capture, but
    // they may use a static. It is assigned separately so that each run of the test takes the row
    // from the table loaded at that time.
    static const mini_game_chapter_reward_raw* row;
    row = mini_game_chapter_reward_raw::GetDataList().front();
    Handle(+[](sandbox::Player&, const protocol::FinishMiniGameCampaignReqMsg&,
               protocol::FinishMiniGameCampaignAckMsg&) {});
    Handle(+[](sandbox::Player&, const protocol::TakeMiniGameCampaignAwardReqMsg&,
               protocol::TakeMiniGameCampaignAwardAckMsg& answer) {
        answer.mutable_campaign()->set_campaign_id(2);
        // Reports as many finished levels as the row demands, which makes the chapter's reward
        // claimable.
        answer.mutable_chapter()->set_chapter(row->part);
        answer.mutable_chapter()->set_finished_level_num(row->level_num);
    });
    Handle(+[](sandbox::Player&, const protocol::TakeMiniGameChapterAwardReqMsg& request,
               protocol::TakeMiniGameChapterAwardAckMsg& answer) {
        answer.set_chapter(request.chapter());
        answer.set_level_num(request.level_num());
    });
    Enter();
    auto& games = Service<MiniGameService>();
    EXPECT_FALSE(games.HasRewardsToClaim());
    Finish(games.SendFinishCurrentLevelReq());
    EXPECT_TRUE(games.HasRewardsToClaim());
    Finish(games.SendTakeCurrentLevelRewardReq());
    EXPECT_EQ(games.MiniGameInfo()->campaign().campaign_id(), 2u);
    EXPECT_FALSE(games.MiniGameInfo()->campaign().is_finished());

    // The second answer is the same as the first and must not be entered again in the list of
    // taken levels.
    for (int twice = 0; twice < 2; ++twice) Finish(games.SendTakeChapterRewardReq(row->part, row->level_num));
    EXPECT_EQ(games.MiniGameInfo()->chapters(0).taked_level_award_size(), 1);
    EXPECT_TRUE(row->IsRewardTaken);
    EXPECT_FALSE(games.HasRewardsToClaim());
}
