// The client: in a window, or without a display for tests and pictures.
#include <CLI/CLI.hpp>
#include <chrono>

#include "base/log.h"
#include "client/window.h"
#include "engine/frame.h"
#include "engine/preferences.h"
#include "engine/scene/scene_loop.h"
#include "startup/first_scene.h"
#include "startup/launcher.h"

namespace {

struct Options {
    bool headless = false;
    int frames = 0;
    std::string shot;
};

void RunInWindow(const Options& options) {
    Window window;
    LoadFirstScene();
    auto last = std::chrono::steady_clock::now();
    for (int frame = 0; window.HandleInput() && (options.frames == 0 || frame < options.frames); ++frame) {
        const auto now = std::chrono::steady_clock::now();
        Frame::Instance().Step(std::chrono::duration<double>(now - std::exchange(last, now)).count());
        window.Picture().Draw();
    }
    if (!options.shot.empty()) window.Picture().Save(options.shot);
}

// Every frame takes a sixtieth of a second of the game's time, and as little as possible of ours. Only a picture that
// is asked for is drawn.
void RunHeadless(const Options& options) {
    LoadFirstScene();
    for (int frame = 0; frame < options.frames; ++frame) Frame::Instance().Step(1 / 60.0);
    if (options.shot.empty()) return;
    const auto device = GraphicsDevice::WithoutDisplay(1280, 720);
    Picture picture(*device);
    Frame::Instance().Step(1 / 60.0);  // the UI finds its place on this screen
    picture.Draw();
    picture.Save(options.shot);
}

bool IsGameRunning() { return BDLauncher::Instance() && BDLauncher::Instance()->IsGameRunning(); }

}  // namespace

int main(int argc, char** argv) {
    Options options;
    CLI::App arguments("The client of the game");
    arguments.add_flag("--headless", options.headless, "Without a display, as fast as the machine can");
    arguments.add_option("--frames", options.frames, "End after so many frames")->check(CLI::PositiveNumber);
    arguments.add_option("--shot", options.shot, "Save the last frame as a PNG file");
    CLI11_PARSE(arguments, argc, argv);
    if (options.headless && options.frames == 0) options.frames = 600;

    bool succeeded = RunAndLogErrors([&] {
        if (options.headless) RunHeadless(options);
        else RunInWindow(options);
    });
    if (succeeded && options.headless && !IsGameRunning()) {
        LogError("The game has not started within {} frames", options.frames);
        succeeded = false;
    }
    SceneLoop::Instance().ApplicationQuit();
    Preferences::Instance().Save();
    DestroySingletons();
    return succeeded ? 0 : 1;
}
