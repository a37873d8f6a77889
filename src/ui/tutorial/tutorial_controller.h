// Plays one tutorial: its steps in order, with pauses and jumps.
#pragma once

#include <map>
#include <memory>

#include "base/event.h"
#include "ui/tutorial/tutorial_step_controller.h"

struct tutorial_raw;

namespace protocol {
class StartTutorialIdAckMsg;
}

class TutorialController : public Tracked {
public:
    virtual ~TutorialController() = default;

    virtual void Init(const TutorialGuideConfigAsset& config, const tutorial_raw& row);
    virtual void Start(Callback<void()> onCompleted, int startStep);
    void Start(const std::string& stepName, Callback<void()> onCompleted);  // does nothing if no step has this name
    void ContinuePlayStep();  // continues the tutorial after a step that has paused it
    void SetVisible(bool visible);
    void Stop();  // ends the tutorial, which cannot be continued afterwards

    const tutorial_raw& TutorialRaw() const { return *mTutorialRaw; }
    const TutorialGuideConfigAsset& Config() const { return mConfig; }
    int CurrentStepIndex() const { return mCurrentStepIndex; }
    TutorialStepController* GetCurrentStepController() const;  // null before the first and after the last step
    bool IsCompleted() const { return mIsCompleted; }

    bool IsTest = false;  // disables reports to the server and to analytics
    Event<const tutorial_raw&> OnCompleted;
    Event<int, const TutorialStepConfig&> OnStepCompleted;

protected:
    virtual void OnStepsCompleted() {}
    virtual std::unique_ptr<TutorialStepController> CreateCustomStepController(const TutorialStepConfig&) {
        return nullptr;
    }

private:
    void AskToStart();
    void OnStartAnswer(const protocol::StartTutorialIdAckMsg& answer);
    bool IsAtStep() const;
    void PlayNextStep();
    void PlayStep(TutorialStepController& step);
    void TrackStep(int index, bool isStart) const;
    void OnStepComplete();
    int NextStepIndex(const TutorialStepController& step) const;
    void Complete();

    TutorialGuideConfigAsset mConfig;  // a copy, because the controller still exists when a logout releases the assets
    const tutorial_raw* mTutorialRaw = nullptr;
    std::map<int, std::unique_ptr<TutorialStepController>> mStepControllers;
    int mCurrentStepIndex = -1;
    Callback<void()> mOnCompleted;
    bool mVisible = false, mIsCompleted = false;
};
