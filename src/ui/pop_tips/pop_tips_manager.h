// Banners that slide in over the lobby one by one, for example for a finished task. They wait while something else
// covers the lobby.
#pragma once

#include <memory>
#include <vector>

#include "base/singleton.h"
#include "ui/pop_tips/tips_controller.h"

class PopTipsManager : public Singleton<PopTipsManager>, public Tracked {
public:
    // Each event goes to the first controller that accepts it.
    void Init(std::vector<std::unique_ptr<ITipsController>> controllers);

    void AddTips(TipsEventType type, std::any data, bool autoShow);
    void DelayAddTips(TipsEventType type, std::any data, float delayTime);  // seconds of game time
    void ShowCacheTips();

    void Pause();  // closes the current banner; the queued ones wait for Resume
    void Resume(bool showCacheTips);
    void StopPlayImmediatelyOnce();

    void Stop();  // clears the queue, and ignores new tips until Start
    void Start() { mStopped = false; }

    template <class T>
    T* GetTipsController() const {  // returns null if there is none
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
