// Where tutorials are started, asked about, continued and ended; at most one plays. It also owns the lock with which
// their steps keep the player's fingers off the screen.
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
    const TutorialStepConfig* CurrentStepConfig() const;  // null when no step plays
    bool IsPlayingTutorial() const { return mCurrentTutorialController != nullptr; }
    bool IsPlayingTutorial(protocol::TutorialType type) const;
    bool IsTutorialCompleted(protocol::TutorialType type) const;  // also when the type has no tutorial
    bool IsCanTriggerTutorial() const;
    bool IsCanTriggerTutorial(protocol::TutorialType type) const;
    bool IsCanTriggerTutorial(int tutorialId) const;
    Event<const tutorial_raw&> OnCompleted;  // not of one that was started by the name of a step

    // --- Starting. True when the start is accepted; the tutorial plays once its steps are loaded.
    bool TryStartTutorial(int tutorialId, Callback<void()> onCompleted = {});
    bool TryStartTutorial(protocol::TutorialType type, Callback<void()> onCompleted = {});
    bool TryStartTutorialFromStep(protocol::TutorialType type, int stepIndex, Callback<void()> onCompleted = {});
    bool TryStartTutorialFromStep(protocol::TutorialType type, const std::string& stepName,
                                  Callback<void()> onCompleted = {});
    bool TryStartTutorialFromPage(const std::string& url, Callback<void()> onCompleted = {});
    bool TryTriggerOpenPageTutorial();                           // only the first call after a login can start one
    void TriggerStartTutorialForTest(int tutorialId, int step);  // open or not; nobody is told of it

    // --- The one that plays
    bool TryContinuePlayStep();  // after a step that pauses
    bool TryFinishTutorialCurrentStep(protocol::TutorialType type);
    void SetTutorialCurrentStepVisible(bool visible);
    void ClearCurrentTutorialController();
    // It cannot go on: the player gets the screen back. It stays open for another try, and after that until he logs in
    // again, or one that leads him away from the port each time would never let him play.
    void DropTutorial();
    // The first tutorials lead a newcomer to the port. When one of them fails, he goes there without it.
    static bool IsBeforePort();  // where a newcomer has not been yet
    static void EnterPortUnlessInside();

    // A state, not a count. The busy indicator and message boxes are above the lock.
    static void SetTouchable(bool touchable);
    static void SetUITouchable(bool touchable);  // leaves the gestures that move a scene as they are

    AssetLoadKit Loader;  // for what steps leave in the scene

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
    std::map<int, int> mDrops;  // since the login, by tutorial
    bool mIsLoading = false;
    bool mTriggeredOpenPageTutorialOnLogin = false;
};
