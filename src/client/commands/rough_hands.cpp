// Commands that simulate a careless player, to find unexpected faults:
//
//     touch 200 things at random      prefers those touched least
//     find the way home               to the port from anywhere, only with actions available to players
//     let requests go wrong           the next ones of many types are refused, late or never answered
//     log out                         at any moment
#include <array>
#include <limits>
#include <map>
#include <span>

#include "base/log.h"
#include "base/log_watch.h"
#include "client/broken_lines.h"
#include "client/commands/follow_guide.h"
#include "client/game.h"
#include "client/script/command.h"
#include "client/script/hands.h"
#include "client/script/things.h"
#include "client/script/waiting.h"
#include "engine/keyboard.h"
#include "engine/random.h"
#include "engine/ui/stage.h"
#include "engine/ui/texts.h"
#include "framework/web/redirect_util.h"
#include "net/network_manager.h"
#include "platform/platform_manager.h"
#include "sandbox/handlers.h"
#include "sandbox/sandbox.h"

namespace {

constexpr int kStepsHome = 400;  // maximum; the way to the port may include a battle

// Must stand before kAbsurdTexts, which copies it: objects in one source file are initialized in
// the order of their definitions.
const std::string kLongText(3000, 'W');
// Texts that parsing, formatting or layout may stumble over: empty or blank ones, a number beyond
// 64 bits, placeholders, unbalanced markup, quotes, and characters that reverse the direction of
// writing.
const std::array<std::string, 12> kAbsurdTexts = {"12",
                                                  "Rough [b]{0} 龍",
                                                  "",
                                                  "-1",
                                                  "99999999999999999999",
                                                  " \t ",
                                                  kLongText,
                                                  "%s%n{}{1}",
                                                  "[color=#ff][/b]]]",
                                                  "';--\"\\../",
                                                  "\u202e\u200d🏴‍☠️",
                                                  "1e9"};

// Touches so far by name on the screen. Things with the same name share a count, and the counts
// outlast a command, so a second "touch COUNT things at random" continues where the first ended.
std::map<std::string, int> sTouches;

// Callers rely on results from 0 to sides - 1, both as an index and as a condition: Dice(2) is
// true half the time, Dice(3) two times in three. The numbers come from the generator that "seed
// NUMBER" sets.
int Dice(int sides) { return Random::Instance().Range(0, sides); }
template <class T>
const T& AnyOf(std::span<const T> list) {
    // The list must not be empty, for there would be no valid index.
    return list[Dice(static_cast<int>(list.size()))];
}
Vector2 AnyPoint() {
    const Vector2 size = ui::Stage::Instance().Root().Size();
    return {Random::Instance().Range(0.0f, size.x), Random::Instance().Range(0.0f, size.y)};
}

void PressBack() {
    LogInfo("Rough hands press back");
    Keyboard::Instance().Press(Key::Escape);
    Wait(0.55);  // the game accepts Escape only every half second
}

// Needs an object that can be touched right now, such as one from TouchableThings, because the
// touch point is used without a check.
void Touch(ui::Object& object) {
    const std::string name = NameOnScreen(object);
    ++sTouches[name];
    LogInfo("Rough hands touch {}", name);
    // Kind, name and point are all read before the first tap. That tap may close the window with
    // the object in it, so the object must not be used afterwards.
    const bool isInput = dynamic_cast<ui::Input*>(&object) != nullptr;
    const Vector2 point = *TouchPoint(object);
    // One roll chooses the manner: 0 holds, 1 taps twice, 2 taps seven times, and 3 to 11 tap
    // once.
    const int how = Dice(12);
    if (how == 0) HoldAt(point, 1.2);
    else TapOnceMoreAt(point);
    const int more = how == 1 ? 1 : how == 2 ? 6 : 0;
    for (int tap = 0; tap < more; ++tap) TapOnceMoreAt(point);
    if (!isInput) return;
    // The text goes to the stage, not to the object, so it depends on the tap above to have chosen
    // the input.
    ui::Stage::Instance().Type(AnyOf<std::string>(kAbsurdTexts));
    if (Dice(2)) ui::Stage::Instance().Press(ui::Key::Enter);
}

void TouchLeastTouched() {
    const std::vector<ui::Object*> things = TouchableThings();
    // With nothing to touch, either follows a tutorial's finger or goes back, so that the screen
    // has a chance to change.
    if (things.empty()) return Dice(2) ? TapWhereAsked() : PressBack();
    std::vector<ui::Object*> least;
    // Starting at the maximum makes the first thing always qualify, so the list of candidates
    // cannot be empty at the end.
    int touches = std::numeric_limits<int>::max();
    for (ui::Object* thing : things) {
        // A name not met before is entered with 0, which puts new things ahead of all that were
        // touched.
        const int count = sTouches[NameOnScreen(*thing)];
        if (count > touches) continue;
        // A lower count discards the candidates so far, an equal one joins them: of things with
        // counts 2, 1, 1 and 3, the second and third remain.
        if (count < touches) least.clear();
        touches = count;
        least.push_back(thing);
    }
    Touch(*least[Dice(static_cast<int>(least.size()))]);
}

// Ignores the counts when choosing, but Touch still raises them.
void TouchAnything() {
    const std::vector<ui::Object*> things = TouchableThings();
    if (things.empty()) TapOnceMoreAt(AnyPoint());
    else Touch(*things[Dice(static_cast<int>(things.size()))]);
}

void Drag() {
    const Vector2 from = AnyPoint(), to = AnyPoint();
    LogInfo("Rough hands drag from {:.0f},{:.0f} to {:.0f},{:.0f}", from.x, from.y, to.x, to.y);
    DragBetween(from, to, Dice(4) ? 0 : 1.2);
}

void Pinch() {
    const Vector2 center = AnyPoint();
    LogInfo("Rough hands pinch at {:.0f},{:.0f}", center.x, center.y);
    PinchAt(center, Dice(2) ? 3.0f : 0.3f);
}

void TouchAtRandom(const Arguments& say) {
    // The store logs this when the player buys something again before the first purchase is paid.
    AllowError("Exist duplication depending recharge product");
    // Keeps links from leaving the game: they are only logged. The command does not restore the
    // former opener.
    RedirectUtil::systemOpener = [](const std::string& url) { LogInfo("Rough hands would open {}", url); };
    for (int left = say.Whole(0); left > 0; --left) {
        // Of 20 rolls, 13 touch the least touched, 3 touch anything, 1 taps or pinches anywhere, 2
        // drag, and 1 presses back.
        const int what = Dice(20);
        if (what < 13) TouchLeastTouched();
        else if (what < 16) TouchAnything();
        else if (what < 17) Dice(3) ? TapOnceMoreAt(AnyPoint()) : Pinch();
        else if (what < 19) Drag();
        else PressBack();
        // One time in three the next action follows without settling, to hit screens that are
        // still changing.
        if (Dice(3)) Settle();
    }
}

bool IsAtHome() { return Thing("Component_MainUI/Button_Mail").Touchable() != nullptr; }

void FindTheWayHome(const Arguments&) {
    for (int step = 0; !IsAtHome(); ++step) {
        // Reached only after 400 actions, and after the check whether the last of them led home.
        if (step == kStepsHome) throw std::runtime_error("there is no way back to the port");
        const int what = Dice(4);
        if (what == 0) PressBack();
        else if (what == 1) TapWhereAsked();
        else if (what == 2) TouchLeastTouched();
        else TouchAnything();
        Settle();
        // The first 20 steps are quick. Later ones leave time for something that has to end by
        // itself, such as a battle; a search that fails thus waits 380 times 5 seconds, or 1900,
        // in addition to settling.
        if (step >= 20) Wait(5);
    }
}

void LetRequestsGoWrong(const Arguments&) {
    AllowErrorsOfBrokenLines();  // a failed login logs the same errors as a broken connection
    AllowError("RcErr");
    sandbox::Sandbox& servers = Need(Game::Current(), "game").Sandbox();
    // The counter is an int because a 16-bit one would wrap from 65535 to 0, and the loop would
    // never end.
    for (int id = 1; id <= std::numeric_limits<uint16_t>::max(); ++id) {
        // Skips two ids in three, and those that the sandbox does not handle.
        if (Dice(3) || !servers.world.handlers.Find(static_cast<uint16_t>(id))) continue;
        const std::string request = protocol::MessageName(static_cast<uint16_t>(id));
        // Of the chosen requests, one in eight is dropped, two in eight are delayed by 0 to 19
        // seconds, and five in eight are refused.
        const int how = Dice(8);
        if (how == 0) servers.DropNext(request);
        else if (how < 3) servers.DelayNext(request, Dice(20));
        else servers.RefuseNext(request);
    }
}

void LogOut(const Arguments&) {
    PlatformManager::Instance().Logout(true);
    NetworkManager::Instance().StartLogout(true);
}

}  // namespace

GATHERED(ScriptCommands& commands) {
    commands.Add("touch COUNT things at random", TouchAtRandom);
    commands.Add("find the way home", FindTheWayHome);
    commands.Add("let requests go wrong", LetRequestsGoWrong);
    commands.Add("log out", LogOut);
}
