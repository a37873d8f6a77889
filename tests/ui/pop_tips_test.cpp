/*
 * Drives the tips manager with two recording controllers and a clock that is stepped by hand. The
 * fixture hands both controllers to the manager. Events go in through Add, and a controller whose
 * CheckEvent matches queues the text and writes it to the string shown when its turn comes. Both
 * write to the same string, so its content tells the order of play. Events count only after Unlock
 * has reported the feature as open.
 */
#include <gtest/gtest.h>

#include "base/clock.h"
#include "protocol/player/login.pb.h"
#include "services/lobby/system_unlock_service.h"
#include "services/service_manager.h"
#include "ui/pop_tips/pop_tips_manager.h"

namespace {

// Shows each event for a second.
struct Controller : ITipsController, Tracked {
    Controller(TipsEventType type, std::string& shown) : type(type), shown(shown) {}

    bool CheckEvent(const TipsEvent& event) const override { return event.EventType == type; }
    void AddEvent(TipsEvent event) override { queue.push_back(std::any_cast<std::string>(event.Data)); }
    void Play(Callback<void()> onCompleted) override {
        isPlaying = !queue.empty();
        if (!isPlaying) return onCompleted();
        shown += queue.front() + " ";
        // The entry leaves the queue only when its second is over. StopPlay in between cancels the
        // call and keeps the entry in front, so the next Play starts it again. Clear may have
        // emptied the queue meanwhile, hence the check before erase.
        call = Clock::Instance().real.After(1, Guard(this, [this, onCompleted] {
                                                if (!queue.empty()) queue.erase(queue.begin());
                                                Play(onCompleted);
                                            }));
    }
    void StopPlay() override {
        Clock::Instance().real.Cancel(call);
        isPlaying = false;
    }
    void Clear() override { queue.clear(); }
    bool IsPlaying() const override { return isPlaying; }

    const TipsEventType type;
    std::string& shown;
    std::vector<std::string> queue;
    bool isPlaying = false;
    int64_t call = 0;
};

// A class of its own, so that GetTipsController can find this controller by its type.
struct RankController : Controller {
    using Controller::Controller;
};

struct PopTips : testing::Test {
    PopTips() {
        ServiceManager::Instance().Init();
        std::vector<std::unique_ptr<ITipsController>> controllers;
        controllers.push_back(std::make_unique<Controller>(TipsEventType::QUEST_DAILY, shown));
        controllers.push_back(std::make_unique<RankController>(TipsEventType::TOURNAMENT_RANK, shown));
        tips.Init(std::move(controllers));
    }
    ~PopTips() override { DestroySingletons(); }

    static void Unlock() {
        protocol::PlayerLoginAckMsg answer;
        answer.add_sys_id(protocol::SysPopTips);
        Service<SystemUnlockService>().InitOnLogin(answer);
    }
    // Rounding can leave a tiny rest and so add one more step; the checks therefore keep away from
    // exact moments.
    static void Wait(double seconds) {
        for (; seconds > 0; seconds -= 0.1) Clock::Instance().StepFrame(0.1);
    }
    void Add(TipsEventType type, const char* text, bool show) { tips.AddTips(type, std::string(text), show); }

    PopTipsManager& tips = PopTipsManager::Instance();
    std::string shown;
};

TEST_F(PopTips, PlayInTurnAndWaitWhilePaused) {
    Add(TipsEventType::QUEST_DAILY, "locked", true);
    Unlock();
    tips.ShowCacheTips();
    EXPECT_EQ(shown, "");

    // Although added first, this entry asks for no immediate show and plays after the daily ones.
    Add(TipsEventType::TOURNAMENT_RANK, "rank", false);
    Add(TipsEventType::QUEST_DAILY, "one", true);
    Add(TipsEventType::QUEST_DAILY, "two", true);
    Add(TipsEventType::MISSIONS, "nobody's", true);
    Wait(0.5);
    EXPECT_EQ(shown, "one ");
    // The pause cuts "one" off after about half its second, which is why it appears twice in the
    // final text.
    tips.Pause();
    tips.ShowCacheTips();
    Wait(5);
    EXPECT_EQ(shown, "one ");
    tips.Resume(true);
    Wait(5);
    EXPECT_EQ(shown, "one one two rank ");

    tips.DelayAddTips(TipsEventType::TOURNAMENT_RANK, std::string("later"), 0.25f);
    Wait(0.1);
    EXPECT_TRUE(tips.GetTipsController<RankController>()->queue.empty());
    Wait(0.3);
    EXPECT_TRUE(shown.ends_with("later "));
    // An event added between Stop and Start is dropped, not kept for later.
    tips.Stop();
    Add(TipsEventType::QUEST_DAILY, "stopped", true);
    tips.Start();
    tips.ShowCacheTips();
    Wait(5);
    EXPECT_TRUE(shown.ends_with("later "));
}

}  // namespace
