/*
 * Runs the game's start, restart and shutdown as one sequence: patch check, config database, login
 * scene, then the bridge's start. The flag mIsGameRunning gates the frame updates and pauses, so
 * the game receives none before a start has succeeded or after Close. A failed start gets a second
 * try only if the fallback to the built-in versions succeeds. ReLaunch closes the running game and
 * then goes through the same Launch.
 */
#include "startup/launcher.h"

#include "base/gathered.h"
#include "base/log.h"
#include "config/database_file.h"
#include "engine/scene/prefab.h"
#include "framework/assets/asset_load_kit.h"
#include "framework/assets/bundled_scene.h"
#include "framework/assets/version_update.h"
#include "scenes/scene_view_define.h"
#include "startup/game_entry.h"
#include "startup/hotfix_game_start.h"
#include "ui/common/ui_assets_loading.h"
#include "ui/framework/ui_ab_package.h"

namespace {

// Logs what the hook throws instead of passing it on, so that the cleanup that follows in Close
// still runs.
void RunLast(void (HotfixGameStart::*hook)(), const char* errorPrefix) {
    try {
        (HotfixGameStart::Instance().*hook)();
    } catch (const std::exception& error) {
        LogError("{}{}", errorPrefix, error.what());
    }
}

}  // namespace

void BDLauncher::InitOnAwake() {
    Owner().KeepOnLoad();
    LaunchWithNextFrame();
}

Task<> BDLauncher::LaunchWithNextFrame() {
    co_await NextFrame();
    co_await Launch();
}

Task<> BDLauncher::Launch(Callback<void()> onLaunched) {
    if (auto* loading = UIAssetsLoading::Instance()) loading->Show();
    bool isStarted = co_await StartGame();
    // Go back to the built-in versions, because only a running game can download a corrected update.
    if (!isStarted && FallBackToBuiltInVersions()) {
        // The flag is still false here, so this releases the packages and the load kit without
        // calling OnClose.
        Close();
        isStarted = co_await StartGame();
    }
    // After a second failure the flag stays false and onLaunched is not called.
    if (!isStarted) co_return UIAssetsLoading::ShowFailure();
    mIsGameRunning = true;
    onLaunched();
}

Task<bool> BDLauncher::StartGame() {
    if (!co_await LoadPatch()) co_return false;
    ResourcesManager::Instance().GlobalLoadKit.Dispose();
    if (!co_await OpenPackedConfigDatabase()) co_return false;
    const auto scene = BundledScene::LoadAsync(SceneViewDefine::Login);
    if (scene) co_await Done(scene);
    // The && chain starts the game only when the scene was found and loaded without an error.
    co_return scene && scene->IsOk() && RunAndLogErrors(BDLauncherBridge::Start);
}

// Returns whether the release's patch file is empty. Other patches aren't supported.
Task<bool> BDLauncher::LoadPatch() {
    const auto patch = BundledAsset::LoadAsync("Assets/InnerResources/ILFix/Client.patch.bytes");
    if (patch) co_await Done(patch);
    const auto* content = patch ? patch->Get<BytesAsset>() : nullptr;
    if (!content) LogError("Patch asset load failed.");
    else if (!content->bytes.empty()) LogError("{} holds a patch, which this client cannot take", patch->path);
    co_return content && content->bytes.empty();
}

void BDLauncher::ReLaunch(Callback<void()> onLaunched) {
    Close();
    // Launch is not awaited, so this returns while the start is still going on; onLaunched is what
    // tells the caller of success.
    Launch(std::move(onLaunched));
}

void BDLauncher::Close() {
    // The exchange clears the flag before the hook runs, so a second Close cannot call OnClose
    // again.
    if (std::exchange(mIsGameRunning, false)) RunLast(&HotfixGameStart::OnClose, "OnClose Error: ");
    UIABPackage::Instance().RemoveAllPackages();
    ResourcesManager::Instance().GlobalLoadKit.Dispose();
}

void BDLauncher::Update() {
    if (mIsGameRunning) HotfixGameStart::Instance().Update();
}

void BDLauncher::LateUpdate() {
    if (mIsGameRunning) HotfixGameStart::Instance().LateUpdate();
}

void BDLauncher::FixedUpdate() {
    if (mIsGameRunning) HotfixGameStart::Instance().FixedUpdate();
}

void BDLauncher::OnApplicationPause(bool paused) {
    if (mIsGameRunning) HotfixGameStart::Instance().OnApplicationPause(paused);
}

void BDLauncher::OnApplicationQuit() {
    // Must come before Close, which clears the flag that is tested here.
    if (mIsGameRunning) RunLast(&HotfixGameStart::OnApplicationQuit, "OnApplicationQuit Error: ");
    Close();
}

GATHERED(TextTypes& types) { types.AddComponent<BDLauncher>("BDLauncher"); }
