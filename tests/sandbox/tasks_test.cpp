#include "config/system_config.h"
#include "config/task_daily_raw.h"
#include "config/task_novice_raw.h"
#include "protocol/activity/battle_pass.pb.h"
#include "protocol/mail/mail.pb.h"
#include "protocol/task/periodic_task_awards.pb.h"
#include "protocol/task/progress_task_awards.pb.h"
#include "protocol/task/task_refresh.pb.h"
#include "protocol/task/task_updates.pb.h"
#include "sandbox/books/activities.h"
#include "sandbox/books/deeds.h"
#include "sandbox/books/targets.h"
#include "sandbox/features/battle.h"
#include "sandbox/features/gacha/deeds.h"
#include "sandbox/features/tasks/deeds.h"
#include "sandbox/sandbox_test.h"

using namespace protocol;

// Daily tasks of a newcomer: be online for 15 minutes, fight 5 battles, level up ships 3 times, summon one ship.
struct TasksSandboxTest : SandboxTest {
    static constexpr uint32_t kOnline = 1, kBattles = 2, kLevels = 3, kSummon = 4;

    template <class Deed>
    void Does(const Deed& deed, int times = 1) {
        Do([&](sandbox::Player& player) {
            for (int i = 0; i < times; ++i) sandbox::Did(player, deed);
        });
    }
    void DoesAllOfTheDay() {
        Does(sandbox::WasOnline{900});
        Does(sandbox::FinishedBattle{BattleModeCampaign, 1101, false, 0}, 5);
        ShipInfo ship;
        ship.set_cfg_id(101);
        Does(sandbox::RaisedShipLevel{ship, 3});
        Does(sandbox::Summoned{1});
    }
    RetCode Claim(uint32_t task) {
        TakeDailyTaskAwardReqMsg request;
        request.set_task_id(task);
        return Ask<TakeDailyTaskAwardAckMsg>(request).ret();
    }
    RetCode ClaimDay() { return Ask<TakeDailyTaskBigAwardAckMsg>(TakeDailyTaskBigAwardReqMsg()).ret(); }
};

TEST_F(TasksSandboxTest, BattlesFinishTasksWhoseRewardIsGivenOnce) {
    LogIn("fresh");
    Does(sandbox::FinishedBattle{BattleModePvpRaid, 0, true, 0}, 4);
    EXPECT_EQ(Claim(kBattles), RcTaskUnfinished);
    Take<UpdateDailyTasksNtfMsg>();
    Does(sandbox::FinishedBattle{BattleModeCampaign, 1101, false, 0}, 3);
    const auto notices = Take<UpdateDailyTasksNtfMsg>();
    ASSERT_EQ(notices.size(), 1u) << "a finished task is not told again";
    EXPECT_EQ(notices[0].tasks(0).task_base().progress_count(), 5u);
    EXPECT_TRUE(notices[0].tasks(0).is_finished());

    const sandbox::Item reward = sandbox::ItemsOfPackage(task_daily_raw::GetData(kBattles)->reward).at(0);
    const int64_t before = Count(reward.id);
    EXPECT_EQ(Claim(kBattles), RcOk);
    EXPECT_EQ(Claim(kBattles), RcTaskAwarded);
    EXPECT_EQ(Count(reward.id) - before, reward.count);
    EXPECT_EQ(ClaimDay(), RcTaskUnfinished);
    RestartAndLogIn();
    EXPECT_EQ(Claim(kBattles), RcTaskAwarded);
}

TEST_F(TasksSandboxTest, FinishingAllDailyTasksCountsForTheWeeklyTask) {
    LogIn("fresh");
    DoesAllOfTheDay();
    const auto weekly = Take<UpdateWeekTasksNtfMsg>();
    ASSERT_FALSE(weekly.empty());
    EXPECT_EQ(weekly.back().tasks(0).task_base().progress_count(), 1u);
    EXPECT_EQ(ClaimDay(), RcOk);
    EXPECT_EQ(ClaimDay(), RcTaskAwarded);

    EXPECT_EQ(Ask<RefreshDailyTaskAckMsg>(RefreshDailyTaskReqMsg()).ret(), RcTime);
    sandbox->PassTime(std::chrono::hours(24));
    Take<NewMailNtfMsg>();
    const auto tomorrow = Ask<RefreshDailyTaskAckMsg>(RefreshDailyTaskReqMsg());
    EXPECT_EQ(tomorrow.ret(), RcOk);
    EXPECT_EQ(Claim(kBattles), RcTaskUnfinished);
    const auto mails = Take<NewMailNtfMsg>();
    ASSERT_EQ(mails.size(), 1u) << "yesterday's rewards come by mail";
    EXPECT_EQ(mails[0].mail().mail_brief().attachments().mail_items_size(), 4) << "something else for each task";
}

TEST_F(TasksSandboxTest, UnclaimedTasksGivePassPointsWithoutMail) {
    LogIn("diver");
    const auto pass = [this]() -> ActivityInfo& { return sandbox::ActivityOrRefuse(Player(), 2001); };
    const auto points = [&] { return pass().activity_body().activity_battle_pass_detail().point_detail().points(); };
    sandbox->PassTime(std::chrono::seconds(pass().activity_head().close_time() - sandbox::NowInSeconds() - 3600));
    for (const int daysAway : {1, 7}) {  // after the pass's last day, and when the next one has begun
        LogIn("diver");
        DoesAllOfTheDay();
        const uint32_t before = daysAway == 1 ? points() : 0;
        sandbox->PassTime(std::chrono::days(daysAway));
        Take<NewMailNtfMsg>();
        LogIn("diver");
        EXPECT_GT(points(), before) << daysAway;
        for (const auto& notice : Take<NewMailNtfMsg>())
            for (const auto& item : notice.mail().mail_brief().attachments().mail_items())
                EXPECT_NE(item.cfg_id(), static_cast<uint32_t>(SystemConfig::BattlePassPointId));
    }
}

TEST_F(TasksSandboxTest, UnclaimedRecruitRewardsComeByMail) {
    LogIn("fresh");
    Does(sandbox::FinishedBattle{BattleModeCampaign, 1102, true, 3});
    Does(sandbox::Summoned{1});
    TakeActivityNewPlayerTaskTaskAwardReqMsg request;
    request.set_activity_id(35001);
    request.set_task_id(501);
    EXPECT_EQ(Ask<TakeActivityNewPlayerTaskTaskAwardAckMsg>(request).ret(), RcOk);
    sandbox->PassTime(std::chrono::hours(24 * 14));
    Poll();
    const auto letters = Take<NewMailNtfMsg>();
    const auto letter = std::ranges::find(letters, "Your time as a recruit is over",
                                          [](const auto& notice) { return notice.mail().mail_brief().mail_title(); });
    ASSERT_NE(letter, letters.end());
    EXPECT_TRUE(letter->mail().mail_content().starts_with("You finished 2 of your 12 first tasks."));
    const auto& rewards = letter->mail().mail_brief().attachments().mail_items();
    const sandbox::Items ofOneOrder = sandbox::ItemsOfPackage(task_novice_raw::GetData(502)->reward);
    ASSERT_EQ(rewards.size(), std::ssize(ofOneOrder));
    EXPECT_EQ(rewards[0].count(), ofOneOrder[0].count);
}

TEST_F(TasksSandboxTest, RecruitsGetTasksAddedByANewVersion) {
    LogIn("fresh");
    Does(sandbox::FinishedBattle{BattleModeCampaign, 1102, true, 3});
    const auto orders = [this]() -> auto& {
        ActivityInfo& activity = sandbox::ActivityOrRefuse(Player(), 35001);
        return *activity.mutable_activity_body()->mutable_activity_new_player_task()->mutable_tasks();
    };
    const int all = orders().size();
    sandbox->Do([&] { orders().DeleteSubrange(1, all - 1); });
    LogIn("fresh");
    EXPECT_EQ(orders().size(), all);
    EXPECT_TRUE(orders()[0].is_finished());
}

TEST_F(TasksSandboxTest, EarlierVictoriesCountForProgressTasks) {
    const auto login = LogIn("admiral");
    const auto& part = login.player_assets().progress_task_info().part_info();
    EXPECT_TRUE(part.tasks(0).is_finished()) << "level 1-2 was won long ago";
    EXPECT_EQ(part.finished_tasks(0), part.cur_doing_task_id());
    TakeProgressTaskAwardReqMsg request;
    request.set_task_id(part.cur_doing_task_id());
    const auto answer = Ask<TakeProgressTaskAwardAckMsg>(request);
    EXPECT_EQ(answer.ret(), RcOk);
    EXPECT_GT(answer.progress_task_info().part_info().cur_doing_task_id(), request.task_id());
}
