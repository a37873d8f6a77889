// The steps that show nothing, but steer a tutorial: they jump, or tell the server that it is finished.
#pragma once

#include "ui/tutorial/tutorial_step_controller.h"

class TutorialStepSkipCondition {
public:
    void Init(const TutorialStepSkipConfigs& configs) { mSkipConfigs = configs; }
    bool IsCanSkip() const;

private:
    TutorialStepSkipConfigs mSkipConfigs;
};

class TutorialGotoStepController : public TutorialStepController {
public:
    void Init(const TutorialStepConfig& config) override;
    void Start(Callback<void()> onCompleted) override;
    virtual bool IsSkip() const { return mSkipCondition.IsCanSkip(); }
    int GoToStep() const { return mConfig.GoToStepConfig.GotoStepIndex; }

private:
    TutorialStepSkipCondition mSkipCondition;
};

class TutorialSyncFinishStepController : public TutorialStepController {
public:
    // Calls back when the server has agreed. A refusal drops the tutorial.
    static void SyncFinishTutorial(const TutorialStepConfig& config, Callback<void()> callback);

    void Start(Callback<void()> onCompleted) override;
};
