// The client: in a window, or without a display for tests and pictures.
#include <unistd.h>

#include <CLI/CLI.hpp>
#include <chrono>

#include "base/log.h"
#include "client/script.h"
#include "client/window.h"
#include "engine/draw/screen_blur.h"
#include "engine/files.h"
#include "engine/folders.h"
#include "engine/frame.h"
#include "engine/preferences.h"
#include "engine/scene/scene_loop.h"
#include "framework/product_setting.h"
#include "platform/platform_manager.h"
#include "sandbox/sandbox.h"
#include "services/account/account_web_api.h"
#include "startup/first_scene.h"
#include "startup/launcher.h"

namespace {

struct Options {
    bool headless = false;
    int frames = 0;
    std::string shot;
    std::string play;
    std::string server;
    std::string player;
};

// The game's first scene, and the servers to play with.
class Game {
public:
    explicit Game(const Options& options) {
        if (!options.player.empty()) PlatformManager::Instance().LocalPlatform().SetUserId(options.player);
        LoadFirstScene();
        std::string& accountServer = AccountServer::Instance().HttpUrlBase;
        if (options.server.empty())
            accountServer = mSandbox.emplace(sandbox::Options{Folders::Instance().writable}).Url();
        else accountServer = options.server.ends_with('/') ? options.server : options.server + "/";
    }

    // Before the servers go.
    ~Game() { SceneLoop::Instance().ApplicationQuit(); }

private:
    std::optional<sandbox::Sandbox> mSandbox;
};

void RunInWindow(const Options& options) {
    Window window;
    const Game game(options);
    window.SetTitle(ProductSetting::Instance().ProductName);
    auto last = std::chrono::steady_clock::now();
    for (int frame = 0; window.HandleInput() && (options.frames == 0 || frame < options.frames); ++frame) {
        const auto now = std::chrono::steady_clock::now();
        Frame::Instance().Step(std::chrono::duration<double>(now - std::exchange(last, now)).count());
        window.Picture().Draw();
    }
    if (!options.shot.empty()) window.Picture().Save(options.shot);
}

// Every frame takes a sixtieth of a second of the game's time, and as little as possible of ours. Only pictures that
// are asked for are drawn, and after the first one those that windows stand on, blurred.
void RunHeadless(const Options& options) {
    const Game game(options);
    std::unique_ptr<GraphicsDevice> device;
    std::unique_ptr<Picture> picture;
    const auto saveShot = [&](const std::string& file) {
        if (!picture) {
            device = GraphicsDevice::WithoutDisplay(1280, 720);
            picture = std::make_unique<Picture>(*device);
            Frame::Instance().Step(1 / 60.0);  // the UI finds its place on this screen
        }
        picture->Draw();
        picture->Save(file);
    };
    const Tracked listener;
    Frame::Instance().OnUpdate.Add(&listener, [&] {
        if (picture && ScreenBlur::Instance().isDirty) picture->Draw();
    });
    if (!options.play.empty()) Script(ReadFile(options.play).value_or("")).Play(saveShot);
    for (int frame = 0; frame < options.frames; ++frame) Frame::Instance().Step(1 / 60.0);
    if (!options.shot.empty()) saveShot(options.shot);
    if (!BDLauncher::Instance() || !BDLauncher::Instance()->IsGameRunning())
        throw std::runtime_error("the game has not started");
}

}  // namespace

int main(int argc, char** argv) {
    Options options;
    CLI::App arguments("The client of the game");
    arguments.add_flag("--headless", options.headless, "Without a display, as fast as the machine can");
    arguments.add_option("--frames", options.frames, "End after so many frames")->check(CLI::PositiveNumber);
    arguments.add_option("--shot", options.shot, "Save the last frame as a PNG file");
    arguments
        .add_option("--play", options.play,
                    "Without a display: play what this file says, as content/scripts/port.txt does")
        ->check(CLI::ExistingFile);
    arguments.add_option("--server", options.server,
                         "The account server's address; without one, a stand-in runs in this program");
    arguments.add_option("--player", options.player,
                         "Who plays on the stand-in: fresh or admiral, as content/players/players.csv tells");
    CLI11_PARSE(arguments, argc, argv);
    if (options.headless && options.frames == 0 && options.play.empty()) options.frames = 600;

    // A run without a display is the first one on its device, so that it always goes the same way.
    const std::filesystem::path ownFolder =
        std::filesystem::temp_directory_path() / fmt::format("naval-client-{}", getpid());
    if (options.headless) Folders::Instance().writable = ownFolder;

    const bool succeeded = RunAndLogErrors([&] {
        if (options.headless) RunHeadless(options);
        else RunInWindow(options);
    });
    Preferences::Instance().Save();
    DestroySingletons();
    std::filesystem::remove_all(ownFolder);
    return succeeded ? 0 : 1;
}
