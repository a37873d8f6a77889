// Checks that dragging and pinching only scrolls lists or moves scenes:
//
//     drag and pinch 10 times         anywhere; must not open, select or cost anything
#include <set>

#include "base/log.h"
#include "client/game.h"
#include "client/script/command.h"
#include "client/script/hands.h"
#include "client/script/things.h"
#include "client/script/waiting.h"
#include "engine/random.h"
#include "engine/ui/button.h"
#include "engine/ui/list.h"
#include "engine/ui/packages.h"
#include "engine/ui/stage.h"
#include "sandbox/sandbox.h"
#include "sandbox/world.h"
#include "services/profile/own_player.h"
#include "ui/framework/ui_window_manager.h"

namespace {

// Makes random drags and pinches and fails if one of them does more than scroll or move things.
// Before each gesture it records the visible windows, the selected controls and the player's
// belongings; afterwards it lets the game settle and compares. New windows or selections and any
// change of the belongings are errors, whose text names the gesture and its points.
constexpr float kClearlyADrag = 120;

std::set<std::string> OpenWindows() {
    std::set<std::string> open;
    for (const UIWindow* window : UIWindowManager::Instance().GetAllWindows())
        if (window->Visible()) open.insert(Need(ui::Packages::Instance().Find(window->Url()), "layout").name);
    return open;
}

std::set<std::string> SelectedControls() {
    std::set<std::string> choices;
    for (const ui::Component* component : ui::Stage::Instance().Root().ComponentsBelow()) {
        // Hidden controls are left out, so a selection that only becomes visible later counts as
        // new.
        if (!component->IsActiveInHierarchy()) continue;
        const auto* button = dynamic_cast<const ui::Button*>(component);
        if (const auto* list = dynamic_cast<const ui::List*>(component)) {
            // Positions are counted from 1 in the names, so index 0 of a list appears as its name
            // followed by /1.
            for (const int index : list->SelectedIndices())
                choices.insert(fmt::format("{}/{}", NameOnScreen(*list), index + 1));
        } else if (button && button->Selected() && !dynamic_cast<const ui::List*>(button->Parent())) {
            // Buttons directly inside a list do not get here, because the selected indices of the
            // list already stand for them.
            choices.insert(NameOnScreen(*button));
        }
    }
    return choices;
}

// The serialized bytes serve only for a comparison: equal strings mean that nothing has changed.
// The string is filled inside the function given to the sandbox, so that has to run before this
// returns.
std::string Belongings() {
    std::string belongings;
    sandbox::Sandbox& servers = Need(Game::Current(), "game").Sandbox();
    servers.Do([&] {
        const auto& assets = Need(servers.world.FindPlayer(OwnPlayerId()), "player").Assets();
        belongings = assets.item_bag().SerializeAsString() + assets.ships().SerializeAsString() +
                     assets.crews().SerializeAsString();
    });
    return belongings;
}

std::string DragOrPinch() {
    Random& random = Random::Instance();
    const Vector2 size = ui::Stage::Instance().Root().Size();
    const auto anyPoint = [&] { return Vector2(random.Range(0.0f, size.x), random.Range(0.0f, size.y)); };
    const Vector2 from = anyPoint();
    if (random.Range(0, 4) == 0) {
        PinchAt(from, random.Range(0, 2) ? 3.0f : 0.3f);
        return fmt::format("a pinch at {:.0f},{:.0f}", from.x, from.y);
    }
    // A short movement could pass for a tap, which may well open something. So the end is drawn
    // again until it is at least 120 away from the start.
    Vector2 to = anyPoint();
    while (glm::distance(from, to) < kClearlyADrag) to = anyPoint();
    DragBetween(from, to);
    return fmt::format("a drag from {:.0f},{:.0f} to {:.0f},{:.0f}", from.x, from.y, to.x, to.y);
}

// Only additions count. If A and B were open before, B alone is fine now, but B and C fail because
// of C.
void ExpectNoOther(const std::set<std::string>& before, const std::set<std::string>& now, const std::string& what) {
    for (const std::string& name : now)
        if (!before.contains(name)) throw std::runtime_error(what + name);
}

void DragAndPinch(const Arguments& say) {
    for (int left = say.Whole(0); left > 0; --left) {
        // Taken anew for each gesture, so that a window closed by an earlier one counts as new if
        // it opens again.
        const auto windows = OpenWindows(), choices = SelectedControls();
        const std::string belongings = Belongings();
        const std::string gesture = DragOrPinch();
        // Logged before the game settles, so that the log names the gesture even if the game fails
        // while reacting to it.
        LogInfo("There was {}", gesture);
        Settle();
        ExpectNoOther(windows, OpenWindows(), gesture + " has opened ");
        ExpectNoOther(choices, SelectedControls(), gesture + " has chosen ");
        if (Belongings() != belongings)
            throw std::runtime_error(gesture + " has changed the player's items, ships or crews");
    }
}

}  // namespace

GATHERED(ScriptCommands& commands) { commands.Add("drag and pinch COUNT times", DragAndPinch); }
