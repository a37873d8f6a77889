#include "base/clock.h"
#include "base/log_watch.h"
#include "protocol/player/connection.pb.h"
#include "protocol/player/custom_data.pb.h"
#include "protocol/player/role.pb.h"
#include "sandbox/features/account/custom_data.h"
#include "sandbox/handlers.h"
#include "sandbox/sandbox_test.h"
#include "sandbox/saved_file.h"

using namespace std::chrono_literals;

namespace {

struct Requests : SandboxTest {
    void Load(uint32_t number) {
        protocol::LoadCustomDataReqMsg request;
        request.set_seq_id(number);
        Tell(request);
    }
    std::vector<uint32_t> Loaded() {
        std::vector<uint32_t> numbers;
        for (const auto& answer : Take<protocol::LoadCustomDataAckMsg>()) numbers.push_back(answer.seq_id());
        return numbers;
    }
};

struct Logbook {
    static constexpr char kName[] = "logbook";
    std::string text;
    FIELDS(text)
};

void NoteInLogbook(sandbox::World& world, const std::string& what) {
    // Days are counted from the first date.
    world.Record<Logbook>().text += fmt::format("{}@{} ", what, sandbox::Today() - 20'103);
}

}  // namespace

TEST(SandboxWithoutRequests, CanEndAsSoonAsItHasBegun) {
    for (int i = 0; i < 20; ++i) EXPECT_GT(sandbox::Sandbox().Port(), 0);
    DestroySingletons();
}

TEST_F(Requests, AStepThatFailsLeavesNoTrace) {
    LogIn("fresh");
    TakeNames();
    const uint64_t luck = sandbox->world.Dice().state;
    EXPECT_ANY_THROW(Do([](sandbox::Player& player) {
        player.Role().set_name("Other");
        player.Record<Logbook>().text = "written";
        player.world.FindPlayer("admiral")->Role().set_lv(1);
        player.world.AddPlayer("newborn", "Newborn");
        player.world.Dice().Next();
        player.Send(protocol::KickNtfMsg());
        sandbox::Refuse(protocol::RcErr, "no");
    }));
    EXPECT_EQ(TakeNames(), "");
    EXPECT_EQ(Player().Role().name(), "Newcomer");
    EXPECT_EQ(Player().Record<Logbook>().text, "");
    EXPECT_EQ(sandbox->FindPlayer("admiral")->Level(), 42);
    EXPECT_EQ(sandbox->FindPlayer("newborn"), nullptr);
    EXPECT_EQ(sandbox->world.Dice().state, luck);
}

TEST_F(Requests, TheNextRequestCanBeRefusedDroppedOrDelayed) {
    LogIn("admiral");
    protocol::RoleRenameReqMsg rename;
    rename.set_name("Other");
    sandbox->RefuseNext("RoleRename", protocol::RcBan);
    EXPECT_EQ(Ask<protocol::RoleRenameAckMsg>(rename).code(), protocol::RcBan);
    EXPECT_EQ(Player().Role().name(), "Admiral Hartwood");
    EXPECT_EQ(Ask<protocol::RoleRenameAckMsg>(rename).code(), protocol::RcOk);

    sandbox->DropNext("LoadCustomDataReqMsg");
    sandbox->DelayNext("LoadCustomData", 5);
    for (const uint32_t number : {1, 2, 3}) Load(number);
    EXPECT_EQ(Loaded(), std::vector<uint32_t>{});
    Clock::Instance().StepFrame(4.9);
    EXPECT_EQ(Loaded(), std::vector<uint32_t>{});
    Clock::Instance().StepFrame(0.2);
    EXPECT_EQ(Loaded(), (std::vector<uint32_t>{2, 3}));
    EXPECT_THROW(sandbox->DropNext("Misspelt"), std::invalid_argument);
}

TEST_F(Requests, ARequestWithoutAHandlerIsAnError) {
    ExpectError("no handler for GmCmdAckMsg");
    LogIn("fresh");
    Tell(protocol::GmCmdAckMsg());
    TakeNames();
}

TEST_F(Requests, TheLobbyRefusesAccountsThatSkippedTheLoginServer) {
    LogIn("fresh");
    protocol::PlayerLoginReqMsg request;
    request.set_acct("admiral");
    const auto answer = Ask<protocol::PlayerLoginAckMsg>(request);
    EXPECT_EQ(answer.code(), protocol::RcErr);
    EXPECT_FALSE(answer.has_base_info());
}

TEST_F(Requests, MissedDaysAreSimulatedInOrder) {
    Start();
    sandbox::Handlers handlers;
    handlers.onWorldWeek.Add([](sandbox::World& world) { NoteInLogbook(world, "week"); });
    handlers.onWorldDay.Add([](sandbox::World& world) { NoteInLogbook(world, "day"); });
    handlers.onDay.Add([](sandbox::Player& player) {
        if (player.account == "fresh") player.world.Act(player, protocol::PingNtfMsg());
    });
    handlers.Add(+[](sandbox::Player& player, const protocol::PingNtfMsg&) { NoteInLogbook(player.world, "act"); });
    sandbox::World world(handlers, {});
    world.Do([&] { world.Players(); });
    const auto after = [&](std::chrono::hours time) {
        sandbox->PassTime(time);
        world.RunTimeHooks();
        return std::exchange(world.Record<Logbook>().text, {});
    };
    EXPECT_EQ(after(13h), "");
    EXPECT_EQ(after(24h * 3), "day@1 act@1 day@2 act@2 day@3 act@3 ");
    EXPECT_EQ(after(24h * 2), "day@4 act@4 week@5 day@5 act@5 ");
    EXPECT_EQ(after(-48h), "");  // the wall clock was set back
    EXPECT_EQ(after(48h), "");
    EXPECT_EQ(after(-24h * 9000), "");  // the device has lost its date
    EXPECT_EQ(after(24h * 9000), "");
}
