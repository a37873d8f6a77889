// Commands for touches, keys and waiting.
#include "client/mouse_wheel.h"
#include "client/script/command.h"
#include "client/script/hands.h"
#include "client/script/things.h"
#include "client/script/waiting.h"
#include "config/loc.h"
#include "engine/keyboard.h"
#include "engine/ui/stage.h"
#include "engine/ui/tap_rest.h"

namespace {

// Finds the places one after the other, because finding a place may wait or scroll.
void DragPlaces(const std::string& from, const std::string& to, double secondsHeldFirst) {
    // The start needs its own statement: C++ does not fix the order in which arguments are
    // evaluated, so the end could otherwise be found first.
    const Vector2 start = PointOf(from);
    DragBetween(start, PointOf(to), secondsHeldFirst);
}

void DragBy(const Arguments& say) {
    Vector2 distance;
    // Both numbers have to be read: "0,-300" gives 2 and is accepted, while "0" alone gives 1 and
    // is refused.
    if (std::sscanf(say[1].c_str(), "%f,%f", &distance.x, &distance.y) != 2)
        throw std::runtime_error(say[1] + " is no distance, as 0,-300 is");
    const Vector2 start = PointOf(say[0]);
    DragBetween(start, start + distance);
}

void EmptyInput(const std::string& thing) {
    // The cast gives null if the thing is touchable but is no input.
    auto* input = dynamic_cast<ui::Input*>(&Thing(thing).WaitUntilTouchable());
    if (!input) throw std::runtime_error("nothing can be typed there");
    input->Focus();
    ui::Stage& stage = ui::Stage::Instance();
    // Backspace deletes what stands before the cursor, so the cursor has to go to the end first.
    // The loop takes the length once, before the text begins to shrink.
    stage.Press(ui::Key::End);
    for (size_t left = input->GetText().size(); left > 0; --left) stage.Press(ui::Key::Backspace);
}

// Taps a place. If the game requires a pause after the last tap, waits and finds the place again, because it may have
// moved.
void TapPlace(const Arguments& say) {
    while (!say.areQuick && !ui::TapRest::Instance().HasRested(PointOf(say[0]))) StepFrames(0.05);
    TapOnceMoreAt(PointOf(say[0]));
}

void TypeInto(const Arguments& say) {
    EmptyInput(say[0]);
    // A text that starts with LOC_ is taken as a key and typed in its localized form; anything
    // else is typed as the script gives it. Either way it replaces the former content.
    ui::Stage::Instance().Type(say[1].starts_with("LOC_") ? Loc(say[1]) : say.Text(1));
}

void PasteInto(const Arguments& say) {
    EmptyInput(say[0]);
    ui::Stage::Instance().Press(ui::Key::Paste);
}

void PressBack(const Arguments&) {
    StepFrames(0.55);  // the game accepts Escape only every half second
    Keyboard::Instance().Press(Key::Escape);
    // Lets the game run on briefly after the key, before the next command of the script follows.
    StepFrames(0.01);
}

void PinchPlace(const Arguments& say) {
    // The factor is a ratio, so 0 and negative numbers make no sense for it.
    if (say.Number(1) <= 0) throw std::runtime_error("the factor has to be above 0");
    PinchAt(PointOf(say[0]), static_cast<float>(say.Number(1)));
}

// Taps three times per second at one point, whatever appears there.
void TapOn(const Arguments& say) {
    // The pause after a tap is 0.33 - 0.06 = 0.27 seconds, which counts the tap itself as 0.06.
    // For 1 second, the time left is 1, 0.67, 0.34 and 0.01, which makes four taps; for 0 seconds
    // there is none.
    constexpr double kPace = 0.33, kTap = 0.06;
    const Vector2 point = PointOf(say[0]);
    for (double left = say.Number(1); left > 0; left -= kPace) {
        TapOnceMoreAt(point);
        StepFrames(kPace - kTap);
    }
}

}  // namespace

GATHERED(ScriptCommands& commands) {
    commands.Add("tap PLACE", TapPlace);
    commands.Add("tap PLACE if there", [](const Arguments& say) {
        // If the thing cannot be touched now, the command does nothing and the script goes on.
        if (ui::Object* object = Thing(say[0]).Touchable()) TapAt(*TouchPoint(*object));
    });
    commands.Add("tap on at PLACE for SECONDS", TapOn);
    commands.Add("hold PLACE", [](const Arguments& say) { HoldAt(PointOf(say[0]), 1.2); });
    commands.Add("hold PLACE for SECONDS", [](const Arguments& say) { HoldAt(PointOf(say[0]), say.Number(1)); });
    // With 0 seconds the drag starts without holding first, unlike the command below that holds
    // for 1.2 seconds.
    commands.Add("drag PLACE to PLACE", [](const Arguments& say) { DragPlaces(say[0], say[1], 0); });
    commands.Add("drag PLACE by DISTANCE", DragBy);
    commands.Add("hold PLACE and drag to PLACE", [](const Arguments& say) { DragPlaces(say[0], say[1], 1.2); });
    commands.Add("pinch PLACE by FACTOR", PinchPlace);
    commands.Add("wheel PLACE by NOTCHES", [](const Arguments& say) {
        // The wheel is turned at a position in pixels, so the point found on the stage is
        // converted first.
        MouseWheel::Instance().Turn(ToPixels(PointOf(say[0])), static_cast<float>(say.Number(1)));
    });
    commands.Add("type THING TEXT", TypeInto);
    commands.Add("paste into THING", PasteInto);
    commands.Add("enter", [](const Arguments&) { ui::Stage::Instance().Press(ui::Key::Enter); });
    commands.Add("back", PressBack);
    commands.Add("wait SECONDS", [](const Arguments& say) { Wait(say.Number(0)); });
}
