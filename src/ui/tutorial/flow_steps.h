// The steps that show nothing, but steer a tutorial: they jump, load what it needs, start another one, or tell the
// server that it is finished.
#pragma once

#include <map>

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

// Ends the whole tutorial when there is nothing left to show. No check is known yet, so it always goes on.
class TutorialCheckAndAutoFinishStepController : public TutorialStepController {
public:
    void Start(Callback<void()> onCompleted) override;
    bool IsCanAutoFinish() const { return mIsCanAutoFinish; }

private:
    static inline std::map<ECheckType, bool (*)(const TutorialCheckAndAutoFinishConfig&)> mCheckerFuncMap;
    bool mIsCanAutoFinish = false;
};

class TutorialPreLoadDataStepController : public TutorialStepController {
public:
    void Start(Callback<void()> onCompleted) override;

private:
    void LoadCampaignFormation();
};

// Starts another tutorial. Only as the last step, and without a wait behind it: before that, this one still plays.
class TutorialTriggerStepController : public TutorialStepController {
public:
    void Start(Callback<void()> onCompleted) override;
};

// Marks a place in the tutorial: its data is for whoever listens to OnStepCompleted.
class TutorialConfigDataStepController : public TutorialStepController {
public:
    void Start(Callback<void()> onCompleted) override;
};
