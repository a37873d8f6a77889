// Commands for tutorials, and for playing a story that no button opens:
//
//     skip the tutorials
//     follow the guide to Campaign_Result
//     open tutorial 900 to admiral
//     start tutorial 900
//     play story Homecoming
#include "sandbox/features/tutorial.h"
#include "battle/battle.h"
#include "battle/records/battle_info.h"
#include "client/commands/follow_guide.h"
#include "client/commands/other_players.h"
#include "client/script/command.h"
#include "client/script/hands.h"
#include "client/script/things.h"
#include "client/script/waiting.h"
#include "engine/ui/stage.h"
#include "ui/framework/ui_layers.h"
#include "ui/story/story_info_window.h"
#include "ui/tutorial/tutorial_manager.h"

namespace {

void SkipTutorials(const Arguments&) {
    sandbox::LetNewcomersSkipTutorials(Need(Game::Current(), "game").Sandbox().world);
}

// Returns the centre of the pointing finger, unless taps are blocked there.
std::optional<Vector2> PointOfFinger() {
    const ui::Object* finger = Thing("Guide_Finger").Shown();
    if (!finger) return std::nullopt;
    const Vector2 point = finger->LocalToStage(finger->Bounds()).Center();
    const ui::Object* touched = ui::Stage::Instance().Root().HitTest(point);
    const bool isLocked = !touched || touched == UILayerManager::Instance().GetLayer(UILayerOrder::TUTORIAL_MASK);
    return isLocked ? std::nullopt : std::optional(point);
}

void FollowGuide(const Arguments& say) {
    const Thing end(say[0]);
    const auto isThere = [&] {
        if (end.Seen()) return true;
        TapWhereAsked();
        return false;
    };
    WaitUntil(isThere, "the guide does not lead there", 300, kAtTimes);
}

void OpenTutorialTo(const Arguments& say) {
    sandbox::Sandbox& servers = Need(Game::Current(), "game").Sandbox();
    servers.Do([&] { sandbox::OpenTutorial(Need(servers.FindPlayer(say.Text(1)), "such player"), say.Whole(0)); });
}

}  // namespace

void TapWhereAsked() {
    constexpr double kLook = 0.4;  // seconds that a player needs to notice the finger
    if (PointOfFinger()) StepFrames(kLook);
    if (const auto point = PointOfFinger()) return TapAt(*point);
    // Tutorial battles have no button for the automatic mode, so tap the highlighted target.
    const bool isLent = BattleManager::sInstance && Battle().Info().IsTutorialMode();
    if (ui::Object* target = isLent ? Thing("AtkColorHint/TouchArea").Touchable() : nullptr)
        return TapAt(TouchPoint(*target).value());
    for (const char* next : {"DialogBox", "Story_Main/Button_Start", "Story_Info/SkipButton"})
        if (ui::Object* button = Thing(next).Touchable()) return TapAt(TouchPoint(*button).value());
}

GATHERED(ScriptCommands& commands) {
    commands.AddSetting("skip the tutorials", SkipTutorials);
    commands.Add("follow the guide to THING", FollowGuide);
    commands.Add("open tutorial NUMBER to PLAYER", OpenTutorialTo);
    commands.Add("start tutorial NUMBER", [](const Arguments& say) {
        if (!TutorialManager::Instance().TryStartTutorial(say.Whole(0))) throw std::runtime_error("it cannot start");
    });
    commands.Add("play story NAME", [](const Arguments& say) { UIStoryInfoWindow::ShowDialog(say.Text(0), {}); });
}
