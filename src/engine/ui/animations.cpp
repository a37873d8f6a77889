#include "engine/ui/animations.h"

#include <algorithm>

#include "base/log.h"
#include "engine/ui/transition.h"

namespace ui {

void Animations::SetPaused(bool paused) {
    mPaused = paused;
    for (const auto& tween : mTweens)
        if (tween) tween->SetPaused(paused);
}

void Animations::Add(Tween& tween) {
    std::erase_if(mTweens, [](const auto& other) { return !other; });
    mTweens.push_back(&tween);
    tween.SetPaused(mPaused);
}

void Animations::Start(Transition& transition) {
    Stop(transition);
    mTransitions.push_back(&transition);
}

void Animations::Stop(const Transition& transition) {
    // Does not erase the transition from the list, because Advance may be iterating over it.
    for (auto& running : mTransitions)
        if (running == &transition) running = nullptr;
}

void Animations::Advance(float gameSeconds, float realSeconds) {
    for (size_t i = 0, count = mTransitions.size(); i < count; ++i) {
        const Ref<Transition> transition = mTransitions[i];
        if (!transition || (mPaused && !transition->ignoresPause)) continue;
        RunAndLogErrors([&] { transition->Advance(transition->followsGameTime ? gameSeconds : realSeconds); });
    }
    std::erase_if(mTransitions, [](const auto& transition) { return !transition; });
}

}  // namespace ui
