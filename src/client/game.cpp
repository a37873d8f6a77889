#include "client/game.h"

#include "base/log.h"
#include "engine/folders.h"
#include "engine/scene/scene_loop.h"
#include "sandbox/sandbox.h"
#include "services/account/account_web_api.h"
#include "startup/first_scene.h"
#include "startup/launcher.h"

Game::Game(const Options& options) {
    std::string server = options.server;
    if (server.empty()) {
        mSandbox = std::make_unique<sandbox::Sandbox>(
            sandbox::Options{.folder = Folders::Instance().writable, .lockStep = options.headless});
        server = mSandbox->Url();
    }
    AccountServer::Instance().HttpUrlBase = server.ends_with('/') ? server : server + "/";
    sCurrent = this;
}

Game::~Game() {
    SceneLoop::Instance().ApplicationQuit();  // while the servers are still there
    sCurrent = nullptr;
}

void Game::Launch() {
    LoadFirstScene();
    mIsLaunched = true;
}

bool Game::IsLaunching() const {
    return mIsLaunched && !(BDLauncher::Instance() && BDLauncher::Instance()->IsGameRunning());
}

sandbox::Sandbox& Game::Sandbox() const { return Need(mSandbox.get(), "sandbox: these are real servers"); }
