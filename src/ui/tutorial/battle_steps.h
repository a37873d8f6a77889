#pragma once

#include "framework/assets/asset_load_kit.h"
#include "ui/tutorial/tutorial_step_controller.h"

class UIMiniGameBattleWindowBase;
class UIWindow;

// Plays the scripted first battle. The step ends when the battle's script reaches its last state.
class TutorialBattleStepController : public TutorialStepController {
public:
    void Start(Callback<void()> onCompleted) override;

private:
    AssetLoadKit mAssetLoadKit;
};

// Adds a script to a campaign battle that starts during this step. The step's configuration must set IsPauseNextStep,
// otherwise the tutorial continues before the battle.
class TutorialPveBattleStepController : public TutorialStepController {
public:
    void Start(Callback<void()> onCompleted) override;
};

// Opens a level of the mini-game "shooter", and ends when the level is loaded. A TutorialBattlingStepController can
// then wait for the end of the game.
class TutorialEnterMiniGameStepController : public TutorialStepController {
public:
    void Start(Callback<void()> onCompleted) override;

private:
    void EnterLevel(UIMiniGameBattleWindowBase& game, Ref<UIWindow> map);
};

// Lasts until the mini-game is over.
class TutorialBattlingStepController : public TutorialStepController {
public:
    void Start(Callback<void()> onCompleted) override;
};
