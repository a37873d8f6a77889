#pragma once

#include <string_view>

#include "engine/ui/transition.h"

namespace Utils {

// Plays the transition once from its start. Calls back immediately if there is none.
ui::Transition* PlayAnimation(ui::Component& component, std::string_view name, float timeScale = 1,
                              Callback<void()> onComplete = nullptr);
ui::Transition* PlayAnimation(ui::Component* component, int index = 0, Callback<void()> onComplete = nullptr);
ui::Transition* StopAnimation(ui::Component* component, std::string_view name);

// Plays the component's own transition and, without the callback, those of the same name below it.
void PlayAnimations(ui::Component& component, std::string_view name, Callback<void()> onComplete = nullptr);

}  // namespace Utils
