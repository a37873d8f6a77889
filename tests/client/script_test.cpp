// Scripts must do what they say, and above all fail when they should.
#include "client/script/script.h"

#include <gmock/gmock.h>

#include "client/mouse_wheel.h"
#include "client/script/hands.h"
#include "engine/files.h"
#include "engine/fingers.h"
#include "engine/frame.h"
#include "engine/random.h"
#include "engine/render/camera.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/button.h"
#include "engine/ui/input.h"
#include "engine/ui/list.h"
#include "engine/ui/long_press.h"
#include "engine/ui/packages.h"
#include "engine/ui/pinch.h"
#include "framework/time_manager.h"
#include "game_fixture.h"
#include "sandbox/data_host.h"
#include "sandbox/sandbox.h"
#include "sandbox/world.h"
#include "services/bag/universal_bag_service.h"
#include "services/profile/promo_code_service.h"
#include "ui/common/bundled_pictures.h"
#include "ui/common/toast.h"

namespace {

using testing::HasSubstr;

// A virtual list of a hundred docks, each with a name and a button, and a chart beside it.
struct Scripts : GameTest {
    Scripts() {
        ui::Component& board = Board();
        ui::Packages::Instance().Add(R"(<package name="Yard" id="yardyard">
            <component name="Dock" id="d" size="600,100">
              <rich name="Name" left="0" top="0" size="300,100"/>
              <use name="Launch" type="Common/Button_Common" text="LOC_CONFIRM" left="320" top="10" size="240,80"/>
            </component>
            <component name="Main" id="m" size="1920,1080">
              <list name="Docks" item="Dock" left="100" top="100" size="600,450"/>
              <use name="Chart" type="Common/Button_Common" left="900" top="100" size="600,600"/>
              <input name="Course" left="900" top="800" size="600,80"/>
            </component></package>)",
                                     nullptr);
        auto* main = ui::CreateAs<ui::Component>("ui://Yard/Main");
        board.AddChild(main);
        chart = main->GetChild("Chart");
        docks = dynamic_cast<ui::List*>(main->GetChild("Docks"));
        docks->SetVirtual();
        docks->renderer = Guard(this, [this](int index, ui::Object& item) {
            const auto& dock = dynamic_cast<ui::Component&>(item);
            dock.GetChild("Name")->SetText(fmt::format("Dock [b]{}[/b]", index + 1));
            dock.GetChild("Launch")->SetEnabled(index != 12);
            dock.GetChild("Launch")->onClick.Add(this, [=, this] { heard += fmt::format("{} ", index + 1); });
        });
        docks->SetItemCount(100);
    }

    static std::string FailureOf(const std::string& script) {
        try {
            Do(script);
        } catch (const std::exception& error) {
            return error.what();
        }
        return "none";
    }

    ui::List* docks;
    ui::Object* chart;
    std::string heard;
};

TEST_F(Scripts, FindRowsByNumberAndByTextAndScrollThere) {
    Do(R"(expect Docks has 100 rows
          tap Launch  # the first
          tap Docks/60/Launch
          tap Main/Docks/"Dock 7"/Launch
          tap Docks/-1/LOC_CONFIRM
          tap Docks/"Dock 4*2"/Launch
          tap Docks/13/Launch if there
          expect Docks/13/Launch is grey
          expect Docks/99/Name reads "Dock 99"
          expect no Docks/"Dock 101")");
    EXPECT_EQ(heard, "1 60 7 100 42 ");
}

TEST_F(Scripts, HoldDragPinchAndTurnTheWheel) {
    ui::LongPress press(*chart);
    ui::Pinch pinch(*chart);
    press.onAction.Add(this, [&] { heard += "held "; });
    chart->onClick.Add(this, [&] { heard += "tapped "; });
    pinch.onEnd.Add(this, [&] { heard += fmt::format("{:.2f} ", pinch.Scale()); });
    Do("hold Chart \n hold Chart for 0.5 \n pinch Chart by 2 \n pinch Chart by 0.5 \n wheel Chart by 2");
    EXPECT_EQ(heard, "held tapped 2.00 0.50 1.56 ");

    const Vector2 place = ToPixels(PointOf("Chart"));
    MouseWheel::Instance().Turn(place, 2);
    MouseWheel::Instance().GiveWay();  // clicks during the zoom
    Fingers::Instance().Down(0, place);
    Fingers::Instance().Up(0, place);
    EXPECT_EQ(heard, "held tapped 2.00 0.50 1.56 1.00 tapped ");

    Do("wheel Docks by -3");
    EXPECT_EQ(docks->Scrolled().y, 360);
    Do("drag 200,400 by 0,-200");
    EXPECT_NEAR(docks->Scrolled().y, 560, 25);  // the list starts scrolling only after a small movement
}

TEST_F(Scripts, HoldBeforeTheyDrag) {
    ui::LongPress press(*chart);
    press.onAction.Add(this, [&] { heard += "held "; });
    Vector2 lifted{};
    Fingers::Instance().OnFingerUp.Add(this, [&](const Finger& finger) { lifted = finger.position; });
    Do("drag Chart to 1700,900");
    EXPECT_EQ(heard, "");
    Do("hold Chart and drag to 1800,1000");
    EXPECT_EQ(heard, "held ");
    EXPECT_EQ(lifted, ToPixels({1800, 1000}));
}

TEST_F(Scripts, PressKeysAndSeeWhatIsSelected) {
    auto& course = dynamic_cast<ui::Input&>(*chart->Parent()->GetChild("Course"));
    course.onSubmit.Add(this, [&] { heard = course.GetText(); });
    Do("type Course \"due north\" \n enter");
    EXPECT_EQ(heard, "due north");

    Do("expect Chart is not selected");
    EXPECT_THAT(FailureOf("expect Chart is selected"), HasSubstr(R"(it is "not selected")"));
    dynamic_cast<ui::Button&>(*chart).kind = ui::ButtonKind::Check;
    Do("tap Chart \n expect Chart is selected");
}

TEST_F(Scripts, TheSameSeedRepeatsRandomResults) {
    const auto luck = [&](int seed) {
        Do(fmt::format("seed {}", seed));
        return std::pair(Random::Instance().Range(0, 1'000'000), sandbox.world.Dice().Between(0, 1'000'000));
    };
    const auto first = luck(7), other = luck(8);
    EXPECT_EQ(luck(7), first);
    EXPECT_NE(other.first, first.first);
    EXPECT_NE(other.second, first.second);
}

TEST_F(Scripts, AFailedScriptReportsTheReasonAndTheScreen) {
    const std::pair<const char*, const char*> cases[] = {
        {"tap Launch \n tip Launch", "line:2:  tip Launch: there is no such command"},
        {"drag Chart", "drag PLACE by DISTANCE"},
        {"see \"Dock", "a quote is not closed"},
        {"call nobody", "there is no such script"},
        {"wait long", "long is no number"},
        {"within 1 see Harbour", "line:1: see Harbour: Harbour is not there"},
        {"within 1 see no Chart", "it does not go"},
        {"expect no Docks/\"Dock 77\"", "it is there"},
        {"within 1 tap Docks/13/LOC_CONFIRM", "no finger reaches it"},
        {"expect Docks/2/Name reads \"Dock\"", R"(it is "Dock 2", not "Dock")"},
        {"expect Docks has 99 rows", "Main: Docks (100 rows), Name=\"Dock "},
        {"open Lobby/Help_Forge_Main \n within 1 see Chart", "Chart is covered"},
        {"see LOC_MISSPELT", "LOC_MISSPELT"},
    };
    AllowError("LOC_MISSPELT");
    for (const auto& [script, complaint] : cases) EXPECT_THAT(FailureOf(script), HasSubstr(complaint));
    EXPECT_EQ(heard, "");  // an invalid script does not start
}

TEST_F(Scripts, FailOnAnErrorInTheLogUnlessTheyExpectIt) {
    chart->onClick.Add(this, [] { LogError("run aground"); });
    EXPECT_THAT(FailureOf("tap Chart"), HasSubstr("nobody expected these errors:\nrun aground"));
    EXPECT_EQ(FailureOf("expect error \"aground\" \n tap Chart"), "none");
}

TEST_F(Scripts, WaitForAnswersButNotForAToastToGo) {
    EnterGame("admiral");
    auto& codes = Service<PromoCodeService>();
    chart->onClick.Add(this, [&] { codes.SendExchangePromoCodeReqMsg("nonsense").WithoutWaiting(); });
    codes.OnExchangePromoCodeAckMsgRsp.Add(this, [&](const auto& answer) {
        heard += protocol::RetCode_Name(answer.ret()) + " ";
        Toast{"Answered"}.Show();
    });
    Do("refuse next ExchangePromoCode with RcBan \n tap Chart");
    EXPECT_EQ(heard, "RcBan ");
    EXPECT_EQ(FindText("\"Answered\""), "Answered");

    heard.clear();
    Do("delay next ExchangePromoCode by 5 \n tap Chart \n wait 4");
    EXPECT_EQ(heard, "");
    Do("wait 1.5");
    EXPECT_NE(heard, "");
}

using ScriptsInThePort = ClientTest;

TEST_F(ScriptsInThePort, ReachTheSceneWithWheelFingerAndBackKey) {
    Do("player admiral \n scene Port");
    const Camera& camera = *Camera::Main();
    const float usual = camera.fieldOfView;
    Do("wheel 960,540 by 3");
    const float closer = camera.fieldOfView;
    EXPECT_LT(closer, usual - 5);
    Do("wheel 960,540 by -3");
    EXPECT_GT(camera.fieldOfView, closer + 5);

    Do("drag @Quay2 to @Quay3");  // the ground follows the finger, and the quays are 20 apart
    EXPECT_NEAR(camera.Owner().Position().x, -40, 3);

    Do("open Lobby/Help_Forge_Main \n back \n see no Help_Forge_Main");
    Do("load scene Login \n see LoginStart");
}

TEST_F(ScriptsInThePort, ShipDownloadWindowPaysItsReward) {
    Do("player admiral \n scene Port \n open Common/AssetsLoading_Main_Transition");
    Shot("ship_download");
    EXPECT_THAT(sandbox.dataHost.TakeRequests(), testing::Contains("pictures/AssetsLoading/ResDownload.webp"));
    const auto silver = [] { return Service<UniversalBagService>().Data().GetItemAmount(2); };
    const auto before = silver();
    Do("tap Rewards/1 \n see no AssetsLoading_Window");
    EXPECT_EQ(silver(), before + 1000);

    ExpectError("There is no picture misspelt");
    LoadBundledPicture("misspelt", {});
    Step();
}

TEST_F(Scripts, LetDaysPassForTheDateButNotForTimers) {
    EnterGame("admiral");
    TimeManager& time = TimeManager::Instance();
    time.DoOnce(700'000, Guard(this, [&] { heard = "the timer"; }));
    const int64_t before = time.ServerMillisecondUtcTimestamp(), frames = Frame::Instance().count;
    Do("pass 2 days \n pass 1 hour \n wait 600");
    EXPECT_NEAR((time.ServerMillisecondUtcTimestamp() - before) / 1000, 49 * 3600 + 600, 5);
    EXPECT_EQ(heard, "");
    EXPECT_LT(Frame::Instance().count - frames, 600 * 10);
}

TEST(ScriptedClient, EndsWithAFailureInAnyOfItsRunsAndKeepsItsFiles) {
    const TestFolder folder;
    const auto play = [&](const std::string& script, const char* options = "") {
        WriteFile(folder.path / "story.txt", script);
        return std::system(fmt::format("'{0}/client' --headless --play {1}/story.txt --data {1}/kept {2} 2>/dev/null",
                                       Folders().readOnly.parent_path().string(), folder.path.string(), options)
                               .c_str());
    };
    WriteFile(folder.path / "look.txt", "within 1 see $1");
    EXPECT_NE(play("call look Harbour \n restart \n wait 0"), 0);
    EXPECT_THAT(ReadFile(folder.path / "kept/client.log").value(), HasSubstr("look.txt:1: see Harbour"));
    EXPECT_NE(play("expect error \"a storm\" \n wait 0"), 0);
    EXPECT_EQ(play("wait 0"), 0);
    EXPECT_EQ(play("expect LoginStart reads \"启航\"", "--language CHS"), 0);
}

}  // namespace
