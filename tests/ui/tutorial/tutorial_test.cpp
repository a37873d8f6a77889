// Cases of tutorials that content/scripts/guide.txt does not test: conditions for the start, jumps, pauses, and errors.
#include "sandbox/features/tutorial.h"
#include "protocol/crew/crew.pb.h"
#include "protocol/player/tutorial.pb.h"

#include "config/campaign_level_raw.h"
#include "config/crews_info_raw.h"
#include "config/tutorial_raw.h"
#include "engine/ui/transition.h"
#include "protocol/battle/battle_settings.pb.h"
#include "sandbox/books/books.h"
#include "sandbox/books/crews.h"
#include "scenes/lobby_scene_view.h"
#include "services/account/custom_data_service.h"
#include "services/crews/crew_service.h"
#include "services/owner_test.h"
#include "services/tutorial/tutorial_service.h"
#include "ui/framework/ui_layers.h"
#include "ui/framework/world_to_ui.h"
#include "ui/lobby/lobby_window.h"
#include "ui/mail/mail_window.h"
#include "ui/story/dialog_config.h"
#include "ui/tutorial/flow_steps.h"
#include "ui/tutorial/guide_finger_window.h"
#include "ui/tutorial/tutorial_controller.h"
#include "ui/tutorial/tutorial_manager.h"
#include "ui/tutorial/written_asset.h"

namespace {

constexpr int kGuide = 900;

struct TutorialTest : OwnerTest {
    TutorialTest() {
        EnterWithShips({Ship(1, 101)});
        UIWindowManager::Instance().NavToShowWindow<UILobbyWindow>();
        Step(1);
        tutorial_raw::GetData(kGuide)->trigger_page_url = "";  // started by the tests, not by the lobby
        Server([](sandbox::Player& player) { sandbox::OpenTutorial(player, kGuide); });
    }

    void SetSteps(const std::string& steps) {
        WriteOver<TutorialGuideConfigAsset>(kit, "Prefab/Guide/Tutorial/MailGuide.asset",
                                            "StepConfigs = [ " + steps + " ]");
    }
    void Play(const std::string& steps) {
        SetSteps(steps);
        ASSERT_TRUE(tutorials.TryStartTutorial(kGuide, Guard(this, [this] { ++completions; })));
        Step();
    }
    static std::string FingerAt(const std::string& child, const std::string& more = "") {
        return R"({ Url = "ui://Lobby/Component_MainUI", ChildPath = [ { Name = ")" + child + "\" } ] " + more + " }";
    }

    int StepIndex() const { return Need(tutorials.CurrentTutorialController(), "tutorial").CurrentStepIndex(); }
    static ui::Object& MailButton() {
        return *UIWindowManager::Instance().GetWindow<UILobbyWindow>()->GetComponent()->GetChild("Button_Mail");
    }
    static bool TapOpensMail() {
        Tap(MailButton());
        Step(1);
        return UIWindowManager::Instance().GetWindow<UIMailWindow>();
    }

    TutorialManager& tutorials = TutorialManager::Instance();
    AssetLoadKit kit;
    int completions = 0;
};

TEST_F(TutorialTest, ATutorialStartsOnlyIfItsTriggerFitsAndNoOtherRuns) {
    int events = 0;
    const auto coins = [&] { return sandbox::CountOf(*sandbox.FindPlayer(kPlayer), 2); };
    const int64_t before = coins();
    tutorials.OnCompleted.Add(this, [&] { ++events; });
    SetSteps("{ StepType = SyncFinishTutorial }");
    const std::string lobby = UIWindowManager::Instance().GetUrl<UILobbyWindow>();
    EXPECT_FALSE(tutorials.TryStartTutorialFromPage(""));
    tutorial_raw::GetData(kGuide)->trigger_page_url = "ui://Lobby/Component_MainUI";

    EXPECT_FALSE(tutorials.TryStartTutorialFromPage(UIWindowManager::Instance().GetUrl<UIMailWindow>()));
    tutorial_raw::GetData(kGuide)->trigger_param_type = 1;  // the player has no star in the first level
    tutorial_raw::GetData(kGuide)->trigger_param1 = 1101;
    EXPECT_FALSE(tutorials.TryStartTutorialFromPage(lobby));
    tutorial_raw::GetData(kGuide)->trigger_param_type = 0;
    EXPECT_TRUE(tutorials.TryStartTutorialFromPage(lobby));
    EXPECT_FALSE(tutorials.TryStartTutorial(kGuide)) << "the first is still loading";

    Do("quickly see ClaimItems");
    EXPECT_EQ(events, 1);
    EXPECT_EQ(coins() - before, 1000);
    EXPECT_FALSE(tutorials.TryStartTutorial(kGuide));
    EXPECT_TRUE(sandbox.FindPlayer(kPlayer)->Role().tutorial_opens().empty());
}

TEST_F(TutorialTest, StartsAtANamedStepWithoutRaisingOnCompleted) {
    int events = 0;
    tutorials.OnCompleted.Add(this, [&] { ++events; });
    tutorial_raw::GetData(kGuide)->type = protocol::TutorialRaidTier;
    SetSteps(R"({ StepType = ClickNextStep } { StepType = ClickNextStep, Name = "Last" })");
    EXPECT_FALSE(tutorials.TryStartTutorial(protocol::TutorialRaid));
    EXPECT_TRUE(tutorials.IsTutorialCompleted(protocol::TutorialRaid)) << "it has no row";

    EXPECT_TRUE(
        tutorials.TryStartTutorialFromStep(protocol::TutorialRaidTier, "Last", Guard(this, [&] { ++completions; })));
    Step();
    EXPECT_EQ(StepIndex(), 1);
    EXPECT_FALSE(tutorials.TryFinishTutorialCurrentStep(protocol::TutorialNewPlayerBattle));
    EXPECT_TRUE(tutorials.TryFinishTutorialCurrentStep(protocol::TutorialRaidTier));
    EXPECT_EQ(completions, 1);
    EXPECT_EQ(events, 0);
}

TEST_F(TutorialTest, TheOpenPageTriggerHasOneTryForEachLogin) {
    SetSteps("{ StepType = ClickNextStep }");
    tutorials.InitOnLogin({});
    EXPECT_FALSE(tutorials.TryTriggerOpenPageTutorial());
    tutorial_raw::GetData(kGuide)->trigger_param_type = 3;
    EXPECT_FALSE(tutorials.TryTriggerOpenPageTutorial());
    tutorials.InitOnLogin({});
    EXPECT_TRUE(tutorials.TryTriggerOpenPageTutorial());
    Step();
    EXPECT_EQ(StepIndex(), 0);
}

TEST_F(TutorialTest, OpeningAWindowOrTheLobbyStartsItsTutorial) {
    SetSteps("{ StepType = ClickNextStep }");
    tutorial_raw::GetData(kGuide)->item_pkg = 0;
    tutorial_raw::GetData(kGuide)->trigger_page_url = "ui://Lobby/Mail_Main";
    EXPECT_TRUE(TapOpensMail());
    EXPECT_TRUE(tutorials.IsPlayingTutorial());
    Do("tap Tab_List/2");
    EXPECT_FALSE(tutorials.IsPlayingTutorial());

    tutorial_raw::GetData(kGuide)->trigger_page_url = "ui://Lobby/Component_MainUI";
    UIWindowManager::Instance().OnClickDeviceBackButton();
    Do("see no Mail_Main \n wait 1");
    EXPECT_TRUE(tutorials.IsPlayingTutorial());
}

TEST_F(TutorialTest, EachRequestGetsItsOwnAnswer) {
    std::vector<std::pair<int, int>> answers;
    auto& service = Service<TutorialService>();
    for (const int id : {kGuide, 399, 399})
        service.SendFinishTutorialIdMsg(id, Guard(this, [&, id](const protocol::FinishTutorialIdAckMsg& answer) {
                                            answers.emplace_back(id, answer.tutorial_id());
                                        }));
    EXPECT_TRUE(service.IsTutorialCompleted(kGuide));
    Step();
    EXPECT_EQ(answers, (std::vector<std::pair<int, int>>{{399, 0}, {kGuide, kGuide}, {399, 399}}));
}

TEST_F(TutorialTest, StepsJumpPauseAndAreSkipped) {
    ExpectError("Step 0 of the tutorial MailGuide is skipped");
    Play(R"({ StepType = BuildingCameraMask }
            { StepType = GoToStep, GoToStepConfig = { GotoStepIndex = 9, SkipConfigs = { IsAnd = true } } }
            { StepType = GoToStep, GoToStepConfig = { GotoStepIndex = 4, SkipConfigs = { IsAnd = true, Configs = [ ] } } }
            { StepType = ClickNextStep }
            { StepType = SetUIVisible, ShowUI = true, IsPauseNextStep = true }
            { StepType = ClickNextStep })");
    EXPECT_EQ(StepIndex(), 4);
    EXPECT_FALSE(TapOpensMail());
    EXPECT_TRUE(tutorials.TryContinuePlayStep());
    EXPECT_FALSE(tutorials.TryContinuePlayStep());
    Step();
    EXPECT_TRUE(TapOpensMail()) << "the tap that ends the step also acts";
    EXPECT_EQ(completions, 1);
}

TEST_F(TutorialTest, SkipConditions) {
    using enum ESkipType;
    Service<TutorialService>().SendFinishTutorialIdMsg(305);
    Server([](sandbox::Player& player) {
        protocol::CrewInfo crew = Crew(71, 11011);
        crew.set_lv(4);
        PutInCrewBag(player, crew);
        PutInCrewBag(player, Crew(72, 12011));  // not assigned to a ship
    });
    const int slot = crews_info_raw::GetData(11011)->slot;
    Finish(Service<CrewService>().SendEquipShipCrewReqMsg(1, slot, 71));
    const auto formation = std::make_shared<protocol::FormationSerialization>();
    for (const int ship : {1, 0, 2}) formation->add_ships()->set_ship_id(ship);
    Service<CustomDataService>().Set(
        fmt::format("Campaign_formation_1_{}", campaign_level_raw::GetData(1101)->formation_num), formation);

    const auto fleetOf = [](int level, int ships) -> TutorialStepSkipConfig {
        return {.SkipType = CampaignFormationShipCount, .CampaignFormationShipCountSkipConfig = {level, ships}};
    };
    const TutorialStepSkipConfig holds{.SkipType = TutorialFinish, .TutorialId = 305};
    const TutorialStepSkipConfig fails{.SkipType = TutorialFinish, .TutorialId = kGuide};
    const struct {
        std::vector<TutorialStepSkipConfig> configs;
        bool all, any;
    } cases[] = {
        {{}, true, false},
        {{{.SkipType = ChapterTaskCompleted}}, true, false},
        {{holds, {.SkipType = None}}, true, true},
        {{fails, holds}, false, true},
        {{fleetOf(1101, 2)}, true, true},
        {{fleetOf(1101, 3), fleetOf(2101, 0), {.SkipType = CombatItemSet}}, false, false},
        {{{.SkipType = CrewSet, .CrewCfgId = 11011},
          {.SkipType = CrewSlot, .CrewSlotType = slot},
          {.SkipType = CrewLevel, .CrewLevel = 4}},
         true,
         true},
        {{{.SkipType = CrewSet, .CrewCfgId = 12011},
          {.SkipType = CrewSlot, .CrewSlotType = slot + 1},
          {.SkipType = CrewLevel, .CrewLevel = 5}},
         false,
         false},
    };
    for (const auto& test : cases)
        for (const bool isAnd : {true, false}) {
            TutorialStepSkipCondition condition;
            condition.Init({isAnd, {test.configs}});
            EXPECT_EQ(condition.IsCanSkip(), isAnd ? test.all : test.any) << &test - cases;
        }
}

TEST_F(TutorialTest, AMissingTargetEndsTheTutorialAndUnlocksTheScreen) {
    ExpectError("Finger find target object failed at path: /Button_Grog");
    Play(R"({ StepType = AdvancedDialog, AdvancedDialogStep = { DialogConfigPath = "MailGuide/Tab.asset",
              ShowFinger = true, FingerConfig = )" +
         FingerAt("Button_Grog") + " } }");
    Do("wait 12");
    EXPECT_FALSE(TapOpensMail());
    Do("wait 3 \n expect no DialogBox");
    EXPECT_FALSE(tutorials.IsPlayingTutorial());
    EXPECT_EQ(completions, 0);
    EXPECT_TRUE(TapOpensMail());
}

TEST_F(TutorialTest, TheBackKeyIsLockedWithTheTouches) {
    const auto backLeavesMail = [] {
        UIWindowManager::Instance().OnClickDeviceBackButton();
        Step(1);
        const auto* mail = UIWindowManager::Instance().GetWindow<UIMailWindow>();
        return !mail || !mail->VisibleInHierarchy();
    };
    ASSERT_TRUE(TapOpensMail());
    TutorialManager::SetTouchable(false);
    EXPECT_FALSE(backLeavesMail());
    TutorialManager::SetTouchable(true);
    EXPECT_TRUE(backLeavesMail());
}

TEST_F(TutorialTest, AnOptionalGuideFingerLetsTapsThrough) {
    Play("{ FingerStep = " + FingerAt("List_Res", ", IsForce = false") + " }");
    Step(1.5);
    Do("see Guide_Finger");
    EXPECT_TRUE(TapOpensMail());
    Do("expect no Guide_Finger \n tap Tab_List/2 \n expect Tab_List/2 is selected");
    EXPECT_FALSE(tutorials.IsPlayingTutorial());
    EXPECT_EQ(completions, 0);
}

TEST_F(TutorialTest, AGuideFingerFollowsItsTargetAndBlocksTapsWhileHidden) {
    Play("{ FingerStep = " + FingerAt("Button_Mail") + " }");
    Step(1.5);
    tutorials.SetTutorialCurrentStepVisible(false);
    EXPECT_FALSE(TapOpensMail());
    tutorials.SetTutorialCurrentStepVisible(true);
    MailButton().SetPosition(900, 500);
    Step();
    EXPECT_TRUE(TapOpensMail());
    EXPECT_EQ(completions, 1);
}

TEST_F(TutorialTest, TheDarkOverlayFadesWithoutBlockingTouches) {
    const ui::Component& layer = *UILayerManager::Instance().GetLayer(UILayerOrder::TUTORIAL);
    Play("{ FingerStep = " + FingerAt("Button_Mail") + " }");
    Step(1.5);
    Tap(MailButton());
    Step(0.1);
    ASSERT_EQ(layer.ChildCount(), 1);
    EXPECT_TRUE(layer.GetChildAt(0)->Visible());
    EXPECT_FALSE(layer.GetChildAt(0)->Touchable());
    Step(0.5);
    EXPECT_EQ(layer.ChildCount(), 0);
}

// The mail button is covered by another button, and is smaller than the ring.
TEST_F(TutorialTest, OnlyTapsInsideTheHighlightedAreaCount) {
    const struct {
        const char* mask;
        Vector2 place;  // relative to the button's centre
        bool counts;
    } cases[] = {{"RECTANGLE", {0, 0}, true},    {"RECTANGLE", {48, 48}, true}, {"RECTANGLE", {0, -76}, true},
                 {"RECTANGLE", {0, -84}, false}, {"CIRCLE", {48, 48}, true},    {"CIRCLE", {84, 0}, false}};
    ui::Component& lobby = *UIWindowManager::Instance().GetWindow<UILobbyWindow>()->GetComponent();
    ui::Object& other = *lobby.GetChild("Button_ButtonPanel");
    MailButton().SetPosition(900, 500);
    other.SetPosition(920, 500);
    tutorial_raw::GetData(kGuide)->item_pkg = 0;
    int wanted = 0;
    for (const auto& test : cases) {
        Server([](sandbox::Player& player) { sandbox::OpenTutorial(player, kGuide); });
        Play("{ FingerStep = " + FingerAt("Button_Mail", fmt::format(", FingerMaskType = {}", test.mask)) + " }");
        Step(1.5);
        const Vector2 at = MailButton().LocalToStage(MailButton().Size() / 2.0f) + test.place;
        Do(fmt::format("tap {:.0f},{:.0f}", at.x, at.y));
        const auto* mail = UIWindowManager::Instance().GetWindow<UIMailWindow>();
        EXPECT_EQ(mail && mail->VisibleInHierarchy(), test.counts) << &test - cases;
        EXPECT_EQ(completions, wanted += test.counts) << &test - cases;
        if (!test.counts) tutorials.DropTutorial();
        else UIWindowManager::Instance().OnClickDeviceBackButton();
        Do("see no Mail_Main");
    }
}

TEST_F(TutorialTest, AGuidedTapIgnoresADisabledButton) {
    Play("{ FingerStep = " + FingerAt("Button_Mail") + " }");
    Step(1.5);
    MailButton().SetEnabled(false);
    EXPECT_FALSE(TapOpensMail());
    MailButton().SetEnabled(true);
    EXPECT_TRUE(TapOpensMail());
}

TEST_F(TutorialTest, AHighlightGlowsAsLongAsItsDialogLasts) {
    WriteOver<DialogConfigAsset>(
        kit, "Prefab/Dialog/MailGuide/Tab.asset",
        R"(DialogActionList = [ { ActionType = Narrator, DialogLocId = "LOC_DIALOG_MAIL_YES" } ])");
    Play(R"({ StepType = AdvancedDialog, AdvancedDialogStep = { DialogConfigPath = "MailGuide/Tab.asset",
              ShowTransition = true, TransitionPath = )" +
         FingerAt("Button_Mail") + " } }");
    auto& button = dynamic_cast<ui::Component&>(MailButton());
    Step(1.5);
    Shot("guide_highlight");
    EXPECT_TRUE(button.GetChild("Highlight")->IsActiveInHierarchy());
    EXPECT_TRUE(button.GetTransition("TutorialMG")->IsPlaying());
    Do("tap DialogBox \n see no DialogBox \n wait 0.5");
    EXPECT_FALSE(button.GetChild("Highlight")->IsActiveInHierarchy());
    EXPECT_FALSE(button.GetTransition("TutorialMG")->IsPlaying());
    EXPECT_EQ(completions, 1);
}

TEST_F(TutorialTest, AGuideFingerEndsOnlyByATapInsideItsRectangle) {
    const auto show = [](float x, Callback<void()> onEnd) {
        UIGuideFingerWindow::ShowFinger(Vector2(x, 500), {100, 100}, 135, true, {}, onEnd);
    };
    show(300, Guard(this, [&] { show(700, Guard(this, [&] { ++completions; })); }));
    Do("see Guide_Finger \n tap 750,550 \n tap 350,550 \n see Guide_Finger");
    EXPECT_EQ(completions, 0);
    Do("tap 750,550 \n see no Guide_Finger");
    EXPECT_EQ(completions, 1);
}

TEST_F(TutorialTest, OpensAPageBehindABlackScreen) {
    Play(R"({ StepType = OpenPage, OpenPageStep = { Url = "ui://Lobby/Mail_Main" } })");
    Do("see no Component_ScreenFade \n tap Tab_List/2 \n expect Tab_List/2 is selected");
    EXPECT_EQ(completions, 1);
}

TEST_F(TutorialTest, ATutorialEndsWhenItsBuildingIsMissing) {
    Play("{ StepType = CameraFocusBuilding, FocusBuildingStep = { CfgId = 99 } }");
    EXPECT_FALSE(tutorials.IsPlayingTutorial());
    EXPECT_TRUE(TapOpensMail());
    EXPECT_EQ(completions, 0);
}

TEST_F(TutorialTest, ARefusedFinishEndsTheTutorialAndUnlocksTheScreen) {
    sandbox.RefuseNext("FinishTutorialIdMsg");
    Play("{ StepType = SyncFinishTutorial }");
    EXPECT_FALSE(tutorials.IsPlayingTutorial());
    Do("tap Confirm");
    EXPECT_TRUE(TapOpensMail());
    EXPECT_EQ(completions, 0);
}

TEST_F(TutorialTest, OnlyTheLastStepStartsAnotherTutorial) {
    constexpr int kNext = 330;
    Server([](sandbox::Player& player) {
        player.Role().clear_tutorial_finishs();
        sandbox::OpenTutorial(player, kNext);
    });
    const std::string trigger = fmt::format("{{ StepType = TriggerTutorial, TutorialId = {} }}", kNext);
    Play(trigger + " { StepType = ClickNextStep }");
    EXPECT_TRUE(tutorials.IsPlayingTutorial(protocol::TutorialNone));
    tutorials.DropTutorial();
    Play(trigger);
    EXPECT_EQ(completions, 1);
    EXPECT_TRUE(tutorials.IsPlayingTutorial(protocol::TutorialRaidMain));
}

TEST_F(TutorialTest, ARefusedStartPlaysNothingAndLocksNothing) {
    sandbox.RefuseNext("StartTutorialIdMsg");
    Play("{ StepType = SetUIVisible }");
    Do("tap Confirm");
    EXPECT_TRUE(TapOpensMail());
    EXPECT_EQ(completions, 0);
}

TEST_F(TutorialTest, NoStepFollowsALogout) {
    Play("{ StepType = SetUIVisible } { StepType = SetUIVisible, WaitBeforeStepCompleted = 2 }");
    EXPECT_FALSE(MailButton().IsActiveInHierarchy());
    tutorials.ClearOnLogout();
    Step(3);
    EXPECT_TRUE(MailButton().IsActiveInHierarchy());
    EXPECT_EQ(completions, 0);
}

using TutorialInPortTest = ClientTest;

// The finger disappears with the scene, as after a tap.
TEST_F(TutorialInPortTest, ThePlayerCanLogInAgainAfterALogoutDuringAStep) {
    Do("player fresh \n scene Port \n see Button_Mail");
    TutorialManager::Instance().TriggerStartTutorialForTest(kGuide, 1);
    Do("see Guide_Finger");
    LobbySceneView::Logout();
    Do("scene Login \n tap LoginStart \n scene Port \n tap Button_Mail \n see Mail_Main");
}

TEST_F(TutorialInPortTest, ANewPlayersTutorialStartsAtTheLogin) {
    Do("player fresh \n scene Port \n see Button_Mail");
    LobbySceneView::Logout();
    Do("scene Login \n see LoginStart");
    tutorial_raw::GetData(302)->type = protocol::TutorialNone;
    tutorial_raw::GetData(kGuide)->type = protocol::TutorialPlayerSelectShip;
    Do("open tutorial 900 to fresh \n tap LoginStart \n see DialogBox \n tap DialogBox \n see Pip \n scene Login");
    EXPECT_TRUE(TutorialManager::Instance().IsPlayingTutorial(protocol::TutorialPlayerSelectShip));
}

TEST_F(TutorialInPortTest, AGuideFingerCanPointAtAPlaceInTheScene) {
    Do("player fresh \n scene Port \n see Button_Mail");
    const Vector3 place{0, 0, 0};
    bool hasEnded = false;
    UIGuideFingerWindow::ShowFinger(place, {100, 100}, 135, true, nullptr, {}, Guard(this, [&] { hasEnded = true; }));
    Do("see Guide_Finger");
    const auto [corner, isOffScreen] = Utils::WorldToUIPosition(Board(), place);
    ASSERT_FALSE(isOffScreen);
    const auto tapAt = [](Vector2 at) { Do(fmt::format("tap {:.0f},{:.0f}", at.x, at.y)); };
    tapAt(corner - Vector2(20));
    EXPECT_FALSE(hasEnded);
    tapAt(corner + Vector2(80));
    EXPECT_TRUE(hasEnded);
}

}  // namespace
