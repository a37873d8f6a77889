/*
 * Starts a headless game for a test, with the sandbox as its servers, and takes it down again. The
 * constructor selects the folders, creates the game and then either launches it as a player would
 * or brings up tables, services and windows by hand. Tests sign in, let frames pass and operate
 * the windows through script lines. Requests are sent from within Await, so the listener is in
 * place before the answer comes. The destructor shuts everything down before it searches the log
 * for secrets.
 */
#include "game_fixture.h"

#include <cstdlib>

#include "base/gathered.h"
#include "client/game.h"
#include "client/headless_screen.h"
#include "client/script/hands.h"
#include "client/script/script.h"
#include "client/script/things.h"
#include "client/script/waiting.h"
#include "config/force_init_tables.h"
#include "config/localization_manager.h"
#include "config/system_config.h"
#include "engine/device.h"
#include "engine/files.h"
#include "engine/frame.h"
#include "engine/ui/graph.h"
#include "engine/ui/stage.h"
#include "engine/ui/theme.h"
#include "framework/assets/operation.h"
#include "framework/assets/version_update.h"
#include "framework/time_manager.h"
#include "net/network_manager.h"
#include "net/system_event_manager.h"
#include "platform/platform_manager.h"
#include "protocol/player/connection.pb.h"
#include "protocol/player/login.pb.h"
#include "sandbox/account_server.h"
#include "sandbox/features/tutorial.h"
#include "sandbox/sandbox.h"
#include "sandbox/world.h"
#include "services/account/account_web_api.h"
#include "services/account/lobby_login_service.h"
#include "services/account/login_service.h"
#include "startup/first_scene.h"
#include "ui/account/connection_boxes.h"
#include "ui/framework/ui_ab_package.h"
#include "ui/framework/ui_view_manager.h"

namespace {

std::unique_ptr<Game> GameOnPackedContent(const std::filesystem::path& files) {
    // An empty path keeps the writable folder that is already selected. The folders are set before
    // the game is created.
    if (!files.empty()) Folders::Instance().writable = files;
    // A newly constructed Folders supplies the default, whatever the singleton held before.
    Folders::Instance().readOnly = Folders().readOnly;
    IsNetworkReachable = [] { return true; };  // the sandbox is always reachable
    return std::make_unique<Game>(Game::Options{.headless = true});
}

// Does the part of the launcher and the game entry for tables, services and windows.
void StartWithoutScenes(const Tracked& test) {
    const std::filesystem::path packed = Folders::Instance().readOnly / "Assets/InnerResources";
    OpenResources();
    InitializeVersions();
    ui::Theme::Instance().Load(ReadFile(packed / "UI/theme.xml").value());
    // The database has to be open before the settings and tables below are initialized.
    OpenConfigDatabase(packed / "Sql/Local.bytes");
    SystemConfig::Initialize();
    ForceInitTables(true);
    Game::Current()->TellTheServer();
    AccountServer::Instance().AccessToken = "123";
    RunGathered(UIWindowManager::Instance());
    UIWindowManager::Instance().Init();
    ServiceManager::Instance().Init();
    ShowConnectionBoxesFromNowOn();
    // Takes over the updates of a frame, in this order, with the timers first. The handler is
    // registered under the test object.
    Frame::Instance().OnUpdate.Add(&test, [] {
        TimeManager::Instance().Update();
        NetworkManager::Instance().Update();
        UIWindowManager::Instance().Update();
        UIViewManager::Instance().Update();
        SystemEventManager::Instance().Update();
    });
}

}  // namespace

// The sandbox reference comes from mGame, so mGame has to be declared, and thereby initialized,
// before it.
GameTest::GameTest(Start start, const std::filesystem::path& files)
    : mGame(GameOnPackedContent(files)), sandbox(mGame->Sandbox()) {
    ui::Stage::Instance().SetScreenSize(1920, 1080);
    // Makes the number of frames independent of the machine's speed.
    Updater::Instance().timeSlice = std::chrono::hours(1);
    if (start == Start::AsThePlayerDoes) mGame->Launch();
    else StartWithoutScenes(*this);
    sandbox::LetNewcomersSkipTutorials(sandbox.world);
    // Both lines come after the start, because Do plays them in the running game. UI_SCREEN=4:3
    // becomes "screen 4:3", and an unset variable changes nothing.
    if (const char* shape = std::getenv("UI_SCREEN")) Do(std::string("screen ") + shape);
    if (const char* language = std::getenv("UI_LANGUAGE")) Do(std::string("language ") + language);
}

GameTest::~GameTest() {
    // Holds copies, because the sandbox is reached through the game and the comparison takes place
    // after the game is gone.
    std::vector<std::string> secrets;
    sandbox.Do([&] {
        for (const auto& [account, token] : sandbox.accounts.tokens) secrets.push_back(token);
        for (const sandbox::Player* player : sandbox.world.Players()) secrets.push_back(player->magic);
    });
    NetworkManager::Instance().OnApplicationQuit();
    mGame.reset();
    DestroySingletons();
    // Comes last, so that messages logged during the shutdown are searched too. Empty secrets are
    // skipped, as an empty text would be found in any log.
    for (const std::string& secret : secrets) EXPECT_TRUE(secret.empty() || !WasLogged(secret)) << secret;
}

// Fetches the server list and logs in to its first entry. An empty name skips the platform login.
// If no answer arrives in time, value() throws and ends the test.
ServerLoginResponse GameTest::SignIn(const std::string& name, bool createUser) {
    auto& login = Service<LoginService>();
    if (!name.empty()) PlatformManager::Instance().OpenDefaultPlatformLogin();
    const auto servers = Await(login.onServerListRsp, [&] { login.SendServersRequest(); }).value();
    ServerLoginRequest request{.Server = servers.ServerList.at(0), .UserName = name, .autoCreateUser = createUser};
    return Await(login.onServerLoginRsp, [&] { login.SendServerLoginRequest(request); }).value();
}

const protocol::PlayerLoginAckMsg& GameTest::EnterGame(const std::string& name) {
    auto& login = Service<LoginService>();
    // Called a second time if the account has no character yet: the first result is then RcNoChar,
    // and the login can go on only after a role was created.
    const auto authenticate = [&] {
        return Await(login.onLoginAuthRsp, [&] { login.SendAuthLoginRequest(); }).value().result();
    };
    EXPECT_TRUE(SignIn(name).IsSuccess());
    auto result = authenticate();
    if (result == protocol::RcNoChar) {
        Await(login.onCreatePlayerRsp, [&] { login.SendCreateRole("Newborn"); });
        result = authenticate();
    }
    EXPECT_EQ(result, protocol::RcOk);
    // The fixture keeps the answer, so the returned reference stays valid until the next EnterGame
    // or the end of the test.
    mLogin = std::make_unique<protocol::PlayerLoginAckMsg>(
        Await(Service<LobbyLoginService>().onPlayerLoginRsp, [&] { login.SendConnectLobbyReq(); }).value());
    return *mLogin;
}

void GameTest::Step(double seconds) {
    // Runs whole frames of 0.02 s, so a remainder costs a full one: 0.03 takes two frames. Zero or
    // less runs none.
    for (double left = seconds; left > 0; left -= 0.02) Frame::Instance().Step(0.02);
}

bool GameTest::RunUntil(const std::function<bool()>& isSo) { return ComesAbout(isSo, 120); }

ui::Component& GameTest::Board() {
    // The board is built on the first call, and later calls return the same one.
    if (mBoard) return *mBoard;
    UIABPackage::Instance().AddPackage("Common", {});
    Step(0.1);
    mBoard = ui::Make<ui::Component>();
    mBoard->SetSize(ui::Stage::Instance().Root().Size());
    auto* sea = ui::Make<ui::Graph>();
    sea->SetShape(ui::Shape::Rect, {0.08f, 0.16f, 0.25f, 1});
    sea->SetSize(mBoard->Size());
    // As the first child, the coloured area lies behind the components that a test adds later.
    mBoard->AddChild(sea);
    // Index 0 puts the board behind the other children of the root, such as windows.
    ui::Stage::Instance().Root().AddChildAt(mBoard, 0);
    return *mBoard;
}

void GameTest::Do(const std::string& script) { Script(script, "line").Play(); }

// Half the size is the centre in the object's own coordinates, which LocalToStage converts to
// those of the stage.
void GameTest::Tap(const ui::Object& object) { TapAt(object.LocalToStage(object.Size() * 0.5f)); }

std::string GameTest::FindText(const std::string& thing) {
    const ui::Object* object = Thing(thing).Shown();
    return object ? ShownText(*object) : "";
}

void GameTest::ExpectBox(const std::string& textKey) { Do("expect Component_MessageBox/Message reads " + textKey); }

void GameTest::Shot(const std::string& name) { HeadlessScreen::Instance().Shot(name); }
