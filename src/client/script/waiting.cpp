#include "client/script/waiting.h"

#include <algorithm>
#include <chrono>
#include <stdexcept>
#include <thread>

#include "base/under_way.h"
#include "client/game.h"
#include "engine/frame.h"
#include "engine/ui/stage.h"
#include "net/network_manager.h"
#include "sandbox/sandbox.h"

namespace {

constexpr double kFineFrame = 1 / 60.0;
constexpr double kLongestMotion = 5;  // maximum seconds to wait for animations, which never end in a battle
constexpr int kQuietFrames = 4;  // consecutive frames without work to wait for, because finished work may start more

std::optional<double> sPatience;

void NoteWorkOfTheNetwork() {
    const NetworkManager& network = NetworkManager::Instance();
    for (const SocketSession* session : {network.LoginServer(), network.LobbyServer(), network.ChatServer()})
        if (session && session->IsConnecting()) underWay.work = "a connection";
    const Game* game = Game::Current();
    if (game && game->HasSandbox() && game->Sandbox().IsAnythingUnderWay()) underWay.work = "a request";
}

// Chooses the length of each frame by the work in progress in the previous one.
class Pacer {
public:
    double Step(double longest) {
        double seconds = mQuietFrames < kQuietFrames ? std::min(longest, kFineFrame) : longest;
        if (mWorkFrames > 0) WaitForOtherThreads(seconds);
        underWay = {};
        Frame::Instance().Step(seconds);
        NoteWorkOfTheNetwork();
        if (!ui::Stage::Instance().Root().Touchable()) underWay.motion = true;  // such as a fading window
        if (!underWay.work) mWorkFrames = 0;
        else if (mWorkFrames++ == 0) mWorkBegan = std::chrono::steady_clock::now();
        mQuietFrames = underWay.work || underWay.motion ? 0 : mQuietFrames + 1;
        mFramesWithoutWork = underWay.work ? 0 : mFramesWithoutWork + 1;
        return seconds;
    }

    bool IsQuiet() const { return mQuietFrames >= kQuietFrames; }
    bool IsWorkDone() const { return mFramesWithoutWork >= kQuietFrames; }

private:
    // If work takes long, gives other threads real time for it, and slows down the game's time to prevent timeouts.
    void WaitForOtherThreads(double& seconds) const {
        if (mWorkFrames < 120) return;
        seconds = std::min(seconds, 0.002);
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
        if (std::chrono::steady_clock::now() - mWorkBegan > std::chrono::minutes(2))
            throw std::runtime_error(std::string(underWay.work ? underWay.work : "something") + " does not end");
    }

    int mQuietFrames = 0, mFramesWithoutWork = 0, mWorkFrames = 0;
    std::chrono::steady_clock::time_point mWorkBegan;
};

}  // namespace

void StepFrames(double seconds) {
    for (; seconds > 1e-9; seconds -= kFineFrame) Frame::Instance().Step(kFineFrame);
}

void Wait(double seconds) {
    for (Pacer pacer; seconds > 1e-9;) seconds -= pacer.Step(std::min(seconds, 0.25));
}

void Settle() {
    Pacer pacer;
    for (double moved = 0; !pacer.IsQuiet() && !(moved > kLongestMotion && pacer.IsWorkDone());) {
        const double seconds = pacer.Step(kFineFrame);
        if (!underWay.work) moved += seconds;
    }
}

bool ComesAbout(const std::function<bool()>& isSo, double seconds, double betweenLooks) {
    Pacer pacer;
    for (double left = sPatience.value_or(seconds); !isSo();) {
        if (left <= 0) return false;
        double sinceLook = 0;
        do {
            const double passed = pacer.Step(0.1);
            if (!underWay.work) left -= passed;
            sinceLook += passed;
        } while (sinceLook < betweenLooks);
    }
    return true;
}

void WaitUntil(const std::function<bool()>& isSo, const std::string& complaint, double seconds, double betweenLooks) {
    if (!ComesAbout(isSo, seconds, betweenLooks)) throw std::runtime_error(complaint);
}

Patience::Patience(std::optional<double> seconds) { sPatience = seconds; }
Patience::~Patience() { sPatience.reset(); }
