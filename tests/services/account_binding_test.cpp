/*
 * Binds an outside account and an email address to a player, through the client's services and the
 * sandbox server, and checks that both bindings outlive a restart. OutsideAccount answers at once,
 * but the server's answers take some frames, so the tests wait for them with RunUntil. BindingRun
 * starts client and sandbox on a given folder, which lets several runs in one test continue from
 * the same saved files. Such runs must follow one another, so the earlier ones are enclosed in
 * blocks that end them.
 */
#include "base/log_watch.h"
#include "engine/files.h"
#include "engine/folders.h"
#include "game_fixture.h"
#include "platform/platform_manager.h"
#include "protocol/player/login.pb.h"
#include "sandbox/account_server.h"
#include "sandbox/sandbox.h"
#include "services/account/bind_email_service.h"
#include "services/account/login_service.h"

namespace {

// Simulates an external account, which is not available in tests.
struct OutsideAccount : ThirdPlatform {
    OutsideAccount() : ThirdPlatform(protocol::ChannelType_FaceBook) {}
    // The state is set before the callback, which runs within this call and may already look at
    // it.
    void Init(OnResult onResult) override {
        IsInited = true;
        onResult(PlatformCode::Ok);
    }
    // The id and the token are set even if the player cancels. Only IsLoggined and the code tell
    // the two outcomes apart, so a caller must check these before it uses the id.
    void Login(OnResult onResult) override {
        SetUserId("friend of many");
        SetUserToken("secret");
        IsLoggined = !isCancelled;
        onResult(isCancelled ? PlatformCode::UserCancel : PlatformCode::Ok);
    }
    void Logout(OnResult onResult) override {
        IsLoggined = false;
        onResult(PlatformCode::Ok);
    }
    bool isCancelled = false;
};

using AccountBinding = GameTest;

// A run of client and sandbox with the files of the previous run.
struct BindingRun : GameTest {
    explicit BindingRun(const std::filesystem::path& files) : GameTest(Start::WithoutScenes, files) {
        PlatformManager::Instance().AddBindPlatform(std::make_unique<OutsideAccount>());
    }
    // GoogleTest declares this as pure virtual. The empty body makes it possible to create the
    // fixture as an ordinary object inside a test.
    void TestBody() override {}

    void EnterAs(const std::string& player) {
        // The sandbox must know the player before EnterGame logs in.
        Do("player " + player);
        EnterGame("");
    }

    LoginServerCode Bind() {
        // None means that no answer has come yet. It is also what the caller gets if the waiting
        // ends without one.
        auto result = LoginServerCode::None;
        Service<LoginService>().BindAccount(
            protocol::ChannelType_FaceBook,
            Guard(this, [&](PlatformCode, int, LoginServerCode code) { result = code; }));
        RunUntil([&] { return result != LoginServerCode::None; });
        return result;
    }

    static bool IsBound() {
        return PlatformManager::Instance().GetBindPlatformInfo(protocol::ChannelType_FaceBook)->IsBind;
    }
};

}  // namespace

TEST_F(AccountBinding, AnOutsideAccountIsBoundAndUnbound) {
    EnterGame("");
    auto& platforms = PlatformManager::Instance();
    auto account = std::make_unique<OutsideAccount>();
    // The manager takes over the ownership below, but the object keeps its address, so the test
    // can still change isCancelled through this reference.
    OutsideAccount& outside = *account;
    platforms.AddBindPlatform(std::move(account));
    auto& login = Service<LoginService>();
    int bound = 0;
    login.OnBindAccountListener.Add(this, [&] { ++bound; });

    std::string results;
    // Each answer is appended, so a test can compare the whole text or, after several answers,
    // just its end.
    const auto note = Guard(this, [&](PlatformCode code, int status, LoginServerCode serverCode) {
        results += fmt::format("{} {} {}, ", static_cast<int>(code), status, static_cast<int>(serverCode));
    });
    outside.isCancelled = true;
    login.BindAccount(protocol::ChannelType_FaceBook, note);
    // A cancelled login is answered without waiting for the server, so the result is there right
    // after the call.
    EXPECT_EQ(results, "101 404 148640, ");
    outside.isCancelled = false;
    login.BindAccount(protocol::ChannelType_FaceBook, note);
    EXPECT_TRUE(RunUntil([&] { return results.ends_with("200 200 2000, "); }));
    EXPECT_EQ(bound, 1);
    EXPECT_EQ(platforms.GetBindPlatformInfo(protocol::ChannelType_FaceBook)->NickName, "friend of many");
    login.UnbindAccount(protocol::ChannelType_FaceBook, note);
    EXPECT_TRUE(RunUntil([&] { return !platforms.GetBindPlatformInfo(protocol::ChannelType_FaceBook)->IsBind; }));
}

TEST(AccountBindingRestart, ABoundAccountStillLogsItsPlayerIn) {
    const TestFolder device;
    // All three runs use this folder, so each begins with what the previous one saved.
    const std::filesystem::path files = Folders::Instance().writable;
    {
        BindingRun run(files);
        run.EnterAs("admiral");
        EXPECT_EQ(run.Bind(), LoginServerCode::Ok);
        EXPECT_NE(ReadFile(files / "sandbox.save")->find("friend of many"), std::string::npos);  // already saved
        auto& email = Service<BindEmailService>();
        email.SetEmailAddress("captain@example.com");
        email.BackendCheckVerificationCode("1234");
        EXPECT_TRUE(run.RunUntil([&] { return email.HasBind(); }));
    }
    {
        BindingRun run(files);
        // Another player on the same device must not inherit the bindings of the first.
        run.EnterAs("fresh");
        EXPECT_FALSE(run.IsBound());
        EXPECT_FALSE(Service<BindEmailService>().HasBind());
        // The outside account already belongs to the first player, so the server refuses to bind
        // it to a second one.
        EXPECT_EQ(run.Bind(), LoginServerCode::BIND_ID_NOT_MATCH);
    }
    BindingRun run(files);
    // The platform has to be chosen before the login. No player is named this time: the outside
    // account alone must lead back to the first player, whose role name is expected below.
    PlatformManager::Instance().SetLoginPlatform(protocol::ChannelType_FaceBook);
    EXPECT_EQ(run.EnterGame("").base_info().role().name(), "Admiral Hartwood");
    EXPECT_TRUE(run.IsBound());
    EXPECT_EQ(Service<BindEmailService>().EmailAddress(), "captain@example.com");
}

TEST_F(AccountBinding, AnEmailAddressIsBoundByItsCode) {
    EnterGame("");
    auto& email = Service<BindEmailService>();
    int sent = 0, bound = 0;
    email.OnVerificationEmailSendFinish.Add(this, [&] { ++sent; });
    Service<LoginService>().OnBindEmailListener.Add(this, [&] { ++bound; });
    // Looks into the requests recorded by the server from within sandbox.Do and brings the result
    // out in a local variable. An entry stays, so this tells only whether a step was ever
    // requested.
    const auto isAnswered = [&](const char* step) {
        bool answered = false;
        sandbox.Do([&] { answered = sandbox.accounts.requests.contains(step); });
        return answered;
    };
    email.BackendCheckVerificationCode("0000");  // before a mail was sent
    EXPECT_TRUE(RunUntil([&] { return isAnswered("bind_email/code"); }));
    // Without a mail there is no time of sending to refer to, so the request carries 0.
    sandbox.Do([&] { EXPECT_EQ(sandbox.accounts.requests["bind_email/code"]["bind_time"], "0"); });
    email.SetEmailAddress("no address");
    email.BackendSendBindEmail();
    EXPECT_TRUE(RunUntil([&] { return isAnswered("bind_email/send"); }));
    // The request with the unusable address reached the server, but no success may be reported for
    // it.
    EXPECT_EQ(sent, 0);

    email.SetEmailAddress("captain@example.com");
    email.BackendSendBindEmail();
    EXPECT_TRUE(RunUntil([&] { return sent == 1; }));
    // The wrong code is followed at once by the right one. It must neither count as a binding nor
    // prevent the one that follows.
    email.BackendCheckVerificationCode("0000");
    email.BackendCheckVerificationCode("1234");
    EXPECT_TRUE(RunUntil([&] { return bound == 1; }));
    EXPECT_EQ(email.EmailAddress(), "captain@example.com");
    email.ClearOnLogout();
    EXPECT_FALSE(email.HasBind());
}
