#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <set>
#include <thread>

#include "base/log_watch.h"
#include "base/step_until.h"
#include "engine/files.h"
#include "protocol/player/custom_data.pb.h"
#include "protocol/player/role.pb.h"
#include "sandbox/features/account/custom_data.h"
#include "sandbox/sandbox_test.h"
#include "sandbox/saved_file.h"

using namespace std::chrono_literals;

namespace {

struct Saving : SandboxTest {
    const std::filesystem::path file = folder.path / sandbox::SavedFile::kName;

    void Store(const std::string& value) {
        protocol::SaveCustomDataNtfMsg notice;
        auto& entry = *notice.add_datas();
        entry.set_key("key");
        entry.set_data(value);
        Tell(notice);
    }
    void AskForStored() {
        protocol::LoadCustomDataReqMsg request;
        request.add_keys("key");
        Tell(request);
    }
    std::string Stored() {
        AskForStored();
        const auto answer = Await<protocol::LoadCustomDataAckMsg>();
        return answer.datas().empty() ? "" : answer.datas(0).data();
    }
};

struct OldDiary {
    static constexpr char kName[] = "diary";
    std::map<int, std::vector<std::string>> pages;
    float dropped = 0;
    int32_t count = 0;
    FIELDS(pages, dropped, count)
};

struct NewDiary {
    static constexpr char kName[] = "diary";
    int64_t count = 0;
    std::set<int> added{7};
    std::map<int, std::vector<std::string>> pages;
    FIELDS(count, added, pages)
};

}  // namespace

TEST_F(Saving, AllGoesOnAfterARestart) {
    LogIn("fresh");
    sandbox->SetSeed(5);
    sandbox->PassTime(3h);
    Do([](sandbox::Player& player) {
        player.Record<OldDiary>() = {{{-3, {"", "4:ab", {'\0', '\n'}}}}, 0.1f, -9};
        player.world.Dice().Next();
    });
    Store("last words");  // nobody waits for the answer
    const auto login = RestartAndLogIn();
    EXPECT_EQ(login.timestamp(), (kFirstDate + 3 * 3600) * int64_t{1000});
    EXPECT_EQ(Stored(), "last words");
    sandbox::Dice expected{5};
    expected.Next();
    EXPECT_EQ(sandbox->world.Dice().Next(), expected.Next());
    const NewDiary& diary = Player().Record<NewDiary>();
    EXPECT_EQ(diary.pages.at(-3), (std::vector<std::string>{"", "4:ab", {'\0', '\n'}}));
    EXPECT_EQ(diary.count, -9);
    EXPECT_EQ(diary.added, std::set{7});
    LogIn("admiral");
    EXPECT_EQ(Stored(), "");
}

TEST_F(Saving, AKilledServerKeepsEverythingThatItHasAnswered) {
    for (int round = 0; round < 6; ++round) {
        int answers[2];
        ASSERT_EQ(pipe(answers), 0);
        const pid_t child = fork();
        if (child == 0) {
            LogIn("fresh");
            for (int count = std::stoi("0" + Stored()) + 1;; ++count) {
                Store(std::to_string(count));
                if (Stored() != std::to_string(count) || write(answers[1], &count, sizeof count) < 0) _exit(1);
            }
        }
        close(answers[1]);
        int answered = 0;
        ASSERT_GT(read(answers[0], &answered, sizeof answered), 0);
        std::this_thread::sleep_for(round * 1700us);
        kill(child, SIGKILL);
        waitpid(child, nullptr, 0);
        while (read(answers[0], &answered, sizeof answered) > 0) {}
        close(answers[0]);
        LogIn("fresh");
        const int stored = std::stoi("0" + Stored());
        EXPECT_TRUE(stored == answered || stored == answered + 1) << stored << " after " << answered;
        Stop();
    }
}

TEST_F(Saving, AnswersWaitUntilTheStateIsSaved) {
    ExpectError("cannot save");
    LogIn("fresh");
    const std::filesystem::path obstacle = file.string() + ".new";
    std::filesystem::create_directories(obstacle / "in the way");
    TakeNames();
    Store("precious");
    AskForStored();
    ASSERT_TRUE(StepUntil([] { return WasLogged("cannot save"); }, [this] { Poll(); }));
    for (int i = 0; i < 50; ++i) Poll();
    EXPECT_TRUE(received.empty());
    std::filesystem::remove_all(obstacle);
    Await<protocol::LoadCustomDataAckMsg>();
    EXPECT_NE(ReadFile(file)->find("precious"), std::string::npos);
}

TEST_F(Saving, ADamagedFileIsSetAside) {
    LogIn("fresh");
    Store("precious");
    Stop();
    const std::string good = *ReadFile(file);
    std::string flipped = good;
    flipped[good.find("precious")] = 'q';
    int number = 0;
    for (const std::string& damaged : {flipped, good.substr(0, good.size() / 2), std::string(), std::string("\n")}) {
        WriteFile(file, damaged);
        EXPECT_EQ(LogIn("fresh").code(), protocol::RcOk);
        EXPECT_EQ(Stored(), "");
        Stop();
        EXPECT_EQ(ReadFile(fmt::format("{}.damaged-{}", file.string(), ++number)), damaged);
    }
}

TEST_F(Saving, ADamagedFileIsReplacedByTheGameOfTheLastStart) {
    LogIn("fresh");
    Store("precious");
    Stop();
    LogIn("fresh");
    Store("newer");
    Stop();
    WriteFile(file, "damaged");
    EXPECT_EQ(LogIn("fresh").code(), protocol::RcOk);
    EXPECT_EQ(Stored(), "precious");
}
