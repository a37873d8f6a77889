// Tutorial steps that show nothing: they jump to another step, preload data, start another tutorial, or report the
// tutorial as finished.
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
    // Reports the tutorial as finished. Calls back only if the server accepts.
    static void SyncFinishTutorial(const TutorialStepConfig& config, Callback<void()> callback);

    void Start(Callback<void()> onCompleted) override;
};

// Has no effect yet, because mCheckerFuncMap is empty.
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

// Starts another tutorial. Must be the last step, without a delay, because the other one can only start when this one
// has ended.
class TutorialTriggerStepController : public TutorialStepController {
public:
    void Start(Callback<void()> onCompleted) override;
};

class TutorialConfigDataStepController : public TutorialStepController {
public:
    void Start(Callback<void()> onCompleted) override;
};
