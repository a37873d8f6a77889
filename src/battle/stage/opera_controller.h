// Plays the scripted moments of a battle, step by step: dialogs, taps that a finger asks for, waits, a change of the
// weather. They come from the level's opera, and before that from a tutorial's.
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
    void Reset();  // forgets both operas and the action under way, and gives the screen back to the player

    // Each in place of the last of its kind, with none of its actions played yet.
    void InitializeBattleOpera(BattleOperaConfigAsset& config);
    void InitializeBattleTutorial(BattleOperaConfigAsset& config);

    BattleOperaActionConfig* FindBattleOperaActionConfig(BattleOperaActionTriggerType triggerType) const;  // or null
    // While another one plays it ends at once, and stays for later.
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
    std::unique_ptr<Tracked> mCurrentRoutine;  // all that an action waits for ends with it
    Callback<void()> mCurrentActionCallback;
    Ref<ui::Object> mIllustration;
    bool mDisableUnselectCombatItem = false, mAcceptPlayerInput = true, mIsWaitingTime = false;
};
