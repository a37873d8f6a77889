// Closes a new player's game at every step until the first battle of the campaign. content/scripts/tutorial.txt plays
// all of the tutorials, and closes the game once.
#include "client/commands/follow_guide.h"
#include "client/script/waiting.h"
#include "config/tutorial_raw.h"
#include "game_fixture.h"
#include "protocol/player/role.pb.h"
#include "sandbox/books/books.h"
#include "sandbox/features/tutorial.h"
#include "sandbox/player.h"
#include "sandbox/sandbox.h"
#include "sandbox/world.h"
#include "ui/tutorial/tutorial_controller.h"
#include "ui/tutorial/tutorial_manager.h"

namespace {

struct Place {
    int tutorial = 0, step = 0;
    auto operator<=>(const Place&) const = default;
};

// A run of the program, from start to end, with the files of the previous one.
struct OneRun : GameTest {
    explicit OneRun(const std::filesystem::path& files) : GameTest(Start::AsThePlayerDoes, files) {
        sandbox::LetNewcomersSkipTutorials(sandbox.world, false);
    }
    void TestBody() override {}

    static Place Now() {
        const TutorialController* playing = TutorialManager::Instance().CurrentTutorialController();
        return playing ? Place{playing->TutorialRaw().id, playing->CurrentStepIndex()} : Place();
    }
    sandbox::Player& Newcomer() {  // stored players have lower ids
        const auto players = sandbox.world.Players();
        return **std::ranges::max_element(players, {}, &sandbox::Player::Id);
    }
};

TEST(Newcomer, GetsEachTutorialRewardOnceDespiteRestarts) {
    constexpr int kFirstBattle = 301, kFirstLevel = 307;
    constexpr Place kAtSea = {kFirstLevel, 12};
    const TestFolder files;
    std::set<Place> reached;
    for (bool isFinished = false; !isFinished;) {
        OneRun run(files.path / "device");
        if (reached.empty()) GameTest::Do("tap LoginStart");  // afterwards the device remembers the player
        const auto isNews = [&] {
            const auto& finished = run.Newcomer().data.base_info().role().tutorial_finishs();
            isFinished = std::ranges::count(finished, kFirstLevel) > 0;
            return isFinished || (OneRun::Now().tutorial > 0 && reached.insert(OneRun::Now()).second);
        };
        const auto play = [&] {
            if (isNews()) return true;
            TapWhereAsked();
            return false;
        };
        WaitUntil(play, fmt::format("the player is stuck in {}, {}", OneRun::Now().tutorial, OneRun::Now().step), 400);
        // The battles take long, and are tested by the script.
        const auto win = [&](protocol::TutorialType type) {
            run.sandbox.Do([&] { sandbox::CompleteTutorials(run.Newcomer(), type); });
        };
        if (OneRun::Now().tutorial == kFirstBattle) win(protocol::TutorialNewPlayerBattle);
        if (OneRun::Now() == kAtSea) win(protocol::TutorialFirstBattle);
        if (!isFinished) continue;
        EXPECT_EQ(run.Newcomer().data.player_assets().ships().ships_size(), 2);
        EXPECT_EQ(sandbox::CountOf(run.Newcomer(), 2), 5000 + 1000 + 2000);
    }
    EXPECT_GE(reached.size(), 20u);
}

}  // namespace
