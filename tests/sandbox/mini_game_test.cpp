#include "config/mini_game_chapter_reward_raw.h"
#include "config/mini_game_info_raw.h"
#include "protocol/mini_game/mini_game.pb.h"
#include "sandbox/sandbox_test.h"

namespace {

struct MiniGames : SandboxTest {
    protocol::RetCode Finish() {
        return Ask<protocol::FinishMiniGameCampaignAckMsg>(protocol::FinishMiniGameCampaignReqMsg()).ret();
    }
    protocol::TakeMiniGameCampaignAwardAckMsg TakeReward() {
        return Ask<protocol::TakeMiniGameCampaignAwardAckMsg>(protocol::TakeMiniGameCampaignAwardReqMsg());
    }
    protocol::RetCode TakeMilestone(uint32_t levels) {
        protocol::TakeMiniGameChapterAwardReqMsg request;
        request.set_chapter(1);
        request.set_level_num(levels);
        return Ask<protocol::TakeMiniGameChapterAwardAckMsg>(request).ret();
    }
};

}  // namespace

TEST_F(MiniGames, LevelsAreFinishedInOrderAndEachRewardIsPaidOnce) {
    const auto begin = LogIn("admiral").player_assets().mini_game_info();
    EXPECT_EQ(begin.campaign().campaign_id(), 1u);
    EXPECT_EQ(TakeReward().ret(), protocol::RcPrecondition) << "the player has not played it";
    EXPECT_EQ(Finish(), protocol::RcOk);
    const auto first = TakeReward();
    EXPECT_EQ(first.ret(), protocol::RcOk);
    EXPECT_EQ(first.campaign().campaign_id(), 2u);
    EXPECT_EQ(first.chapter().finished_level_num(), 1u);
    EXPECT_EQ(TakeReward().ret(), protocol::RcPrecondition) << "that of the next level";
    EXPECT_EQ(TakeMilestone(2), protocol::RcPrecondition);

    EXPECT_EQ(Finish(), protocol::RcOk);
    const auto second = TakeReward();
    EXPECT_TRUE(second.campaign().is_finished()) << "the third is a task that was done before";
    EXPECT_EQ(Finish(), protocol::RcTaskUnfinished) << "nobody plays a task";
    EXPECT_EQ(TakeMilestone(2), protocol::RcOk);
    EXPECT_EQ(TakeMilestone(2), protocol::RcAlready);
    EXPECT_EQ(TakeMilestone(3), protocol::RcConfig);

    const auto later = RestartAndLogIn().player_assets().mini_game_info();
    EXPECT_EQ(later.campaign().campaign_id(), 3u);
    EXPECT_EQ(later.chapters(0).taked_level_award_size(), 1);
}
