// Starts, continues and ends tutorials, of which only one can play. Also owns the lock that blocks touches during their
// steps.
#pragma once

#include <map>
#include <memory>
#include <string>

#include "base/event.h"
#include "framework/assets/asset_load_kit.h"
#include "framework/manager_base.h"
#include "protocol/player/tutorial_types.pb.h"

class TutorialController;
struct TutorialStepConfig;
struct tutorial_raw;

class TutorialManager : public ManagerBase<TutorialManager> {
public:
    enum class TriggerParamType { None = 0, FinishCampaign = 1, CampaignLevelFormation = 2, OpenPage = 3 };

    TutorialManager();
    ~TutorialManager() override;
    void InitOnLogin(const protocol::PlayerLoginAckMsg& answer) override;
    void ClearOnLogout() override;

    // --- State
    TutorialController* CurrentTutorialController() const { return mCurrentTutorialController.get(); }
    const TutorialStepConfig* CurrentStepConfig() const;  // null if no step is playing
    bool IsPlayingTutorial() const { return mCurrentTutorialController != nullptr; }
    bool IsPlayingTutorial(protocol::TutorialType type) const;
    bool IsTutorialCompleted(protocol::TutorialType type) const;  // also true if the type has no tutorial
    bool IsCanTriggerTutorial() const;
    bool IsCanTriggerTutorial(protocol::TutorialType type) const;
    bool IsCanTriggerTutorial(int tutorialId) const;
    Event<const tutorial_raw&> OnCompleted;  // not raised for a tutorial that was started by the name of a step

    // --- Starting. Returns true if the start is accepted; the tutorial begins after its steps are loaded.
    bool TryStartTutorial(int tutorialId, Callback<void()> onCompleted = {});
    bool TryStartTutorial(protocol::TutorialType type, Callback<void()> onCompleted = {});
    bool TryStartTutorialFromStep(protocol::TutorialType type, int stepIndex, Callback<void()> onCompleted = {});
    bool TryStartTutorialFromStep(protocol::TutorialType type, const std::string& stepName,
                                  Callback<void()> onCompleted = {});
    bool TryStartTutorialFromPage(const std::string& url, Callback<void()> onCompleted = {});
    bool TryTriggerOpenPageTutorial();                           // only the first call after a login has an effect
    void TriggerStartTutorialForTest(int tutorialId, int step);  // ignores the conditions for the tutorial

    // --- The current tutorial
    bool TryContinuePlayStep();  // continues the tutorial after a step that has paused it
    bool TryFinishTutorialCurrentStep(protocol::TutorialType type);
    void SetTutorialCurrentStepVisible(bool visible);
    void ClearCurrentTutorialController();
    // Ends a tutorial that cannot continue, and unlocks the screen. After the second time, the tutorial does not start
    // again until the next login. A broken tutorial would otherwise restart forever, and make the game unplayable.
    void DropTutorial();
    // Returns whether the current scene is one that new players see before the port.
    static bool IsBeforePort();
    static void EnterPortUnlessInside();

    // Locks or unlocks all touches except on the busy indicator and message boxes. One call unlocks them after any
    // number of locks.
    static void SetTouchable(bool touchable);
    static void SetUITouchable(bool touchable);

    AssetLoadKit Loader;  // loads objects that stay in the scene when a step ends

private:
    using StartPlaying = Callback<void(TutorialController&, Callback<void()> onCompleted)>;

    template <class Controller>
    void AddCustomController(protocol::TutorialType type);
    bool IsSlotFree() const;
    bool IsTriggerConditionMet(const tutorial_raw& row) const;
    bool StartTutorial(int tutorialId, int step, Callback<void()> onCompleted, bool isTest);
    bool LoadAndStart(int tutorialId, StartPlaying start, Callback<void()> onCompleted);
    std::unique_ptr<TutorialController> CreateController(int tutorialId) const;
    void OnTutorialControllerCompleted(const tutorial_raw& row) { OnCompleted.Raise(row); }

    std::unique_ptr<TutorialController> mCurrentTutorialController;
    AssetLoadKit mAssetLoadKit;
    std::map<int, std::unique_ptr<TutorialController> (*)()> mCustomTutorialControllerCreator;
    std::map<int, int> mDrops;
    bool mIsLoading = false;
    bool mTriggeredOpenPageTutorialOnLogin = false;
};
