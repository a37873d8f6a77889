// Cases beyond the profile and chat scripts: the ends of scales, outside accounts, and a completed deletion.
#include "config/role_levelup_raw.h"
#include "engine/ui/progress_bar.h"
#include "engine/ui/text.h"
#include "game_fixture.h"
#include "net/network_manager.h"
#include "platform/outside_platform.h"
#include "platform/platform_manager.h"
#include "protocol/player/login.pb.h"
#include "protocol/player/role.pb.h"
#include "sandbox/account_server.h"
#include "sandbox/features/chat.h"
#include "sandbox/sandbox.h"
#include "services/account/login_records.h"
#include "services/chat/chat_manager.h"
#include "services/profile/user_service.h"
#include "ui/account/delete_account_window.h"
#include "ui/account/login_window_proxy.h"
#include "ui/chat/chat_main_window.h"
#include "ui/profile/change_avatar_window.h"
#include "ui/profile/level_progress.h"
#include "ui/profile/user_info_window.h"

namespace {

using Profile = GameTest;

// Below the top level the experience is measured against the row of the next level. The division
// by 4 rounds down, and the added 1 makes sure that a quarter is reached: of 1,002 the role would
// get 251, just over 25%. From level 60 on the bar is full whatever the experience.
TEST_F(Profile, TheExperienceBarIsFullOnlyAtTheTopLevel) {
    auto& bar = *ui::Make<ui::ProgressBar>();
    auto& percent = *ui::Make<ui::Text>();
    protocol::RoleInfo role;
    role.set_exp(role_levelup_raw::GetData(60)->exp / 4 + 1);
    // Only the first pair names its type; the list's element type is deduced from it, and the
    // braces after it are converted to that type.
    for (const auto& [level, expected] : {std::pair(59, "25%"), {60, "100%"}, {61, "100%"}}) {
        role.set_lv(level);
        ShowLevelProgress(role, bar, percent);
        EXPECT_EQ(percent.GetText(), expected) << level;
    }
}

// Each limit still belongs to the smaller unit: 3,600 seconds are 60 minutes, and one second more
// makes 1 hour. Whole units are counted, rounded down. A negative age, as from clocks that
// disagree, reads as "just now".
TEST_F(Profile, ChatMessagesShowTheirAge) {
    for (const auto& [seconds, expected] : {std::pair(-5, "just now"),
                                            {60, "just now"},
                                            {61, "1 min ago"},
                                            {3600, "60 min ago"},
                                            {3601, "1 h ago"},
                                            {86400, "24 h ago"},
                                            {86401, "1 d ago"}})
        EXPECT_EQ(UIChatMainWindow::AgeText(seconds), expected);
}

TEST_F(Profile, AnAvatarIsNotInUseWhenTheServerRefusesIt) {
    EnterGame("admiral");
    Show<UIChangeAvatarWindow>();
    // The mark moves only when the server agrees. After the refusal the first avatar is still in
    // use and the chosen one still offers its button.
    Do(R"(tap Avatar2
          refuse next RoleChgIcon
          tap ButtonUse
          tap Component_MessageBox/Confirm
          see ButtonUse
          see Avatar1/InUse)");
}

// The refusal is reported once in both cases: while the rename window is open, and after it has
// been closed.
TEST_F(Profile, ARefusedNameShowsOneError) {
    EnterGame("admiral");
    Show<UIUserInfoWindow>();
    // Confirming a single message must leave no box behind; a second report of the same refusal
    // would show up here.
    const char* const isToldOnce = R"(see LOC_USER_NAME_ERROR_TIPS
                                      tap Component_MessageBox/Confirm
                                      expect no Component_MessageBox)";
    Do("tap UserName/n58 \n type Inputbox/InputText \"Vask\" \n tap ButtonConfirm");
    Do(isToldOnce);
    Do("tap Change_Name_Main/Button_Close \n see no Inputbox");
    Service<UserService>()
        .SendRoleRenameReqMsg("Vask")
        .WithoutWaiting();  // as if the answer arrived after the window was closed
    Do(isToldOnce);
}

TEST_F(Profile, TheChatTrimsWideSpaces) {
    EnterGame("admiral");
    Show<UIChatMainWindow>();
    // U+3000 is the wide ideographic space, which takes three bytes in UTF-8, so a trim that looks
    // for ASCII blanks would miss it. This first input has nothing left after trimming.
    Do("type InputBox/InputText \"\u3000 \u3000\" \n enter");
    Do("type InputBox/InputText \"\u3000Ahoy \u3000\" \n enter \n see MsgList/\"Ahoy\"");
}

TEST_F(Profile, AFullChatStaysInPlaceWhileOldMessagesAreRead) {
    EnterGame("admiral");
    Show<UIChatMainWindow>();
    // Lets another player speak on the server's side for the lines from "from" up to but not
    // including "to", then gives the client half a second to receive them.
    const auto say = [&](int from, int to) {
        sandbox.Do([&] {
            for (int line = from; line < to; ++line)
                sandbox::SayInChat(*sandbox.FindPlayer("vask"), ChatManager::Instance().Server().ChannelId(),
                                   fmt::format("Line {}", line));
        });
        Step(0.5);
    };
    say(0, ChatServer::kMostLines);
    Do("see \"Line 199\" \n quickly tap MsgList");
    // The list is full, so these 30 lines push out 30 old ones. After the tap, the lines being
    // read must still stay where they are; once four seconds have passed, the next new line brings
    // the list back to its end.
    say(200, 230);
    Do("see \"Line 198\" \n expect no \"Line 229\" \n wait 4");
    say(230, 231);
    Do("see \"Line 230\"");
}

// Answers a sign-in at once, inside the call, with whatever code the test has set. The account is
// passed along even when the code reports a failure.
struct ReadySignIn : OutsideSignIn {
    void SignIn(Callback<void(PlatformCode, const Account&)> onResult) override { onResult(code, {"anna", "secret"}); }
    void SignOut() override {}
    PlatformCode code = PlatformCode::UserCancel;
};

TEST_F(Profile, TheAccountPageShowsBoundPlatforms) {
    // The map owns the new object, and the assignment returns the stored pointer. The reference
    // therefore stays valid for changing the code later, as long as the entry is not replaced.
    auto& signIn = static_cast<ReadySignIn&>(
        *(OutsideSignIns::Instance().byChannel[protocol::ChannelType_GooglePlay] = std::make_unique<ReadySignIn>()));
    EnterGame("admiral");
    PlatformManager::Instance().Init({});
    PlatformManager::Instance().AddBindPlatform(std::make_unique<OutsidePlatform>(protocol::ChannelType_Taptap));
    Show<UIUserInfoWindow>();
    // The code is still UserCancel here. Cancelling is the player's own choice, so no error box
    // may appear.
    Do(R"(tap Button_Account
          expect PlatformList has 2 rows
          tap Button_BindAccount
          tap ChannelList/1/BindButton
          expect no Component_MessageBox)");
    signIn.code = PlatformCode::Ok;
    // The same row now succeeds: its button turns into one for unbinding, and the page behind the
    // panel shows the name that the sign-in returned.
    Do(R"(tap ChannelList/1/BindButton
          see ChannelList/1/UnbindButton
          tap BindAccount_Panel/Button_Close
          expect PlatformList/1/BindingState reads "anna")");
}

// The player agrees to replace this device's captain with a new one, whose creation may fail.
TEST_F(Profile, TheDeviceKeepsItsAccountUntilANewOneExists) {
    EnterGame("");
    PlatformManager& platforms = PlatformManager::Instance();
    const std::string captain = platforms.LocalPlatform().UserId();
    NetworkManager::Instance().DisconnectAll(true, true);
    ServiceManager::Instance().ClearOnLogout();
    auto signIn = std::make_unique<ReadySignIn>();
    signIn->code = PlatformCode::Ok;
    OutsideSignIns::Instance().byChannel[protocol::ChannelType_GooglePlay] = std::move(signIn);
    platforms.Init({});
    LoginWindowProxy login("");
    login.Init();
    login.SendGetServers();
    ASSERT_TRUE(RunUntil([&] { return login.HasServers(); }));

    // Goes as far as the second question and leaves it open, so that the test can set the server's
    // answer before it confirms.
    const auto agree = [&] {
        login.OnChannelLoginClick(protocol::ChannelType_GooglePlay);
        Do("see LOC_CREATE_NEW_ACCOUNT \n tap Component_MessageBox/Confirm \n see LOC_EXIST_LOC_USER");
    };
    // Sets the status and body with which the account server answers this one request. The
    // assignment replaces whatever trouble was set before.
    const auto answer = [&](int status, const char* body) {
        sandbox.Do([&] { sandbox.accounts.trouble = {{"third_party_login/check", {status, body}}}; });
    };
    agree();
    // Creation fails, so the device must keep the id of its old captain.
    answer(500, "");
    Do("tap Component_MessageBox/Confirm \n see LOC_LOGIN_SERVER_ERROR \n tap Component_MessageBox/Confirm");
    EXPECT_EQ(platforms.LocalPlatform().UserId(), captain);
    // The way to the second question must run undisturbed again, as it did the first time.
    sandbox.Do([&] { sandbox.accounts.trouble.clear(); });
    agree();
    ExpectError("Cannot connect to 127.0.0.1:1:");
    // The account is created, but its game server has port 1, where the connection fails. The
    // player sees the login error, and yet the device already holds the new id: creation decides,
    // not the first login.
    answer(200, R"({"code":2000,"data":{"openid":"new","local_openid":"new","login_ip":"127.0.0.1","login_port":1}})");
    Do("tap Component_MessageBox/Confirm \n see LOC_LOGIN_SERVER_ERROR");
    EXPECT_EQ(platforms.LocalPlatform().UserId(), "new");
}

TEST_F(Profile, ADeletedAccountIsGoneAfterItsWaitingPeriod) {
    EnterGame("admiral");
    Show<UIDeleteAccountWindow>();
    const char* const ask = "type InputText \"DELETE\" \n tap ConfirmDelete \n tap Component_MessageBox/Confirm";
    // The server refuses the first request with code 4001, so the message names the code and no
    // countdown starts.
    sandbox.Do([&] { sandbox.accounts.trouble["delete_account/delete"] = {.body = R"({"code": 4001})"}; });
    Do(ask);
    Do("see \"*4001 (WhiteList)\" \n tap Component_MessageBox/Confirm \n expect no CountDownTips");
    sandbox.Do([&] { sandbox.accounts.trouble.clear(); });
    Do(ask);
    ExpectError("Backstage data load failed");  // for the new week's activities, because this client has no data host
    Do("see CountDownTips \n pass 8 days");
    // The client leaves first; signing in again then shows that the server no longer knows the
    // account after the eight days.
    NetworkManager::Instance().DisconnectAll(true, true);
    Step();
    EXPECT_EQ(SignIn("admiral", false).Code, LoginServerCode::USER_NOT_BIND_PF);
}

}  // namespace
