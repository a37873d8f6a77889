// Commands for the sandbox: the player, the time, and failures.
#include <cmath>

#include "client/broken_lines.h"
#include "client/game.h"
#include "client/script/command.h"
#include "client/script/waiting.h"
#include "engine/device_date.h"
#include "engine/frame.h"
#include "engine/random.h"
#include "net/network_manager.h"
#include "platform/platform_manager.h"
#include "sandbox/published.h"
#include "sandbox/sandbox.h"
#include "sandbox/world.h"

namespace {

// The sandbox belongs to the running game, so commands that use this fail if there is no game yet.
sandbox::Sandbox& Servers() { return Need(Game::Current(), "game").Sandbox(); }

// Simulates a device on which this player has played before.
void ChoosePlayer(const Arguments& say) {
    // The sandbox and the client's platform must agree on the player, so both get the same name.
    Servers().ChoosePlayer(say.Text(0));
    PlatformManager::Instance().LocalPlatform().SetUserId(say.Text(0));
}

void ChooseSeed(const Arguments& say) {
    // The client and the sandbox are seeded separately; a run can be repeated only if both get the
    // same seed again. The client's generator also drives the random touches of the rough hands.
    Random::Instance().Seed(say.Whole(0));
    Servers().SetSeed(say.Whole(0));
}

// Moves the date. Also sets the client's time, which would otherwise be wrong until a later heartbeat.
void PassSeconds(double seconds) {
    // PassUntilNearlyOver gets here with a negative number if the round has less time left than
    // was asked for.
    if (seconds < 0) throw std::runtime_error("time does not run backwards");
    // Time passes in whole seconds: 0.01 minutes are 0.6 seconds and become 1. This must precede
    // the loop below, which hands the new time to the client.
    Servers().PassTime(std::chrono::seconds(std::llround(seconds)));
    const NetworkManager& network = NetworkManager::Instance();
    // Either session may be missing, or have no time yet, and is then skipped. The zone is kept in
    // seconds but expected in hours, so 7200 is passed as 2.
    for (SocketSession* session : {network.LobbyServer(), network.ChatServer()})
        if (SeverTimeSync* time = session ? session->ServerTime() : nullptr)
            time->InitTimeOnLogin(sandbox::Now(), time->TimeZone() / 3600);
    if (!Game::Current()->IsLaunching()) Wait(1);  // countdowns are updated once per second
}

// Simulates that the device's clock was ahead, and is corrected between two starts.
void SetTheClockBack(const Arguments& say) {
    // Converts days to milliseconds, negative to go back: half a day is -43200000.
    DeviceDate::Instance().Advance(-std::llround(say.Number(0) * 86'400'000));
}

void KeepAnotherClock(const Arguments& say) {
    // The lead is converted from hours to milliseconds, so 1.5 becomes 5400000, while the zone is
    // passed on as it is.
    sandbox::SetClock(std::llround(say.Number(0) * 3'600'000), say.Whole(1));
}

// Simulates that the device sleeps: a single long frame closes all connections.
void Sleep(const Arguments& say) {
    // Has to come before the cut, so that the errors it causes are already allowed when they are
    // logged.
    AllowErrorsOfBrokenLines();
    Servers().CutAllLines();
    Frame::Instance().Step(say.Number(0) * 3600);
}

// Adds up the serials of all players, so requests of others count too. A difference of two sums is
// the number of requests as long as each request raises a serial by one.
uint64_t RequestsSoFar() {
    uint64_t count = 0;
    Servers().Do([&] {
        for (const sandbox::Player* player : Servers().world.Players()) count += player->lastReceivedSerial;
    });
    return count;
}

void ExpectFewRequests(const Arguments& say) {
    const uint64_t before = RequestsSoFar();
    Wait(say.Number(1));
    // Exactly COUNT requests are still accepted. The count is unsigned and the limit signed; a
    // plain comparison would turn a negative limit into a huge one.
    if (const uint64_t count = RequestsSoFar() - before; std::cmp_greater(count, say.Whole(0)))
        throw std::runtime_error(fmt::format("there were {}", count));
}

void RefuseWithCode(const Arguments& say) {
    protocol::RetCode code;
    // Expects the name of a code as the protocol spells it, not its number. The variable has no
    // value until this succeeds.
    if (!protocol::RetCode_Parse(say[1], &code)) throw std::runtime_error("there is no such code");
    Servers().RefuseNext(say[0], code);
}

void PassUntilNearlyOver(const Arguments& say) {
    const auto round = Need(sandbox::Published().Find(say.Whole(0)), "such activity").CurrentRound(0);
    // If the round ends at 1000, it is now 400, and 60 seconds shall be left, then 540 seconds
    // pass.
    PassSeconds(round.head.end_time() - sandbox::NowInSeconds() - say.Number(1));
}

// Like Sleep, but without the long frame, so the client notices the loss in its normal course.
void CutTheLine(const Arguments&) {
    AllowErrorsOfBrokenLines();
    Servers().CutAllLines();
}

}  // namespace

GATHERED(ScriptCommands& commands) {
    commands.AddSetting("player NAME", ChoosePlayer);
    commands.AddSetting("seed NUMBER", ChooseSeed);
    // COUNT may be a fraction here and in the next two: 1.5 hours pass 5400 seconds.
    commands.AddSetting("pass COUNT minutes", [](const Arguments& say) { PassSeconds(say.Number(0) * 60); });
    commands.AddSetting("pass COUNT hours", [](const Arguments& say) { PassSeconds(say.Number(0) * 3600); });
    commands.AddSetting("pass COUNT days", [](const Arguments& say) { PassSeconds(say.Number(0) * 86400); });
    commands.Add("pass until activity ID has COUNT seconds left", PassUntilNearlyOver);
    commands.AddSetting("set the clock back COUNT days", SetTheClockBack);
    commands.AddSetting("keep the servers HOURS hours ahead in zone ZONE", KeepAnotherClock);
    commands.Add("let the computer sleep for HOURS hours", Sleep);
    commands.Add("expect at most COUNT requests in SECONDS seconds", ExpectFewRequests);
    commands.AddSetting("refuse next REQUEST", [](const Arguments& say) { Servers().RefuseNext(say[0]); });
    commands.AddSetting("refuse next REQUEST with CODE", RefuseWithCode);
    commands.AddSetting("drop next REQUEST", [](const Arguments& say) { Servers().DropNext(say[0]); });
    commands.AddSetting("delay next REQUEST by SECONDS",
                        [](const Arguments& say) { Servers().DelayNext(say[0], say.Number(1)); });
    commands.Add("cut the line", CutTheLine);
}
