// Whatever happens to the files that the client keeps, it starts, and knows its player.
#include <random>

#include "base/log_watch.h"
#include "client/game.h"
#include "engine/files.h"
#include "framework/assets/version_manager.h"
#include "game_fixture.h"
#include "sandbox/account_server.h"
#include "sandbox/sandbox.h"
#include "startup/newer_version.h"

namespace {

struct DamagedFiles : NewerVersion {
    void Play(const std::string& script) {
        DestroySingletons();
        folder.Use();
        Game game({.headless = true});
        sandbox::Sandbox& sandbox = game.Sandbox();
        sandbox.Do([&] { sandbox.accounts.trouble = {{"login_check/info", {200, VersionAnswer()}}}; });
        game.Launch();
        GameTest::Do(script);
        EXPECT_EQ(VersionManager::Instance().GetClientVersionDesc(), "App v1.2 | Res v2.2");  // it has come again
    }

    // Each file in another way: empty, halved, or with some bits that have changed.
    void DamageAllBut(const std::set<std::string>& sound, int round) {
        std::mt19937 random(round);
        std::vector<std::filesystem::path> files;
        for (const char* kept : {"writable", "temporary"})
            for (const auto& entry : std::filesystem::recursive_directory_iterator(folder.path / kept))
                if (entry.is_regular_file() && !sound.contains(entry.path().filename())) files.push_back(entry.path());
        std::ranges::sort(files);
        for (const auto& file : files) {
            std::string bytes = *ReadFile(file);
            switch (round++ % 3) {
                case 0: bytes.clear(); break;
                case 1: bytes.resize(bytes.size() / 2); break;
                default:
                    for (int i = 0; i < 5 && !bytes.empty(); ++i)
                        bytes[random() % bytes.size()] ^= static_cast<char>(1 << random() % 8);
            }
            WriteFile(file, bytes);
        }
    }
};

}  // namespace

TEST_F(DamagedFiles, LeaveAGameThatStartsAndKnowsItsPlayer) {
    for (const char* part : {"json.exception", "checksum", "damaged", "manifest"}) AllowError(part);
    Play("player admiral \n call steps/port");
    for (int round = 0; round < 3; ++round) {
        SCOPED_TRACE(round);
        // Two files know the player, and two hold his game. One of each is enough.
        if (round == 1) DamageAllBut({"preferences.json", "sandbox.save.last"}, round);
        else DamageAllBut({"local_player", "sandbox.save"}, round);
        Play("call steps/port \n see \"Admiral Hartwood\"");
    }
}
