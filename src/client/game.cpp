#include "client/game.h"

#include "base/clock.h"
#include "base/log.h"
#include "client/sandbox_store.h"
#include "engine/folders.h"
#include "engine/scene/scene_loop.h"
#include "sandbox/sandbox.h"
#include "services/account/account_web_api.h"
#include "services/settings/quality_setting_manager.h"
#include "startup/first_scene.h"
#include "startup/launcher.h"
#include "ui/adverts/advert_cards.h"
#include "ui/common/common_message_box.h"

Game::Game(const Options& options) : mServer(options.server) {
    if (mServer.empty()) {
        mSandbox = std::make_unique<sandbox::Sandbox>(
            sandbox::Options{.folder = Folders::Instance().writable, .lockStep = options.headless});
        mServer = mSandbox->Url();
        OutsideSdks::Instance().adverts = std::make_unique<AdvertCards>();
        OutsideSdks::Instance().purchasing = std::make_unique<SandboxStore>(*mSandbox);
    }
    // Use the same quality tier on every machine, so that the game behaves the same.
    if (options.headless) QualitySettingManager::Instance().tierOfUnlistedDevice = QualityTypeEnum::High;
    sCurrent = this;
}

Game::~Game() {
    SceneLoop::Instance().ApplicationQuit();  // must happen while the servers still exist
    OutsideSdks::Instance().purchasing.reset();
    sCurrent = nullptr;
}

void Game::Launch() {
    LoadFirstScene();
    TellTheServer();
    mIsLaunched = true;
    if (mSandbox) WatchDisk();
}

// Tells the player when the disk is full. The sandbox cannot do this, because it answers no requests until it can save.
void Game::WatchDisk() {
    constexpr double kBetweenLooks = 1;  // seconds between checks of the disk
    Clock::Instance().real.After(kBetweenLooks, Guard(this, &Game::WatchDisk));
    if (IsLaunching()) return;
    const bool wasFull = std::exchange(mIsDiskFull, mSandbox->CannotSave());
    if (mIsDiskFull && !wasFull) CommonMessageBoxData().SetLocId("", "LOC_DISK_FULL").Show();
}

void Game::TellTheServer() const {
    AccountServer::Instance().HttpUrlBase = mServer.ends_with('/') ? mServer : mServer + "/";
}

bool Game::IsLaunching() const {
    return mIsLaunched && !(BDLauncher::Instance() && BDLauncher::Instance()->IsGameRunning());
}

sandbox::Sandbox& Game::Sandbox() const { return Need(mSandbox.get(), "sandbox: these are real servers"); }
