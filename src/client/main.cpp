/*
 * Reads the options and plays the game in a window, or headless and driven by a script. Run gives
 * both the same frame: choose the folders, lock the writable one, open the log, play, save the
 * preferences, destroy the singletons. PlayAllRuns splits a headless script at its restarts and
 * plays the last part in this process and the earlier ones in forked processes, so that a part
 * starts with fresh singletons and finds the saved data in the shared folder. The first part that
 * fails ends the sequence, and the exit code is 1.
 */
#include <sys/prctl.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

#include <CLI/CLI.hpp>
#include <algorithm>
#include <csignal>
#include <ctime>

#include "base/log_watch.h"
#include "client/folder_lock.h"
#include "client/game.h"
#include "client/headless_screen.h"
#include "client/log_file.h"
#include "client/script/script.h"
#include "client/window.h"
#include "engine/assets/assets.h"
#include "engine/audio/audio_output.h"
#include "engine/audio/mixer.h"
#include "engine/files.h"
#include "engine/folders.h"
#include "engine/frame.h"
#include "engine/preferences.h"
#include "framework/settings/product_setting.h"
#include "sandbox/saved_file.h"
#include "sandbox/stored_players.h"

namespace {

struct Options {
    bool headless = false;
    int frames = 0;
    std::string shot, sound, play, server, player, data, screen, language;
};

// Turns options into script lines, so that they take effect through script commands. Headless with
// the language CHS and no screen gives "screen 16:9" and "language CHS"; in a window there is no
// screen line.
std::string Settings(const Options& options) {
    std::string lines;
    if (options.headless) lines += fmt::format("screen {}\n", options.screen.empty() ? "16:9" : options.screen);
    if (!options.language.empty()) lines += fmt::format("language {}\n", options.language);
    if (!options.player.empty()) lines += fmt::format("player {}\n", options.player);
    return lines;
}

// Older versions saved the games of predefined players in the player's own folder. Copies the last one to that
// predefined player's folder, because the next login returns to the player's own account.
void MoveOutStoredPlayer(const std::filesystem::path& own) {
    const std::string id = ReadFile(own / "local_player").value_or("");  // a checksum, a blank, and the account
    // Without a blank, find returns npos, and npos + 1 wraps to 0, so the whole text is taken as
    // the account.
    const std::string account = id.substr(id.find(' ') + 1);
    const std::filesystem::path folder = own / "players" / account;
    // An existing folder is left alone, because the old copy would overwrite the game saved there.
    if (!std::ranges::count(sandbox::StoredPlayers::Accounts(), account) || std::filesystem::exists(folder)) return;
    std::filesystem::create_directories(folder);
    std::filesystem::copy_file(own / sandbox::SavedFile::kName, folder / sandbox::SavedFile::kName);
}

// Playing as another player uses a separate folder, to keep the player's own game unchanged.
void ChooseFolders(const Options& options) {
    Folders& folders = Folders::Instance();
    // Must run before the folder changes below, because the old files are in the default folder.
    // Errors are only logged, so a failed copy does not stop the start.
    if (options.data.empty()) RunAndLogErrors([&] { MoveOutStoredPlayer(folders.writable); });
    // If both --data and --player are given, --data alone decides the folder.
    if (!options.data.empty()) folders.writable = std::filesystem::absolute(options.data);
    else if (!options.player.empty()) folders.writable = folders.writable / "players" / options.player;
    else return;
    folders.temporary = folders.writable / "temporary";
}

bool Run(const Options& options, const std::function<void()>& play) {
    ChooseFolders(options);
    // Taken before the log is opened, so that a second game does not write into the log of the
    // first. It is released at the end of this function, after the preferences are saved and the
    // singletons are gone.
    const FolderLock lock(Folders::Instance().writable);
    LogToTerminalAndFile(Folders::Instance().writable / "client.log");
    if (options.headless) WatchLog();
    // An error in play becomes false instead of leaving this function, so the preferences are
    // still saved. A folder that is in use throws earlier and reaches the caller.
    const bool succeeded = RunAndLogErrors(play);
    Preferences::Instance().Save();
    DestroySingletons();
    return succeeded;
}

// Unlike the steady clock, the time since boot continues while the computer sleeps.
double SecondsSinceBoot() {
    timespec now{};
    clock_gettime(CLOCK_BOOTTIME, &now);
    return static_cast<double>(now.tv_sec) + 1e-9 * static_cast<double>(now.tv_nsec);
}

void PlayInWindow(const Options& options) {
    Window window;
    Game game({.server = options.server});
    game.Launch();
    Script(Settings(options), "the options").Play();
    window.SetTitle(ProductSetting::Instance().ProductName);
    if (const auto icon = Assets::Instance().Load<Image>("Resources/Icon.png")) window.SetIcon(*icon);
    // Read after the launch, so that the loading time does not count as part of the first frame.
    double last = SecondsSinceBoot();
    // HandleInput comes first in the condition, so it can end the game at any frame count; 0
    // frames means no limit.
    for (int frame = 0; window.HandleInput() && (options.frames == 0 || frame < options.frames); ++frame) {
        const double now = SecondsSinceBoot();
        Frame::Instance().Step(now - std::exchange(last, now));
        window.WaitForNextFrame();
    }
    if (!options.shot.empty()) window.Picture().Save(options.shot);
}

// Returns false if the script fails, or if errors are logged that it does not expect.
bool PlayHeadless(const Options& options, const Script& script, bool isLastRun) {
    const auto play = [&] {
        Game game({.server = options.server, .headless = true});
        const bool records = isLastRun && !options.sound.empty();
        // Must be set before the launch, so that the recording includes the first sounds.
        if (records) Mixer::Instance().SetOutput(AudioOutput::Recording());
        game.Launch();
        script.Play();
        if (!isLastRun) return;
        // The step is fixed, so 600 frames are 10 seconds of game time, however fast they are
        // computed.
        for (int frame = 0; frame < options.frames; ++frame) Frame::Instance().Step(1 / 60.0);
        if (!options.shot.empty()) HeadlessScreen::Instance().Save(options.shot);
        if (records) WriteFile(std::filesystem::absolute(options.sound), Mixer::Instance().Output()->RecordedAsWav());
        // Checked last, so that the picture and the sound are written even if the launch did not
        // finish.
        if (game.IsLaunching()) throw std::runtime_error("the game has not started");
    };
    // Stays false if Run throws, for example because the folder is in use.
    bool succeeded = false;
    RunAndLogErrors([&] { succeeded = Run(options, play); });
    if (!succeeded) return false;
    // Both are taken before anything is reported, because the reports below are logged as errors
    // themselves.
    const std::string errors = TakeUnexpectedErrors(), missed = TakeMissedErrors();
    if (!errors.empty()) LogError("Nobody expected these errors:\n{}", errors);
    if (!missed.empty()) LogError("These errors were expected and did not come:\n{}", missed);
    return errors.empty() && missed.empty();
}

// Only works before this process has started a game.
bool InNewProcess(const std::function<bool()>& run) {
    const pid_t child = fork();
    if (child == 0) {
        // Ends the child when its parent dies, so that no client stays behind holding the lock of
        // the folder.
        prctl(PR_SET_PDEATHSIG, SIGKILL);
        // Exits here, because returning would let the child continue the caller's loop and play
        // the later parts too.
        std::exit(run() ? 0 : 1);
    }
    int status = 1;
    if (child > 0) waitpid(child, &status, 0);
    if (WIFSIGNALED(status)) LogError("The client was ended by signal {}", WTERMSIG(status));
    // The raw status is 0 only if the child exited normally with code 0.
    return status == 0;
}

bool PlayAllRuns(const Options& options) {
    std::vector<Script> runs;
    const bool isRead = RunAndLogErrors([&] {
        Script script(Settings(options), "the options");
        if (!options.play.empty()) script.AddFile(options.play);
        runs = script.SplitAtRestarts();
    });
    if (!isRead) return false;
    // Of three parts, 0 and 1 are played in children and 2 below. The last one must come after all
    // forks, because it starts a game in this process.
    for (size_t run = 0; run + 1 < runs.size(); ++run)
        if (!InNewProcess([&] { return PlayHeadless(options, runs[run], false); })) return false;
    return PlayHeadless(options, runs.back(), true);
}

}  // namespace

int main(int argc, char** argv) {
    umask(077);  // hides the game's folder from other users, because it gives access to the account
    Options options;
    CLI::App arguments("The client of the game");
    auto* headless = arguments.add_flag("--headless", options.headless, "Run without a display, as fast as possible");
    arguments.add_option("--play", options.play, "Play a script (see content/scripts/README.md)")
        ->check(CLI::ExistingFile)
        ->needs(headless);
    arguments.add_option("--screen", options.screen, "Aspect ratio or size of the screen: 16:9, 4:3, 21:9, 1920x1080")
        ->needs(headless);
    arguments.add_option("--language", options.language, "Language of the game: EN or CHS");
    arguments.add_option("--frames", options.frames, "End after this number of frames")->check(CLI::PositiveNumber);
    arguments.add_option("--shot", options.shot, "Save the last frame as a PNG file");
    arguments.add_option("--sound", options.sound, "Save the sound since the last start as a WAV file")
        ->needs(headless);
    arguments.add_option("--data", options.data,
                         "Folder for the saved data of the client and the sandbox, and for the log");
    arguments.add_option("--server", options.server,
                         "Address of the account server; without it, the sandbox runs in this program");
    arguments.add_option("--player", options.player,
                         "Log in as a player of content/sandbox/players.csv, whose data is kept separately");
    CLI11_PARSE(arguments, argc, argv);

    if (!options.headless) {
        try {
            return Run(options, [&] { PlayInWindow(options); }) ? 0 : 1;
        } catch (const std::exception& error) {
            // Failures before the game plays, such as a folder in use, arrive here. Run has
            // already logged those of the game itself.
            Window::ShowError(error.what());
            return 1;
        }
    }
    // With neither frames nor a script, PlayHeadless would step no frame of its own.
    if (options.frames == 0 && options.play.empty()) options.frames = 600;
    if (!options.data.empty()) return PlayAllRuns(options) ? 0 : 1;

    // Uses a new folder, so that every run behaves the same.
    options.data = std::filesystem::temp_directory_path() / "naval-client-XXXXXX";
    // Replaces the X characters inside the string itself, so options.data then names the new
    // folder, which all parts of the script share.
    if (!mkdtemp(options.data.data())) return std::perror(options.data.c_str()), 1;
    const bool succeeded = PlayAllRuns(options);
    std::filesystem::remove_all(options.data);
    return succeeded ? 0 : 1;
}
