// A newcomer whose game is killed at every step of his tutorials. content/scripts/tutorial.txt plays them in one go.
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

// From the start of the program to its end, on the files of the run before.
struct OneRun : GameTest {
    explicit OneRun(const std::filesystem::path& files) : GameTest(Start::AsThePlayerDoes, files) {
        sandbox::LetNewcomersSkipTutorials(sandbox.world, false);
    }
    void TestBody() override {}

    static Place Now() {
        const TutorialController* playing = TutorialManager::Instance().CurrentTutorialController();
        return playing ? Place{playing->TutorialRaw().id, playing->CurrentStepIndex()} : Place();
    }
    const sandbox::Player& Newcomer() { return *sandbox.world.Players().back(); }
};

TEST(Newcomer, IsKilledAtEachStepAndStillGetsEverythingOnce) {
    constexpr int kLast = 308;
    const TestFolder files;
    std::set<Place> reached;
    for (bool isFinished = false; !isFinished;) {
        OneRun run(files.path / "device");
        GameTest::Do("tap LoginStart if there");
        const auto isNews = [&] {
            const auto& finished = run.Newcomer().data.base_info().role().tutorial_finishs();
            isFinished = std::ranges::count(finished, kLast) > 0;
            return isFinished || (OneRun::Now().tutorial > 0 && reached.insert(OneRun::Now()).second);
        };
        const auto play = [&] {
            if (isNews()) return true;
            TapWhereAsked();
            return false;
        };
        WaitUntil(play, fmt::format("he is stuck in {}, {}", OneRun::Now().tutorial, OneRun::Now().step), 400);
        if (!isFinished) continue;
        EXPECT_EQ(run.Newcomer().data.player_assets().ships().ships_size(), 2);
    }
    EXPECT_GT(reached.size(), 20u);
}

}  // namespace
