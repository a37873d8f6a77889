// Questions to the player, and requests to a server.
#include <gtest/gtest.h>

#include "base/log_watch.h"
#include "engine/ui/markup.h"
#include "game_fixture.h"
#include "protocol/mail/mail.pb.h"
#include "ui/common/UI_Component_MessageBox.h"
#include "ui/common/ask_server.h"
#include "ui/common/player_agrees.h"

namespace {

using MailAnswer = std::shared_ptr<protocol::DelMailAckMsg>;

struct MessageBoxesTest : GameTest {
    // A box that exists but is hidden counts as none, so callers can test the pointer to learn
    // whether the player sees a question.
    static common::UI_Component_MessageBox* OpenBox() {
        const auto* box = UIWindowManager::Instance().GetWindow<UICommonMessageBox>();
        return box && box->Visible() ? box->GetComponent<common::UI_Component_MessageBox>() : nullptr;
    }
    static bool IsBusy() {
        const auto* indicator = UIWindowManager::Instance().GetWindow<UILoadingWindow>();
        return indicator && indicator->Visible();
    }
    // The cast lets a test send a number that the enum has no name for, such as 98765.
    static MailAnswer AnswerWith(int code) {
        const auto answer = std::make_shared<protocol::DelMailAckMsg>();
        answer->set_ret(static_cast<protocol::RetCode>(code));
        return answer;
    }

    // The conditional is evaluated before the +=, so a whole word is appended once the box is
    // answered. Several questions can be open at once, and outcome lists their answers in the
    // order in which they end.
    Task<> AskThePlayer() { outcome += co_await PlayerAgrees("LOC_RES_NOT_ENOUGH") ? "yes " : "no "; }

    // Stands in for the network: the reply stays pending until the test calls respond with an
    // answer. A new request overwrites respond, so the earlier one has to be answered first.
    AnyReply Request() {
        co_return co_await WaitFor<MailAnswer>([&](auto done) { respond = done; });
    }
    // The parameters are taken by value because the coroutine goes on after the calling statement,
    // when a temporary such as Request() is gone. An empty answer becomes "nothing", and outcome
    // is replaced here, not extended.
    Task<> AskTheServer(AnyReply reply, OnRefusal onRefusal) {
        const auto answer = co_await AskServer(Reply<protocol::DelMailAckMsg>{reply}, onRefusal);
        outcome = answer ? protocol::RetCode_Name(answer->ret()) : "nothing";
    }

    Callback<void(MailAnswer)> respond;
    std::string outcome;
};

TEST_F(MessageBoxesTest, ThePlayerAgreesOnlyByTheConfirmButton) {
    // The task is not awaited: it runs up to the question and goes on when a button is tapped,
    // with the test continuing in between.
    AskThePlayer();
    Step();
    EXPECT_EQ(outcome, "");
    Tap(*OpenBox()->m_Confirm);
    AskThePlayer();
    Step();
    Tap(*OpenBox()->m_Cancel);
    // The exchange also empties outcome, so the second half of the test counts from nothing.
    EXPECT_EQ(std::exchange(outcome, {}), "yes no ");

    AskThePlayer();
    Step();
    AskThePlayer();  // replaces the first box
    Step();
    EXPECT_EQ(outcome, "no ");
    // Hiding the whole layer presses no button, yet the waiting question must end, and it ends as
    // a "no".
    UIWindowManager::Instance().HideAllPopWindows(UILayerOrder::MESSAGE_BOX);
    Step();
    EXPECT_EQ(outcome, "no no ");
}

TEST_F(MessageBoxesTest, OfTwoBoxesInOneFrameTheSecondIsShown) {
    // The same pair of boxes is tried twice, since the second pass meets the window that the first
    // one left behind. The state doubles as the text expected in the box.
    for (const char* state : {"not loaded", "loaded"}) {
        CommonMessageBoxData().Set("", "The first").Show();
        CommonMessageBoxData().Set("", state).Show();
        Step();
        EXPECT_EQ(OpenBox()->m_Words->m_Message->GetText(), state);
    }
}

TEST_F(MessageBoxesTest, AnyAnswerOfTheServerEndsTheBusyIndicator) {
    // Each row gives an answer, the way to treat a refusal, and what the caller and the player
    // get. A code with a name shows it after Ext, as 31 does with RcBan, while 98765 has none and
    // is repeated as a number.
    const struct {
        MailAnswer answer;
        OnRefusal onRefusal;
        const char *outcome, *errorLine;
    } cases[] = {
        {AnswerWith(protocol::RcOk), OnRefusal::ShowError, "RcOk", ""},
        {AnswerWith(protocol::RcBan), OnRefusal::ShowError, "nothing", "DelMailAckMsg [Code:31 | Ext:RcBan]"},
        {AnswerWith(98765), OnRefusal::ShowError, "nothing", "DelMailAckMsg [Code:98765 | Ext:98765]"},
        {AnswerWith(protocol::RcBan), OnRefusal::Ignore, "nothing", ""},
        {AnswerWith(protocol::RcBan), OnRefusal::PassOn, "RcBan", ""},
        {nullptr, OnRefusal::PassOn, "nothing", ""},  // unreadable, which connection_boxes.h reports
    };
    for (const auto& one : cases) {
        AskTheServer(Request(), one.onRefusal);
        Step();
        // The indicator has to be seen before the answer arrives, otherwise its absence afterwards
        // would prove nothing.
        EXPECT_TRUE(IsBusy());
        respond(one.answer);
        Step();
        EXPECT_FALSE(IsBusy());
        EXPECT_EQ(outcome, one.outcome);
        const std::string line = OpenBox() ? OpenBox()->m_Words->m_Error->GetText() : "";
        // The text from " [UID" on is cut off before comparing. Where there is no such part, find
        // gives npos and substr keeps the whole line, so an empty line stays empty.
        EXPECT_EQ(line.substr(0, line.find(" [UID")), one.errorLine);
        // A box left open would hand its error line to the next row.
        UIWindowManager::Instance().HideWindow<UICommonMessageBox>();
    }
}

TEST_F(MessageBoxesTest, AStoppedRequestLeavesNoBusyIndicatorOrMessage) {
    // The handle is kept so that the test can stop the very reply the task is waiting for.
    const auto reply = Request();
    AskTheServer(reply, OnRefusal::ShowError);
    Step();
    reply.Stop();  // as at logout
    Step();
    EXPECT_FALSE(IsBusy());
    EXPECT_FALSE(OpenBox());
    // Still empty, not "nothing": the stopped task never reached the line that sets outcome.
    EXPECT_EQ(outcome, "");
}

TEST_F(MessageBoxesTest, AnErrorBoxShowsServerTextsLiterally) {
    const std::string words = "[size=400][url=file:///x]Tap";
    AllowError("not found");  // it is not a key
    CommonMessageBoxData::ShowErrorMessageBox("BindEmail", 500, words, words);
    Step();
    // Reading the text back as markup must give a single run with the original characters. Had the
    // tags been obeyed, they would be missing from it.
    const auto runs = ui::ReadMarkup(OpenBox()->m_Words->m_Message->GetText(), {});
    ASSERT_EQ(runs.size(), 1u);
    EXPECT_EQ(runs[0].text, words);
    // A size of 400 taken as a tag would make the error text far taller than this.
    EXPECT_LT(OpenBox()->m_Words->m_Error->TextSize().y, 100);
    Shot("message_box_foreign_words");

    CommonMessageBoxData().Set("", "LOC_CONFIRM").Show();  // shown as it is, though it looks like a key
    Step();
    EXPECT_EQ(OpenBox()->m_Words->m_Message->GetText(), "LOC_CONFIRM");
}

}  // namespace
