// Runs a game without a display, on a new device, during a measurement.
#pragma once

#include <filesystem>
#include <functional>

#include "base/log.h"
#include "client/game.h"
#include "client/script/script.h"
#include "engine/folders.h"
#include "engine/ui/stage.h"

// The script goes to the place where `measure` starts.
inline void InGame(const std::string& script, const std::function<void()>& measure) {
    logSink = [](LogLevel, const std::string&) {};
    const auto device = std::filesystem::temp_directory_path() / "ui-bench";
    std::filesystem::remove_all(device);
    Folders::Instance().writable = device;
    {
        Game game({.headless = true});
        ui::Stage::Instance().SetScreenSize(1920, 1080);
        game.Launch();
        Script(script, "bench").Play();
        measure();
    }
    DestroySingletons();
    std::filesystem::remove_all(device);
}
