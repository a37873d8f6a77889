/*
 * Tests the queue of pop-up windows, using plain help windows as its content. Add queues a window
 * under an order and a trigger, TryShow starts the queue for one trigger, and closing a window
 * makes the manager open the next one. Opening and closing take effect over frames, so the tests
 * call Step before they look. How often a window may return depends on LogIn and on records kept
 * in the player's preferences.
 */
#include <gtest/gtest.h>

#include "framework/storage/player_prefs_manager.h"
#include "game_fixture.h"
#include "protocol/player/login.pb.h"
#include "ui/common/toast.h"
#include "ui/help/help_windows.h"
#include "ui/lobby/UI_Help_Forge_Main.h"
#include "ui/pop_window/notification_pop_window_manager.h"

namespace {

using Order = NotiPopWindowOrderType;
using Trigger = NotiPopWindowTriggerType;
using Times = NotiPopWindowShowTimesType;

struct PopWindows : GameTest {
    NotificationPopWindowManager& queue = NotificationPopWindowManager::Instance();

    // Logs in as player 7, whose id ends the key of the stored record used below. The end time of
    // 1 lies far in the past, so the activity with the given id counts as ended.
    void LogIn(int endedActivity = 0) {
        protocol::PlayerLoginAckMsg answer;
        answer.mutable_base_info()->set_player_id(7);
        auto& head =
            *answer.mutable_player_assets()->mutable_activity_infos()->add_activity_infos()->mutable_activity_head();
        head.set_activity_id(endedActivity);
        head.set_end_time(1);
        queue.InitOnLogin(answer);
    }

    template <class Window>
    void Add(Order order, Times times = Times::None, int id = 0, Trigger trigger = Trigger::ShowLobbyWindow) {
        // One number serves as id and sub-order, so entries of the same order are listed by rising
        // id. The final true lets several entries of one order stand in the queue.
        queue.Add({.TriggerType = trigger,
                   .OrderType = order,
                   .SubOrder = id,
                   .Id = id,
                   .ShowTimesType = times,
                   .Url = UIWindowManager::Instance().GetUrl<Window>()},
                  true);
    }
    template <class Window>
    bool IsShown() const {
        // A window that was never created gives null and counts as not shown.
        const Window* window = UIWindowManager::Instance().GetWindow<Window>();
        return window && window->Visible();
    }
    template <class Window>
    void Close() {
        UIWindowManager::Instance().HideWindow<Window>();
        Step();
    }
};

TEST_F(PopWindows, AreShownOneByOneByPriority) {
    LogIn();
    Add<UIHelpForgeWindow>(Order::DailyCheck);
    Add<UIHelpRaidWindow>(Order::Day7Reward);
    Add<UIHelpFusionWindow>(Order::LvUp, Times::None, 0, Trigger::LevelUp);
    // An entry of this order is already queued, and with false a second one is not taken: the
    // count stays 3.
    queue.Add({.OrderType = Order::DailyCheck, .Url = "never"}, false);
    EXPECT_EQ(queue.PopWindowInfos().size(), 3u);
    // A failing ExtraCondition does not keep an entry out of the queue. It is passed over and
    // still counted at the end.
    queue.Add({.OrderType = Order::AppRate, .Url = "never", .ExtraCondition = [] { return false; }}, false);

    EXPECT_TRUE(queue.TryShow(Trigger::ShowLobbyWindow));
    Step();
    EXPECT_TRUE(IsShown<UIHelpRaidWindow>());
    // While a window is open, TryShow starts nothing and returns false.
    EXPECT_FALSE(queue.TryShow(Trigger::ShowLobbyWindow));
    Close<UIHelpRaidWindow>();
    EXPECT_TRUE(IsShown<UIHelpForgeWindow>());
    queue.Pause = true;  // the player follows a link in the window
    // Closing the window also ends the pause, so the queue can be started again without resetting
    // the flag by hand.
    Close<UIHelpForgeWindow>();
    EXPECT_FALSE(queue.Pause);
    EXPECT_EQ(queue.PopWindowInfos().size(), 2u);  // one of another trigger, and one that is not due yet
    EXPECT_TRUE(queue.TryShow(Trigger::LevelUp));
}

TEST_F(PopWindows, ALevelUpIsShownAfterTheOpenWindow) {
    Add<UIHelpForgeWindow>(Order::DailyCheck);
    Add<UIHelpRaidWindow>(Order::Ad);
    EXPECT_TRUE(queue.TryShow(Trigger::ShowLobbyWindow));
    Step();
    Add<UIHelpFusionWindow>(Order::LvUp, Times::None, 0, Trigger::LevelUp);
    // The refused call is not lost: when the open window closes, the level-up comes next, before
    // the remaining lobby window.
    EXPECT_FALSE(queue.TryShow(Trigger::LevelUp));
    Close<UIHelpForgeWindow>();
    EXPECT_TRUE(IsShown<UIHelpFusionWindow>());
}

TEST_F(PopWindows, ASceneChangeDoesNotEndTheQueue) {
    Add<UIHelpForgeWindow>(Order::DailyCheck);
    Add<UIHelpRaidWindow>(Order::Ad);
    EXPECT_TRUE(queue.TryShow(Trigger::ShowLobbyWindow));
    Step();
    UIWindowManager::Instance().OnStartLoadLevel("Battle");
    Step();
    // A result of true needs two things: the manager no longer waits for the window that the scene
    // change took away, and the second entry is still queued.
    EXPECT_TRUE(queue.TryShow(Trigger::ShowLobbyWindow));
}

TEST_F(PopWindows, AWindowThatClosesWhileOpeningIsFollowedByTheNext) {
    // Hides itself while it receives its data, that is, before opening has finished. It is
    // registered under the address of the forge window and so opens in its place.
    struct Outdated : UIHelpForgeWindow {
        void SetData(std::any) override { Hide(); }
    };
    const std::string url = UIWindowManager::Instance().GetUrl<UIHelpForgeWindow>();
    UIWindowManager::Instance().AddWindow<Outdated>({url});
    queue.Add({.OrderType = Order::Tournament, .Url = url, .Data = 1}, false);
    Add<UIHelpRaidWindow>(Order::Announcement);
    EXPECT_TRUE(queue.TryShow(Trigger::ShowLobbyWindow));
    Step();
    EXPECT_TRUE(IsShown<UIHelpRaidWindow>());
}

TEST_F(PopWindows, AShownWindowIsNotRepeatedTooSoon) {
    LogIn();
    // Offers three entries that differ in how often they may be shown, and returns the ids that
    // the queue accepted. It clears the queue without showing anything, so an offer by itself does
    // not count as a showing.
    const auto offer = [&] {
        Add<UIHelpForgeWindow>(Order::Ad, Times::EveryDayLogin, 31);
        Add<UIHelpForgeWindow>(Order::Ad, Times::OnlyFirstLogin, 32);
        Add<UIHelpForgeWindow>(Order::Ad, Times::EveryLogin, 33);
        std::string queued;
        for (const NotiWindowInfo& info : queue.PopWindowInfos()) queued += std::to_string(info.Id) + " ";
        queue.Clear();
        return queued;
    };
    EXPECT_EQ(offer(), "31 32 33 ");
    for (const Times times : {Times::EveryDayLogin, Times::OnlyFirstLogin, Times::EveryLogin}) {
        // Repeats the id that the offer uses for the same kind, for example 30 + 2 = 32 for
        // OnlyFirstLogin, because showings are remembered by id.
        Add<UIHelpForgeWindow>(Order::Ad, times,
                               30 + static_cast<int>(times == Times::EveryDayLogin    ? 1
                                                     : times == Times::OnlyFirstLogin ? 2
                                                                                      : 3));
        EXPECT_TRUE(queue.TryShow(Trigger::ShowLobbyWindow));
        Step();
        Close<UIHelpForgeWindow>();
    }
    EXPECT_EQ(offer(), "");
    // A new login on the same day frees only the EveryLogin entry.
    LogIn();
    EXPECT_EQ(offer(), "33 ");

    // Yesterday's entries do not count any more, nor do those of ended activities.
    PreferenceGroup& group = PlayerPrefsManager::Instance().GetGroup("LOGIN_EVERYDAY_POP");
    auto shown = group.GetRecord<protocol::LoginEveryDayPopSerialization>("LOGIN_EVERYDAY_POP7").value();
    // Entry 0 belongs to id 31, which was shown first. Moved back by one day of 86,400 seconds, it
    // no longer blocks that id.
    shown.mutable_info_list(0)->set_ts(shown.info_list(0).ts() - 86'400);
    group.SetRecord("LOGIN_EVERYDAY_POP7", shown);
    // The login reads the changed record again and reports activity 32 as ended, which frees the
    // second id as well.
    LogIn(32);
    EXPECT_EQ(offer(), "31 32 33 ");
}

}  // namespace
