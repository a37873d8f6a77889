// Plays the scripted events of a battle, such as dialogs and guided taps. Searches a tutorial's script before the
// level's.
#pragma once

#include "base/task.h"
#include "battle/data/opera_configs.h"

class BattleSceneStage;
namespace ui {
class Object;
}

class BattleOperaController : public Tracked {
public:
    explicit BattleOperaController(BattleSceneStage& stage) : mStage(stage) {}
    void Reset();  // stops the current action and unblocks the player's input

    // Replaces the previous script of the level.
    void InitializeBattleOpera(BattleOperaConfigAsset& config);
    void InitializeBattleTutorial(BattleOperaConfigAsset& config);

    // Returns the next action for this trigger in the current wave and turn, or null.
    BattleOperaActionConfig* FindBattleOperaActionConfig(BattleOperaActionTriggerType triggerType) const;
    // Skips the action if another one is playing.
    void ExecuteOperaAction(BattleOperaActionConfig& operaActionConfig, Callback<void()> onActionEnd);
    void EndCurrentTutorialAction();

    bool IsInTutorial() const { return mBattleTutorialConfig; }
    bool IsInAction() const { return mCurrentRoutine != nullptr; }
    bool DisableUnselectCombatItem() const { return mDisableUnselectCombatItem; }

private:
    using Step = BattleOperaStepConfig;

    Task<> PlaySteps(const Tracked& routine, BattleOperaActionConfig* action);
    void Perform(const Step& step, Callback<void()> done);
    void PerformAtOnce(const Step& step);
    Callback<void()> HoldCameraUntil(Callback<void()> done);
    void PlayDialog(const Step& step, Callback<void()> done);
    void PlayStory(const Step& step, Callback<void()> done);
    void WaitTime(float seconds, Callback<void()> done);
    void ShowIllustration(IllustrationType type);
    void HideIllustration();
    void TrackTutorialInfo(int actionIndex, int stepIndex, bool isStart) const;

    BattleSceneStage& mStage;
    Ref<BattleOperaConfigAsset> mBattleOperaConfig, mBattleTutorialConfig;
    std::unique_ptr<Tracked> mCurrentRoutine;  // destroying it cancels everything that the current action waits for
    Callback<void()> mCurrentActionCallback;
    Ref<ui::Object> mIllustration;
    bool mDisableUnselectCombatItem = false, mAcceptPlayerInput = true, mIsWaitingTime = false;
};
