// Loads the theme and the package Common, as packed by the build, with a stage of 1920 x 1080 pixels.
#pragma once

#include "engine/files.h"
#include "engine/folders.h"
#include "engine/ui/packages.h"
#include "engine/ui/stage.h"
#include "engine/ui/theme.h"

inline std::filesystem::path UiFolder() { return Folders::Instance().readOnly / "Assets/InnerResources/UI"; }

inline ui::Package& LoadPackage(const std::string& name) {
    return ui::Packages::Instance().Add(
        ReadFile(UiFolder() / name / (name + ".xml")).value(),
        Unguarded([name](const std::string& file) { return ReadFile(UiFolder() / name / file); }));
}

inline void LoadCommonPackage() {
    ui::Stage::Instance().SetScreenSize(1920, 1080);
    ui::Theme::Instance().Load(ReadFile(UiFolder() / "theme.xml").value());
    LoadPackage("Common");
}
