// Banners that slide in over the lobby: a task is done, a new rank is reached. Anybody reports such a moment at any
// time; they are shown one after the other, and wait while something else has the screen.
#pragma once

#include <memory>
#include <vector>

#include "base/singleton.h"
#include "ui/pop_tips/tips_controller.h"

class PopTipsManager : public Singleton<PopTipsManager>, public Tracked {
public:
    // For a new connection to the lobby. An event goes to the first controller that takes it; they play in this order.
    void Init(std::vector<std::unique_ptr<ITipsController>> controllers);

    void AddTips(TipsEventType type, std::any data, bool autoShow);
    void DelayAddTips(TipsEventType type, std::any data, float delayTime);  // seconds of game time
    void ShowCacheTips();                                                   // unless one is playing

    void Pause();  // closes the current banner for good; the queued ones wait for Resume
    void Resume(bool showCacheTips);
    void StopPlayImmediatelyOnce();

    void Stop();  // forgets what is queued, and takes nothing until Start
    void Start() { mStopped = false; }

    template <class T>
    T* GetTipsController() const {  // null when there is none
        for (const auto& controller : mTipsControllers)
            if (auto* found = dynamic_cast<T*>(controller.get())) return found;
        return nullptr;
    }

private:
    void ShowTips();
    void ShowNextTips();

    std::vector<std::unique_ptr<ITipsController>> mTipsControllers;
    size_t mNextPlayIndex = 0;
    bool mPausePop = false, mStopped = false;
};
