#include "client/game.h"

#include "base/log.h"
#include "client/sandbox_store.h"
#include "engine/folders.h"
#include "engine/scene/scene_loop.h"
#include "sandbox/sandbox.h"
#include "services/account/account_web_api.h"
#include "services/settings/quality_setting_manager.h"
#include "startup/first_scene.h"
#include "startup/launcher.h"

Game::Game(const Options& options) : mServer(options.server) {
    if (mServer.empty()) {
        mSandbox = std::make_unique<sandbox::Sandbox>(
            sandbox::Options{.folder = Folders::Instance().writable, .lockStep = options.headless});
        mServer = mSandbox->Url();
        OutsideSdks::Instance().purchasing = std::make_unique<SandboxStore>(*mSandbox);
    }
    // The same run on every machine.
    if (options.headless) QualitySettingManager::Instance().tierOfUnlistedDevice = QualityTypeEnum::High;
    sCurrent = this;
}

Game::~Game() {
    SceneLoop::Instance().ApplicationQuit();  // while the servers are still there
    OutsideSdks::Instance().purchasing.reset();
    sCurrent = nullptr;
}

void Game::Launch() {
    LoadFirstScene();
    TellTheServer();
    mIsLaunched = true;
}

void Game::TellTheServer() const {
    AccountServer::Instance().HttpUrlBase = mServer.ends_with('/') ? mServer : mServer + "/";
}

bool Game::IsLaunching() const {
    return mIsLaunched && !(BDLauncher::Instance() && BDLauncher::Instance()->IsGameRunning());
}

sandbox::Sandbox& Game::Sandbox() const { return Need(mSandbox.get(), "sandbox: these are real servers"); }
