// The client must start and recognise its player, whatever happens to its files.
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
        EXPECT_EQ(VersionManager::Instance().GetClientVersionDesc(), "App v1.2 | Res v2.2");  // received again
    }

    enum class Damage { empties, halves, changesBits };

    void DamageAllBut(const std::set<std::string>& sound, Damage damage) {
        std::mt19937 random;
        std::vector<std::filesystem::path> files;
        for (const char* kept : {"writable", "temporary"})
            for (const auto& entry : std::filesystem::recursive_directory_iterator(folder.path / kept))
                if (entry.is_regular_file() && !sound.contains(entry.path().filename())) files.push_back(entry.path());
        std::ranges::sort(files);  // so that each gets the same bits in every run
        for (const auto& file : files) {
            std::string bytes = *ReadFile(file);
            switch (damage) {
                case Damage::empties: bytes.clear(); break;
                case Damage::halves: bytes.resize(bytes.size() / 2); break;
                case Damage::changesBits:
                    for (int i = 0; i < 5 && !bytes.empty(); ++i)
                        bytes[random() % bytes.size()] ^= static_cast<char>(1 << random() % 8);
            }
            WriteFile(file, bytes);
        }
    }
};

}  // namespace

TEST_F(DamagedFiles, LeaveAGameThatStartsAndKnowsItsPlayer) {
    // From JSON files, copies of published data, and records in the preferences
    for (const char* part : {"json.exception", "its checksum is wrong", "deserialize failed", "save data load failed"})
        AllowError(part);
    Play("player admiral \n call steps/port");
    // Two files contain the player's id, and two the saved game. One of each is sufficient.
    const std::set<std::string> firstCopies = {"local_player", "sandbox.save"};
    const std::set<std::string> secondCopies = {"preferences.json", "sandbox.save.last"};
    for (const Damage damage : {Damage::empties, Damage::halves, Damage::changesBits}) {
        for (const auto& sound : {firstCopies, secondCopies}) {
            SCOPED_TRACE(fmt::format("damage {}, sound {}", static_cast<int>(damage), *sound.begin()));
            DamageAllBut(sound, damage);
            Play("call steps/port \n see \"Admiral Hartwood\"");
        }
    }
}
