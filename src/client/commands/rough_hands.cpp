// A player who neither reads nor waits, for the faults that nobody thinks of:
//
//     touch 200 things at random      those first that were touched least
//     find the way home               to the port, from wherever that led, by what a player can tap
#include <map>

#include "base/log.h"
#include "client/game.h"
#include "client/script/command.h"
#include "client/script/hands.h"
#include "client/script/things.h"
#include "client/script/waiting.h"
#include "engine/keyboard.h"
#include "engine/random.h"
#include "engine/ui/stage.h"
#include "engine/ui/texts.h"
#include "framework/redirect_util.h"

namespace {

constexpr int kStepsHome = 400;  // a battle may lie on the way

std::map<std::string, int> sTouches;  // of each kind of thing, as NameOnScreen tells them apart

int Dice(int sides) { return Random::Instance().Range(0, sides); }
Vector2 AnyPoint() {
    const Vector2 size = ui::Stage::Instance().Root().Size();
    return {Random::Instance().Range(0.0f, size.x), Random::Instance().Range(0.0f, size.y)};
}

void PressBack() {
    LogInfo("Rough hands press back");
    Keyboard::Instance().Press(Key::Escape);
    StepFrames(0.01);
}

void Touch(ui::Object& object) {
    const std::string name = NameOnScreen(object);
    ++sTouches[name];
    LogInfo("Rough hands touch {}", name);
    const bool isInput = dynamic_cast<ui::Input*>(&object) != nullptr;
    TapAt(*TouchPoint(object));
    if (isInput) ui::Stage::Instance().Type(Dice(2) ? "12" : "Rough [b]{0} 龍");
}

void TouchLeastTouched() {
    const std::vector<ui::Object*> things = TouchableThings();
    if (things.empty()) return PressBack();
    std::vector<ui::Object*> least;
    int touches = std::numeric_limits<int>::max();
    for (ui::Object* thing : things) {
        const int count = sTouches[NameOnScreen(*thing)];
        if (count > touches) continue;
        if (count < touches) least.clear();
        touches = count;
        least.push_back(thing);
    }
    Touch(*least[Dice(static_cast<int>(least.size()))]);
}

void TouchAnything() {
    const std::vector<ui::Object*> things = TouchableThings();
    if (things.empty()) TapAt(AnyPoint());
    else Touch(*things[Dice(static_cast<int>(things.size()))]);
}

void Drag() {
    const Vector2 from = AnyPoint(), to = AnyPoint();
    LogInfo("Rough hands drag from {:.0f},{:.0f} to {:.0f},{:.0f}", from.x, from.y, to.x, to.y);
    DragBetween(from, to, Dice(4) ? 0 : 1.2);
}

void TouchAtRandom(const Arguments& say) {
    RedirectUtil::systemOpener = [](const std::string& url) { LogInfo("Rough hands would open {}", url); };
    for (int left = say.Whole(0); left > 0; --left) {
        const int what = Dice(20);
        if (what < 13) TouchLeastTouched();
        else if (what < 16) TouchAnything();
        else if (what < 17) TapAt(AnyPoint());
        else if (what < 19) Drag();
        else PressBack();
        if (Dice(3)) Settle();
    }
}

bool IsAtHome() { return Thing("Component_MainUI/Button_Mail").Touchable() != nullptr; }

void FindTheWayHome(const Arguments&) {
    for (int step = 0; !IsAtHome(); ++step) {
        if (step == kStepsHome) throw std::runtime_error("there is no way back to the port");
        if (step % 3 == 2) TouchAnything();
        else PressBack();
        Settle();
        Wait(step < 20 ? 0.6 : 5);
    }
}

}  // namespace

GATHERED(ScriptCommands& commands) {
    commands.Add("touch COUNT things at random", TouchAtRandom);
    commands.Add("find the way home", FindTheWayHome);
}
