#include "spare/tools/play_animation.h"

#include "engine/ui/component.h"

namespace {

ui::Transition* Restart(ui::Transition* transition, const Callback<void()>& onComplete) {
    if (transition) {
        transition->Stop();
        transition->Play(onComplete);
    } else {
        onComplete();
    }
    return transition;
}

}  // namespace

ui::Transition* Utils::PlayAnimation(ui::Component& component, std::string_view name, float timeScale,
                                     Callback<void()> onComplete) {
    ui::Transition* transition = component.GetTransition(name);
    if (transition) transition->timeScale = timeScale;
    return Restart(transition, onComplete);
}

ui::Transition* Utils::PlayAnimation(ui::Component* component, int index, Callback<void()> onComplete) {
    return Restart(component ? component->GetTransitionAt(index) : nullptr, onComplete);
}

ui::Transition* Utils::StopAnimation(ui::Component* component, std::string_view name) {
    ui::Transition* transition = component ? component->GetTransition(name) : nullptr;
    if (transition) transition->Stop();
    return transition;
}

void Utils::PlayAnimations(ui::Component& component, std::string_view name, Callback<void()> onComplete) {
    PlayAnimation(component, name, 1, std::move(onComplete));
    for (ui::Component* below : component.ComponentsBelow()) PlayAnimation(*below, name);
}
