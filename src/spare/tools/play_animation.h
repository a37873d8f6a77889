#pragma once

#include <string_view>

#include "engine/ui/transition.h"

namespace Utils {

// Calls back immediately if there is no such transition.
ui::Transition* PlayAnimation(ui::Component& component, std::string_view name, float timeScale = 1,
                              Callback<void()> onComplete = nullptr);
ui::Transition* PlayAnimation(ui::Component* component, int index = 0, Callback<void()> onComplete = nullptr);
ui::Transition* StopAnimation(ui::Component* component, std::string_view name);

// Also plays the transitions of the same name in all components below. Only the component's own one calls back.
void PlayAnimations(ui::Component& component, std::string_view name, Callback<void()> onComplete = nullptr);

}  // namespace Utils
