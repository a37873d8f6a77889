/*
 * Checks how the client loads, merges and saves the player's records, which the server keeps as
 * serialized text under a key. The tests plant values in the sandbox's record, ask the service for
 * them and finally read back with Stored what reached the server. Loading is asynchronous, so a
 * change can come before the stored record does, and an answer can be lost or unreadable. In these
 * cases what the server holds must not be overwritten.
 */
#include "services/account/custom_data_service.h"

#include "game_fixture.h"
#include "net/network_manager.h"
#include "protocol/player/custom_data.pb.h"
#include "protocol/player/read_marks.pb.h"
#include "sandbox/features/account/custom_data.h"
#include "sandbox/sandbox.h"
#include "sandbox/world.h"
#include "services/account/seen_marks.h"
#include "ui/formation/team_presets.h"

using Days = protocol::AccumulateLoginDaysSerialization;

namespace {

struct CustomDataTest : GameTest {
    CustomDataService& service() { return Service<CustomDataService>(); }

    // Reads the value inside the sandbox, on the server's side. A key that was not saved reads as
    // an empty text.
    std::string Stored(const std::string& key) {
        std::string data;
        sandbox.Do([&] { data = sandbox.FindPlayer("admiral")->Record<sandbox::CustomData>().values[key]; });
        return data;
    }
};

}  // namespace

TEST_F(CustomDataTest, LoadsAKeyOnceForAllWhoAsk) {
    sandbox.Do([&] {
        Days days;
        days.set_days(5);
        sandbox.FindPlayer("admiral")->Record<sandbox::CustomData>().values["days"] = days.SerializeAsString();
    });
    EnterGame("admiral");
    // Get asks for nothing; it returns null until a record has been loaded.
    EXPECT_EQ(service().Get<Days>("days"), nullptr);
    std::string order;
    const auto note = [&](const char* name) {
        return Guard(this, [&order, name](std::shared_ptr<Days> record) {
            order += name + std::to_string(record->days()) + " ";
        });
    };
    service().TryGet<Days>("days", note("a"));
    service().TryGet<Days>("days", note("b"));
    // For a key the server does not know, the callback gets an empty record instead of null, hence
    // "c0".
    service().TryGet<Days>("unknown", note("c"));
    EXPECT_EQ(order, "");
    EXPECT_TRUE(RunUntil([&] { return order == "a5 b5 c0 "; })) << order;
    // The record is loaded by now, so the callback runs within the call, without a step.
    service().TryGet<Days>("days", note("at once "));
    EXPECT_EQ(order, "a5 b5 c0 at once 5 ");
}

TEST_F(CustomDataTest, ChangesBeforeLoadingAreMergedWithTheServersRecord) {
    constexpr char kStories[] = "campaign_dialog_config", kPresets[] = "team_setting_config";
    protocol::DialogRecordSerialization stories;
    stories.add_records(1);
    protocol::TeamSettingSerialization stored;
    stored.add_teams()->set_name("Night watch");
    sandbox.Do([&] {
        auto& values = sandbox.FindPlayer("admiral")->Record<sandbox::CustomData>().values;
        values[kStories] = stories.SerializeAsString();
        values[kPresets] = stored.SerializeAsString();
    });
    EnterGame("admiral");
    ASSERT_EQ(service().Get<protocol::DialogRecordSerialization>(kStories), nullptr);
    // The mark is set while the server's record with story 1 is still missing. The saved result
    // must contain both 1 and 2, not just the new one.
    MarkSeen(kStories, 2);
    TeamPresets presets;
    LoadTeamPresets(Guard(this, [&](TeamPresets loaded) { presets = std::move(loaded); }));
    ASSERT_TRUE(RunUntil([&] { return presets != nullptr; }));
    EXPECT_EQ(presets->teams(0).name(), "Night watch");
    Step(0.2);
    stories.add_records(2);
    EXPECT_EQ(Stored(kStories), stories.SerializeAsString());
}

TEST_F(CustomDataTest, ARecordThatCannotBeReadIsEmptyAndNotSavedOverTheStoredOne) {
    ExpectError("cannot read a protocol.LoadCustomDataAckMsg");
    EnterGame("admiral");
    Step();
    sandbox.Do([&] { sandbox.FindPlayer("admiral")->Record<sandbox::CustomData>().values["days"] = "\x08\x05"; });
    // The real answer is dropped and an unreadable one is queued in its place below. That happens
    // after TryGet, so that a request is waiting for it.
    sandbox.DropNext("LoadCustomData");
    std::shared_ptr<Days> days;
    service().TryGet<Days>("days", Guard(this, [&](std::shared_ptr<Days> record) { days = record; }));
    NetworkManager::Instance().LobbyServer()->received.Queue(kMessageId<protocol::LoadCustomDataAckMsg>, "\xFF");
    ASSERT_TRUE(RunUntil([&] { return days != nullptr; }));
    EXPECT_EQ(days->days(), 0);
    bool hasComeAgain = false;
    // The second request must be answered too, with no further wait for the server.
    service().TryGet<Days>("days", Guard(this, [&](const std::shared_ptr<Days>&) { hasComeAgain = true; }));
    Step(0.1);
    EXPECT_TRUE(hasComeAgain) << "only one wait";

    days->set_days(1);
    // The same record is set under both keys, but only "other" may be saved. What the server has
    // under "days" could not be read, so it must stay as it is.
    service().Set("days", days);
    service().Set("other", days);
    service().Save();
    Step();
    EXPECT_EQ(Stored("days"), "\x08\x05");
    EXPECT_EQ(Stored("other"), "\x08\x01");
}

TEST_F(CustomDataTest, CountsTheDaysOnWhichThePlayerComes) {
    const std::string key = "SAVE_PLAYER_LOGIN_DAYS_DATA";
    // Plays one visit: cuts the old lines, sets how long ago the player left, logs in, reads the
    // count and logs out again. The logout clears the client's records, so the next visit has to
    // load the count from the server.
    const auto daysAfter = [&](int64_t secondsAway) {
        sandbox.CutAllLines();
        sandbox.Do([&] {
            sandbox.FindPlayer("admiral")->data.set_last_offline_time(
                static_cast<uint32_t>(sandbox::Now() / 1000 - secondsAway));
        });
        EnterGame("admiral");
        EXPECT_TRUE(RunUntil([&] { return service().Get<Days>(key) != nullptr; }));
        // Gives the new count time to be saved before the connection is closed.
        Step(0.2);
        const int days = service().Get<Days>(key)->days();
        NetworkManager::Instance().DisconnectAll(true, true);
        ServiceManager::Instance().ClearOnLogout();
        return days;
    };
    // The first visit counts as day 1, a return at once adds nothing, and a return after 86,400
    // seconds, one day, makes it 2.
    EXPECT_EQ(daysAfter(2 * 86400), 1);
    EXPECT_EQ(daysAfter(0), 1);
    EXPECT_EQ(daysAfter(86400), 2);

    // These sixteen delays of zero use up the requests that come before the one for the count, so
    // the drop hits the seventeenth. If the login loads more or fewer keys, this number has to
    // change.
    for (int others = 0; others < 16; ++others) sandbox.DelayNext("LoadCustomData", 0);
    sandbox.DropNext("LoadCustomData");  // the count arrives only after a retry
    EXPECT_EQ(daysAfter(86400), 3);
}

TEST_F(CustomDataTest, SavesABatchASecondAfterItsFirstChange) {
    EnterGame("admiral");
    RunUntil([&] { return service().Get<Days>("ship_tag_config") != nullptr; });
    Step(0.2);  // wait for the login's own save
    const auto days = std::make_shared<Days>();
    service().Set("ship_lock_config", days);
    service().SetDirty();
    days->set_days(3);  // changes before the save are included
    Step(0.2);
    // After 0.2 seconds nothing may have been sent yet; moving the clock on by a second makes the
    // save due.
    EXPECT_EQ(Stored("ship_lock_config"), "");
    Clock::Instance().StepFrame(1);
    EXPECT_TRUE(RunUntil([&] { return Stored("ship_lock_config") == days->SerializeAsString(); }));

    service().Set("ship_lock_config", std::make_shared<Days>());
    service().SetDirty();
    // The logout comes before the save is due and discards it. Two seconds later, the server still
    // has the record with 3 days.
    service().ClearOnLogout();
    Clock::Instance().StepFrame(2);
    Step(0.2);
    EXPECT_EQ(Stored("ship_lock_config"), days->SerializeAsString());
}
