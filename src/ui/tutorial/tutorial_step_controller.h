// One step of a tutorial. Input is locked from its end until the next step starts.
#pragma once

#include "base/tracked.h"
#include "ui/tutorial/tutorial_config.h"

class TutorialStepController : public Tracked {
public:
    virtual ~TutorialStepController() = default;

    virtual void Init(const TutorialStepConfig& config) { mConfig = config; }
    virtual void SetVisible(bool visible) { mVisible = visible; }
    virtual void Start(Callback<void()> onCompleted);  // called again if the tutorial jumps back to this step
    virtual void End();
    virtual void Complete();
    virtual void Stop() {}  // called when the tutorial is dropped; must remove everything that the step has shown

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
