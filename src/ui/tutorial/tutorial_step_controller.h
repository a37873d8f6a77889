// One step of a tutorial. It is started, ends when the player or the game has done what it waits for, and completes
// after that. Input is locked from its end until the next one starts.
#pragma once

#include "base/tracked.h"
#include "ui/tutorial/tutorial_config.h"

class TutorialStepController : public Tracked {
public:
    virtual ~TutorialStepController() = default;

    virtual void Init(const TutorialStepConfig& config) { mConfig = config; }
    virtual void SetVisible(bool visible) { mVisible = visible; }
    virtual void Start(Callback<void()> onCompleted);  // again, when the tutorial jumps back to it
    virtual void End();
    virtual void Complete();
    virtual void Stop() {}  // the tutorial is given up: it takes away what it has put on the screen

    const TutorialStepConfig& Config() const { return mConfig; }
    bool IsTest = false;
    bool IsLastStep = false;

    static void SetTouchable(bool touchable);
    static void SetUITouchable(bool touchable);

protected:
    TutorialStepConfig mConfig;
    bool mVisible = false;

private:
    Callback<void()> mOnCompleted;
};
