// Commands for the simulated device, and for windows and scenes that no button opens.
#include <cstdio>

#include "client/game.h"
#include "client/headless_screen.h"
#include "client/script/command.h"
#include "client/script/waiting.h"
#include "config/localization_manager.h"
#include "engine/preferences.h"
#include "engine/ui/packages.h"
#include "scenes/scene_load_manager.h"
#include "ui/framework/ui_window_manager.h"

namespace {

// Lets scripts change the screen and the language, and open layouts or scenes by name. While the
// game is launching, a new screen is set without waiting, and a language is only stored as a
// preference. After that, both apply to the running game, which then settles before the command
// ends. Opening a window or a scene waits until it is really there.
bool IsGameLaunching() { return Game::Current() && Game::Current()->IsLaunching(); }

void ChooseScreen(const Arguments& say) {
    constexpr int kHeight = 720;  // in pixels; used if the script only gives an aspect ratio
    int width = 0, height = 0;
    char between = 0;
    // Whatever cannot be read keeps its zero, so the check below also refuses incomplete input.
    std::sscanf(say[0].c_str(), "%4d%c%4d", &width, &between, &height);
    if (width <= 0 || height <= 0 || (between != ':' && between != 'x'))
        throw std::runtime_error("a screen is given as 4:3 or as 1920x1080");
    // A ratio is scaled to 720 pixels of height: 4:3 gives 720 * 4 / 3 = 960, so 960x720. The
    // exchange divides by the old height while storing the new one.
    if (between == ':') width = kHeight * width / std::exchange(height, kHeight);
    HeadlessScreen::Instance().Resize(width, height);
    if (!IsGameLaunching()) Settle();
}

void ChooseLanguage(const Arguments& say) {
    const auto language = EnumValue<E_LANGUAGE>(say[0]);
    if (!language) throw std::runtime_error("there is no such language");
    if (IsGameLaunching())
        return Preferences::Instance().SetInt(LocalizationManager::PreferredLanguageKey, static_cast<int>(*language));
    if (!LocalizationManager::Instance().SetCurrentLanguage(*language)) throw std::runtime_error("it is not offered");
    LocalizationManager::Instance().InitFont();
    Settle();
}

void OpenWindow(const Arguments& say) {
    const std::string package = say[0].substr(0, say[0].find('/')), address = "ui://" + say[0];
    ui::Packages& packages = ui::Packages::Instance();
    // The callback is empty because the wait below polls for the layout instead.
    packages.loader(package, [] {});
    WaitUntil([&] { return packages.Find(address) != nullptr; }, "there is no layout " + address);

    const std::string url = packages.NormalizeUrl(address);
    UIWindowManager& windows = UIWindowManager::Instance();
    windows.OpenWindow(url);
    WaitUntil([&] { return windows.GetWindow(url) && windows.GetWindow(url)->Visible(); }, "it does not open");
}

void LoadMainScene(const Arguments& say) {
    SceneLoadManager& scenes = SceneLoadManager::Instance();
    scenes.LoadScene(say[0]);
    WaitUntil([&] { return scenes.CurrentScene() == say[0]; }, "it does not load");
}

}  // namespace

GATHERED(ScriptCommands& commands) {
    commands.AddSetting("screen SHAPE", ChooseScreen);
    commands.AddSetting("language NAME", ChooseLanguage);
    commands.Add("open LAYOUT", OpenWindow);
    commands.Add("load scene NAME", LoadMainScene);
}
