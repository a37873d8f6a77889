// Short ways to play what a package has authored for a component.
#pragma once

#include <string_view>

#include "engine/ui/transition.h"

namespace Utils {

// Plays it once from its start and returns it. Where there is no such transition the callback comes at once.
ui::Transition* PlayAnimation(ui::Component& component, std::string_view name, float timeScale = 1,
                              Callback<void()> onComplete = nullptr);
ui::Transition* PlayAnimation(ui::Component* component, int index = 0, Callback<void()> onComplete = nullptr);
ui::Transition* StopAnimation(ui::Component* component, std::string_view name);

// The component's own and, without the callback, those of the same name below it.
void PlayAnimations(ui::Component& component, std::string_view name, Callback<void()> onComplete = nullptr);

}  // namespace Utils
