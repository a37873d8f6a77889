// Tutorial steps that lead into a battle and wait for its end.
#pragma once

#include "framework/assets/asset_load_kit.h"
#include "ui/tutorial/tutorial_step_controller.h"

class UIMiniGameBattleWindowBase;
class UIWindow;

// Plays the scripted first battle. The step ends when the script reaches its last state.
class TutorialBattleStepController : public TutorialStepController {
public:
    void Start(Callback<void()> onCompleted) override;

private:
    AssetLoadKit mAssetLoadKit;
};

// A campaign battle that the player starts. The step should pause: while it is the current one, the battle uses its
// script, and the result window continues the tutorial.
class TutorialPveBattleStepController : public TutorialStepController {
public:
    void Start(Callback<void()> onCompleted) override;
};

// Opens a level of the shooter over its map. The step ends when the level is loaded; a following Battling step waits
// for the end of the game.
class TutorialEnterMiniGameStepController : public TutorialStepController {
public:
    void Start(Callback<void()> onCompleted) override;

private:
    void EnterLevel(UIMiniGameBattleWindowBase& game, Ref<UIWindow> map);
};

// Waits for the end of the mini-game, whose window ends this step.
class TutorialBattlingStepController : public TutorialStepController {
public:
    void Start(Callback<void()> onCompleted) override;
};
