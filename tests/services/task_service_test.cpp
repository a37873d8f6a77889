/*
 * Exercises the client's task lists against the sandbox server: counting battles, finishing tasks,
 * claiming awards and starting lists over. Tests that count battles edit the shared task tables
 * before they enter the game, then raise battle events on the client, where the counter below
 * moves the progress on. Claims travel to the server as requests, and the return code of the
 * answer tells whether it accepted them. Pop-up tips are caught as text, so that one comparison
 * covers their type, task and order.
 */
#include "services/tasks/task_service.h"
#include "protocol/player/role.pb.h"

#include "config/system_config.h"
#include "sandbox/books/books.h"
#include "services/owner_test.h"
#include "services/profile/user_service.h"
#include "services/tasks/client_tasks.h"
#include "ui/pop_tips/pop_tips_manager.h"

namespace {

// Counts battles for one task. The new count comes from the progress stored in the task data, so
// the handler has no counter of its own that could drift from it. With a target of 2, the first
// battle reports 1 and unfinished, the second 2 and finished.
struct BattleCounter : ClientTaskHandlerBase {
    void RegisterTaskEvent() override {
        mEventListener->OnBattleEndListener.Add(this, [this] {
            const int count = TaskData()->TaskProgressCount() + 1;
            OnUpdateClientTaskProgress(count, count >= TaskData()->TaskTotalProgressCount());
        });
    }
};

// Writes each tip as "type:task " instead of showing it, for example "0:1 ". It keeps a reference
// to the fixture's string, so that string must outlive the use of this controller.
struct NotedTips : ITipsController {
    explicit NotedTips(std::string& notes) : notes(notes) {}
    bool CheckEvent(const TipsEvent&) const override { return true; }
    void AddEvent(TipsEvent event) override {
        // The pointer form of any_cast gives null for other data instead of throwing, and such
        // events are noted with task 0.
        const auto* task = std::any_cast<FinishedTask>(&event.Data);
        notes += fmt::format("{}:{} ", static_cast<int>(event.EventType), task ? (*task)->TaskId : 0);
    }
    // Completes at once, so that no tip holds up the ones behind it.
    void Play(Callback<void()> onCompleted) override { onCompleted(); }
    void StopPlay() override {}
    void Clear() override {}
    bool IsPlaying() const override { return false; }
    std::string& notes;
};

struct TaskServiceTest : OwnerTest {
    TaskServiceTest() {
        // Tasks whose target has this type are counted by BattleCounter, which is why
        // AskForBattles sets the same type.
        ClientTaskKinds::Instance().Add<BattleCounter>(ClientTaskTypes::ClientTaskClearLevelPlaceBuff);
    }

    // Makes all tasks of the table require this number of battles, which the client counts.
    template <class Row>
    static void AskForBattles(int count) {
        // The tables share this single target row. A second call for another table therefore also
        // changes the count of the first one, so tests that prepare two tables pass the same
        // number twice.
        task_target_raw& target = *task_target_raw::GetData(5);  // only used for fleets
        target.type = static_cast<int>(ClientTaskTypes::ClientTaskClearLevelPlaceBuff);
        target.progress_count = count;
        for (Row* row : Row::GetDataList()) row->target = target.id;
    }

    void EnterAndNoteTips(const std::string& player = kPlayer) {
        // The noting controller is installed only after entering, so tips raised during the login
        // do not end up in the string.
        Enter(player);
        std::vector<std::unique_ptr<ITipsController>> controllers;
        controllers.push_back(std::make_unique<NotedTips>(tips));
        PopTipsManager::Instance().Init(std::move(controllers));
    }

    static void Fight() {
        // Raises the event directly on the client's listener; no battle is played. The step
        // afterwards gives the client a frame to react.
        ClientTasks::Instance().TaskEventListener().OnBattleEnd();
        Step();
    }

    template <class Answer>
    static protocol::RetCode Code(Reply<Answer> reply) {
        return Finish(std::move(reply))->ret();
    }

    // Grows until a test empties it, so a comparison covers what was noted since the last
    // std::exchange.
    std::string tips;
};

}  // namespace

TEST_F(TaskServiceTest, DailyTasksAreCountedClaimedOnceAndNewTheNextDay) {
    AskForBattles<task_daily_raw>(2);
    // Giving the tasks the same reward as the big award lets the final count be checked as one
    // multiple of a single item.
    for (task_daily_raw* row : task_daily_raw::GetDataList()) row->reward = SystemConfig::TaskDailyReward;
    Do("pass 1139 minutes");  // one minute before five o'clock
    EnterAndNoteTips();
    for (const int forHigherLevels : {5, 6}) EXPECT_FALSE(Service<TaskService>().GetDailyTask(forHigherLevels));
    Fight();
    EXPECT_EQ(Service<TaskService>().GetDailyTask(1)->TaskProgressCount(), 1);
    EXPECT_EQ(Code(Service<TaskService>().SendTakeDailyTaskAwardReqMsg(1)), protocol::RcTaskUnfinished);
    Fight();
    // Four tasks finish with the second battle, in the order of their ids. The exchange empties
    // the notes for the check after the claims.
    EXPECT_EQ(std::exchange(tips, ""), "0:1 0:2 0:3 0:4 ");
    Fight();  // their handlers no longer exist
    // Four finished tasks and the big award make 5.
    EXPECT_EQ(Service<TaskService>().GetDailyTaskAvaReceiveNum(), 5);

    const sandbox::Item reward = sandbox::ItemsOfPackage(SystemConfig::TaskDailyReward).at(0);
    const int64_t before = sandbox::CountOf(*sandbox.FindPlayer(kPlayer), reward.id);
    for (const int id : {1, 2, 3, 4})
        EXPECT_EQ(Code(Service<TaskService>().SendTakeDailyTaskAwardReqMsg(id)), protocol::RcOk);
    EXPECT_EQ(Code(Service<TaskService>().SendTakeDailyTaskAwardReqMsg(1)), protocol::RcTaskAwarded);
    // The same request is sent twice: the first is granted, the second refused as already awarded.
    for (const auto code : {protocol::RcOk, protocol::RcTaskAwarded})
        EXPECT_EQ(Code(Service<TaskService>().SendTakeDailyTaskBigAwardReqMsg()), code);
    // Four task rewards and one big award were paid; the refused repeats added nothing.
    EXPECT_EQ(sandbox::CountOf(*sandbox.FindPlayer(kPlayer), reward.id), before + 5 * reward.count);
    // The claims raised one tip of type 7, which carries no task and is therefore noted as 0.
    EXPECT_EQ(tips, "7:0 ");

    protocol::UpdateDailyTasksNtfMsg late;  // must not make the reward available again
    late.add_tasks()->mutable_task_base()->set_task_id(1);
    // Finished, but not marked as awarded, although the reward was taken above.
    late.mutable_tasks(0)->set_is_finished(true);
    // An entry without a task base, which the client must get over.
    late.add_tasks();
    Tell(late);
    EXPECT_EQ(Service<TaskService>().GetDailyTaskAvaReceiveNum(), 0);

    // too early, so it is repeated at the time given by the answer
    Service<TaskService>().SendRefreshDailyTaskReqMsg();
    // It is now half a minute before five, so the old list with its claimed award must still be
    // there.
    Do("wait 30");
    EXPECT_TRUE(Service<TaskService>().GetDailyTask(1)->IsAwarded());
    // 65 seconds have passed in all, which is just after five.
    Do("wait 35");
    Fight();
    // The target is 2 and the old task had reached it, so a count of 1 shows that a new task is
    // being counted.
    EXPECT_EQ(Service<TaskService>().GetDailyTask(1)->TaskProgressCount(), 1);
    EXPECT_EQ(Service<TaskService>().Data().DailyNextRefreshTime, 1'737'090'000);  // 17 January, at five
    // Exactly 86,400 seconds before the next daily refresh, so the advanced list was renewed at
    // five on 16 January.
    EXPECT_EQ(Service<TaskService>().Data().AdvancedTaskList.AdvancedTaskInfo().last_refresh_time(), 1'737'003'600u);
}

// Both requests get answers that could tempt a client to ask again at once: a refresh time far in
// the past, and a refusal because of the time.
TEST_F(TaskServiceTest, AServerWhoseClockIsWrongIsNotFlooded) {
    // Static, because a lambda that is converted to a function pointer with + cannot capture local
    // variables.
    static std::atomic<int> listsAskedFor, refused;
    // Statics keep their values if the test is repeated in the same process.
    listsAskedFor = refused = 0;
    Handle(+[](sandbox::Player&, const protocol::RefreshDailyTaskReqMsg&, protocol::RefreshDailyTaskAckMsg& answer) {
        ++listsAskedFor;
        answer.mutable_daily_tasks()->set_last_refresh_time(1);
    });
    Handle(
        +[](sandbox::Player&, const protocol::RefreshAdvancedTaskReqMsg&, protocol::RefreshAdvancedTaskAckMsg& answer) {
            ++refused;
            answer.set_ret(protocol::RcTime);
        });
    // The handlers are in place before entering, so requests sent during the login are counted
    // too.
    Enter();
    Service<TaskService>().SendRefreshDailyTaskReqMsg();
    Service<TaskService>().SendRefreshAdvancedTaskReqMsg();
    Do("wait 60");
    for (const int requests : {listsAskedFor.load(), refused.load()}) {
        // Between 3 and 7 requests in a minute: the client keeps trying, but with pauses.
        EXPECT_GT(requests, 2);
        EXPECT_LT(requests, 8);
    }
}

// Id 101 exists in the weekly and in the challenge list. Counters told apart by the id alone would
// lose one of the two.
TEST_F(TaskServiceTest, TasksWithTheSameIdInTwoListsBothAdvance) {
    AskForBattles<task_weekly_raw>(3);
    AskForBattles<task_challenge_raw>(3);
    Enter();
    Fight();
    EXPECT_EQ(Service<TaskService>().GetWeekTask(101)->TaskProgressCount(), 1);
    EXPECT_EQ(Service<TaskService>().GetChallengeTask(101)->TaskProgressCount(), 1);
}

TEST_F(TaskServiceTest, WeeklyAndMonthlyTasksStartOverWithTheirBigAward) {
    // The id of a precondition that level 22 fulfils, not a level itself.
    constexpr int kLevel22 = 122;
    AskForBattles<task_weekly_raw>(1);
    AskForBattles<task_monthly_raw>(1);
    task_weekly_raw::GetData(103)->pre_condition = {kLevel22};
    Enter();
    EXPECT_TRUE(Service<TaskService>().GetWeekTask(101)->CanTakeTask());
    EXPECT_FALSE(Service<TaskService>().GetWeekTask(103)->CanTakeTask());
    protocol::RoleInfoLvChgNtfMsg level;
    level.set_lv(22);
    Tell(level);
    // Conditions are evaluated again here by hand, after the new level has arrived.
    Service<TaskService>().Data().WeeklyTaskList.OnUpdatePrecondition();
    EXPECT_TRUE(Service<TaskService>().GetWeekTask(103)->CanTakeTask());

    // The second round can only succeed if the big award has started both lists over, because it
    // claims the same ids again.
    for (int round = 0; round < 2; ++round) {
        Fight();
        // Tasks 101 to 103 and the big award; below, 201, 202 and the monthly big award make 3.
        EXPECT_EQ(Service<TaskService>().GetWeeklyTaskAvaReceiveNum(), 4);
        EXPECT_EQ(Service<TaskService>().GetMonthlyTaskAvaReceiveNum(), 3);
        for (const int id : {101, 102, 103}) Finish(Service<TaskService>().SendTakeWeekTaskAwardReqMsg(id));
        for (const int id : {201, 202}) Finish(Service<TaskService>().SendTakeMonthTaskAwardReqMsg(id));
        // The repeat is refused as unfinished, not as awarded as with daily tasks, since the first
        // claim has already put fresh tasks in place.
        for (const auto code : {protocol::RcOk, protocol::RcTaskUnfinished}) {
            EXPECT_EQ(Code(Service<TaskService>().SendTakeWeekTaskBigAwardReqMsg()), code);
            EXPECT_EQ(Code(Service<TaskService>().SendTakeMonthTaskBigAwardReqMsg()), code);
        }
        EXPECT_EQ(
            Service<TaskService>().GetWeeklyTaskAvaReceiveNum() + Service<TaskService>().GetMonthlyTaskAvaReceiveNum(),
            0);
    }
}

// Task ids are made of part and position, so part 2 holds 21, 22 and 23. Only the current part
// counts battles, and its tasks must be claimed one after another before the part's own award.
TEST_F(TaskServiceTest, ProgressTasksLeadThroughAllPartsInOrder) {
    AskForBattles<task_progress_raw>(1);
    EnterAndNoteTips();
    const ProgressTaskList& line = Service<TaskService>().Data().ProgressTaskList;
    Fight();
    // Tasks 11 to 13 finish with the same battle, but a tip appears only for the current one.
    EXPECT_EQ(tips, "5:11 ");
    EXPECT_TRUE(Service<TaskService>().IsProgressFinished(13));
    EXPECT_FALSE(Service<TaskService>().IsProgressFinished(21));
    // Task 12 is finished as well, yet it cannot be claimed before 11.
    EXPECT_EQ(Code(Service<TaskService>().SendTakeProgressTaskAwardReqMsg(12)), protocol::RcTaskId);

    for (const uint32_t part : {1, 2, 3}) {
        EXPECT_EQ(line.CurrentPartId(), part);
        EXPECT_EQ(Code(Service<TaskService>().SendTakeProgressTaskPartAwardReqMsg(part)), protocol::RcTaskUnfinished);
        // Part 1 was finished by the battle above; parts 2 and 3 need this one, because earlier
        // battles did not count for them.
        Fight();
        for (uint32_t id = part * 10 + 1; id <= part * 10 + 3; ++id) {
            ASSERT_EQ(line.CurrentTask()->TaskId, id);
            EXPECT_EQ(Code(Service<TaskService>().SendTakeProgressTaskAwardReqMsg(id)), protocol::RcOk);
        }
        EXPECT_EQ(Code(Service<TaskService>().SendTakeProgressTaskPartAwardReqMsg(part)), protocol::RcOk);
    }
    EXPECT_FALSE(line.CurrentTask());
    EXPECT_EQ(line.ProgressTaskInfo().total_awarded_task_num(), 9u);
    EXPECT_EQ(line.ProgressTaskInfo().taked_part_award_parts_size(), 3);
}

TEST_F(TaskServiceTest, ChallengePartsAndAdvancedTaskStagesGiveRewards) {
    AskForBattles<task_challenge_raw>(1);
    AskForBattles<task_advanced_raw>(1);
    // Leaves 101 and 102 as the tasks to claim for part 1 and makes 103 wait for part 2.
    task_challenge_raw::GetData(103)->part = 2;
    Enter();
    EXPECT_FALSE(Service<TaskService>().IsExistChallengeTaskRewardAvaReceive(1));
    Fight();
    for (const int id : {101, 102}) Finish(Service<TaskService>().SendTakeChallengeTaskAwardReqMsg(id));
    EXPECT_TRUE(Service<TaskService>().IsExistChallengeTaskRewardAvaReceive(1));
    EXPECT_EQ(Code(Service<TaskService>().SendTakeChallengeTaskPartAwardReqMsg(1, 1)), protocol::RcOk);
    // Taking the award of part 1 removes its tasks from the list.
    EXPECT_FALSE(Service<TaskService>().GetChallengeTask(101));
    EXPECT_TRUE(Service<TaskService>().IsExistChallengeTaskRewardAvaReceive(1)) << "battles count for the next tasks";
    Fight();
    for (const int id : {103, 111, 112}) Finish(Service<TaskService>().SendTakeChallengeTaskAwardReqMsg(id));
    for (const auto code : {protocol::RcOk, protocol::RcTaskAwarded})
        EXPECT_EQ(Code(Service<TaskService>().SendTakeChallengeTaskPartAwardReqMsg(1, 2)), code);
    // Unlike 101 after part 1, this task stays listed after its part's award.
    EXPECT_TRUE(Service<TaskService>().GetChallengeTask(103));
    EXPECT_FALSE(Service<TaskService>().IsExistChallengeTaskRewardAvaReceive(1));

    for (const int id : {401, 402, 403}) Finish(Service<TaskService>().SendTakeAdvancedTaskAwardAckMsg(id));
    for (const int stage : {2, 3}) {
        // Checked before each claim, so it also shows that taking the first stage leaves the
        // second available.
        EXPECT_TRUE(Service<TaskService>().IsExistAdvanceTaskRewardAvaReceive());
        EXPECT_EQ(Code(Service<TaskService>().SendTakeAdvancedTaskFinishedTaskNumStageAwardReqMsg(stage)),
                  protocol::RcOk);
    }
    EXPECT_FALSE(Service<TaskService>().IsExistAdvanceTaskRewardAvaReceive());
}

TEST_F(TaskServiceTest, TheServerRejectsClientProgressForTasksThatItCounts) {
    Enter();
    Service<TaskService>().SendClientTaskProgressUpdateReqMsg(301, protocol::TaskDwtAchievement, 99, true);
    // Waiting for the error makes sure that the refusal has arrived; without it the next check
    // could pass too early.
    Do("see LOC_ERROR");
    EXPECT_FALSE(Service<TaskService>().GetAchievementTask(301)->IsFinished());
}
